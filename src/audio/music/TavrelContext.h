#pragma once
#include "engine/scene/Component.h"
#include <string>

namespace zarn {

// Says what kind of place a scene or a screen is for the music, such as "tirlovillage_night".
class TavrelContext : public engine::Component {
protected:
    void OnEnabled() override;
    void OnQuitting() override { m_isQuitting = true; }
    void OnDisabled() override;

private:
    std::string m_contextName;
    BOOST_DESCRIBE_CLASS(TavrelContext, (engine::Component), (), (), (m_contextName))

    bool m_isQuitting = false;
};

}
