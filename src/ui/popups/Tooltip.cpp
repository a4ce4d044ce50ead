/*
 * Grows a bubble from nothing, lets it shrink again, and keeps its arrow on the thing it explains.
 * SetData fills it, PlaceAtAnchor and StayWithin settle where it stands, and the two share m_data
 * and m_aside with PointArrow. A tooltip that nobody has opened by the time it starts opens
 * itself. A tap, the back key and the delay all end in Close, where m_isOpen lets only the first
 * one through.
 */
#include "ui/popups/Tooltip.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"
#include "ui/PopupSignals.h"
#include "ui/scene/ComponentExtensions.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<Tooltip> TYPE;

namespace {

// From the middle of what it explains, in canvas units.
constexpr float Y_OFFSET_WHEN_ON_TOP = 75;
constexpr float Y_OFFSET_WHEN_AT_BOTTOM = -65;
constexpr float SECONDS = 0.4F;

}

void Tooltip::Inject(Container& container) { container.Get(m_input, m_audio); }

void Tooltip::OnStarted()
{
    // One that was closed in its first frame stays closed.
    if (!m_isOpen && !m_activeTween.IsRunning())
        Open();
}

void Tooltip::OnUpdate()
{
    // Only a tooltip without an overlay watches for touches itself; the others are closed through
    // OnOverlayTapped.
    if (m_isOpen && m_overlayType == OverlayType::None && m_input->IsTouched())
        Close();
}

// It may be destroyed without Close, as TooltipSpawner does, and the overlay must go then too.
void Tooltip::OnDestroyed() { Dispatch<GameSignals::HideOverlay>(*this); }

void Tooltip::SetData(const TooltipData& data)
{
    m_data = data;
    if (m_image) {
        m_image->SetPicture(data.image);
        m_image->GetObject().SetActive(!data.image.IsEmpty());
    }
    if (m_text)
        m_text->SetText(data.text);
    if (m_tooltipArrow)
        PointArrow();
}

void Tooltip::PointArrow()
{
    // The template shows it at the lower edge, for a tooltip above what it explains.
    const bool isAbove = m_data.location == ToolTipLocation::Top;
    const float edge = isAbove ? 0 : 1;
    m_tooltipArrow->SetAnchors({0.5F, edge}, {0.5F, edge});
    // The distance is taken without its sign, because this may run many times and the sign depends
    // on the side.
    const float distance = std::abs(m_tooltipArrow->GetAnchoredPosition().y);
    // Whatever the bubble was moved, the arrow moves back: an offset of 0.5 of 160 is 80, and with
    // the bubble 30 to the right the arrow stands at 50.
    m_tooltipArrow->SetAnchoredPosition({m_data.maxArrowOffset * m_data.relativeArrowOffset - m_aside, isAbove ? -distance : distance});
    m_tooltipArrow->GetObject().SetScale({1, isAbove ? 1.0F : -1.0F});
}

void Tooltip::PlaceAtAnchor()
{
    Element& element = *GetObject().Get<Element>();
    const bool isAbove = m_data.location == ToolTipLocation::Top;
    // The negative pivot lies below the bubble's lower edge, which leaves a gap of 8% of its
    // height. Below the target, the upper edge is the pivot.
    element.SetPivot(isAbove ? Vec2{0.5F, -0.08F} : Vec2{0.5F, 1});
    element.SetAnchoredPosition({0, isAbove ? Y_OFFSET_WHEN_ON_TOP : Y_OFFSET_WHEN_AT_BOTTOM});
}

// Clamps the position so that the bubble keeps 12 units from each edge. In a window from -400 to
// 400, a bubble reaching 100 to either side may stand between -288 and 288; one at 350 moves to
// 288, and m_aside falls by 62. The bubble with its margins must fit into the window, because
// std::clamp needs a lower bound that is not above the upper one.
void Tooltip::StayWithin(const Rect& window)
{
    constexpr float MARGIN = 12;
    Element& element = *GetObject().Get<Element>();
    const Rect bubble = element.GetRect();
    const Vec2 place = element.GetAnchoredPosition();
    const Vec2 inside{std::clamp(place.x, window.min.x + MARGIN - bubble.min.x, window.max.x - MARGIN - bubble.max.x),
        std::clamp(place.y, window.min.y + MARGIN - bubble.min.y, window.max.y - MARGIN - bubble.max.y)};
    element.SetAnchoredPosition(inside);
    m_aside += inside.x - place.x;
    if (m_tooltipArrow)
        PointArrow();
}

void Tooltip::Open()
{
    m_isOpen = true;
    // A closing still under way would end by destroying or hiding the tooltip that is just being
    // opened.
    m_activeTween.Cancel();
    GetObject().SetScale(0);
    GetObject().SetActive(true);
    m_activeTween = ScaleTo(GetObject(), 1, {.seconds = SECONDS, .easing = Easing::OutBounce});
    m_audio->PostEvent("sfx/ui/ui_popup_info");
    // Like a tap beside it, the back key takes away nothing else.
    m_input->StopListeningToBack(*this);
    m_input->ListenToBack(*this, [this] {
        // Read first, because Close clears it.
        const bool wasOpen = m_isOpen;
        Close();
        return wasOpen;
    });
    if (m_data.autoCloseTime > 0)
        ComponentExtensions::DoAfterDelay(
            *this, [this] { Close(); }, m_data.autoCloseTime);
}

void Tooltip::Close()
{
    // A second call while it shrinks must not start the shrinking over.
    if (!std::exchange(m_isOpen, false))
        return;
    m_activeTween.Cancel();
    Dispatch<GameSignals::HideOverlay>(*this);
    // The object goes only when the shrinking is done, or there would be nothing left to see
    // shrink.
    m_activeTween = ScaleTo(GetObject(), 0, {.seconds = SECONDS, .easing = Easing::InBack, .onDone = [this] {
                                                 if (m_destroyOnClose)
                                                     GetObject().Destroy();
                                                 else
                                                     GetObject().SetActive(false);
                                             }});
}

}
