/*
 * Declares a popup whose scene references and button actions are described for lookup by name,
 * while its services are plain pointers that Inject fills in. The event state links the methods:
 * UpdateView fetches it, the display and the actions read it, and OnUpdate clears it when the
 * event is over.
 */
#pragma once
#include "engine/core/Name.h"
#include "meta/offers/TargetedOfferManager.h"
#include "ui/popups/Popup.h"

namespace engine {
class Templates;
class Text;
}

namespace zarn {

class AssetBundle;
class AssetBundleManager;
class CalendarEventManager;
class EndOfContentEventState;
class ICalendarEventState;
class IServiceScreens;
class LevelEntrance;
class NetworkManager;
class TargetedOfferButton;
struct ChapterConfig;

// The map's tab for those who have finished the saga: it leads from one level of the trophy trail to the next, and to the ranking.
class PopupEOCMainHub : public Popup {
public:
    void PlayNextEventLevel();
    void OpenLeaderboard();
    void BackToMainHub();

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void UpdateView() override;

    void RefreshRank();
    void ShowNextOffer(const TargetedOfferManager::Offer& offer);
    bool IsOwnEvent(const ICalendarEventState& eventState) const;
    void StartNextLevel();
    void ShowConnectionError();
    engine::Routine CoLoadBackground();

    engine::Ref<engine::SceneObject> m_leaderboardButton;
    engine::Ref<engine::Text> m_rank;
    engine::Ref<engine::SceneObject> m_playButton;
    engine::Ref<engine::Text> m_timer;
    engine::Ref<engine::SceneObject> m_background;
    engine::Ref<TargetedOfferButton> m_offerButton;
    // The described names are the members' own names, so renaming one also changes what a lookup
    // by name finds.
    BOOST_DESCRIBE_CLASS(PopupEOCMainHub, (Popup), (), (),
        (m_leaderboardButton, m_rank, m_playButton, m_timer, m_background, m_offerButton, PlayNextEventLevel, OpenLeaderboard, BackToMainHub))

    AssetBundleManager* m_assetBundleManager = nullptr;
    const CalendarEventManager* m_calendarEvents = nullptr;
    const ChapterConfig* m_chapterConfig = nullptr;
    LevelEntrance* m_levelEntrance = nullptr;
    NetworkManager* m_networkManager = nullptr;
    IServiceScreens* m_screens = nullptr;
    const TargetedOfferManager* m_offers = nullptr;
    engine::Templates* m_templates = nullptr;

    // Shared, because the leaderboard request takes a copy that must outlive the clearing here. It
    // is null when the hub has been left after expiry.
    std::shared_ptr<EndOfContentEventState> m_eventState;
    // Set by the expiry signals or by OnUpdate, and blocks the start of further levels.
    bool m_isExpired = false;
    // The chapter's own bundle, kept so that OnDisabled can unload it.
    engine::Ref<AssetBundle> m_theme;
};

}
