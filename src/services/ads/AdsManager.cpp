/*
 * Keeps the backend's advertisements for a login and turns their events into answers for the
 * screens. InitializeAds makes them for a session and registers the placements; from then on
 * handlers write states, reward results and counts into maps by placement, and the queries read
 * those maps. The two routines mute the game, show an advertisement and wait until the maps say
 * that it is over. Cleanup drops the advertisements and the maps together, which also ends the
 * waits. A new session needs Cleanup before InitializeAds.
 */
#include "services/ads/AdsManager.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "services/ads/IGameAudio.h"
#include "services/backend/nimb/NIMBSDK.h"
#include <array>

using namespace engine;

namespace zarn {

namespace {

using State = Nimb::Ads::State;
using RewardResult = Nimb::Ads::RewardResult;

// How large an advertisement may be. Those of the news stand upright in the middle, and keep their shape on every screen.
enum class Size { Own, WholeScreen, News, PauseNews };

struct Placement {
    const char* name;
    Size size;
};

constexpr std::array PLACEMENTS{
    Placement{IAds::PlacementNewsFeed, Size::News},
    Placement{IAds::PlacementCrossPromo, Size::News},
    Placement{IAds::PlacementFanShop, Size::News},
    Placement{IAds::PlacementPortfolioPromo, Size::WholeScreen},
    Placement{IAds::PlacementPauseMenuPromo, Size::PauseNews},
    Placement{IAds::PlacementSurvey, Size::Own},
    Placement{IAds::PlacementLevelEndInterstitial, Size::Own},
    Placement{IAds::PlacementVideoRewardGacha, Size::Own},
    Placement{IAds::PlacementVideoRewardExtraTurns, Size::Own},
    Placement{IAds::PlacementVideoRewardRetryWithBoost, Size::Own},
    Placement{IAds::PlacementVideoSeasonAdsGacha, Size::Own},
};

// The numbers are fractions of the screen. Dividing by the aspect ties the width to the screen's
// height, which keeps the shape. At an aspect of 0.5, News gets a width of 0.3384375 / 0.5 =
// 0.676875 and an x of (1 - 0.676875) / 2 = 0.1615625.
Nimb::Ads::Box GetBox(Size size, float aspect)
{
    if (size == Size::WholeScreen)
        return {};
    const bool isPause = size == Size::PauseNews;
    const float width = (isPause ? 0.3978125F : 0.3384375F) / aspect;
    return {.x = (1 - width) / 2, .y = isPause ? 0.13F : 0.215F, .width = width, .height = isPause ? 0.67F : 0.57F};
}

}

AdsManager::AdsManager(Runtime& runtime, GetAspect getAspect)
    : Service(runtime)
    , m_getAspect(std::move(getAspect))
{
}

AdsManager::~AdsManager() = default;

void AdsManager::Inject(Container& services)
{
    services.Get(m_library);
    m_audio = services.Find<IGameAudio>();
}

void AdsManager::InitializeAds(Nimb::Session& session)
{
    // Advertisements that exist are kept, together with the session they were made for.
    if (m_ads)
        return;
    m_ads = m_library->MakeAds(session);
    m_ads->StartSession();
    m_adsStates.clear();
    m_adsNewContentCount.clear();
    // Asked once for all boxes; they keep this shape until InitializeAds runs again after a
    // Cleanup.
    const float aspect = m_getAspect();
    for (const Placement& placement : PLACEMENTS)
        if (placement.size == Size::Own)
            m_ads->AddPlacement(placement.name);
        else
            m_ads->AddPlacementNormalized(placement.name, GetBox(placement.size, aspect));
    SetHandlers();
}

void AdsManager::SetHandlers()
{
    m_ads->SetStateChangedHandler([this](const std::string& placement, State state) {
        LogInfo("[ADS STATE] " + placement + " : " + std::string(GetEnumeratorName(state)));
        m_adsStates[placement] = state;
    });
    m_ads->SetRewardResultHandler([this](const std::string& placement, RewardResult result) {
        LogInfo("[ADS REWARD RESULT] " + placement + " : " + std::string(GetEnumeratorName(result)));
        m_adsRewardResults[placement] = result;
    });
    m_ads->SetNewContentHandler([this](const std::string& placement, int count) {
        LogInfo("[ADS NEW CONTENT] " + placement + " : " + std::to_string(count));
        m_adsNewContentCount[placement] = count;
    });
}

void AdsManager::Cleanup()
{
    m_ads.reset();
    m_adsStates.clear();
    m_adsRewardResults.clear();
    m_adsNewContentCount.clear();
}

void AdsManager::StartSession()
{
    if (m_ads)
        m_ads->StartSession();
}

bool AdsManager::IsState(const std::string& placement, State state) const
{
    // A placement that no handler has reported on is in no state, so the answer is no whichever
    // state is asked for.
    const auto found = m_adsStates.find(placement);
    return found != m_adsStates.end() && found->second == state;
}

bool AdsManager::IsAdsReady(const std::string& placement) const { return IsState(placement, State::Ready); }
bool AdsManager::IsAdsReadyOrHidden(const std::string& placement) const { return IsAdsReady(placement) || IsState(placement, State::Hidden); }
bool AdsManager::IsAdsVisible(const std::string& placement) const { return IsState(placement, State::Shown); }

int AdsManager::GetAdsNewContentCount(const std::string& placement) const
{
    const auto found = m_adsNewContentCount.find(placement);
    return found == m_adsNewContentCount.end() ? 0 : found->second;
}

void AdsManager::OnAdButtonShowAttempted(const std::string& placement)
{
    // m_ads needs no check here: states are written only by its handlers, and Cleanup empties them
    // along with it. Other states are not reported.
    if (IsState(placement, State::Ready))
        m_ads->TrackEvent(placement, Nimb::Ads::EventType::Available);
    else if (IsState(placement, State::Failed))
        m_ads->TrackEvent(placement, Nimb::Ads::EventType::Unavailable);
}

bool AdsManager::ShowAds(const std::string& placement) { return m_ads && m_ads->Show(placement); }

void AdsManager::HideAds(const std::string& placement)
{
    if (m_ads)
        m_ads->Hide(placement);
}

void AdsManager::ShowInterstitial(const std::string& placement, Callback<> onClose)
{
    BeginRoutine(CoShowInterstitial(placement, std::move(onClose)));
}

// The placement is taken by value because the routine outlives the call that began it, and the
// wait holds a pointer to this copy. onClose comes on each path: without a wait when nothing is
// ready or Show refuses, otherwise after it.
Routine AdsManager::CoShowInterstitial(std::string placement, Callback<> onClose)
{
    if (IsAdsReady(placement)) {
        MuteGameAudio();
        if (ShowAds(placement)) {
            // A new login takes the advertisement away, and with it what is known about it.
            const std::string* name = &placement;
            // Ready counts as not over yet, since the state changes only when the handler hears of
            // it, which may be after Show has returned.
            co_await Until([this, name] { return !IsAdsReady(*name) && !IsAdsVisible(*name) && !IsState(*name, State::Expanded); });
        }
        RestoreGameAudio();
    }
    onClose();
}

void AdsManager::ShowVideoForReward(const std::string& placement, Callback<> onComplete, Callback<> onFail)
{
    BeginRoutine(CoShowVideoForReward(placement, std::move(onComplete), std::move(onFail)));
}

Routine AdsManager::CoShowVideoForReward(std::string placement, Callback<> onComplete, Callback<> onFail)
{
    const bool isReady = IsAdsReady(placement);
    LogInfo("CoShowVideoForReward " + placement + " isReady=" + (isReady ? "True" : "False"));
    if (!isReady) {
        onFail();
        co_return;
    }
    MuteGameAudio();
    // A result left from an earlier video at this placement would end the wait at once and could
    // give a reward for nothing.
    m_adsRewardResults.erase(placement);
    bool hasReward = false;
    if (ShowAds(placement)) {
        const std::string* name = &placement;
        // A Cleanup ends the wait too. It has emptied the results, so the search below finds
        // nothing and onFail is called.
        co_await Until([this, name] { return !m_ads || m_adsRewardResults.contains(*name); });
        const auto result = m_adsRewardResults.find(placement);
        hasReward = result != m_adsRewardResults.end()
            && (result->second == RewardResult::RewardCompleted || result->second == RewardResult::RewardConfirmed);
    }
    RestoreGameAudio();
    hasReward ? onComplete() : onFail();
}

void AdsManager::MuteGameAudio()
{
    if (m_audio)
        m_audio->MuteGameAudio();
}

void AdsManager::RestoreGameAudio()
{
    if (m_audio)
        m_audio->RestoreGameAudio();
}

}
