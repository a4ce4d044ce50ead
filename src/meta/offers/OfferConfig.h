#pragma once
#include "engine/core/Json.h"
#include "meta/offers/TargetedOfferInfo.h"
#include "services/config/OrvelConfig.h"
#include <vector>

namespace zarn {

struct OfferConfigData {
    std::vector<TargetedOfferInfo> targetedOffers = {};
};
BOOST_DESCRIBE_STRUCT(OfferConfigData, (), (targetedOffers))

// An offer that makes no sense, perhaps to this version only, is passed over; the log tells.
void FromJson(const engine::json::value& from, OfferConfigData& to, const engine::JsonPlace& place);

// The offers that can come to the player.
class OfferConfig : public ConfigSection<OfferConfigData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "Offers"; }
    std::string_view GetConfigName() const override { return "OfferConfig"; }
};

}
