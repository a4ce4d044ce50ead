#pragma once
#include "engine/core/Describe.h"
#include "services/config/OrvelConfig.h"
#include <string>
#include <vector>

namespace zarn {

// Names that players can be offered consist of one word of each list.
struct NicknamesData {
    std::vector<std::string> nouns = {};
    std::vector<std::string> adjectives = {};
};
BOOST_DESCRIBE_STRUCT(NicknamesData, (), (nouns, adjectives))

class Nicknames : public ConfigSection<NicknamesData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "Nicknames"; }
    std::string_view GetConfigName() const override { return "Nicknames"; }
};

}
