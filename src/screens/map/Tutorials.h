#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Templates;
class View;
}

namespace zarn {

class PopupManager;

// Guides the player's finger on the map with a hand that points at things, above every screen.
class Tutorials : public engine::Component {
public:
    // There is one hand: it goes from the last thing to this one. Turned, it reaches there from the middle of the window; otherwise it
    // comes from the side where there is more room.
    void PointAtUIObject(const engine::SceneObject& object, bool rotate);
    void HideUIPointer();

private:
    void Inject(engine::Container& container) override;
    void OnDestroyed() override { HideUIPointer(); }

    engine::TemplateName m_uiPointerTemplate;
    BOOST_DESCRIBE_CLASS(Tutorials, (Component), (), (), (m_uiPointerTemplate))

    engine::Templates* m_templates = nullptr;
    const engine::View* m_view = nullptr;
    PopupManager* m_popupManager = nullptr;
    engine::Ref<engine::SceneObject> m_uiPointerInstance;
};

}
