#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <string>
#include <vector>

namespace engine {
class Templates;
}

namespace zarn {

// The place where an offer is made. The offer says which one.
class SpecialOfferBackground : public engine::Component {
public:
    // Nothing for one that this game does not have.
    void Show(const std::string& backgroundId);

private:
    struct BackgroundConfig {
        std::string backgroundId;
        engine::TemplateName background;
        BOOST_DESCRIBE_CLASS(BackgroundConfig, (), (backgroundId, background), (), ())
    };

    void Inject(engine::Container& container) override;

    std::vector<BackgroundConfig> m_backgrounds;
    BOOST_DESCRIBE_CLASS(SpecialOfferBackground, (Component), (), (), (m_backgrounds))

    engine::Templates* m_templates = nullptr;
};

}
