#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "ui/popups/IOverlayOwner.h"
#include <optional>
#include <string>

namespace engine {
class Element;
class Image;
class Input;
class Text;
}

namespace zarn {

class IAudioWrapper;

// A small bubble that explains something: a picture, a text, and an arrow towards what it is about. It closes by itself after a time,
// or when the player taps beside it or presses the back key.
class Tooltip : public engine::Component, public IOverlayOwner {
public:
    enum class ToolTipLocation { Top, Bottom };

    struct TooltipData {
        // Who asked for it, so that a second tap on the same thing can be told from one on another.
        engine::Ref<const engine::Object> activator{};
        engine::ImageName image{};
        std::string text{};
        // From -1, left, to 1, right.
        float relativeArrowOffset = 0;
        // How far from the middle the arrow then is.
        float maxArrowOffset = 160;
        // In seconds; never, if not above 0.
        float autoCloseTime = -1;
        // Above or below what it explains.
        ToolTipLocation location = ToolTipLocation::Top;
    };

    void SetData(const TooltipData& data);
    const TooltipData& GetData() const { return m_data; }
    // Puts it above or below the middle of its parent.
    void PlaceAtAnchor();
    // Moves it aside if it would reach beyond the window; the arrow still points to what it explains.
    void StayWithin(const engine::Rect& window);

    void Open();
    void Close();
    void Toggle() { m_isOpen ? Close() : Open(); }
    bool IsOpen() const { return m_isOpen; }

    OverlayType GetOverlayType() const override { return m_overlayType; }
    void OnOverlayTapped() override { Close(); }
    engine::SceneObject& GetForeground() override { return GetObject(); }

private:
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void OnUpdate() override;
    void OnDestroyed() override;
    void PointArrow();

    engine::OptionalRef<engine::Image> m_image;
    engine::OptionalRef<engine::Text> m_text;
    engine::OptionalRef<engine::Element> m_tooltipArrow;
    bool m_destroyOnClose = true;
    OverlayType m_overlayType = OverlayType::Invisible;
    BOOST_DESCRIBE_CLASS(Tooltip, (Component), (), (), (m_image, m_text, m_tooltipArrow, m_destroyOnClose, m_overlayType, Open, Close, Toggle))

    engine::Input* m_input = nullptr;
    IAudioWrapper* m_audio = nullptr;
    TooltipData m_data;
    engine::Tween m_activeTween;
    bool m_isOpen = false;
    // How far it was moved from where it points.
    float m_aside = 0;
};
BOOST_DESCRIBE_ENUM(Tooltip::ToolTipLocation, Top, Bottom)
BOOST_DESCRIBE_STRUCT(Tooltip::TooltipData, (), (image, text, relativeArrowOffset, maxArrowOffset, autoCloseTime, location))

}
