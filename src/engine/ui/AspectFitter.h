#pragma once
#include "engine/scene/Component.h"

namespace engine {

// How an element keeps its width in proportion to its height.
enum class AspectMode {
    // The other side follows from this one.
    KeepWidth,
    KeepHeight,
    // As large as fits into the element's room, or as small as still covers it.
    Inside,
    Cover,
};
BOOST_DESCRIBE_ENUM(AspectMode, KeepWidth, KeepHeight, Inside, Cover)

class AspectFitter : public Component {
public:
    // Width over height.
    float GetRatio() const { return m_ratio; }
    void SetRatio(float ratio);

    Vec2 Fit(Vec2 size) const;

private:
    AspectMode m_mode = AspectMode::Inside;
    float m_ratio = 1;
    BOOST_DESCRIBE_CLASS(AspectFitter, (Component), (), (), (m_mode, m_ratio))
};

}
