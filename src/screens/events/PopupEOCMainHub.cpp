/*
 * Runs the hub of the end of content event: it shows rank, remaining time, an offer and the
 * chapter's scenery, and starts the next level. UpdateView fetches the event state first, because
 * the rest reads it. Signals and OnUpdate can both mark the event as expired, but only OnUpdate
 * acts on it, by closing all popups and having the menu bar go back. Playing a level passes
 * through checks for expiry, connection and nickname before LevelEntrance takes over. The scenery
 * is loaded in a routine and removed again in OnDisabled.
 */
#include "screens/events/PopupEOCMainHub.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"
#include "foundation/AssetUtility.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/events/EventScreens.h"
#include "meta/offers/TargetedOffer.h"
#include "screens/shop/TargetedOfferButton.h"
#include "services/ILocalization.h"
#include "services/IServiceScreens.h"
#include "services/LocalizedTime.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/levels/ChapterConfig.h"
#include "services/levels/LevelEntrance.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupEOCMainHub> TYPE;

void PopupEOCMainHub::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_assetBundleManager, m_calendarEvents, m_chapterConfig, m_levelEntrance, m_networkManager, m_screens, m_offers, m_templates);
}

void PopupEOCMainHub::OnCreated()
{
    // Signals about other events are ignored, and once the flag is set no later signal clears it.
    // The popup isn't closed from here; OnUpdate does that in its next run.
    const auto onExpired = [this](const ICalendarEventState& eventState) { m_isExpired = m_isExpired || IsOwnEvent(eventState); };
    Listen<GameSignals::EventTimeExpiredLocal>(onExpired);
    Listen<GameSignals::EventTimeExpiredServer>(onExpired);
    Listen<GameSignals::EventStateChanged>([this](const ICalendarEventState& eventState) {
        if (IsOwnEvent(eventState))
            RefreshRank();
    });
}

void PopupEOCMainHub::OnDisabled()
{
    // The scenery goes first, as it was made from the theme whose bundle is unloaded next.
    for (const std::unique_ptr<SceneObject>& scenery : m_background->GetChildren())
        scenery->Destroy();
    m_assetBundleManager->UnloadBundle(m_theme.Get());
    m_theme = {};
}

void PopupEOCMainHub::UpdateView()
{
    m_eventState = m_calendarEvents->GetCurrentEndOfContentEvent();
    RefreshRank();
    m_offerButton->Setup(m_offers->GetPrimaryOffer(), {*this, [this](const auto& offer) { ShowNextOffer(offer); }});
    BeginRoutine(CoLoadBackground());
}

void PopupEOCMainHub::OnUpdate()
{
    if (!m_eventState)
        return;
    m_timer->SetText(LocalizeTime(*m_localization, m_eventState->GetFormattedRemainingTime()));
    // The play button can disappear before the hub does: a player who has started sees the rank
    // and the ranking until an expiry signal arrives.
    m_playButton->SetActive(!m_eventState->IsExpired());
    // Whoever has played sees the ranking until the event has ended for all.
    m_isExpired = m_isExpired || (!m_eventState->IsStarted() && m_eventState->IsTimerExpired());
    // The event may expire while the popup is not fully open. The flag is kept, and leaving waits
    // until it is.
    if (!m_isExpired || !IsOpened())
        return;
    // Without a state OnUpdate returns at its top, so the popups are closed and the menu is called
    // just once.
    m_eventState = nullptr;
    // The menu bar waits for no popup that was taken away, so it goes on when this one is gone.
    MapMenuBar& menuBar = m_popupManager->GetMapMenuBar();
    menuBar.After(0, [&menuBar] { menuBar.OpenMapMenu(MapDirection::BackFromOtherMenu); });
    m_popupManager->CloseAllPopups();
}

bool PopupEOCMainHub::IsOwnEvent(const ICalendarEventState& eventState) const
{
    // Events are compared by id, not by address, since a signal may carry another state object for
    // the same event. Without a state no event is the own one.
    return m_eventState && m_eventState->GetEventId() == eventState.GetEventId();
}

void PopupEOCMainHub::RefreshRank()
{
    const bool isStarted = m_eventState && m_eventState->IsStarted();
    m_leaderboardButton->SetActive(isStarted);
    // Rank 5 is shown as "#5". An event that hasn't been started counts as rank 0, which leaves
    // the text empty.
    const int rank = isStarted ? m_eventState->GetRank() : 0;
    m_rank->SetText(rank > 0 ? "#" + std::to_string(rank) : "");
}

void PopupEOCMainHub::ShowNextOffer(const TargetedOfferManager::Offer& offer)
{
    // The next offer gets the same callback, so the button moves along the offers one by one.
    // After the last one it is left as it is.
    if (const TargetedOfferManager::Offer next = m_offers->GetOfferAfter(offer))
        m_offerButton->Setup(next, {*this, [this](const auto& shown) { ShowNextOffer(shown); }});
}

Routine PopupEOCMainHub::CoLoadBackground()
{
    const ChapterConfig::Chapter* chapter = m_chapterConfig->GetEventChapter("SpaceRace");
    if (!chapter)
        co_return;
    if (m_assetBundleManager->IsInitialized()) {
        // This one stays for all the other places.
        AssetBundleAsync shared = m_assetBundleManager->GetBundleAsync("theme_shared");
        // The shared bundle is awaited before the theme and isn't stored in m_theme, so OnDisabled
        // doesn't unload it.
        co_await shared;
        AssetBundleAsync theme = m_assetBundleManager->GetBundleAsync(AssetUtility::GetBundleName(chapter->chapterGraphic));
        co_await theme;
        m_theme = theme.GetAssetBundle();
    }
    // The old scenery is removed only after the waiting, so it stays visible until the new one is
    // ready, and a repeated UpdateView doesn't pile up two.
    for (const std::unique_ptr<SceneObject>& scenery : m_background->GetChildren())
        scenery->Destroy();
    m_templates->Create(AssetUtility::GetTemplate(chapter->chapterGraphic), *m_background);
}

void PopupEOCMainHub::BackToMainHub() { m_popupManager->GetMapMenuBar().OpenMapMenu(MapDirection::BackFromOtherMenu); }

void PopupEOCMainHub::OpenLeaderboard()
{
    if (!m_networkManager->IsOnline())
        return ShowConnectionError();
    m_screens->Show(EventLeaderboardScreen{.eventState = m_eventState});
}

void PopupEOCMainHub::PlayNextEventLevel()
{
    if (m_isExpired || !m_eventState)
        return;
    // The levels come from the server, too.
    if (!m_networkManager->IsOnline() || m_eventState->GetLevelSequenceSize() == 0)
        return ShowConnectionError();
    if (m_networkManager->GetConnection().GetProfile().HasNickname())
        return StartNextLevel();
    // The player can close the name screen without choosing a name, so the nickname is checked
    // again before the level starts.
    m_screens->Show(ChooseNameScreen(), {*this, [this] {
                                             if (m_networkManager->GetConnection().GetProfile().HasNickname())
                                                 StartNextLevel();
                                         }});
}

void PopupEOCMainHub::StartNextLevel()
{
    // The event may have run out while the name screen was open. OnUpdate drops m_eventState only
    // when m_isExpired is set, so this check also keeps the code below from using that null
    // pointer.
    if (m_isExpired)
        return;
    const EventLevel next = m_eventState->GetNextUncompletedLevel();
    m_levelEntrance->OpenEventLevelDialogue(m_eventState->GetEventId(), next.name, next.number);
}

void PopupEOCMainHub::ShowConnectionError()
{
    // Closing the message leads back to the main hub, whichever action met the error.
    m_popupManager->GetPopup<PopupGenericMessage>().Open({
        .title = m_localization->GetString("popup.connectionerror.title"),
        .message = m_localization->GetString("popup.connectionerror.message"),
        .onClosed = {*this, [this] { BackToMainHub(); }},
    });
}

}
