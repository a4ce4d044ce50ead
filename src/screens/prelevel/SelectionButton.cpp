/*
 * Shows, hides and scales one choice with tweens that run in real time. SetSelected stores the
 * target size, then sends the container and the selection indicator through the same private Show,
 * each with its own tween. That helper either grows the object or passes it to the virtual Hide,
 * which subclasses can replace.
 */
#include "screens/prelevel/SelectionButton.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/widgets/ValueToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<SelectionButton> TYPE;

ImageName SelectionButton::GetIcon() const { return m_buttonImage->GetPicture(); }

void SelectionButton::SetIcon(ImageName icon) { m_buttonImage->SetPicture(icon); }

int SelectionButton::GetLevel() const { return m_level->GetValue(); }

void SelectionButton::SetLevel(int level)
{
    // The label's parent is switched, so whatever surrounds the number goes with it.
    m_level->GetObject().GetParent()->SetActive(level > 0);
    m_level->SetValue(level);
}

void SelectionButton::SetUsable(bool usable)
{
    m_button->SetInteractable(usable);
    if (!usable)
        FadeColor(*m_buttonImage, {0.5F, 0.5F, 0.5F, 1}, 0);
}

void SelectionButton::SetSelected(bool selected, float duration)
{
    const float scale = selected ? GetSelectedScale() : 1;
    m_scale = {scale, scale};
    Show(true, duration);
    Show(*m_selectionIndicator, {1, 1}, selected, duration, m_indicating);
}

void SelectionButton::Show(bool show, float duration) { Show(*m_container, m_scale, show, duration, m_scaling); }

void SelectionButton::Show(SceneObject& target, Vec2 scale, bool show, float duration, Tween& tween)
{
    // The running tween is ended before the object is switched on; a hide still under way could
    // otherwise switch it off again at its end.
    tween.CancelAsDone();
    if (!show)
        return Hide(target, scale, duration, tween);
    target.SetActive(true);
    tween = ScaleTo(target, scale, {.seconds = duration, .easing = Easing::InOutBack, .realTime = true});
}

void SelectionButton::Hide(SceneObject& target, Vec2 scale, float duration, Tween& tween)
{
    target.SetScale(scale);
    // The callback holds the target by reference, so the object has to outlive the tween.
    tween = ScaleTo(target, 0, {.seconds = duration, .easing = Easing::OutBack, .realTime = true, .onDone = [&target] { target.SetActive(false); }});
}

void SelectionButton::FadeColor(Image& target, const Color& color, float duration)
{
    target.GetObject().CancelTweens();
    ColorTo(target, color, {.seconds = duration, .easing = Easing::OutBack, .realTime = true});
}

}
