#pragma once
#include "gridview/TileObjectView.h"

namespace zarn {

// A rocket, and how it flies once it is lit.
class FireworkRocketView : public TileObjectView {
public:
    // Both over the time of the flight, from 0 to 1: how far it has come, and how much larger it is than on its cell.
    const engine::Curve& GetVelocityCurve() const { return m_velocityCurve; }
    const engine::Curve& GetScaleCurve() const { return m_scaleCurve; }

private:
    engine::Curve m_velocityCurve;
    engine::Curve m_scaleCurve;
    BOOST_DESCRIBE_CLASS(FireworkRocketView, (TileObjectView), (), (), (m_velocityCurve, m_scaleCurve))
};

}
