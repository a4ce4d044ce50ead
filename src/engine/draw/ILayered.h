#pragma once

namespace engine {

// A component that is drawn. In the world, one on a higher layer lies above all on lower ones, and within its layer the higher order
// lies above; a canvas has both for all that it holds.
class ILayered {
public:
    virtual ~ILayered() = default;

    virtual int GetLayer() const = 0;
    virtual void SetLayer(int layer) = 0;
    virtual void SetOrder(int order) = 0;
};

}
