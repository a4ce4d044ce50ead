/*
 * Lets a second of real time pass in place of a video, then calls the one callback chosen
 * beforehand.
 */
#include "services/ads/LocalAds.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"

using namespace engine;

namespace zarn {

void LocalAds::ShowVideoForReward(const std::string& placement, Callback<> onComplete, Callback<> onFail)
{
    LogInfo("Here players see the video " + placement);
    // Decided before the wait, so changing the debug setting meanwhile has no effect.
    const bool hasReward = IsAdsReady(placement) && !m_debugFailVideoReward;
    BeginRoutine(CoShowVideo(hasReward ? std::move(onComplete) : std::move(onFail)));
}

Routine LocalAds::CoShowVideo(Callback<> onOver)
{
    co_await RealSeconds(1);
    onOver();
}

}
