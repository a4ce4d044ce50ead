/*
 * Shows the player's coins as a number and as a bar measured against the price of the basic
 * piñata. Setup reads the price whenever the component is enabled, and each change of the counter
 * refills the bar through its Changed signal. Gained coins wait in m_gainedCoins and are left out
 * of the shown amount until the flow brings them in.
 */
#include "ui/bars/PinataTokensProgressBar.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/ILocalization.h"
#include "services/IServiceScreens.h"
#include "ui/MenuScreens.h"
#include "ui/effects/GainingFlow.h"
#include "ui/popups/TooltipSpawner.h"
#include "ui/widgets/ValueToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<PinataTokensProgressBar> TYPE;

void PinataTokensProgressBar::Inject(Container& container) { container.Get(m_gachaManager, m_localization, m_screens, m_inventory); }

void PinataTokensProgressBar::OnCreated()
{
    Listen(m_coinsCounter->Changed, [this] { RefreshProgress(); });
}

void PinataTokensProgressBar::Setup()
{
    // Without an offer the requirement is 0, which also keeps the bar empty. A cost of 50 gives
    // the format "{0}/50".
    const PinataOffer* offer = m_gachaManager->GetBasicPinataOffer();
    m_tokenRequirement = offer ? offer->cost : 0;
    m_coinsCounter->SetFormat(offer ? "{0}/" + std::to_string(offer->cost) : "");
}

void PinataTokensProgressBar::RefreshProgress()
{
    // Guards the division. The casts matter too: 30 of 50 coins must give 0.6, where whole numbers
    // would give 0.
    const bool hasGoal = m_tokenRequirement > 0;
    m_coinsProgressBar->SetFill(hasGoal ? static_cast<float>(m_coinsCounter->GetValue()) / static_cast<float>(m_tokenRequirement) : 0);
}

void PinataTokensProgressBar::SyncCountersToInventory()
{
    // Added, not assigned, so that coins still waiting from an earlier call stay held back. With
    // 120 coins and 20 of them waiting, the counter shows 100.
    m_gainedCoins += m_inventory->ConsumeGainedCoins();
    // Some of them may be spent already.
    m_coinsCounter->SetValue(std::max(m_inventory->GetSoftCurrency() - m_gainedCoins, 0));
}

void PinataTokensProgressBar::StartCoinsGainingAnimation(Vec2 spawnPoint, Callback<> onComplete)
{
    const int particles = m_flow->GetParticlesCount(m_gainedCoins);
    // Rounds down: 17 coins on 5 particles make 3 each, and the last 2 are left for onComplete.
    // With no particles the division is skipped, and the whole amount comes at the end.
    const int worth = particles > 0 ? m_gainedCoins / particles : 0;
    m_flow->Begin({
        .particlesCount = particles,
        .from = spawnPoint,
        .onArrival = {*this,
            [this, worth] {
                m_gainedCoins -= worth;
                SyncCountersToInventory();
            }},
        // What did not divide comes now.
        .onComplete = {*this,
            [this, onComplete = std::move(onComplete)] {
                m_gainedCoins = 0;
                SyncCountersToInventory();
                onComplete();
            }},
    });
}

void PinataTokensProgressBar::OnTapped()
{
    constexpr float SECONDS = 2;
    ShowTooltip(SECONDS);
}

void PinataTokensProgressBar::OnBasicPinataInfoMessage() { m_screens->Show(PinataInfoScreen{.category = LootTableCategory::Basic}); }

void PinataTokensProgressBar::ShowTooltip(float seconds)
{
    const bool isFull = m_gachaManager->HasEnoughTokensForBasicGacha();
    m_tooltip->SetData({
        .text = m_localization->GetString(std::string("mainhub.topbar.pinatatokens.tooltip.") + (isFull ? "full_but_offline" : "default")),
        .autoCloseTime = seconds,
        .location = Tooltip::ToolTipLocation::Bottom,
    });
    m_tooltip->SpawnTooltip();
}

}
