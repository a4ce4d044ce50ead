/*
 * Turns touches into clicks and shows the button's state by scale, picture and tint. A press
 * shrinks the object, and when the pointer leaves it springs back to the scale that was noted at
 * the press. A click runs the calls from content, then OnClicked, then the signal.
 */
#include "engine/ui/Button.h"
#include "engine/draw/Painter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

namespace engine {

static const ComponentType<Button> TYPE;

namespace {

// What a disabled button's colors are multiplied with, if it has no picture of its own for that.
constexpr Color DISABLED{0.62F, 0.64F, 0.7F, 1};

}

void Button::OnCreated()
{
    if (const Image* image = GetObject().Get<Image>())
        m_picture = image->GetPicture();
    ShowState();
}

void Button::OnDisabled()
{
    // The tween is cancelled next, so without this a press that is cut short would leave the
    // object at the wrong size.
    if (m_pressing.IsRunning() || m_isPressed)
        GetObject().SetScale(m_scale);
    m_pressing.Cancel();
    m_isPressed = false;
    ShowState();
}

void Button::ForgetClicks()
{
    m_clicked.clear();
    m_clicks = std::make_unique<Signal<>>();
}

void Button::SetInteractable(bool interactable)
{
    m_interactable = interactable;
    ShowState();
}

void Button::ShowState()
{
    // Disabled goes before pressed. An empty name stands for the image's own picture.
    const ImageName changed = !m_interactable ? m_disabledPicture : m_isPressed ? m_pressedPicture : ImageName();
    // Until OnCreated has noted the image's picture there is none to return to, so the image stays
    // as it is.
    if (Image* image = m_picture.IsEmpty() ? nullptr : GetObject().Get<Image>())
        image->SetPicture(changed.IsEmpty() ? m_picture : changed);
}

void Button::Click()
{
    if (!m_interactable)
        return;
    // A call may replace the calls, or end the button.
    const Ref<Button> self = this;
    for (const std::vector<NamedCall> calls = m_clicked; const NamedCall& call : calls)
        call();
    if (self)
        OnClicked();
    if (self)
        m_clicks->Dispatch();
}

bool Button::OnPointerDown(const PointerEvent&)
{
    if (!m_interactable || m_isPressed)
        return true;
    // While a tween still runs, the scale is somewhere on its way. Noting that as the size at rest
    // would make the button smaller with each quick tap.
    if (!m_pressing.IsRunning())
        m_scale = GetObject().GetScale();
    m_isPressed = true;
    m_pressing.Cancel();
    m_pressing = ScaleTo(GetObject(), m_scale * m_pressedScale, {.seconds = 0.06F, .easing = Easing::OutQuad, .realTime = true});
    ShowState();
    return true;
}

void Button::OnPointerExit(const PointerEvent&)
{
    // Without a press there is nothing to spring back from, and m_scale may be out of date.
    if (!std::exchange(m_isPressed, false))
        return;
    m_pressing.Cancel();
    m_pressing = ScaleTo(GetObject(), m_scale, {.seconds = 0.22F, .easing = Easing::OutBack, .realTime = true});
    ShowState();
}

bool Button::OnPointerClick(const PointerEvent&)
{
    Click();
    return true;
}

// Pushes a tint in either case, because OnDrawnChildren pops one in either case.
void Button::OnBeginDraw(Painter& painter) { painter.PushTint(m_interactable || !m_disabledPicture.IsEmpty() ? Color() : DISABLED); }

void Button::OnDrawnChildren(Painter& painter) { painter.PopTint(); }

}
