#pragma once
#include "engine/scene/Component.h"

namespace engine {
class View;
}

namespace zarn {

// Keeps an element that fills its parent away from the ends of very tall screens, which are round or hold a camera.
class TallScreenAspectFitter : public engine::Component {
public:
    static bool IsTallScreen(const engine::View& view);

private:
    void Inject(engine::Container& container) override;
    // Called by content.
    void AdjustAspect();

    float m_topPadding = 10;
    float m_bottomPadding = 10;
    BOOST_DESCRIBE_CLASS(TallScreenAspectFitter, (Component), (), (), (m_topPadding, m_bottomPadding, AdjustAspect))

    const engine::View* m_view = nullptr;
};

}
