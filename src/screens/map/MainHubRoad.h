#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "services/levels/LevelInfoConfig.h"
#include <optional>
#include <vector>

namespace engine {
class ScrollView;
class Templates;
}

namespace zarn {

class GameProgress;
class IChapterDatabase;
class MainHubLevelSelector;
class NextChapterSelector;
class PopupMainHub;
class PreviousChapterSelector;
class SagaProgress;
enum class MapDirection;
struct GameStateObject;
struct MapRoads;

// The road of one chapter: its levels, the ways to the chapters beside it, and the arrows that lead back to the level to be won next. It
// runs upwards, so the chapter begins at the lower end of the stage.
class MainHubRoad : public engine::Component {
public:
    // The direction decides what is seen first, unless there is a level to be shown in the middle, by its number in the whole saga. The
    // buttons along the road tell the hub that they were tapped.
    void SetChapter(PopupMainHub& hub, int chapterNumber, MapDirection direction, std::optional<int> level);
    int GetChapterNumber() const { return m_chapterNumber; }
    // Where it is in this chapter.
    void ShowLevelToBeWon();

    // The place in the world from which the rewards of the last level fly.
    engine::Vec2 GetRewardsSpawnPoint() const;
    // The chapter's land lies where this is.
    const engine::SceneObject& GetMap() const { return *m_map; }

private:
    void Inject(engine::Container& container) override;
    void OnUpdate() override { ShowShortcuts(); }

    void ShowLevels(PopupMainHub& hub, std::optional<int> level);
    void PlaceLevels(const LevelInfoConfig::Chapter& chapter);
    void ArrangeLevels(int levelCount, int nextLevel);
    void ShowEnds(PopupMainHub& hub, const LevelInfoConfig::Chapter& chapter);
    engine::ImageName GetSign(int chapterNumber) const;
    // Comes in from beyond the end at which the player enters the chapter.
    void ScrollIn(MapDirection direction);
    void ShowPlace(MapDirection direction, bool hasLevel);
    void CenterLevelScrollToLevel();
    void ShowShortcuts();
    float GetDistanceFromCenter(const engine::SceneObject& level) const;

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
    engine::Ref<engine::SceneObject> m_farewell;
    engine::Ref<engine::SceneObject> m_leftShortcut;
    engine::Ref<engine::SceneObject> m_rightShortcut;
    // How far from the middle the next level may be before an arrow points to it.
    int m_showShortcutDistance = 600;
    BOOST_DESCRIBE_CLASS(MainHubRoad, (Component), (), (),
        (m_roads, m_scrollView, m_map, m_levels, m_levelSelector, m_traveler, m_previousChapterSelector, m_nextChapterSelector, m_firstChapterPadding,
            m_lastChapterPadding, m_farewell, m_leftShortcut, m_rightShortcut, m_showShortcutDistance))

    const IChapterDatabase* m_chapterDatabase = nullptr;
    GameProgress* m_gameProgress = nullptr;
    const GameStateObject* m_gameState = nullptr;
    const SagaProgress* m_progress = nullptr;
    engine::Templates* m_templates = nullptr;

    int m_chapterNumber = 0;
    // By their numbers in the chapter; a shorter chapter leaves some unused.
    std::vector<engine::Ref<MainHubLevelSelector>> m_instantiated;
    // Buttons of the shown chapter, as far as they are there.
    engine::Ref<engine::SceneObject> m_lastOpenLevelElement;
    engine::Ref<engine::SceneObject> m_lastPlayedLevelElement;
    engine::Ref<engine::SceneObject> m_lastLevelOfChapter;
    engine::Ref<engine::SceneObject> m_levelToSnapTo;
};

}
