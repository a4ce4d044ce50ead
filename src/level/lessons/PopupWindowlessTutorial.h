#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Element;
}

namespace zarn {

class LocalizedText;

struct WindowlessTutorialProperties {
    std::string localizationKey = {};
    // How far the words stand above the middle of the screen.
    float messageYPos = 0;
    bool showArrow = false;
    // Darkens the lower part of the screen, so that the words can be read.
    bool bottomOverLay = false;
};

// A few words over a screen that goes on meanwhile. The next touch takes them away, whatever it does, and so does the back key.
class PopupWindowlessTutorial : public PopupWith<WindowlessTutorialProperties> {
public:
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void OnUpdate() override;
    void UpdateView() override;

    engine::Ref<LocalizedText> m_text;
    engine::Ref<engine::Element> m_messageBox;
    engine::Ref<engine::SceneObject> m_arrowContainer;
    engine::Ref<engine::SceneObject> m_bottomOverlay;
    BOOST_DESCRIBE_CLASS(PopupWindowlessTutorial, (Popup), (), (), (m_text, m_messageBox, m_arrowContainer, m_bottomOverlay))

    const engine::Input* m_touches = nullptr;
    bool m_isRead = false;
};

}
