#pragma once
#include "engine/draw/Strip.h"

namespace engine {

class Spline;

// A strip through points, on which a picture repeats: aim lines, bands, beams and belts. The picture's upper edge is on the left of
// the way. With fewer than two different points there is nothing to see.
class Ribbon : public Strip {
public:
    // In the units of the object.
    const std::vector<Vec2>& GetPoints() const { return m_points; }
    void SetPoints(std::vector<Vec2> points);
    // Along a curve, everywhere as wide as the curve's size.
    void SetPoints(const Spline& spline);
    void SetPoint(std::size_t index, Vec2 position);
    float GetLength() const;
    // The place so far along the ribbon; beyond its ends, the end.
    Vec2 GetPlace(float distance) const;

    void SetPicture(ImageName picture) override;
    float GetWidth() const { return m_width; }
    void SetWidth(float width);
    // How much of the way one picture takes; 0 keeps its proportions.
    void SetRepeat(float length);
    // How far the picture has moved along the ribbon.
    double GetShift() const { return m_shift; }
    void SetShift(double shift);
    // For a row of dots: none is cut or bent. One that lies on a corner belongs to the side where its middle is.
    void KeepPicturesWhole();

private:
    // A line across the ribbon, and how far along it lies.
    struct Rib {
        Vec2 left;
        Vec2 right;
        float distance = 0;
    };

    void OnAnimate() override;
    void OnDraw(Painter& painter) override;
    void ChangeShape();
    void Build();
    void BuildRibs();
    void AddPiece(const Rib& from, const Rib& to, float repeat);
    void AddPicture(const Rib& begin, const Rib& end, float fromShare, float toShare);
    void AddSoftEnd(int corner, const Rib& end, const Rib& inner);

    std::vector<Vec2> m_points;
    float m_width = 20;
    // Along a curve it has one for each point.
    std::vector<float> m_widths;
    float m_repeat = 0;
    double m_shift = 0;
    // How far it runs along by itself in a second.
    float m_flow = 0;
    BOOST_DESCRIBE_CLASS(Ribbon, (Strip), (), (), (m_points, m_width, m_repeat, m_shift, m_flow))

    bool m_keepsPicturesWhole = false;
    // Built when something has changed; the ribs stay while the picture moves along.
    bool m_isBuilt = false;
    std::vector<Rib> m_ribs;
};

}
