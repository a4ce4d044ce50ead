#pragma once
#include "engine/scene/Component.h"
#include "foundation/definitions/ItemType.h"

namespace engine {
class Templates;
}

namespace zarn {

class DebugUI;
class ILocalization;
class ParticleFlowEffect;
class PopupManager;
class TooltipSpawner;

// Opens every kind of dialog and effect at the tap of a button, without a game around them.
class PopupTestScene : public engine::Component {
public:
    // Whether a direct child's name begins with this.
    bool DoesChildExist(std::string_view childName) const;

private:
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
    // With the page from which every screen can be opened.
    bool m_openDebugUiAtStart = true;
    BOOST_DESCRIBE_CLASS(PopupTestScene, (Component), (), (),
        (m_tooltip, m_openDebugUiAtStart, ShowMessage, ShowQuestion, ShowTooltip, ShowStack, ShowQueue, ShowCoins, ShowGems))

    engine::Templates* m_templates = nullptr;
    PopupManager* m_popupManager = nullptr;
    // None in a build for players.
    DebugUI* m_debugUi = nullptr;
    ILocalization* m_localization = nullptr;
    ParticleFlowEffect* m_particleFlow = nullptr;
};

}
