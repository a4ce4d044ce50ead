#pragma once
#include "engine/core/Describe.h"
#include "services/config/OrvelConfig.h"

namespace zarn {

struct TutorialConfigData {
    // Told with every step that a new player takes, so that different lessons can be compared.
    int tutorialVersion = 0;
};
BOOST_DESCRIBE_STRUCT(TutorialConfigData, (), (tutorialVersion))

class TutorialConfig : public ConfigSection<TutorialConfigData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "TutorialConfig"; }
    std::string_view GetConfigName() const override { return "TutorialConfig"; }
};

}
