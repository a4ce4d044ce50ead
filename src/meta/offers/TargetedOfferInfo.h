#pragma once
#include "engine/core/Describe.h"
#include <cstdint>
#include <string>

namespace zarn {

// Which screen shows an offer.
enum class OfferType { HardCurrency = 0, CharacterToken = 1 };
BOOST_DESCRIBE_ENUM(OfferType, HardCurrency, CharacterToken)

// What has to happen for an offer to come.
enum class OfferTriggerType { GameStart = 0, FailAfterLevel = 1, WinAfterLevel = 2, CompleteLevelFirstTime = 3, Timed = 4 };
BOOST_DESCRIBE_ENUM(OfferTriggerType, GameStart, FailAfterLevel, WinAfterLevel, CompleteLevelFirstTime, Timed)

// A product that is offered only at a certain time. The names of the members are those in the configuration.
struct TargetedOfferInfo {
    OfferType offerType = OfferType::HardCurrency;
    std::string offerID = {};
    OfferTriggerType triggerType = OfferTriggerType::GameStart;
    // How often it has to happen.
    int triggerValue = 0;
    // The level, for an offer that follows a certain one.
    int triggerCondition = 0;
    // The player must have reached a level beyond this one.
    int minimumLevel = 0;
    std::string iapID = {};
    // The product whose price is shown as the usual one.
    std::string referenceIapID = {};
    // A fraction.
    float discountPercentage = 0;
    // Shown instead of the discount.
    std::string valueTag = {};
    // How long the player can take it, and how long it then stays away. In seconds.
    int duration = 0;
    int cooldown = 0;
    std::string backgroundId = {};
    // Of several offers, the one with the highest is shown first.
    int priority = 0;
    // Only for offers that belong to an event. In seconds since 1970.
    std::int64_t startTime = 0;
    std::int64_t endTime = 0;

    // "-25%", or empty without a discount.
    std::string GetDiscountPercentage() const;
};
BOOST_DESCRIBE_STRUCT(TargetedOfferInfo, (),
    (offerType, offerID, triggerType, triggerValue, triggerCondition, minimumLevel, iapID, referenceIapID, discountPercentage, valueTag, duration,
        cooldown, backgroundId, priority, startTime, endTime))

}
