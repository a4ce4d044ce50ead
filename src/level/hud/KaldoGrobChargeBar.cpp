/*
 * Counts fuel in two parts, free and reserved, and draws both on one row of slots. Signals add,
 * use up or reserve fuel; the slots are then derived from the two counts. A slot that runs empty
 * shows a consuming picture for a second before the row may hide.
 */
#include "level/hud/KaldoGrobChargeBar.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "puzzle/LevelSignals.h"

using namespace engine;

namespace zarn {

static const ComponentType<KaldoGrobChargeBar> TYPE;

namespace {

constexpr int MAX_FUEL = 5;
constexpr float CONSUMING_SECONDS = 1;

}

void KaldoGrobChargeBar::OnStarted()
{
    Listen<GameSignals::ChangeKaldoGrobFuelAmount>([this](int change) { ModifyCharge(change); });
    Listen<GameSignals::BoostBubblesInCarousel>([this](int shots) { ReserveCharge(shots); });
    // Immediate, so that no slot plays the consuming picture at the start.
    for (const Ref<Image>& slot : m_chargeIndexes)
        SetSlotState(*slot, ChargeState::Uncharged, true);
    Hide();
}

void KaldoGrobChargeBar::Show()
{
    if (m_slotContainer->IsActiveSelf())
        return;
    m_slotContainer->SetActive(true);
    RefreshVisual();
}

void KaldoGrobChargeBar::ModifyCharge(int chargeDelta)
{
    if (chargeDelta < 0)
        DepleteCharge(-chargeDelta);
    else
        AddToReserves(chargeDelta);
    if (HasCharge())
        Show();
    RefreshVisual();
}

void KaldoGrobChargeBar::AddToReserves(int reserveChange)
{
    // Both parts share five places: with 2 reserved and 2 free, adding 3 gives min(5, 3) = 3 free,
    // and the rest is lost.
    m_unreservedCharge = std::min(m_unreservedCharge + reserveChange, MAX_FUEL - m_reservedCharge);
}

void KaldoGrobChargeBar::DepleteCharge(int amount)
{
    // Reserved fuel goes first. With 2 reserved and 3 free, an amount of 4 takes both reserved
    // ones and 2 free ones, which leaves 1.
    const int promised = std::min(amount, m_reservedCharge);
    m_reservedCharge -= promised;
    m_unreservedCharge -= std::min(amount - promised, m_unreservedCharge);
}

void KaldoGrobChargeBar::ReserveCharge(int reserveChange)
{
    const int moved = std::min(m_unreservedCharge, reserveChange);
    m_unreservedCharge -= moved;
    m_reservedCharge += moved;
}

void KaldoGrobChargeBar::RefreshVisual()
{
    for (int i = 0; i < static_cast<int>(m_chargeIndexes.size()); i++) {
        const bool isPromised = i < m_unreservedCharge + m_reservedCharge;
        // Free fuel fills the first slots, reserved fuel the next: with 2 and 1, slot 2 is the
        // reserved one.
        const ChargeState state = i < m_unreservedCharge ? ChargeState::UnreservedCharge
            : isPromised                                 ? ChargeState::ReservedCharge
                                                         : ChargeState::Uncharged;
        SetSlotState(*m_chargeIndexes[static_cast<std::size_t>(i)], state, false);
    }
}

void KaldoGrobChargeBar::SetSlotState(Image& slot, ChargeState state, bool immediate)
{
    if (state != ChargeState::Uncharged) {
        slot.SetPicture(state == ChargeState::ReservedCharge ? m_reservedSprite : m_chargedSprite);
        return;
    }
    // Without the second test, each refresh would play the consuming picture on slots that are
    // long empty.
    if (immediate || slot.GetPicture() == m_unchargedSprite) {
        slot.SetPicture(m_unchargedSprite);
        return;
    }
    slot.SetPicture(m_beingConsumedSprite);
    After(CONSUMING_SECONDS, [this, &slot] {
        // It may have been filled again meanwhile.
        if (slot.GetPicture() == m_beingConsumedSprite)
            slot.SetPicture(m_unchargedSprite);
        // Asked only now, so that the last slot is seen being consumed before the row goes.
        if (!HasCharge())
            Hide();
    });
}

}
