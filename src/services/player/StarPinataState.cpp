#include "services/player/StarPinataState.h"
#include "engine/core/RecordCode.h"
#include "meta/gacha/GachaConfig.h"

template struct engine::Record<zarn::StarPinataState>;

namespace zarn {

void StarPinataState::Initialize(const GachaConfigData& config) { currentStarPinataRequirement = config.starPinataInterval; }

void StarPinataState::MarkCurrentTargetReached(const GachaConfigData& config)
{
    const int next = GetNextTotalStarRequirement(config);
    starPinatasClaimed++;
    previousStarPinataRequirement = std::exchange(currentStarPinataRequirement, next);
}

int StarPinataState::GetNextTotalStarRequirement(const GachaConfigData& config) const
{
    if (currentStarPinataRequirement < 1)
        return config.starPinataInterval;
    const int next = GetNextMultiple(currentStarPinataRequirement, config.starPinataInterval);
    if (next >= currentStarPinataRequirement + config.minimumStarPinataIntervalAfterConfigChange)
        return next;
    return GetNextMultiple(next, config.starPinataInterval);
}

int StarPinataState::GetNextMultiple(int referenceValue, int interval)
{
    return interval < 1 ? referenceValue + 1 : referenceValue + interval - referenceValue % interval;
}

std::string StarPinataState::ToString() const
{
    return "[Star Pinata, previousRequirement:" + std::to_string(previousStarPinataRequirement)
        + ", currentRequirement: " + std::to_string(currentStarPinataRequirement) + ", pinatasClaimed: " + std::to_string(starPinatasClaimed) + "]";
}

}
