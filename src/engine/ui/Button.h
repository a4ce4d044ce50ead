#pragma once
#include "engine/core/Name.h"
#include "engine/scene/NamedCall.h"
#include "engine/ui/TouchTarget.h"
#include <memory>
#include <vector>

namespace engine {

class Image;

// Something to tap. It gives way under the finger, and looks gray while it cannot be used.
class Button : public TouchTarget {
public:
    // What code does on a click; content names its own calls, which come first.
    Signal<>& GetClicked() { return *m_clicks; }
    // Forgets all that a click did until now, whoever asked for it.
    void ForgetClicks();
    // As if the player had tapped it; a disabled button does nothing.
    void Click();

    bool IsInteractable() const { return m_interactable; }
    void SetInteractable(bool interactable);

protected:
    void OnCreated() override;
    void OnDisabled() override;
    void OnBeginDraw(Painter& painter) override;
    void OnDrawnChildren(Painter& painter) override;

    bool OnPointerDown(const PointerEvent& event) override;
    bool OnPointerClick(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

    virtual void OnClicked() { }

private:
    void ShowState();

    std::vector<NamedCall> m_clicked;
    bool m_interactable = true;
    // How large it is while the finger is on it.
    float m_pressedScale = 0.93F;
    // These take the place of its image's picture.
    ImageName m_pressedPicture;
    ImageName m_disabledPicture;
    BOOST_DESCRIBE_CLASS(Button, (TouchTarget), (), (), (m_clicked, m_interactable, m_pressedScale, m_pressedPicture, m_disabledPicture, Click))

    std::unique_ptr<Signal<>> m_clicks = std::make_unique<Signal<>>();
    ImageName m_picture;
    Vec2 m_scale{1, 1};
    Tween m_pressing;
    bool m_isPressed = false;
};

}
