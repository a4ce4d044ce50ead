/*
 * Gathers the signals of a login as bits in m_initSteps and starts dependent work when a set of
 * them is complete. Configs and level packs together open offers and piñatas; synced chapters on
 * top of them mean that the game is online. Inject must come first, as it creates the connection
 * that Initialize and the getters use.
 */
#include "services/NetworkManager.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/offers/TargetedOfferManager.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/RemoteAppConfig.h"
#include "services/gameserver/ServerRequestHandler.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"

using namespace engine;

namespace zarn {

void NetworkManager::Inject(Container& services)
{
    services.Get(m_requestHandler, m_inventory, m_gameProgress, m_gameConfig, m_characterDatabase, m_gachaManager, m_featureUnlocks, m_chapters,
        m_offers, m_analyticsEvents);
    m_connection.emplace(GetRuntime(), *m_requestHandler, *m_inventory, *m_gameProgress, services.Get<RemoteAppConfig>());
}

void NetworkManager::Initialize()
{
    m_connection->Logout();
    Listen<GameSignals::UserChanged>([this] {
        m_requestHandler->RefuseAll();
        m_connection->Logout();
    });
    // Forgetting the steps lets OnInitialized and OnOnline run again once the new login has
    // brought everything anew.
    Listen<GameSignals::OnOrvelLoginStart>([this] { m_initSteps = None; });
    Listen<GameSignals::AllConfigsReady>([this] { MarkStep(ConfigsLoaded); });
    Listen<GameSignals::LevelPackLoaded>([this] { MarkStep(LevelPacksLoaded); });
    Listen<GameSignals::AllChaptersUpdated>([this] {
        // Before the step is marked, so that the experience is already there if this step leads to
        // OnOnline.
        DepositGainedXpToOldPlayerIfNeeded();
        MarkStep(ChaptersSynced);
    });
}

bool NetworkManager::IsOnline() const { return m_requestHandler->IsOnline(); }

void NetworkManager::NewUserReLogin()
{
    m_connection->Logout();
    m_connection->Login({*this, [this] { m_characterDatabase->SyncToInventory(); }});
}

// Compares the bits before and after, so a set counts only at the step that completes it. Steps 1,
// 2, 4 reach Initialized at 3 and Online at 7; steps 4, 1, 2 reach both at once. Marking a step
// twice does nothing more.
void NetworkManager::MarkStep(InitSteps step)
{
    const int before = std::exchange(m_initSteps, m_initSteps | step);
    const auto hasReached = [&](InitSteps all) { return (m_initSteps & all) == all && (before & all) != all; };
    // Decided before OnInitialized runs: a step marked from within it would change m_initSteps,
    // and OnOnline could then run twice.
    const bool isOnline = hasReached(Online);
    // The chapters can come first; offers and piñatas must be ready before the map opens all the same.
    if (hasReached(Initialized))
        OnInitialized();
    if (isOnline)
        OnOnline();
}

void NetworkManager::OnInitialized()
{
    m_offers->InitializeOffers();
    m_gameProgress->RecalculateLocalStars(*m_chapters);
    m_gachaManager->EnsureStarPinataInitialState();
    // NewUserReLogin may have logged in already or be about to, and a second login must not cross
    // it.
    if (m_requestHandler->GetOrvel().IsLoggedIn() && !m_connection->IsLoggedIn() && !m_connection->IsLoginInProgress())
        m_connection->Login();
}

void NetworkManager::OnOnline()
{
    // Counted again, since the chapters may have been synced only after OnInitialized.
    m_gameProgress->RecalculateLocalStars(*m_chapters);
    m_analyticsEvents->AppStartState();
}

void NetworkManager::DepositGainedXpToOldPlayerIfNeeded()
{
    // A higher level or any experience shows that the player has some already, which keeps this
    // from being given twice.
    if (m_connection->GetProfile().level > 1 || m_inventory->GetCount(ItemType::Experience) > 0)
        return;
    const int firstLevel = m_featureUnlocks->GetFirstLevelThatGivesXP();
    const int lastLevel = m_chapters->GetSagaLevelNumber(m_gameProgress->GetCurrentChapter(), m_gameProgress->GetLastLevel());
    // With a first level of 10, a last level of 25 and 4 xp for each, this gives 60. Players who
    // are not past the first level get 0, not a negative amount.
    const int xp = std::max(lastLevel - firstLevel, 0) * m_gameConfig->GetPlayerProfileConfig().GetData().xpPerSagaLevelWin;
    // Nothing is worth no operation: the next answer of the server would ask for another one.
    if (xp == 0)
        return;
    LogInfo(FormatText("Giving {0} xp for level range from {1} to {2}", xp, firstLevel, lastLevel));
    m_inventory->AddExperience(xp, "OldPlayer");
}

}
