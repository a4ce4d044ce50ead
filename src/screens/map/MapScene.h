#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <memory>

namespace engine {
class Backdrop;
class Button;
class Templates;
class Text;
}

namespace zarn {

class GameManager;
class GameProgress;
class IChapterDatabase;
class ILocalization;
class PopupManager;
struct LevelInChapter;
struct MapRoads;

// The map: one chapter with its levels along the road, and signs to the chapters beside it.
class MapScene : public engine::Component {
private:
    void Inject(engine::Container& container) override;
    void OnStarted() override;

    void ShowChapter(int chapterNumber);
    void ShowNext() { ShowChapter(m_chapter + 1); }
    void ShowPrevious() { ShowChapter(m_chapter - 1); }
    void AddLevel(const LevelInChapter& level, engine::Vec2 place);
    void ShowStars(engine::SceneObject& button, int stars) const;
    void PlayActiveLevel();
    void OpenLevel(int levelNumber);
    void OpenSettings();

    std::vector<engine::Ref<engine::Backdrop>> m_grounds;
    std::shared_ptr<const MapRoads> m_roads;
    engine::Ref<engine::SceneObject> m_levels;
    engine::TemplateName m_levelButton;
    engine::Ref<engine::SceneObject> m_traveller;
    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Text> m_playLabel;
    engine::Ref<engine::Button> m_next;
    engine::Ref<engine::Button> m_previous;
    BOOST_DESCRIBE_CLASS(MapScene, (Component), (), (),
        (m_grounds, m_roads, m_levels, m_levelButton, m_traveller, m_title, m_playLabel, m_next, m_previous, ShowNext, ShowPrevious, PlayActiveLevel,
            OpenSettings))

    engine::Templates* m_templates = nullptr;
    GameManager* m_gameManager = nullptr;
    GameProgress* m_gameProgress = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    const ILocalization* m_localization = nullptr;
    PopupManager* m_popupManager = nullptr;

    // The one that is shown.
    int m_chapter = 0;
    // The level that the player has to win next.
    int m_activeChapter = 1;
    int m_activeLevel = 1;
};

}
