/*
 * Lays out a chapter as a scrolling road of level buttons, with signs to its neighbours at the
 * ends. SetChapter must come first: it finds the buttons of the open, the last played and the
 * requested level, and the other methods scroll to them, measure from them or let rewards fly from
 * them. Buttons are kept from chapter to chapter, and more are made only when a longer one needs
 * them. A reference to the open or the last played level is empty when that level lies in another
 * chapter.
 */
#include "screens/map/MainHubRoad.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Element.h"
#include "engine/ui/ScrollView.h"
#include "screens/map/ChapterSelectors.h"
#include "screens/map/MainHubLevelSelector.h"
#include "screens/map/MapRoads.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/IChapterDatabase.h"
#include "services/levels/SagaProgress.h"
#include "services/player/GameProgress.h"
#include "ui/MenuScreens.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<MainHubRoad> TYPE;

void MainHubRoad::Inject(Container& container) { container.Get(m_chapterDatabase, m_gameProgress, m_gameState, m_progress, m_templates); }

void MainHubRoad::SetChapter(PopupMainHub& hub, int chapterNumber, MapDirection direction, std::optional<int> level)
{
    // A login may have brought fewer chapters since the map was opened.
    m_chapterNumber = std::min(chapterNumber, m_chapterDatabase->GetChapterCount());
    const LevelInfoConfig::Chapter* chapter = m_chapterDatabase->GetChapter(m_chapterNumber);
    if (!chapter)
        return;
    ShowLevels(hub, level);
    PlaceLevels(*chapter);
    ShowEnds(hub, *chapter);
    // The places and signs are set by now. ScrollIn divides by the content's height and ShowPlace
    // scrolls to a button, so both need the new layout.
    m_scrollView->GetContent().UpdateLayout();
    ScrollIn(direction);
    ShowPlace(direction, level.has_value());
}

void MainHubRoad::ShowLevels(PopupMainHub& hub, std::optional<int> level)
{
    const std::vector<LevelInChapter> levels = m_chapterDatabase->GetLevels(m_chapterNumber);
    // After a chapter of 20 levels, one of 15 makes no new buttons, and the loop below hides the
    // last five.
    while (m_instantiated.size() < levels.size())
        m_instantiated.push_back(&m_templates->Create<MainHubLevelSelector>(m_levelSelector, *m_levels));
    for (std::size_t i = 0; i < m_instantiated.size(); i++)
        m_instantiated[i]->GetObject().SetActive(i < levels.size());

    // They may point to buttons that now stand for levels of another chapter.
    m_lastPlayedLevelElement = nullptr;
    m_lastOpenLevelElement = nullptr;
    const int lastOpen = m_progress->GetLastOpenLevelNum();
    const int lastPlayed = m_progress->GetLastPlayedLevelNum();
    for (std::size_t i = 0; i < levels.size(); i++) {
        const LevelInChapter& shown = levels[i];
        SceneObject& button = m_instantiated[i]->GetObject();
        button.SetName(std::to_string(shown.sagaLevelNumber));
        // The open level has not been played yet, so it has to be let in separately.
        const bool isAvailable = shown.sagaLevelNumber == lastOpen || m_gameProgress->LevelPlayedBefore(m_chapterNumber, shown.levelNumber);
        // Without a requested level the optional is empty and equals no number.
        if (shown.sagaLevelNumber == level)
            m_levelToSnapTo = &button;
        if (isAvailable && shown.sagaLevelNumber == lastOpen)
            m_lastOpenLevelElement = &button;
        if (isAvailable && shown.sagaLevelNumber == lastPlayed)
            m_lastPlayedLevelElement = &button;
        // Overwritten in each round, so the last level's button remains.
        m_lastLevelOfChapter = &button;
        const int stars = isAvailable ? m_gameProgress->GetLevelRecord(m_chapterNumber, shown.levelNumber).stars : 0;
        m_instantiated[i]->Setup(hub, shown, {.isLocked = !isAvailable, .stars = stars, .progressLevel = lastOpen});
    }
}

void MainHubRoad::PlaceLevels(const LevelInfoConfig::Chapter& chapter)
{
    const std::string map = "map-" + chapter.chapter->id;
    const auto levelCount = static_cast<int>(chapter.levels.size());
    for (int level = 0; level < levelCount; level++)
        m_instantiated[level]->GetObject().Get<Element>()->SetAnchoredPosition(m_roads->GetPlace(map, level, levelCount));
    // The traveler stands at the open level, and is hidden in chapters that don't have it.
    m_traveler->SetActive(static_cast<bool>(m_lastOpenLevelElement));
    if (m_lastOpenLevelElement)
        m_traveler->Get<Element>()->SetAnchoredPosition(m_lastOpenLevelElement->Get<Element>()->GetAnchoredPosition());
    // From a number in the saga to one in the chapter: level 34 with 20 before it is 14. The
    // result is below 1 in a chapter still ahead, and above levelCount in one that lies behind.
    ArrangeLevels(levelCount, m_progress->GetLastOpenLevelNum() - chapter.previousLevels);
}

// Stars hang down over the level before. From the next level on there are none, only signs at the upper edge, so there each level lies
// above the one behind it, and Kavu between both.
void MainHubRoad::ArrangeLevels(int levelCount, int nextLevel)
{
    // First the plain order, in which each level lies above the one before. It stays that way if
    // the next level is beyond this chapter, as the loop below then doesn't run.
    for (const Ref<MainHubLevelSelector>& selector : m_instantiated)
        selector->GetObject().SetAsLastSibling();
    // With five levels and the third one next, 5, 4, the traveler and 3 are brought to the front
    // in turn, which gives 1, 2, 5, 4, traveler, 3 from back to front. The lower bound of 1 keeps
    // the index from going below zero.
    for (int level = levelCount; level >= std::max(nextLevel, 1); level--) {
        if (level == nextLevel)
            m_traveler->SetAsLastSibling();
        m_instantiated[level - 1]->GetObject().SetAsLastSibling();
    }
}

void MainHubRoad::ShowEnds(PopupMainHub& hub, const LevelInfoConfig::Chapter& chapter)
{
    const int wonChapter = m_gameProgress->GetCurrentChapter();
    const int wonLevel = m_gameProgress->GetLastLevel();
    // With 15 levels, chapter 3 is won once the player has level 15 there or is in chapter 4.
    const bool isWon = m_chapterNumber < wonChapter || (m_chapterNumber == wonChapter && wonLevel >= static_cast<int>(chapter.levels.size()));
    const bool isFirst = m_chapterNumber == 1;
    m_previousChapterSelector->GetObject().SetActive(!isFirst);
    m_firstChapterPadding->SetActive(isFirst);
    // GetSign reads the neighbour without checking that it exists, so it must not be asked before
    // the first chapter or after the last.
    if (!isFirst)
        m_previousChapterSelector->Setup(hub, GetSign(m_chapterNumber - 1));
    const bool isLast = m_chapterDatabase->IsLastChapter(m_chapterNumber);
    m_nextChapterSelector->GetObject().SetActive(!isLast);
    m_lastChapterPadding->SetActive(isLast);
    // It says that the player has been everywhere.
    m_farewell->SetActive(isWon);
    if (!isLast)
        m_nextChapterSelector->Setup(hub, GetSign(m_chapterNumber + 1), isWon);
}

ImageName MainHubRoad::GetSign(int chapterNumber) const
{
    // It is named after the key of the chapter's name, "chapter.meadow_day".
    const std::string& name = m_chapterDatabase->GetChapter(chapterNumber)->chapter->chapterDisplayName;
    // This gives "ui/chapter-sign-meadow_day". A name without a dot is used whole, because npos +
    // 1 wraps around to 0.
    return ImageName("ui/chapter-sign-" + name.substr(name.find('.') + 1));
}

void MainHubRoad::ScrollIn(MapDirection direction)
{
    const float view = m_scrollView->GetObject().Get<Element>()->GetRect().GetSize().y;
    // A view of 1000 on a content of 4000 gives 0.25, and the positions below lie that far outside
    // the range from 0 to 1.
    const float ratio = view / m_scrollView->GetContent().GetRect().GetSize().y;
    // The chapter's end is the upper one.
    if (direction == MapDirection::FromNextChapter)
        m_scrollView->SetNormalizedPosition({0, -ratio});
    else if (direction == MapDirection::FromPreviousChapter)
        m_scrollView->SetNormalizedPosition({0, 1 + ratio});
}

void MainHubRoad::ShowPlace(MapDirection direction, bool hasLevel)
{
    using enum MapDirection;
    // ShowLevels has already noted the button of the requested level.
    if (hasLevel)
        return CenterLevelScrollToLevel();
    // Each case also needs its button in this chapter; without it the choice falls through to the
    // last branch.
    if (m_lastPlayedLevelElement && (direction == BackFromLevel || direction == BackFromOtherMenu)) {
        m_levelToSnapTo = m_lastPlayedLevelElement;
        CenterLevelScrollToLevel();
    } else if (m_lastOpenLevelElement && (direction == Progression || direction == ApplicationStart)) {
        m_levelToSnapTo = m_lastOpenLevelElement;
        CenterLevelScrollToLevel();
    } else {
        // Only remembered: the view stays where ScrollIn has left it.
        m_levelToSnapTo = m_lastLevelOfChapter;
    }
}

void MainHubRoad::ShowLevelToBeWon()
{
    // Empty when the open level is in another chapter, and then nothing scrolls.
    m_levelToSnapTo = m_lastOpenLevelElement;
    CenterLevelScrollToLevel();
}

void MainHubRoad::CenterLevelScrollToLevel()
{
    if (!m_levelToSnapTo)
        return;
    m_scrollView->ShowInMiddle(*m_levelToSnapTo);
}

void MainHubRoad::ShowShortcuts()
{
    const int openChapter = m_progress->GetLastOpenChapterNum();
    // Chapter numbers decide only while the open level is not on this road. If it is, its distance
    // replaces both answers.
    bool isBehind = m_chapterNumber > openChapter;
    bool isAhead = m_chapterNumber < openChapter;
    if (m_lastOpenLevelElement) {
        const float distance = GetDistanceFromCenter(*m_lastOpenLevelElement);
        // The road leads upwards, so a level below the middle is behind. With a limit of 600, a
        // distance of -700 shows the left shortcut, 700 the right one, and 300 neither.
        isBehind = distance < static_cast<float>(-m_showShortcutDistance);
        isAhead = distance > static_cast<float>(m_showShortcutDistance);
    }
    m_leftShortcut->SetActive(isBehind);
    m_rightShortcut->SetActive(isAhead);
}

float MainHubRoad::GetDistanceFromCenter(const SceneObject& level) const
{
    const SceneObject& stage = m_scrollView->GetObject();
    // The inverse brings the level into the scroll view's own units, in which its height is
    // measured too. The centre is taken off because the origin need not lie in the middle.
    return (stage.GetWorld().GetInverse() * level.GetWorldPosition()).y - stage.Get<Element>()->GetRect().GetCenter().y;
}

Vec2 MainHubRoad::GetRewardsSpawnPoint() const
{
    const auto getLevel = [this](int levelNumber) {
        // Level 0, when nothing is won in the chapter yet, takes the first button. At least one
        // button must have been made, as the upper bound may not be below 1.
        const auto index = std::clamp<std::size_t>(levelNumber, 1, m_instantiated.size()) - 1;
        return m_instantiated[index]->GetSpawnPoint().GetWorldPosition();
    };
    // The two differ when an earlier level was played again, so the reward comes from that level
    // and not from the latest one won.
    if (m_progress->GetLastPlayedLevelNum() != m_progress->GetLastOpenLevelNum())
        return getLevel(m_gameState->levelNumberInChapter);
    // The last level of a chapter opens the next one, which the player sees now.
    if (m_progress->GetLastPlayedChapterNum() != m_gameProgress->GetCurrentChapter())
        return m_previousChapterSelector->GetSpawnPoint().GetWorldPosition();
    return getLevel(m_gameProgress->GetLastLevel());
}

}
