#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Service.h"
#include "services/ads/IAds.h"
#include "services/backend/nimb/Ads.h"
#include <map>
#include <memory>

namespace engine {
class Container;
class Runtime;
}

namespace Nimb {
class NIMBSDK;
class Session;
}

namespace zarn {

class IGameAudio;

// Shows the advertisements of the backend. There are some after a login, once the player has accepted the terms of service.
class AdsManager : public engine::Service, public IAds {
public:
    // How wide the screen is for its height.
    using GetAspect = std::function<float()>;

    AdsManager(engine::Runtime& runtime, GetAspect getAspect);
    ~AdsManager() override;
    void Inject(engine::Container& services);

    // The session must outlive them.
    void InitializeAds(Nimb::Session& session);
    void Cleanup();
    // After a longer break there are new ones.
    void StartSession();

    bool IsAdsReady(const std::string& placement) const override;
    bool IsAdsReadyOrHidden(const std::string& placement) const;
    bool IsAdsVisible(const std::string& placement) const;
    // How much the player has not seen yet.
    int GetAdsNewContentCount(const std::string& placement) const;
    void OnAdButtonShowAttempted(const std::string& placement) override;

    // Whether it will be shown.
    bool ShowAds(const std::string& placement);
    void HideAds(const std::string& placement);
    void ShowInterstitial(const std::string& placement, engine::Callback<> onClose) override;
    void ShowVideoForReward(const std::string& placement, engine::Callback<> onComplete, engine::Callback<> onFail) override;

private:
    engine::Routine CoShowInterstitial(std::string placement, engine::Callback<> onClose);
    engine::Routine CoShowVideoForReward(std::string placement, engine::Callback<> onComplete, engine::Callback<> onFail);
    void SetHandlers();
    bool IsState(const std::string& placement, Nimb::Ads::State state) const;
    void MuteGameAudio();
    void RestoreGameAudio();

    const GetAspect m_getAspect;
    Nimb::NIMBSDK* m_library = nullptr;
    // None in a game without sound.
    IGameAudio* m_audio = nullptr;

    std::unique_ptr<Nimb::Ads> m_ads;
    std::map<std::string, Nimb::Ads::State> m_adsStates;
    std::map<std::string, Nimb::Ads::RewardResult> m_adsRewardResults;
    std::map<std::string, int> m_adsNewContentCount;
};

}
