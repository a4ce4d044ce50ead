#pragma once
#include "engine/core/Callback.h"
#include <string>

namespace zarn {

// Advertisements as screens see them: each has a placement, and may be ready or not. After a whole video the player gets what was promised:
//
//     if (m_ads->IsAdsReady(IAds::PlacementVideoRewardExtraTurns))
//         m_ads->ShowVideoForReward(IAds::PlacementVideoRewardExtraTurns, {*this, [this] { AddTurns(); }}, {*this, [this] { SayThatItFailed(); }});
class IAds {
public:
    static constexpr const char* PlacementNewsFeed = "NewsFeed.liveops";
    static constexpr const char* PlacementCrossPromo = "NewsFeed.xp";
    static constexpr const char* PlacementFanShop = "NewsFeed.cpl";
    static constexpr const char* PlacementPortfolioPromo = "PortfolioPromo.default";
    static constexpr const char* PlacementPauseMenuPromo = "NewsFeed.pause";
    static constexpr const char* PlacementSurvey = "LevelStartInterstitial.Survey";
    static constexpr const char* PlacementLevelEndInterstitial = "LevelStartInterstitial.LevelEnd";
    static constexpr const char* PlacementVideoRewardGacha = "RewardVideo.default";
    static constexpr const char* PlacementVideoRewardExtraTurns = "RewardVideo.ExtraBubbles";
    static constexpr const char* PlacementVideoRewardRetryWithBoost = "RewardVideo.RetryWithBoost";
    static constexpr const char* PlacementVideoSeasonAdsGacha = "RewardVideo.seasonadsgacha";

    virtual ~IAds() = default;

    virtual bool IsAdsReady(const std::string& placement) const = 0;
    // Whoever shows a button for an advertisement, or would show it if there were one, says so.
    virtual void OnAdButtonShowAttempted(const std::string& placement) = 0;

    // The callback comes once: when it has closed, or at once when there is none.
    virtual void ShowInterstitial(const std::string& placement, engine::Callback<> onClose) = 0;
    // One of the two comes, once.
    virtual void ShowVideoForReward(const std::string& placement, engine::Callback<> onComplete, engine::Callback<> onFail) = 0;
};

}
