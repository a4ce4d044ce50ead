#pragma once
#include "meta/offers/TargetedOfferInfo.h"
#include "services/config/OrvelConfig.h"
#include <vector>

namespace zarn {

struct OfferConfigData {
    std::vector<TargetedOfferInfo> targetedOffers = {};
};
BOOST_DESCRIBE_STRUCT(OfferConfigData, (), (targetedOffers))

// The offers that can come to the player.
class OfferConfig : public ConfigSection<OfferConfigData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "Offers"; }
    std::string_view GetConfigName() const override { return "OfferConfig"; }
};

}
