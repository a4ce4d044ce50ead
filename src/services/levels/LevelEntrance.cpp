/*
 * Leads the player to the start dialog of a level through a chain of checks: a life first, then
 * the chapter's download, then the dialog. A check that fails shows its own screen and hands it a
 * callback that takes the chain up again. Levels of events skip these checks and go straight to
 * the GameManager.
 */
#include "services/levels/LevelEntrance.h"
#include "engine/scene/Container.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/IServiceScreens.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"

using namespace engine;

namespace zarn {

void LevelEntrance::Inject(Container& services)
{
    services.Get(m_analytics, m_assetBundleManager, m_chapterDatabase, m_gameManager, m_inventory, m_progress, m_screens);
}

void LevelEntrance::OpenLevelOpenDialogue(LevelPlace place)
{
    // The refill starts the checks from the top, so a missing download is still noticed
    // afterwards. The place is captured by value, as the callback runs after this call has
    // returned.
    if (!m_inventory->CanPlayLevel())
        return m_screens->Show(OutOfLivesScreen{.onDidRefillLives = {*this, [this, place] { OpenLevelOpenDialogue(place); }}});
    if (m_progress->RequireDownloadForChapter(place.chapter))
        return m_assetBundleManager->OpenAssetDownloadPopup({*this, [this, place] { OpenPreLevelInfoPopup(place); }});
    OpenPreLevelInfoPopup(place);
}

void LevelEntrance::OpenEventLevelDialogue(const std::string& eventId, const std::string& levelName, int eventLevelNumber)
{
    m_gameManager->OpenEventPreLevelInfoPopup(eventId, levelName, eventLevelNumber, GetWayBack());
}

void LevelEntrance::OpenPreLevelInfoPopup(LevelPlace place)
{
    m_progress->SetPlayed(place);
    m_gameManager->OpenSagaPreLevelInfoPopup(place.chapter, place.level, GetWayBack());
    m_analytics->LevelStepStart(AnalyticsEvents::LevelStep::Open, m_chapterDatabase->GetSagaLevelNumber(place.chapter, place.level));
}

// The screen that led here has closed by then.
Callback<> LevelEntrance::GetWayBack()
{
    return {*this, [this] { Dispatch<GameSignals::CharacterSelectionCancelled>(); }};
}

}
