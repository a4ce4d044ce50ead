#pragma once
#include "engine/core/Geometry.h"
#include "foundation/Routines.h"
#include "screens/map/MainHubEntry.h"
#include "ui/MenuScreens.h"
#include "ui/popups/Popup.h"
#include <memory>
#include <optional>

namespace engine {
class Text;
}

namespace zarn {

class AnalyticsEvents;
class AssetBundleManager;
class CalendarEventManager;
class FeatureUnlockConfig;
class GameProgress;
class IChapterDatabase;
class LevelEntrance;
class MainHubChapterInfo;
class MainHubEventsProxy;
class MainHubRoad;
class NetworkManager;
class SagaProgress;
class TargetedOffer;
class TargetedOfferManager;
enum class UnlockableFeature;
struct LevelPlace;

// The player's home: one chapter of the saga along its road, what greets the player there, and the ways to everything else. Between two
// visits it waits unseen.
class PopupMainHub : public Popup {
public:
    using Direction = MapDirection;
    struct Properties {
        Direction direction = Direction::BackFromOtherMenu;
        // The hub chooses if there is none.
        std::optional<int> chapter = {};
        // One to show in the middle, by its number in the whole saga.
        std::optional<int> level = {};
    };

    using Popup::Open;
    // An open one goes to that place.
    void Open(const Properties& properties);
    // Only the device's back key does this: it asks whether the player wants to leave the game.
    void OnBackButtonPress() override;
    void DebugOpen() override { Open(Properties()); }

    void OnNextChapterTapped();
    void OnPreviousChapterTapped();
    // A level of the shown chapter.
    void OnPlayTapped(int levelNumber);
    // For the level after the last one that was won; nothing happens at the end of the saga.
    void OpenNextLevelDialogue();

    int GetCurrentChapterNumber() const;
    // Why it was opened.
    Direction GetDirection() const { return m_direction; }
    bool IsFeatureUnlocked(UnlockableFeature feature) const;
    // The place in the world from which the rewards of the last level fly.
    engine::Vec2 GetRewardsSpawnPoint() const;
    // The player has been greeted, and can look at what else there is.
    void ShowOffersAndEvents();
    // The chapter's land lies where this is.
    const engine::SceneObject& GetMap() const;
    // For a lesson that shows the chapter's name within itself for a while.
    void ChangeChapterInfoParent(engine::SceneObject& parent);
    void TakeChapterInfoBack() { ChangeChapterInfoParent(GetObject()); }

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;
    void UpdateView() override;
    void OnAddedToHierarchy() override;
    void OnExitOpening() override;
    void OnExitOpened() override;

    void Setup(const Properties& properties);
    void ShowChapter(int chapterNumber, Direction direction, std::optional<int> level = std::nullopt);
    void RefreshStarPinataBar();
    void ShowNextOffer(const std::shared_ptr<TargetedOffer>& shown);

    void OnChapterUpdated(int chapterNumber);
    void OnChapterInfoTapped();
    // Both lead to the level that is to be won next: one points back to it, the other ahead.
    void OnLeftShortcutTapped() { JumpToProgression(); }
    void OnRightShortcutTapped() { JumpToProgression(); }
    void JumpToProgression();
    void OnNextLevelTapped();

    void ShowLevelOpenDialog(LevelPlace place);

    engine::Ref<MainHubRoad> m_road;
    engine::Ref<MainHubChapterInfo> m_chapterInfo;
    engine::Ref<MainHubEventsProxy> m_events;
    engine::Ref<engine::Text> m_playLabel;
    BOOST_DESCRIBE_CLASS(PopupMainHub, (Popup), (), (),
        (m_road, m_chapterInfo, m_events, m_playLabel, OnChapterInfoTapped, OnLeftShortcutTapped, OnRightShortcutTapped, OnNextLevelTapped))

    AnalyticsEvents* m_analytics = nullptr;
    AssetBundleManager* m_assetBundleManager = nullptr;
    CalendarEventManager* m_calendarEvents = nullptr;
    const FeatureUnlockConfig* m_featureUnlocks = nullptr;
    GameProgress* m_gameProgress = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    LevelEntrance* m_levelEntrance = nullptr;
    const TargetedOfferManager* m_offerManager = nullptr;
    const NetworkManager* m_networkManager = nullptr;
    const SagaProgress* m_progress = nullptr;

    MainHubEntry m_entry{*this};
    // It lasts over several visits if the player does not stay for all of it.
    ManualRoutine m_entryRoutine;
    bool m_runEntryRoutine = false;
    bool m_firstInitializationInSession = true;
    Direction m_direction = Direction::BackFromOtherMenu;
};

}
