/*
 * Runs the map's main screen: it puts a chapter on the road, greets the player and leads on to
 * level dialogs, offers and the choice of chapters. Open settles the direction, and Setup shows
 * the chapter and prepares the greeting before the popup itself opens. OnUpdate then steps the
 * greeting, but only between the end of the opening and the end of the opened state. The road
 * keeps the number of the shown chapter, and the other methods ask it for that.
 */
#include "screens/map/PopupMainHub.h"
#include "audio/music/TavrelForZarn.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/offers/TargetedOffer.h"
#include "meta/offers/TargetedOfferManager.h"
#include "screens/map/IOfferButton.h"
#include "screens/map/MainHubChapterInfo.h"
#include "screens/map/MainHubEventsProxy.h"
#include "screens/map/MainHubRoad.h"
#include "screens/map/PopupChapterNavigation.h"
#include "screens/tutorials/PopupChapterNaviTutorial.h"
#include "services/ILocalization.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/levels/LevelEntrance.h"
#include "services/player/GameProgress.h"
#include "ui/bars/PlayerProfileEntryPoint.h"
#include "ui/bars/StarPinataProgressBar.h"
#include "ui/dialogs/PopupGenericChoice.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupMainHub> TYPE;

void PopupMainHub::Inject(Container& container)
{
    Popup::Inject(container);
    m_entry.Inject(container);
    container.Get(m_analytics, m_assetBundleManager, m_calendarEvents, m_chapterDatabase, m_featureUnlocks, m_gameProgress, m_levelEntrance,
        m_networkManager, m_offerManager, m_progress);
}

void PopupMainHub::OnCreated()
{
    Listen<GameSignals::ChapterUpdated>([this](int chapterNumber) { OnChapterUpdated(chapterNumber); });
    Listen<GameSignals::InventorySync>([this] { RefreshStarPinataBar(); });
}

void PopupMainHub::Open(const Properties& properties)
{
    // While the flag is set, ApplicationStart overrules the direction asked for. The exchange
    // clears it, so later calls keep their own.
    m_direction = std::exchange(m_firstInitializationInSession, false) ? Direction::ApplicationStart : properties.direction;
    Setup(properties);
    Open();
}

void PopupMainHub::Setup(const Properties& properties)
{
    m_analytics->TutorialStepStart(3, "main_hub_access");
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::MainHubAccess);
    GetObject().SetActive(true);
    ShowChapter(properties.chapter.value_or(m_progress->GetLastPlayedChapterNum()), m_direction, properties.level);
    m_chapterInfo->GetObject().SetActive(IsFeatureUnlocked(UnlockableFeature::ChapterMenu));
    if (!m_networkManager->IsOnline())
        m_calendarEvents->RefreshEventStatuses();
    // A hub that is set up again in the middle of its greeting keeps that routine instead of
    // greeting from the start.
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
    // Only a changed amount is played out, starting from the place on the road where the last
    // level's rewards appear.
    if (!bar.PreviousStarAmountsMatchCurrent())
        bar.RefreshBarProgress(GetRewardsSpawnPoint());
}

void PopupMainHub::OnExitOpening() { m_runEntryRoutine = m_entryRoutine.IsRunning(); }

// This stops only the steps. The routine itself is kept, so a greeting that was cut short goes on
// after the next opening.
void PopupMainHub::OnExitOpened() { m_runEntryRoutine = false; }

bool PopupMainHub::IsFeatureUnlocked(UnlockableFeature feature) const { return m_featureUnlocks->IsOpen(feature); }

void PopupMainHub::OnUpdate()
{
    // Step is not called while the flag is down, and its false at the end of the greeting lowers
    // the flag.
    if (m_runEntryRoutine && !m_entryRoutine.Step())
        m_runEntryRoutine = false;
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

void PopupMainHub::ShowChapter(int chapterNumber, Direction direction, std::optional<int> level)
{
    // The road comes first, because it settles which chapter is really shown, and the chapter info
    // below is filled from that.
    m_road->SetChapter(*this, chapterNumber, direction, level);
    const LevelPlace next = m_progress->GetNextToPlay();
    // The label counts through the whole saga, and its level may lie in another chapter than the
    // one on show.
    m_playLabel->SetText(FormatText(m_localization->GetString("mainhub.play"), m_chapterDatabase->GetSagaLevelNumber(next.chapter, next.level)));
    // The road may end before the chapter that was meant.
    const int shown = GetCurrentChapterNumber();
    // The place handed over is the player's own progress, whichever chapter is shown. Without a
    // chapter the info stays as it was.
    if (const LevelInfoConfig::Chapter* chapter = m_chapterDatabase->GetChapter(shown))
        m_chapterInfo->Setup(*chapter, shown, {.chapter = m_gameProgress->GetCurrentChapter(), .level = m_gameProgress->GetLastLevel()});
}

int PopupMainHub::GetCurrentChapterNumber() const { return m_road->GetChapterNumber(); }

const SceneObject& PopupMainHub::GetMap() const { return m_road->GetMap(); }

Vec2 PopupMainHub::GetRewardsSpawnPoint() const { return m_road->GetRewardsSpawnPoint(); }

void PopupMainHub::OnNextChapterTapped()
{
    // The callback comes back to this method, so the chapter number and the need for a download
    // are both looked up again before anything is shown.
    if (m_progress->RequireDownloadForChapter(GetCurrentChapterNumber() + 1))
        m_assetBundleManager->OpenAssetDownloadPopup({*this, [this] { OnNextChapterTapped(); }});
    else
        ShowChapter(GetCurrentChapterNumber() + 1, Direction::FromPreviousChapter);
}

void PopupMainHub::OnPreviousChapterTapped() { ShowChapter(GetCurrentChapterNumber() - 1, Direction::FromNextChapter); }

void PopupMainHub::JumpToProgression()
{
    // If the chapter is already on show, the road is not set up again and only has to show the
    // level.
    const int chapter = m_progress->GetLastOpenChapterNum();
    if (chapter == GetCurrentChapterNumber())
        m_road->ShowLevelToBeWon();
    else
        ShowChapter(chapter, Direction::Progression);
}

void PopupMainHub::OnChapterUpdated(int chapterNumber)
{
    // A change to a chapter that is not on show needs no redrawing.
    if (IsRunning() && chapterNumber == GetCurrentChapterNumber())
        ShowChapter(chapterNumber, Direction::BackFromOtherMenu);
}

void PopupMainHub::ChangeChapterInfoParent(SceneObject& parent) { m_chapterInfo->GetObject().SetParent(parent); }

void PopupMainHub::OnChapterInfoTapped()
{
    if (!IsFeatureUnlocked(UnlockableFeature::ChapterMenu) || !IsOpened())
        return;
    // ChangeChapterInfoParent may have hung the info under another object, so it is taken back
    // before the lesson closes.
    TakeChapterInfoBack();
    if (auto* lesson = m_popupManager->GetOpenedPopup<PopupChapterNaviTutorial>())
        lesson->Close();
    // The navigation hands this number back to the hub when the player leaves it without a choice.
    m_popupManager->GetPopup<PopupChapterNavigation>().Open({.currentChapter = GetCurrentChapterNumber()});
    Close();
}

void PopupMainHub::UpdateView()
{
    auto* button = GetObject().GetInChildren<IOfferButton>();
    // The button is optional: a hub without one shows no offer, and ShowOffersAndEvents allows for
    // that too.
    if (!button)
        return;
    button->Setup(m_offerManager->GetPrimaryOffer(), {*this, [this](const auto& shown) { ShowNextOffer(shown); }});
    // The offer is set up already, but the button stays disabled until ShowOffersAndEvents enables
    // it.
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
    // Each setup passes the same callback on, so the button moves from offer to offer. When none
    // follows, it keeps the one it has.
    if (const TargetedOfferManager::Offer next = m_offerManager->GetOfferAfter(shown))
        GetObject().GetInChildren<IOfferButton>()->Setup(next, {*this, [this](const auto& offer) { ShowNextOffer(offer); }});
}

void PopupMainHub::OnPlayTapped(int levelNumber)
{
    // The number counts within the chapter on show, so the two together name the level.
    m_levelEntrance->OpenLevelOpenDialogue({.chapter = GetCurrentChapterNumber(), .level = levelNumber});
}

void PopupMainHub::OnNextLevelTapped() { ShowLevelOpenDialog(m_progress->GetNextToPlay()); }

void PopupMainHub::OpenNextLevelDialogue()
{
    // Won levels count through the whole saga: with 40 won, number 41 is turned back into a
    // chapter and a level. If there is no such level, no dialog opens.
    if (const std::optional<LevelPlace> next = m_chapterDatabase->GetLevelNumber(m_progress->GetWonLevelNum() + 1))
        ShowLevelOpenDialog(*next);
}

void PopupMainHub::ShowLevelOpenDialog(LevelPlace place)
{
    // The place is captured by value, so the repeated call still means the same level after this
    // one has returned.
    if (m_progress->RequireDownloadForChapter(place.chapter))
        return m_assetBundleManager->OpenAssetDownloadPopup({*this, [this, place] { ShowLevelOpenDialog(place); }});
    // Its land lies behind the dialog.
    if (place.chapter != GetCurrentChapterNumber())
        ShowChapter(place.chapter, Direction::Progression);
    // This comes last because MapGround takes its chapter from the hub, which must have changed
    // over before the dialog takes its place.
    m_levelEntrance->OpenLevelOpenDialogue(place);
}

}
