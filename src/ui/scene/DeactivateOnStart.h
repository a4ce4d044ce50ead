#pragma once
#include "engine/scene/Component.h"

namespace zarn {

// For what only helps while a scene is laid out: it goes before anybody sees it.
class DeactivateOnStart : public engine::Component {
    void OnStarted() override;

    bool m_destroy = false;
    BOOST_DESCRIBE_CLASS(DeactivateOnStart, (Component), (), (), (m_destroy))
};

}
