/*
 * Picks the clip for the given time and starts it, advances it, or gives the figure back to its
 * automatic play. The clips are only referred to, so their list must outlive the script unchanged.
 */
#include "presentation/cutscenes/FigureScript.h"
#include "engine/draw/Figure.h"
#include <algorithm>

using namespace engine;

namespace zarn {

void FigureScript::Process(float time, Figure& figure)
{
    // The end is not part of a clip, so the next may begin right there; where two overlap, the
    // first in the list wins.
    const auto current
        = std::find_if(m_clips.begin(), m_clips.end(), [time](const TimedClip& clip) { return time >= clip.start && time < clip.end; });
    if (current == m_clips.end()) {
        if (m_playing)
            figure.SetAutomatic(true);
        m_playing = nullptr;
    } else if (m_playing == &*current) {
        figure.Advance(time - m_prevTime);
    } else {
        Begin(*current, time, figure);
    }
    m_prevTime = time;
}

void FigureScript::Begin(const TimedClip& clip, float time, Figure& figure)
{
    m_playing = &clip;
    figure.SetAutomatic(false);
    if (clip.loop)
        figure.Loop(clip.animationName);
    else
        figure.Play(clip.animationName);
    // A clip that starts at 2 with offset 0.5 and is first met at 2.1 is advanced by 0.6, so a
    // late frame does not delay it.
    figure.Advance(time - clip.start + clip.offset);
}

}
