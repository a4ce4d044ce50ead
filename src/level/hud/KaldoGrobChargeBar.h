#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
}

namespace zarn {

// The fuel with which Kaldo makes bubbles stronger. Some of it may be promised to bubbles that already wait in the catapult. It is seen
// while there is any.
class KaldoGrobChargeBar : public engine::Component {
public:
    void Show();
    void Hide() { m_slotContainer->SetActive(false); }
    void ModifyCharge(int chargeDelta);

private:
    enum class ChargeState { Uncharged, ReservedCharge, UnreservedCharge };

    void OnStarted() override;
    // Promises some of it.
    void ReserveCharge(int reserveChange);
    void AddToReserves(int reserveChange);
    void DepleteCharge(int amount);
    bool HasCharge() const { return m_unreservedCharge + m_reservedCharge > 0; }
    void RefreshVisual();
    void SetSlotState(engine::Image& slot, ChargeState state, bool immediate);

    engine::Ref<engine::SceneObject> m_slotContainer;
    std::vector<engine::Ref<engine::Image>> m_chargeIndexes;
    engine::ImageName m_chargedSprite;
    engine::ImageName m_reservedSprite;
    engine::ImageName m_beingConsumedSprite;
    engine::ImageName m_unchargedSprite;
    BOOST_DESCRIBE_CLASS(KaldoGrobChargeBar, (Component), (), (),
        (m_slotContainer, m_chargeIndexes, m_chargedSprite, m_reservedSprite, m_beingConsumedSprite, m_unchargedSprite))

    int m_unreservedCharge = 0;
    int m_reservedCharge = 0;
};

}
