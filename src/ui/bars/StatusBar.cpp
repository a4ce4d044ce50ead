/*
 * Controls which parts of the status bar are seen and can be tapped, passes inventory syncs on to
 * the counters, and opens the popups behind its buttons. After a gain, CoAnimateTokensGainingFlow
 * starts the coins, then the stars, then the experience from one point, and reports when they have
 * ended. Parts such as the coins and the profile may be absent during a sync, but the methods that
 * animate them or show their tooltip need them.
 */
#include "ui/bars/StatusBar.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "services/IServiceScreens.h"
#include "services/ServiceSignals.h"
#include "services/levels/LevelEntrance.h"
#include "ui/MenuScreens.h"
#include "ui/bars/ItemCounter.h"
#include "ui/bars/LivesCounter.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/bars/PinataTokensProgressBar.h"
#include "ui/bars/PlayerProfileEntryPoint.h"
#include "ui/bars/StarPinataProgressBar.h"
#include "ui/dialogs/PopupSettings.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ValueToText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<StatusBar> TYPE;

void StatusBar::Inject(Container& container) { container.Get(m_audio, m_screens, m_popupManager); }

void StatusBar::OnCreated()
{
    Listen<GameSignals::InventorySync>([this] { SyncCountersToInventory(); });
}

void StatusBar::ShowButtons(Buttons visible, bool interactive)
{
    m_buttonsVisible = visible;
    m_buttonsInteractive = interactive;
    for (const Part& part : m_parts) {
        part.object->SetActive(HasAny(visible, part.button));
        for (Button* button : part.object->GetAllInChildren<Button>())
            button->SetEnabled(interactive);
    }
    // These disappear when the bar is not interactive, while the buttons in the parts above are
    // merely disabled.
    for (const Ref<SceneObject>& refill : m_refillButtons)
        refill->SetActive(interactive);
    // Their buttons also depend on how many there are.
    if (m_lives)
        m_lives->SetInteractive(interactive);
}

// The reference points into m_counters and is good only as long as that entry stays in place. An
// item without a counter throws, so callers need not check the result.
const StatusBar::Counter& StatusBar::GetCounter(ItemType item) const
{
    const auto counter = std::ranges::find(m_counters, item, &Counter::item);
    if (counter == m_counters.end())
        throw std::invalid_argument("The status bar does not count this item: " + std::to_string(static_cast<int>(item)));
    return *counter;
}

void StatusBar::SyncCountersToInventory()
{
    for (ItemCounter* counter : GetObject().GetAllInChildren<ItemCounter>())
        counter->SyncToInventory();
    if (m_coins)
        m_coins->SyncCountersToInventory();
    if (m_profileEntryPoint)
        m_profileEntryPoint->UpdateView();
}

void StatusBar::ShowPinataTooltip()
{
    constexpr float SECONDS = 3;
    m_coins->ShowTooltip(SECONDS);
}

Routine StatusBar::CoAnimateTokensGainingFlow(Vec2 spawnPoint, Callback<> onComplete)
{
    // Counts the effects still under way. It is shared because the callbacks hold it too, and may
    // run after this routine has been stopped and its own variables are gone.
    const auto running = std::make_shared<int>(0);
    const auto begin = [this, &running] {
        ++*running;
        return Callback<>(*this, [running] { --*running; });
    };
    // Asked before the first wait, so that the answer is the one from the start of the flow.
    const bool hasExperience = m_profileEntryPoint->HasGainedExperience();
    if (m_coins->HasGainedCoins())
        m_coins->StartCoinsGainingAnimation(spawnPoint, begin());
    // The pause sets the stars apart from the coins, and is left out when no new stars will be
    // shown.
    if (!m_starPinataBar->PreviousStarAmountsMatchCurrent())
        co_await RealSeconds(m_starsEffectDelay);
    // Called even without new stars: the bar then calls back at once, and the count goes up and
    // straight down again.
    m_starPinataBar->RefreshBarProgress(spawnPoint, begin());
    if (hasExperience) {
        co_await RealSeconds(m_xpEffectDelay);
        m_profileEntryPoint->StartXpGainingAnimation(spawnPoint, begin());
    }
    const int* left = running.get();
    // With coins and experience but no new stars, the count stands at 2 after the last start,
    // unless the coins are already in, and reaches 0 when both have ended. With no gains at all it
    // is 0 already.
    co_await Until([left] { return *left == 0; });
    onComplete();
}

void StatusBar::OnGemButtonTapped()
{
    const MapMenuBar& menuBar = m_popupManager->GetMapMenuBar();
    // The tab alone would not do, since the menu bar remembers its last tab even while it is
    // inactive.
    if (menuBar.GetObject().IsActive() && menuBar.GetCurrentTab() == MapMenuBar::TabType::Shop)
        return;
    m_audio->PostEvent("sfx/ui/ui_select");
    // Outside the menu bar the shop is a popup over the current screen, so it brings its own close
    // button and layer.
    m_screens->Show(ShopScreen{
        .properties = {.showCloseButton = true, .overlayType = OverlayType::None, .orderInLayer = Popup::NAV_BAR_LAYER},
        .showPlayerGemsAndCoins = true,
        .originScreen = "main_hub",
    });
}

void StatusBar::OnLivesButtonTapped()
{
    // The tap is heard in any case, even if the lives cannot be refilled and no popup follows.
    m_audio->PostEvent("sfx/ui/ui_select");
    if (m_lives->IsRefillable())
        m_screens->Show(OutOfLivesScreen());
}

void StatusBar::OnSettingsButtonTapped()
{
    m_popupManager->GetPopup<PopupSettings>().Open();
    m_audio->PostEvent("sfx/ui/ui_select");
}

}
