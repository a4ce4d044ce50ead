#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Service.h"
#include "services/ads/IAds.h"

namespace zarn {

// Stands in for advertisements during development: every video with a reward is ready, shows nothing and lasts a second.
class LocalAds : public engine::Service, public IAds {
public:
    using Service::Service;

    // From then on nobody gets a reward.
    void SetDebugFailVideoReward(bool fail) { m_debugFailVideoReward = fail; }

    bool IsAdsReady(const std::string& placement) const override { return placement.starts_with("RewardVideo."); }
    void OnAdButtonShowAttempted(const std::string&) override { }
    void ShowInterstitial(const std::string&, engine::Callback<> onClose) override { onClose(); }
    void ShowVideoForReward(const std::string& placement, engine::Callback<> onComplete, engine::Callback<> onFail) override;

private:
    engine::Routine CoShowVideo(engine::Callback<> onOver);

    bool m_debugFailVideoReward = false;
};

}
