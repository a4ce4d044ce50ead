/*
 * A base for buttons in a choice: it holds the picture, level label, container and selection
 * indicator, and animates between shown, hidden and selected. Subclasses change the look through
 * two virtual methods, GetSelectedScale and Hide. Selection and visibility are separate calls, but
 * SetSelected also shows the container.
 */
#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Image;
}

namespace zarn {

class ValueToText;

// One of several things to choose from. The chosen one grows and wears a frame.
class SelectionButton : public engine::Component {
public:
    engine::ImageName GetIcon() const;
    void SetIcon(engine::ImageName icon);
    int GetLevel() const;
    // Only a level above 0 is shown.
    void SetLevel(int level);
    engine::Button& GetButton() const { return *m_button; }
    engine::SceneObject& GetContainer() const { return *m_container; }

    void SetUsable(bool usable);
    void SetSelected(bool selected, float duration);
    // Acts on the container alone and leaves the selection indicator's own state as it is.
    void Show(bool show, float duration);

protected:
    virtual float GetSelectedScale() const { return 1.25F; }
    // What is hidden shrinks away first.
    virtual void Hide(engine::SceneObject& target, engine::Vec2 scale, float duration, engine::Tween& tween);
    void FadeColor(engine::Image& target, const engine::Color& color, float duration);
    engine::Image& GetIconImage() const { return *m_buttonImage; }

private:
    void Show(engine::SceneObject& target, engine::Vec2 scale, bool show, float duration, engine::Tween& tween);

    engine::Ref<engine::Image> m_buttonImage;
    engine::Ref<engine::SceneObject> m_selectionIndicator;
    engine::Ref<engine::Button> m_button;
    engine::Ref<engine::SceneObject> m_container;
    engine::Ref<ValueToText> m_level;
    // The container's size when shown, such as 1.25 both ways after selecting with the default
    // scale and 1 after deselecting.
    engine::Vec2 m_scale{1, 1};
    BOOST_DESCRIBE_CLASS(SelectionButton, (Component), (), (), (m_buttonImage, m_selectionIndicator, m_button, m_container, m_level, m_scale))

    engine::Tween m_scaling;
    // Kept apart from m_scaling, so that ending one animation leaves the other running.
    engine::Tween m_indicating;
};

}
