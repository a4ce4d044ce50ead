#include "screens/map/PopupMainHub.h"
#include "audio/music/TavrelForZarn.h"
#include "engine/core/TextFormatter.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"
#include "engine/ui/ScrollView.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/offers/TargetedOffer.h"
#include "meta/offers/TargetedOfferManager.h"
#include "screens/level/PopupOutOfLives.h"
#include "screens/map/ChapterSelectors.h"
#include "screens/map/IOfferButton.h"
#include "screens/map/MainHubChapterInfo.h"
#include "screens/map/MainHubEventsProxy.h"
#include "screens/map/MainHubLevelSelector.h"
#include "screens/map/MapRoads.h"
#include "screens/map/PopupChapterNavigation.h"
#include "services/ILocalization.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/levels/GameManager.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "ui/dialogs/PopupGenericChoice.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/PlayerProfileEntryPoint.h"
#include "ui/widgets/StarPinataProgressBar.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupMainHub> TYPE;

void PopupMainHub::Inject(Container& container)
{
    Popup::Inject(container);
    m_progress.Inject(container);
    m_entry.Inject(container);
    container.Get(m_analytics, m_assetBundleManager, m_calendarEvents, m_chapterDatabase, m_featureUnlocks, m_gameManager, m_gameProgress,
        m_gameState, m_inventory, m_networkManager, m_offerManager, m_templates);
}

void PopupMainHub::OnCreated()
{
    Listen<GameSignals::ChapterUpdated>([this](int chapterNumber) { OnChapterUpdated(chapterNumber); });
    Listen<GameSignals::InventorySync>([this] { RefreshStarPinataBar(); });
}

void PopupMainHub::Open(const Properties& properties)
{
    m_direction = std::exchange(m_firstInitializationInSession, false) ? Direction::ApplicationStart : properties.direction;
    Setup(properties);
    Open();
}

void PopupMainHub::Setup(const Properties& properties)
{
    m_analytics->TutorialStepStart(3, "main_hub_access");
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::MainHubAccess);
    m_currentChapterNumber = properties.chapter.value_or(m_progress.GetLastPlayedChapterNum());
    GetObject().SetActive(true);
    SetChapter(properties.level);
    m_chapterInfo->GetObject().SetActive(IsFeatureUnlocked(UnlockableFeature::ChapterMenu));
    if (!m_networkManager->IsOnline())
        m_calendarEvents->RefreshEventStatuses();
    if (!m_entryRoutine.IsRunning())
        m_entryRoutine = {GetRuntime().GetRoutines(), m_entry.CoGreet()};
}

void PopupMainHub::OnAddedToHierarchy()
{
    const StatusBar& statusBar = m_popupManager->GetStatusBar();
    statusBar.GetProfileEntryPoint().UpdateView();
    statusBar.GetStarPinataBar().Setup();
}

void PopupMainHub::RefreshStarPinataBar()
{
    // The stars of the last level fly in first.
    if (!IsOpened() || !m_entry.HasShownGains())
        return;
    StarPinataProgressBar& bar = m_popupManager->GetStatusBar().GetStarPinataBar();
    bar.Setup();
    if (!bar.PreviousStarAmountsMatchCurrent())
        bar.RefreshBarProgress(GetRewardsSpawnPoint());
}

void PopupMainHub::OnExitOpening() { m_runEntryRoutine = m_entryRoutine.IsRunning(); }

void PopupMainHub::OnExitOpened() { m_runEntryRoutine = false; }

bool PopupMainHub::IsFeatureUnlocked(UnlockableFeature feature) const
{
    return m_progress.GetWonLevelNum() >= m_featureUnlocks->FindUnlockLevelForFeature(feature).value_or(0);
}

void PopupMainHub::SetChapter(std::optional<int> level)
{
    const LevelInfoConfig::Chapter* chapter = m_chapterDatabase->GetChapter(m_currentChapterNumber);
    if (!chapter)
        return;
    ShowLevels(level);
    PlaceLevels(*chapter);
    ShowEnds(*chapter);
    m_scrollView->GetContent().UpdateLayout();
    ScrollIn();
    ShowPlace(level.has_value());
}

void PopupMainHub::ShowLevels(std::optional<int> level)
{
    const std::vector<LevelInChapter> levels = m_chapterDatabase->GetLevels(m_currentChapterNumber);
    while (m_instantiated.size() < levels.size())
        m_instantiated.push_back(&m_templates->Create<MainHubLevelSelector>(m_levelSelector, *m_levels));
    for (std::size_t i = 0; i < m_instantiated.size(); i++)
        m_instantiated[i]->GetObject().SetActive(i < levels.size());

    m_lastPlayedLevelElement = nullptr;
    m_lastOpenLevelElement = nullptr;
    const int lastOpen = m_progress.GetLastOpenLevelNum();
    const int lastPlayed = m_progress.GetLastPlayedLevelNum();
    for (std::size_t i = 0; i < levels.size(); i++) {
        const LevelInChapter& shown = levels[i];
        SceneObject& button = m_instantiated[i]->GetObject();
        button.SetName(std::to_string(shown.sagaLevelNumber));
        const bool isAvailable = shown.sagaLevelNumber == lastOpen || m_gameProgress->LevelPlayedBefore(m_currentChapterNumber, shown.levelNumber);
        if (shown.sagaLevelNumber == level)
            m_levelToSnapTo = &button;
        if (isAvailable && shown.sagaLevelNumber == lastOpen)
            m_lastOpenLevelElement = &button;
        if (isAvailable && shown.sagaLevelNumber == lastPlayed)
            m_lastPlayedLevelElement = &button;
        m_lastLevelOfChapter = &button;
        const int stars = isAvailable ? m_gameProgress->GetLevelRecord(m_currentChapterNumber, shown.levelNumber).stars : 0;
        m_instantiated[i]->Setup(*this, shown, {.isLocked = !isAvailable, .stars = stars, .progressLevel = lastOpen});
    }
}

void PopupMainHub::PlaceLevels(const LevelInfoConfig::Chapter& chapter)
{
    const std::string map = "map-" + chapter.chapter->id;
    const auto levelCount = static_cast<int>(chapter.levels.size());
    for (int level = 0; level < levelCount; level++)
        m_instantiated[level]->GetObject().Get<Element>()->SetAnchoredPosition(m_roads->GetPlace(map, level, levelCount));
    m_traveler->SetActive(static_cast<bool>(m_lastOpenLevelElement));
    if (m_lastOpenLevelElement)
        m_traveler->Get<Element>()->SetAnchoredPosition(m_lastOpenLevelElement->Get<Element>()->GetAnchoredPosition());
}

void PopupMainHub::ShowEnds(const LevelInfoConfig::Chapter& chapter)
{
    const int wonChapter = m_gameProgress->GetCurrentChapter();
    const int wonLevel = m_gameProgress->GetLastLevel();
    const bool isWon
        = m_currentChapterNumber < wonChapter || (m_currentChapterNumber == wonChapter && wonLevel == static_cast<int>(chapter.levels.size()));
    const bool isFirst = m_currentChapterNumber == 1;
    m_previousChapterSelector->GetObject().SetActive(!isFirst);
    m_firstChapterPadding->SetActive(isFirst);
    if (!isFirst)
        m_previousChapterSelector->Setup(*this, GetSign(m_currentChapterNumber - 1));
    const bool isLast = m_chapterDatabase->IsLastChapter(m_currentChapterNumber);
    m_nextChapterSelector->GetObject().SetActive(!isLast);
    m_lastChapterPadding->SetActive(isLast);
    if (!isLast)
        m_nextChapterSelector->Setup(*this, GetSign(m_currentChapterNumber + 1), isWon);
    m_chapterInfo->Setup(chapter, m_currentChapterNumber, {.chapter = wonChapter, .level = wonLevel});
    m_playLabel->SetText(FormatText(m_localization->GetString("mainhub.play"), m_progress.GetLastOpenLevelNum()));
}

ImageName PopupMainHub::GetSign(int chapterNumber) const
{
    // It is named after the key of the chapter's name, "chapter.meadow_day".
    const std::string& name = m_chapterDatabase->GetChapter(chapterNumber)->chapter->chapterDisplayName;
    return ImageName("ui/chapter-sign-" + name.substr(name.find('.') + 1));
}

void PopupMainHub::ShowPlace(bool hasLevel)
{
    using enum Direction;
    if (hasLevel)
        return CenterLevelScrollToLevel();
    if (m_lastPlayedLevelElement && (m_direction == BackFromLevel || m_direction == BackFromOtherMenu)) {
        m_levelToSnapTo = m_lastPlayedLevelElement;
        CenterLevelScrollToLevel();
    } else if (m_lastOpenLevelElement && (m_direction == Progression || m_direction == ApplicationStart)) {
        m_levelToSnapTo = m_lastOpenLevelElement;
        CenterLevelScrollToLevel();
    } else {
        m_levelToSnapTo = m_lastLevelOfChapter;
    }
}

void PopupMainHub::CenterLevelScrollToLevel()
{
    if (!m_levelToSnapTo)
        return;
    m_scrollView->ShowInMiddle(*m_levelToSnapTo);
}

void PopupMainHub::ScrollIn()
{
    const float view = m_scrollView->GetObject().Get<Element>()->GetRect().GetSize().y;
    const float ratio = view / m_scrollView->GetContent().GetRect().GetSize().y;
    // The chapter's end is the upper one.
    if (m_direction == Direction::FromNextChapter)
        m_scrollView->SetNormalizedPosition({0, -ratio});
    else if (m_direction == Direction::FromPreviousChapter)
        m_scrollView->SetNormalizedPosition({0, 1 + ratio});
}

float PopupMainHub::GetDistanceFromCenter(const SceneObject& level) const
{
    const SceneObject& stage = m_scrollView->GetObject();
    return (stage.GetWorld().GetInverse() * level.GetWorldPosition()).y - stage.Get<Element>()->GetRect().GetCenter().y;
}

void PopupMainHub::OnUpdate()
{
    ShowShortcuts();
    if (m_runEntryRoutine && !m_entryRoutine.Step())
        m_runEntryRoutine = false;
}

void PopupMainHub::ShowShortcuts()
{
    const int openChapter = m_progress.GetLastOpenChapterNum();
    bool isBehind = m_currentChapterNumber > openChapter;
    bool isAhead = m_currentChapterNumber < openChapter;
    if (m_lastOpenLevelElement) {
        const float distance = GetDistanceFromCenter(*m_lastOpenLevelElement);
        isBehind = distance < static_cast<float>(-m_showShortcutDistance);
        isAhead = distance > static_cast<float>(m_showShortcutDistance);
    }
    m_leftShortcut->SetActive(isBehind);
    m_rightShortcut->SetActive(isAhead);
}

void PopupMainHub::OnBackButtonPress()
{
    // Not while something lies over the map.
    if (m_popupManager->GetOpenPopupCount() != 1)
        return;
    m_popupManager->GetPopup<PopupGenericChoice>().Open({.title = m_localization->GetString("popup.quit.game.title"),
        .message = m_localization->GetString("popup.quit.game.message"),
        .buttonLabel = m_localization->GetString("popup.quit.game.button"),
        .onAccepted = {*this, [this] { GetRuntime().Quit(); }},
        .deviceBackButtonTriggersCancel = true});
}

void PopupMainHub::ShowChapter(int chapterNumber, Direction direction)
{
    m_currentChapterNumber = chapterNumber;
    m_direction = direction;
    SetChapter(std::nullopt);
}

void PopupMainHub::OnNextChapterTapped()
{
    if (m_progress.RequireDownloadForChapter(m_currentChapterNumber + 1))
        m_assetBundleManager->OpenAssetDownloadPopup({*this, [this] { OnNextChapterTapped(); }});
    else
        ShowChapter(m_currentChapterNumber + 1, Direction::FromPreviousChapter);
}

void PopupMainHub::OnPreviousChapterTapped() { ShowChapter(m_currentChapterNumber - 1, Direction::FromNextChapter); }

void PopupMainHub::JumpToProgression()
{
    const int chapter = m_progress.GetLastOpenChapterNum();
    if (chapter != m_currentChapterNumber)
        return ShowChapter(chapter, Direction::Progression);
    m_levelToSnapTo = m_lastOpenLevelElement;
    CenterLevelScrollToLevel();
}

void PopupMainHub::OnChapterUpdated(int chapterNumber)
{
    if (IsRunning() && chapterNumber == m_currentChapterNumber)
        ShowChapter(chapterNumber, Direction::BackFromOtherMenu);
}

void PopupMainHub::ChangeChapterInfoParent(SceneObject& parent) { m_chapterInfo->GetObject().SetParent(parent); }

void PopupMainHub::OnChapterInfoTapped()
{
    if (!IsFeatureUnlocked(UnlockableFeature::ChapterMenu) || !IsOpened())
        return;
    m_popupManager->GetPopup<PopupChapterNavigation>().Open({.currentChapter = m_currentChapterNumber});
    Close();
}

Vec2 PopupMainHub::GetRewardsSpawnPoint() const
{
    const auto getLevel = [this](int levelNumber) {
        const auto index = std::clamp<std::size_t>(levelNumber, 1, m_instantiated.size()) - 1;
        return m_instantiated[index]->GetSpawnPoint().GetWorldPosition();
    };
    if (m_progress.GetLastPlayedLevelNum() != m_progress.GetLastOpenLevelNum())
        return getLevel(m_gameState->levelNumberInChapter);
    // The last level of a chapter opens the next one, which the player sees now.
    if (m_progress.GetLastPlayedChapterNum() != m_gameProgress->GetCurrentChapter())
        return m_previousChapterSelector->GetSpawnPoint().GetWorldPosition();
    return getLevel(m_gameProgress->GetLastLevel());
}

void PopupMainHub::UpdateView()
{
    auto* button = GetObject().GetInChildren<IOfferButton>();
    if (!button)
        return;
    button->Setup(m_offerManager->GetPrimaryOffer(), {*this, [this](const auto& shown) { ShowNextOffer(shown); }});
    button->SetButtonEnabled(false);
}

void PopupMainHub::ShowOffersAndEvents()
{
    m_events->Refresh();
    if (auto* button = GetObject().GetInChildren<IOfferButton>())
        button->SetButtonEnabled(true);
}

void PopupMainHub::ShowNextOffer(const std::shared_ptr<TargetedOffer>& shown)
{
    if (const TargetedOfferManager::Offer next = m_offerManager->GetOfferAfter(shown))
        GetObject().GetInChildren<IOfferButton>()->Setup(next, {*this, [this](const auto& offer) { ShowNextOffer(offer); }});
}

void PopupMainHub::OnPlayTapped(int levelNumber) { OpenLevelOpenDialogue(levelNumber); }

void PopupMainHub::OnNextLevelTapped() { ShowLevelOpenDialog(m_progress.GetLastOpen()); }

void PopupMainHub::OpenNextLevelDialogue()
{
    LevelPlace next;
    if (m_chapterDatabase->GetLevelNumber(m_progress.GetWonLevelNum() + 1, next.chapter, next.level))
        ShowLevelOpenDialog(next);
}

void PopupMainHub::ShowLevelOpenDialog(LevelPlace place)
{
    const auto open = [this, place](Direction direction) {
        if (m_currentChapterNumber != place.chapter)
            ShowChapter(place.chapter, direction);
        OpenLevelOpenDialogue(place.level);
    };
    if (m_progress.RequireDownloadForChapter(place.chapter))
        m_assetBundleManager->OpenAssetDownloadPopup({*this, [open] { open(Direction::FromPreviousChapter); }});
    else
        open(Direction::Progression);
}

void PopupMainHub::OpenLevelOpenDialogue(int levelNumber)
{
    const Callback<> open{*this, [this, levelNumber] { OpenPreLevelInfoPopup(levelNumber); }};
    if (!m_inventory->CanPlayLevel())
        return m_popupManager->GetPopup<PopupOutOfLives>().Open({.onDidRefillLives = open});
    if (m_progress.RequireDownloadForChapter(m_currentChapterNumber))
        return m_assetBundleManager->OpenAssetDownloadPopup(open);
    open();
}

void PopupMainHub::OpenPreLevelInfoPopup(int levelNumber)
{
    m_progress.SetPlayed(m_currentChapterNumber, levelNumber);
    m_gameManager->OpenSagaPreLevelInfoPopup(
        m_currentChapterNumber, levelNumber, {*this, [this] { Dispatch<GameSignals::CharacterSelectionCancelled>(); }});
    ReportFirstLevels(m_chapterDatabase->GetSagaLevelNumber(m_currentChapterNumber, levelNumber));
}

// The first steps of a new player are counted, to see where some stop.
void PopupMainHub::ReportFirstLevels(int sagaLevel)
{
    constexpr std::array STEPS{4, 9, 13};
    if (sagaLevel >= 1 && sagaLevel <= static_cast<int>(STEPS.size()))
        m_analytics->TutorialStepStart(STEPS[sagaLevel - 1], "open_level_" + std::to_string(sagaLevel));
}

}
