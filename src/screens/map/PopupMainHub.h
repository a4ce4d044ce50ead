#pragma once
#include "engine/core/Name.h"
#include "foundation/Routines.h"
#include "screens/map/MainHubEntry.h"
#include "screens/map/MainHubProgress.h"
#include "services/levels/LevelInfoConfig.h"
#include "ui/MenuScreens.h"
#include "ui/popups/Popup.h"
#include <memory>

namespace engine {
class Element;
class ScrollView;
class Templates;
class Text;
}

namespace zarn {

class AnalyticsEvents;
class AssetBundleManager;
class CalendarEventManager;
class FeatureUnlockConfig;
class GameManager;
class GameProgress;
class IChapterDatabase;
class MainHubChapterInfo;
class MainHubEventsProxy;
class MainHubLevelSelector;
class NetworkManager;
class NextChapterSelector;
class PreviousChapterSelector;
class TargetedOffer;
class TargetedOfferManager;
class ZarnInventory;
enum class UnlockableFeature;
struct GameStateObject;
struct MapRoads;

// The player's home: one chapter of levels along its road, with ways to the chapters beside it. The road runs upwards, so the chapter
// begins at the lower end of the stage. Between two visits it waits unseen, and remembers what the player did.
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

    int GetCurrentChapterNumber() const { return m_currentChapterNumber; }
    Direction GetDirection() const { return m_direction; }
    bool IsFeatureUnlocked(UnlockableFeature feature) const;
    // The place in the world from which the rewards of the last level fly.
    engine::Vec2 GetRewardsSpawnPoint() const;
    // The player has been greeted, and can look at what else there is.
    void ShowOffersAndEvents();
    // The chapter's land lies where this is.
    const engine::SceneObject& GetMap() const { return *m_map; }
    // For a lesson that shows the chapter's name within itself for a while.
    void ChangeChapterInfoParent(engine::SceneObject& parent);

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;
    void UpdateView() override;
    void OnAddedToHierarchy() override;
    void OnExitOpening() override;
    void OnExitOpened() override;

    void Setup(const Properties& properties);
    void ShowChapter(int chapterNumber, Direction direction);
    void SetChapter(std::optional<int> level);
    void ShowLevels(std::optional<int> level);
    void PlaceLevels(const LevelInfoConfig::Chapter& chapter);
    void ShowEnds(const LevelInfoConfig::Chapter& chapter);
    engine::ImageName GetSign(int chapterNumber) const;
    void ShowPlace(bool hasLevel);
    void CenterLevelScrollToLevel();
    // Comes in from beyond the end at which the player enters the chapter.
    void ScrollIn();
    void ShowShortcuts();
    float GetDistanceFromCenter(const engine::SceneObject& level) const;
    void RefreshStarPinataBar();
    void ShowNextOffer(const std::shared_ptr<TargetedOffer>& shown);

    void OnChapterUpdated(int chapterNumber);
    void OnChapterInfoTapped();
    // Both lead to the level that is to be won next: one points back to it, the other ahead.
    void OnLeftShortcutTapped() { JumpToProgression(); }
    void OnRightShortcutTapped() { JumpToProgression(); }
    void JumpToProgression();
    void OnNextLevelTapped();

    // The player has lives and everything else that the level takes, or gets them first.
    void OpenLevelOpenDialogue(int levelNumber);
    void ShowLevelOpenDialog(LevelPlace place);
    void OpenPreLevelInfoPopup(int levelNumber);
    void ReportFirstLevels(int sagaLevel);

    std::shared_ptr<const MapRoads> m_roads;
    engine::Ref<engine::ScrollView> m_scrollView;
    engine::Ref<engine::SceneObject> m_map;
    engine::Ref<engine::SceneObject> m_levels;
    engine::TemplateName m_levelSelector;
    engine::Ref<engine::SceneObject> m_traveler;
    engine::Ref<PreviousChapterSelector> m_previousChapterSelector;
    engine::Ref<NextChapterSelector> m_nextChapterSelector;
    engine::Ref<engine::SceneObject> m_firstChapterPadding;
    engine::Ref<engine::SceneObject> m_lastChapterPadding;
    engine::Ref<engine::SceneObject> m_leftShortcut;
    engine::Ref<engine::SceneObject> m_rightShortcut;
    engine::Ref<MainHubChapterInfo> m_chapterInfo;
    engine::Ref<MainHubEventsProxy> m_events;
    engine::Ref<engine::Text> m_playLabel;
    // How far from the middle the next level may be before an arrow points to it.
    int m_showShortcutDistance = 600;
    BOOST_DESCRIBE_CLASS(PopupMainHub, (Popup), (), (),
        (m_roads, m_scrollView, m_map, m_levels, m_levelSelector, m_traveler, m_previousChapterSelector, m_nextChapterSelector, m_firstChapterPadding,
            m_lastChapterPadding, m_leftShortcut, m_rightShortcut, m_chapterInfo, m_events, m_playLabel, m_showShortcutDistance, OnChapterInfoTapped,
            OnLeftShortcutTapped, OnRightShortcutTapped, OnNextLevelTapped))

    AnalyticsEvents* m_analytics = nullptr;
    AssetBundleManager* m_assetBundleManager = nullptr;
    CalendarEventManager* m_calendarEvents = nullptr;
    const FeatureUnlockConfig* m_featureUnlocks = nullptr;
    GameManager* m_gameManager = nullptr;
    GameProgress* m_gameProgress = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    const GameStateObject* m_gameState = nullptr;
    const TargetedOfferManager* m_offerManager = nullptr;
    ZarnInventory* m_inventory = nullptr;
    const NetworkManager* m_networkManager = nullptr;
    engine::Templates* m_templates = nullptr;

    MainHubProgress m_progress;
    MainHubEntry m_entry{*this};
    // It lasts over several visits if the player does not stay for all of it.
    ManualRoutine m_entryRoutine;
    bool m_runEntryRoutine = false;
    bool m_firstInitializationInSession = true;
    int m_currentChapterNumber = 0;
    Direction m_direction = Direction::BackFromOtherMenu;
    // By their numbers in the chapter; a shorter chapter leaves some unused.
    std::vector<engine::Ref<MainHubLevelSelector>> m_instantiated;
    // Buttons of the shown chapter, as far as they are there.
    engine::Ref<engine::SceneObject> m_lastOpenLevelElement;
    engine::Ref<engine::SceneObject> m_lastPlayedLevelElement;
    engine::Ref<engine::SceneObject> m_lastLevelOfChapter;
    engine::Ref<engine::SceneObject> m_levelToSnapTo;
};

}
