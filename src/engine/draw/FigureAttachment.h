#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Lets its object go with a part of the figure on its parent, like a bubble in the catapult's cup. The object stands where it belongs
// while the figure rests.
class FigureAttachment : public Component {
public:
    void SetPart(Name part) { m_part = part; }

protected:
    void OnCreated() override { m_resting = GetObject().GetPlacement(); }
    void OnLateUpdate() override;

private:
    Name m_part;
    BOOST_DESCRIBE_CLASS(FigureAttachment, (Component), (), (), (m_part))

    Placement m_resting;
};

}
