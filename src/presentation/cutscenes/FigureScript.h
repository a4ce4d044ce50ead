#pragma once
#include "engine/core/Name.h"
#include <boost/describe.hpp>
#include <vector>

namespace engine {
class Figure;
}

namespace zarn {

// What one figure does in a cutscene: clips that begin and end at their times. Outside of them the figure goes on as it likes.
class FigureScript {
public:
    struct TimedClip {
        // Seconds since the cutscene began.
        float start = 0;
        float end = 0;
        engine::ClipName animationName;
        bool loop = false;
        // Leaves out the clip's own beginning.
        float offset = 0;
    };

    explicit FigureScript(const std::vector<TimedClip>& clips)
        : m_clips(clips)
    {
    }

    // Brings the figure to this moment. Time only goes forwards.
    void Process(float time, engine::Figure& figure);

private:
    void Begin(const TimedClip& clip, float time, engine::Figure& figure);

    const std::vector<TimedClip>& m_clips;
    const TimedClip* m_playing = nullptr;
    float m_prevTime = -1;
};
BOOST_DESCRIBE_STRUCT(FigureScript::TimedClip, (), (start, end, animationName, loop, offset))

}
