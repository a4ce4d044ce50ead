/*
 * Runs two figure scripts and the scenery's clip side by side. Play pairs the figures with their
 * scripts and starts the time at 0; each update adds the clock's step, brings the figures to that
 * time, and finishes once the clip's length is reached.
 */
#include "presentation/cutscenes/CustomDirector.h"
#include "engine/draw/Figure.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "presentation/crew/CatapultView.h"

using namespace engine;

namespace zarn {

static const ComponentType<CustomDirector> TYPE;

static const ClipName PLAY("PLAY");

void CustomDirector::Inject(Container& container) { container.Get(m_catapultView); }

void CustomDirector::Play(Callback<> onComplete)
{
    m_onComplete = std::move(onComplete);
    Figure* right = m_catapultView->GetRightCharacterRoot().GetInChildren<Figure>();
    m_parts.clear();
    m_parts.push_back({m_catapultView->GetLeftCharacterRoot().GetInChildren<Figure>(), FigureScript(m_leftCharacter)});
    // The visitor stands in only when no figure is found on the right.
    m_parts.push_back({right ? right : m_visitor.Get(), FigureScript(m_rightCharacter)});
    m_time = 0;
    m_scenery->Play(PLAY);
}

void CustomDirector::OnUpdate()
{
    // Asks whether there is a time at all; 0 already counts as playing.
    if (!m_time)
        return;
    *m_time += GetClock().GetDelta();
    for (Part& part : m_parts)
        if (part.figure)
            part.script.Process(*m_time, *part.figure);
    if (*m_time >= m_scenery->GetLength(PLAY))
        Finish();
}

void CustomDirector::Finish()
{
    m_time.reset();
    // Time and callback are both cleared before the call, so the callback may start Play again.
    std::exchange(m_onComplete, {})();
}

}
