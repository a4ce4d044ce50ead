#pragma once
#include "meta/gacha/GachaConfig.h"
#include "screens/tutorials/PopupGenericTutorial.h"
#include <vector>

namespace engine {
class Button;
class Element;
}

namespace zarn {

class PinataOfferButton;

// Leads the player's finger to a piñata: to its offer, from there to its price, or first to the menu's button for piñatas. It can block
// everything else meanwhile.
class PopupPinataTutorialForceCollect : public PopupGenericTutorial {
public:
    enum class State { Select, Purchase, Menu };
    struct Properties {
        State state = State::Select;
        LootTableCategory pinataCategory = LootTableCategory::Basic;
        // Only this offer can be chosen.
        bool forceSelection = true;
        // Goes on to the price.
        bool forcePurchase = true;
        // It has pointed at something. Without such an offer there is nothing to learn.
        engine::Callback<> onClose = {};
    };

    using PopupGenericTutorial::Open;
    void Open(Properties properties);
    void DebugOpen() override;

private:
    void OnCreated() override;
    void OnUpdate() override;
    void UpdateView() override;
    void OnEnterOpened() override;
    void OnExitClosing() override;
    void OnDisabled() override;

    void PointAtOffer();
    void DisableOtherOffers(const std::vector<PinataOfferButton*>& offers);
    void ListenToPrice();
    void FollowTarget();
    void OnPopupOpened(const Popup& popup);
    void GoOn(State state);
    void OnPurchasePinata() { Close(); }

    engine::Ref<engine::SceneObject> m_selectArrow;
    engine::Ref<engine::SceneObject> m_purchaseArrow;
    engine::Ref<engine::SceneObject> m_pinataButtonArrow;
    engine::Ref<engine::SceneObject> m_upperBlocker;
    engine::Ref<engine::SceneObject> m_lowerBlocker;
    engine::Ref<engine::SceneObject> m_narrowLowerBlocker;
    engine::Ref<engine::SceneObject> m_fullBlocker;
    BOOST_DESCRIBE_CLASS(PopupPinataTutorialForceCollect, (PopupGenericTutorial), (), (),
        (m_selectArrow, m_purchaseArrow, m_pinataButtonArrow, m_upperBlocker, m_lowerBlocker, m_narrowLowerBlocker, m_fullBlocker))

    Properties m_props;
    engine::Ref<const engine::Element> m_target;
    bool m_hasTarget = false;
    // They come back when the lesson goes.
    std::vector<engine::Ref<engine::Button>> m_disabledOffers;
};

}
