#pragma once
#include "engine/scene/Component.h"
#include "foundation/definitions/ItemType.h"

namespace engine {
class Templates;
}

namespace zarn {

class ILocalization;
class ParticleFlowEffect;
class PopupManager;
class TooltipSpawner;

// Opens every kind of dialog and effect at the tap of a button, without a game around them.
class PopupTestScene : public engine::Component {
    void Inject(engine::Container& container) override;
    void OnStarted() override;

    void ShowMessage();
    void ShowQuestion();
    void ShowTooltip();
    // Two dialogs at once, each with an overlay.
    void ShowStack();
    void ShowQueue();
    void ShowCoins();
    void ShowGems();

    void Gain(ItemType item, int amount);

    engine::Ref<TooltipSpawner> m_tooltip;
    BOOST_DESCRIBE_CLASS(
        PopupTestScene, (Component), (), (), (m_tooltip, ShowMessage, ShowQuestion, ShowTooltip, ShowStack, ShowQueue, ShowCoins, ShowGems))

    engine::Templates* m_templates = nullptr;
    PopupManager* m_popupManager = nullptr;
    ILocalization* m_localization = nullptr;
    ParticleFlowEffect* m_particleFlow = nullptr;
};

}
