/*
 * Fits a canvas without a parent element to the window and lays out its tree in each Layout phase,
 * and wraps the drawing of any canvas in its own stacking.
 */
#include "engine/ui/Canvas.h"
#include "engine/draw/Painter.h"
#include "engine/scene/ComponentType.h"

namespace engine {

static const ComponentType<Canvas> TYPE;

void Canvas::SetLayer(int layer, int order)
{
    m_layer = layer;
    m_order = order;
}

void Canvas::Inject(Container& container) { container.Get(m_view); }

void Canvas::OnCreated()
{
    // The size is set here already, so that it is known before the first Layout phase.
    if (!FindParent()) {
        GetObject().SetScale(View::CANVAS_UNIT);
        SetSize(m_view->GetCanvasSize());
    }
    m_frames = GetRuntime().Listen(Phase::Layout, [this] { LayOutWindow(); });
}

void Canvas::LayOutWindow()
{
    // Asked at each call, because the listener is there for canvases below another one too; those
    // leave their size to the parent.
    if (!IsRunning() || FindParent())
        return;
    SetSize(m_view->GetCanvasSize());
    LayOutAsTop();
}

void Canvas::OnBeginDraw(Painter& painter) { painter.PushStacking({.camera = m_camera, .layer = m_layer, .order = m_order}); }

void Canvas::OnDrawnChildren(Painter& painter) { painter.PopStacking(); }

}
