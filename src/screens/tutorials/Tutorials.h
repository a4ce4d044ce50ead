#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "meta/mailbox/Mailbox.h"

namespace engine {
class Templates;
class View;
}

namespace zarn {

class ILocalization;
class Popup;
class PopupManager;
class PopupTutorial;

// Guides the player's finger on the map with a hand that points at things, above every screen.
class Tutorials : public engine::Component {
public:
    // There is one hand: it goes from the last thing to this one. Turned, it reaches there from the middle of the window; otherwise it
    // comes from the side where there is more room.
    void PointAtUIObject(const engine::SceneObject& object, bool rotate);
    void HideUIPointer();

    // Leads the player into the collection and to Kavu's page, and says how friends grow. The message that asked for it counts as read
    // at the end.
    engine::Routine CoCharacterUpgradeTutorial(std::shared_ptr<const Mailbox::Message> tutorialMessage);

private:
    void Inject(engine::Container& container) override;
    void OnDestroyed() override { HideUIPointer(); }
    PopupTutorial& Say(std::string_view messageKey);
    // Where there is no such thing, the words must do.
    void PointBelow(Popup* popup, std::string_view name);

    engine::TemplateName m_uiPointerTemplate;
    BOOST_DESCRIBE_CLASS(Tutorials, (Component), (), (), (m_uiPointerTemplate))

    engine::Templates* m_templates = nullptr;
    const engine::View* m_view = nullptr;
    PopupManager* m_popupManager = nullptr;
    const ILocalization* m_localization = nullptr;
    Mailbox* m_mailbox = nullptr;
    engine::Ref<engine::SceneObject> m_uiPointerInstance;
};

}
