#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Figure;

// Lets its object go with a part of a figure, like a bubble in the catapult's cup. The object stands where it belongs while the figure
// rests.
class FigureAttachment : public Component {
public:
    void SetPart(Name part) { m_part = part; }

protected:
    void OnCreated() override { m_resting = GetObject().GetPlacement(); }
    void OnLateUpdate() override;

private:
    Name m_part;
    // The one on its parent, if none is named.
    OptionalRef<Figure> m_figure;
    BOOST_DESCRIBE_CLASS(FigureAttachment, (Component), (), (), (m_part, m_figure))

    Placement m_resting;
};

}
