#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Routine.h"
#include <vector>

namespace zarn {

class TileObjectView;

// A push that swings out.
struct WobbleSetup {
    // Of length 1.
    engine::Vec2 direction;
    int cycles = 1;
    float strength = 0;
    float duration = 0;
    float startDelay = 0;
    // How much the view shrinks while it swings.
    float scaleFactor = 0;
};

// Lets a tile's view swing about its cell. However many pushes there are, one routine moves the view.
class Swinging {
public:
    explicit Swinging(TileObjectView& view)
        : m_view(view)
    {
    }

    void Push(const WobbleSetup& setup);
    // The view is back at rest.
    void Stop();

private:
    struct Swing {
        WobbleSetup setup;
        // Below 0 it still waits.
        float time = 0;
        bool hasBegun = false;
    };

    engine::Routine CoSwing();
    void ApplySwings();
    bool MaySwingAbout(engine::Vec2 place) const;
    // How far it is from its cell.
    engine::Vec2 GetPush(const Swing& swing) const;

    TileObjectView& m_view;
    std::vector<Swing> m_swings;
    engine::RoutineHandle m_swinging;
    // The middle of the cell about which the view swings.
    engine::Vec2 m_rest;
};

}
