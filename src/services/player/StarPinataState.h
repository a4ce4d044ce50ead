#pragma once
#include "engine/core/Describe.h"
#include <string>

namespace zarn {

struct GachaConfigData;

// How far the player's stars are from the next star piñata.
struct StarPinataState {
    int previousStarPinataRequirement = 0;
    int currentStarPinataRequirement = 0;
    int starPinatasClaimed = 0;

    void Initialize(const GachaConfigData& config);
    int GetGainedAmountSincePreviousRequirement(int totalStars) const { return totalStars - previousStarPinataRequirement; }
    int GetRequiredAmountAfterLastClaim() const { return currentStarPinataRequirement - previousStarPinataRequirement; }
    bool HasEnoughStarsForClaiming(int totalStars) const { return totalStars >= currentStarPinataRequirement; }
    void MarkCurrentTargetReached(const GachaConfigData& config);
    // Requirements are multiples of the interval. After a change of the interval the next one is not too near.
    int GetNextTotalStarRequirement(const GachaConfigData& config) const;
    static int GetNextMultiple(int referenceValue, int interval);

    std::string ToString() const;
    bool operator==(const StarPinataState&) const = default;
};
BOOST_DESCRIBE_STRUCT(StarPinataState, (), (previousStarPinataRequirement, currentStarPinataRequirement, starPinatasClaimed))

}
