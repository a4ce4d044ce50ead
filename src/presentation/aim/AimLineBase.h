#pragma once
#include "engine/scene/SceneObject.h"

namespace zarn {

class ShotPath;

// Shows where a shot would fly, while the player aims. It stands where the grid stands, and is told the path anew in every frame.
class AimLineBase : public engine::Component {
public:
    // A path goes on in a new line behind every portal; what follows the last of them is not shown.
    static constexpr int MAX_LINES = 10;

    virtual void SetPoints(const ShotPath& path) = 0;
    virtual void SetColor(const engine::Color& value) = 0;
    virtual void SetWidth(float width) = 0;
    // Nothing is shown until the next path.
    virtual void Clear() = 0;

private:
    BOOST_DESCRIBE_CLASS(AimLineBase, (Component), (), (), ())
};

}
