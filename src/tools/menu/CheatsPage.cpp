/*
 * Offers buttons that change the clock, the lives and the currencies directly in the running game.
 * Draw puts its own rows first and then lets another page on the same object add to the same
 * controls, chosen by whether a level is running. Most buttons look up the inventory or use a
 * reference taken while drawing, and act only when pressed. The coin and gem buttons send
 * InventorySync after their change.
 */
#include "tools/menu/CheatsPage.h"
#include "engine/scene/SceneLoader.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/ServiceSignals.h"
#include "services/levels/GameStateObject.h"
#include "tools/menu/DebugUI.h"
#include "tools/menu/LevelCheats.h"
#include "tools/menu/MapCheats.h"
#include <algorithm>
#include <array>

using namespace engine;

namespace zarn {

namespace {

constexpr std::array UNLIMITED_LIVES_MINUTES{-60, -10, -1, 1, 10, 60};
// Each press multiplies the present scale, so from 1 it goes to 0.6 and then to 0.36.
constexpr float SLOWER = 0.6F;
constexpr float GAP_BELOW = 40;

}

void CheatsPage::Draw(DebugControls& controls)
{
    DrawTime(controls);
    DrawLives(controls);
    DrawUnlimitedLives(controls);
    controls.Row()
        .SimpleButton("Add Pinata x 100",
            [this] {
                m_services->Get<ZarnInventory>().OnLevelCompleteAddCoins(100);
                Dispatch<GameSignals::InventorySync>();
            })
        .SimpleButton("Add gems", [this] {
            m_services->Get<ZarnInventory>().Apply<InventoryDepositOperation>("Cheat", ItemType::HardCurrency, 100);
            Dispatch<GameSignals::InventorySync>();
        });
    controls.Row(GAP_BELOW);
    DebugPage* below = GetObject().Get<MapCheats>();
    // A level manager exists only while a level is being played, so without one the cheats for the
    // map are shown.
    if (m_services->Get<GameStateObject>().levelManager)
        below = GetObject().Get<LevelCheats>();
    below->Draw(controls);
}

void CheatsPage::DrawTime(DebugControls& controls)
{
    Clock& clock = GetRuntime().GetClock();
    controls.Row().SimpleButton("Restart scene", [this] { RestartScene(); });
    controls.Row()
        .SimpleButton("5 x Speed", [&clock] { clock.SetScale(5); })
        .SimpleButton("1 x Speed", [&clock] { clock.SetScale(1); })
        .SimpleButton("Speed Down", [&clock] { clock.SetScale(clock.GetScale() * SLOWER); });
}

void CheatsPage::RestartScene()
{
    // Without a loaded scene there is nothing to restart, and only the menu closes.
    if (const SceneObject* scene = m_services->Get<SceneLoader>().GetScene())
        m_menu->LoadScene(scene->GetName());
    m_menu->SetOpen(false);
}

void CheatsPage::DrawLives(DebugControls& controls)
{
    ZarnInventory& inventory = m_services->Get<ZarnInventory>();
    controls.Row().SimpleButton("Refill lives", [&inventory] { inventory.RefillLives(); }).SimpleButton("Empty lives", [&inventory] {
        inventory.ConsumeLives(inventory.GetLivesCount());
    });
    controls.Row()
        .SimpleButton("Add life", [&inventory] { inventory.AddLives(1); })
        .SimpleButton("Lose life",
            [&inventory] {
                // The count is looked at when the button is pressed, not when it is drawn, so that
                // no life is taken from an empty store.
                if (inventory.GetLivesCount() > 0)
                    inventory.ConsumeLives(1);
            })
        .SimpleButton("Refill time", [&inventory] { inventory.SetTimeTillLiveRefill(10); });
}

void CheatsPage::DrawUnlimitedLives(DebugControls& controls)
{
    // The index starts at 3, which is 1 minute. It has to stay within the array, since it is used
    // here without another check.
    const int minutes = UNLIMITED_LIVES_MINUTES[m_unlimLivesPeriod];
    controls.Row()
        .Label("Unlimited lives")
        .SimpleButton("-", [this] { m_unlimLivesPeriod -= m_unlimLivesPeriod > 0; })
        .Label(std::to_string(minutes) + " min")
        .SimpleButton("+", [this] { m_unlimLivesPeriod += m_unlimLivesPeriod + 1 < UNLIMITED_LIVES_MINUTES.size(); })
        .SimpleButton("Add", [this, minutes] { CheatAddUnlimitedLivesPeriod(minutes); })
        .SimpleButton("Expire", [this] { m_services->Get<ZarnInventory>().ExpireUnlimitedLives(); });
}

void CheatsPage::CheatAddUnlimitedLivesPeriod(int minutes)
{
    ZarnInventory& inventory = m_services->Get<ZarnInventory>();
    // The period takes the signed minutes as they are, while the item count below needs a deposit
    // or a withdrawal of a positive amount.
    inventory.AddUnlimitedLivesPeriod(minutes);
    const char* const item = ZarnInventory::UNLIMITED_LIVES_ITEM_ID;
    // The inventory counts the minutes that were given, and has none to give back but those.
    if (minutes >= 0)
        inventory.Apply<InventoryDepositOperation>("Cheat", ItemType::Lives, minutes, item);
    else if (const int taken = std::min(-minutes, inventory.GetCount(ItemType::Lives, item)); taken > 0)
        inventory.Apply<InventoryWithdrawOperation>("Cheat", ItemType::Lives, taken, item);
}

}
