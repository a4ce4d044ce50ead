/*
 * Keeps a mesh in its object's units together with its color and stacking, and draws it with a
 * single picture. Derived classes fill the protected corners and indices, which the base only
 * reads. It looks up the picture, and moves the corners into the world on each draw.
 */
#pragma once
#include "engine/core/Name.h"
#include "engine/draw/ILayered.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Component.h"
#include "engine/scene/ITinted.h"
#include <vector>

namespace engine {

class Pictures;

// Triangles on which a picture lies, in the units of their object. Ribbons, bands and belts differ in how they put them together.
class Strip : public Component, public ITinted, public ILayered {
public:
    virtual void SetPicture(ImageName picture);
    int GetLayer() const override { return m_layer; }
    void SetLayer(int layer) override { m_layer = layer; }
    void SetOrder(int order) override { m_order = order; }
    float GetAlpha() const override { return m_color.a; }
    void SetAlpha(float alpha) override { m_color.a = alpha; }
    const Color& GetColor() const { return m_color; }
    void SetColor(const Color& color) override { m_color = color; }

    const std::vector<MeshPoint>& GetCorners() const { return m_corners; }
    // Three for each triangle.
    const std::vector<int>& GetIndices() const { return m_indices; }

protected:
    void Inject(Container& container) override;
    void OnDraw(Painter& painter) override;
    const Picture& GetShownPicture() const { return *m_shown; }

    std::vector<MeshPoint> m_corners;
    std::vector<int> m_indices;

private:
    ImageName m_picture;
    Color m_color;
    Blending m_blending = Blending::Normal;
    int m_layer = 0;
    int m_order = 0;
    // Described are the settings; the members below are looked up or computed from them.
    BOOST_DESCRIBE_CLASS(Strip, (Component), (), (), (m_picture, m_color, m_blending, m_layer, m_order))

    Pictures* m_pictures = nullptr;
    // Null until Inject has run, so GetShownPicture and OnDraw may be called only after that.
    const Picture* m_shown = nullptr;
    std::vector<MeshPoint> m_inWorld;
};

}
