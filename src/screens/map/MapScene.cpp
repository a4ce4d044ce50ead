#include "screens/map/MapScene.h"
#include "audio/music/TavrelForZarn.h"
#include "engine/core/RecordCode.h"
#include "engine/core/TextFormatter.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Backdrop.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "screens/map/MapRoads.h"
#include "services/ILocalization.h"
#include "services/ServiceSignals.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "ui/dialogs/PopupSettings.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

template struct engine::Record<zarn::MapRoads>;

namespace zarn {

static const ComponentType<MapScene> TYPE;

void FromJson(const json::value& from, MapRoads& to, const JsonPlace& place) { ReadValue(from, to.roads, place); }

json::value ToJson(const MapRoads& from) { return WriteValue(from.roads); }

void MapScene::Inject(Container& container)
{
    m_templates = &container.Get<Templates>();
    m_gameManager = &container.Get<GameManager>();
    m_gameProgress = &container.Get<GameProgress>();
    m_chapterDatabase = &container.Get<IChapterDatabase>();
    m_localization = &container.Get<ILocalization>();
    m_popupManager = &container.Get<PopupManager>();
}

void MapScene::OnStarted()
{
    m_popupManager->HideStatusBarAndMapMenuBar();
    // Whoever comes back from choosing characters would see it otherwise.
    Listen<GameSignals::CharacterSelectionCancelled>([this] { m_popupManager->HideMenuBar(); });
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::MainHubAccess);
    m_chapterDatabase->GetActiveLevel(m_gameProgress->GetCurrentChapter(), m_gameProgress->GetLastLevel(), m_activeChapter, m_activeLevel);
    m_playLabel->SetText(
        FormatText(m_localization->GetString("mainhub.play"), m_chapterDatabase->GetSagaLevelNumber(m_activeChapter, m_activeLevel)));
    ShowChapter(m_activeChapter);
}

void MapScene::ShowChapter(int chapterNumber)
{
    m_chapter = chapterNumber;
    const ChapterConfig::Chapter& look = *m_chapterDatabase->GetChapter(chapterNumber)->chapter;
    const std::string map = "map-" + look.id;
    for (const Ref<Backdrop>& ground : m_grounds)
        ground->SetPicture(ImageName("scenery/" + map));
    m_title->SetText(m_localization->GetString(look.chapterDisplayName));
    m_previous->GetObject().SetActive(chapterNumber > 1);
    m_next->GetObject().SetActive(chapterNumber < m_activeChapter);
    m_traveller->SetActive(chapterNumber == m_activeChapter);

    for (const auto& button : m_levels->GetChildren())
        button->Destroy();
    const std::vector<Vec2>& road = m_roads->roads.at(map);
    for (const LevelInChapter& level : m_chapterDatabase->GetLevels(chapterNumber))
        if (const auto index = static_cast<std::size_t>(level.levelNumber - 1); index < road.size())
            AddLevel(level, {road[index].x - 540, 960 - road[index].y});
}

void MapScene::AddLevel(const LevelInChapter& level, Vec2 place)
{
    const int number = level.levelNumber;
    const bool isActive = m_chapter == m_activeChapter && number == m_activeLevel;
    const bool isWon = m_gameProgress->LevelPlayedBefore(m_chapter, number);
    // A button keeps the picture with which it comes into the scene.
    std::unique_ptr<SceneObject> made = m_templates->Make(m_levelButton);
    made->Get<Image>()->SetPicture(ImageName(isActive ? "scenery/level-button-current"
            : isWon                                   ? "scenery/level-button-done"
                                                      : "scenery/level-button-locked"));
    SceneObject& object = m_levels->Adopt(std::move(made));
    object.SetName("Level " + std::to_string(level.sagaLevelNumber));
    object.Get<Element>()->SetAnchoredPosition(place);
    object.Get<Text>("Number").SetText(isActive || isWon ? std::to_string(level.sagaLevelNumber) : "");
    ShowStars(object, isWon ? m_gameProgress->GetLevelRecord(m_chapter, number).stars : 0);
    Button& button = *object.Get<Button>();
    button.SetEnabled(isActive || isWon);
    Listen(button.GetClicked(), [this, number] { OpenLevel(number); });
    if (isActive)
        m_traveller->Get<Element>()->SetAnchoredPosition(place);
}

void MapScene::ShowStars(SceneObject& button, int stars) const
{
    SceneObject& row = *button.Find("Stars");
    row.SetActive(stars > 0);
    for (int i = 0; const auto& star : row.GetChildren())
        star->Get<Image>()->SetPicture(ImageName(i++ < stars ? "ui/icon-star" : "ui/icon-star-empty"));
}

void MapScene::PlayActiveLevel()
{
    if (m_chapter != m_activeChapter)
        ShowChapter(m_activeChapter);
    OpenLevel(m_activeLevel);
}

void MapScene::OpenLevel(int levelNumber) { m_gameManager->OpenSagaPreLevelInfoPopup(m_chapter, levelNumber, {}); }

void MapScene::OpenSettings() { m_popupManager->GetPopup<PopupSettings>().Open(); }

}
