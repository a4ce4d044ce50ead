#pragma once
#include "engine/draw/View.h"
#include "engine/ui/Element.h"

namespace engine {

// The ground of interface elements. It fills the window, 1080 x 1920 units of it being the playable frame, with (0, 0) in the middle and
// y upwards, and what it holds is drawn in tree order on one layer. A canvas below another one is an element like others that only draws on a layer
// of its own.
class Canvas : public Element {
public:
    CameraKind GetCamera() const { return m_camera; }
    int GetLayer() const { return m_layer; }
    int GetOrder() const { return m_order; }
    void SetLayer(int layer, int order);

private:
    void Inject(Container& container) override;
    void OnCreated() override;
    void OnBeginDraw(Painter& painter) override;
    void OnDrawnChildren(Painter& painter) override;
    void LayOutWindow();

    // The scenery of a level shakes with it and lies behind it.
    CameraKind m_camera = CameraKind::Interface;
    int m_layer = 0;
    int m_order = 0;
    BOOST_DESCRIBE_CLASS(Canvas, (Element), (), (), (m_camera, m_layer, m_order))

    const View* m_view = nullptr;
    Connection m_frames;
};

}
