#pragma once
#include "engine/core/Name.h"
#include "engine/draw/ILayered.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Component.h"
#include "engine/scene/ITinted.h"
#include <vector>

namespace engine {

class Pictures;

// A strip through points, on which a picture repeats: aim lines, bands, beams and belts. The picture's upper edge is on the left of
// the way. With fewer than two different points there is nothing to see.
class Ribbon : public Component, public ITinted, public ILayered {
public:
    // In the units of the object.
    const std::vector<Vec2>& GetPoints() const { return m_points; }
    void SetPoints(std::vector<Vec2> points);
    void SetPoint(std::size_t index, Vec2 position);
    float GetLength() const;
    // The place so far along the ribbon; beyond its ends, the end.
    Vec2 GetPlace(float distance) const;

    void SetPicture(ImageName picture);
    void SetWidth(float width);
    // How far the picture has moved along the ribbon.
    float GetShift() const { return m_shift; }
    void SetShift(float shift);
    float GetAlpha() const override { return m_colour.a; }
    void SetAlpha(float alpha) override { m_colour.a = alpha; }
    void SetColour(const Colour& colour) override { m_colour = colour; }
    int GetLayer() const override { return m_layer; }
    void SetLayer(int layer) override { m_layer = layer; }
    void SetOrder(int order) override { m_order = order; }

private:
    // A line across the ribbon, and how far along it lies.
    struct Rib {
        Vec2 left;
        Vec2 right;
        float distance = 0;
    };

    void Inject(Container& container) override;
    void OnDraw(Painter& painter) override;
    void Build();
    void BuildRibs();
    void AddPiece(const Rib& from, const Rib& to, float repeat);

    std::vector<Vec2> m_points;
    ImageName m_picture;
    float m_width = 20;
    // How much of the way one picture takes; 0 keeps its proportions.
    float m_repeat = 0;
    float m_shift = 0;
    Colour m_colour;
    Blending m_blending = Blending::Normal;
    int m_layer = 0;
    int m_order = 0;
    BOOST_DESCRIBE_CLASS(Ribbon, (Component), (), (), (m_points, m_picture, m_width, m_repeat, m_shift, m_colour, m_blending, m_layer, m_order))

    Pictures* m_pictures = nullptr;
    const Picture* m_shown = nullptr;
    // Built when something has changed: the corners in the object's units, and in the world.
    bool m_isBuilt = false;
    std::vector<Rib> m_ribs;
    std::vector<MeshPoint> m_corners;
    std::vector<MeshPoint> m_inWorld;
    std::vector<int> m_indices;
};

}
