#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Signal.h"
#include "gridview/GridObjectAction.h"
#include <vector>

namespace zarn {

// A Grob throws what his booster puts on the grid. He lets go when his animation has come to it, or after a while without that.
class FlyingGridObjectGroupAction : public GridObjectAction {
public:
    using Items = std::vector<TileObjectView*>;

    void Update(float seconds) override;

protected:
    struct Item {
        engine::Ref<TileObjectView> view;
        // Its cell within the grid, and where that is in the world just now.
        engine::Vec2 cell;
        engine::Vec2 target;
        bool hasSettled = false;
    };

    // What the turn brings next begins so many seconds after the throw.
    FlyingGridObjectGroupAction(const Items& items, float flightTime);

    void OnStart() override;
    void OnComplete() override;
    // Otherwise only the time counts.
    void ThrowWhenCharacterIsReady();
    // Once; later calls change nothing.
    void Throw();
    // His bar empties. At the latest when he throws.
    void ReportFired();

    // He lets go: the items leave from somewhere.
    virtual void OnThrown() { }
    // In every frame since then, with the seconds that have passed. True when all have landed.
    virtual bool Fly(float secondsSinceThrow) = 0;

    std::vector<Item>& GetItems() { return m_items; }
    // Moves it in the world and shows it.
    static void ShowAt(const Item& item, engine::Vec2 place);
    // It has landed, and shows its weight once.
    void Settle(Item& item) const;
    // Its head goes first.
    static void PointAlong(const Item& item, engine::Vec2 direction);

private:
    void SetLifted(bool lifted);

    std::vector<Item> m_items;
    float m_elapsed = 0;
    float m_thrownAt = 0;
    bool m_isThrown = false;
    bool m_isFired = false;
    engine::Connection m_characterTriggered;
};

}
