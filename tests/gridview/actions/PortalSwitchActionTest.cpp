/*
 * Checks the actions that open and close a portal: how long they take, which scale they leave
 * behind and that they don't touch a portal whose tile object is disposed of. The fixture's Play
 * drives an action frame by frame beside the stage and returns the time it took.
 */
#include "gridview/actions/PortalSwitchAction.h"
#include "tests/gridview/ShownLevel.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

class PortalSwitchActionTest : public testing::Test {
protected:
    PortalSwitchActionTest() { m_shown.Step(0.5); }

    // Gives up after a second, so an action that never completes shows as a wrong time. An action
    // that is complete right after its start returns 0.
    double Play(GridObjectAction& action)
    {
        double seconds = 0;
        for (action.Start(); !action.IsCompleted() && seconds < 1; seconds += engine::Stage::FRAME) {
            m_shown.Step(engine::Stage::FRAME);
            action.Update(engine::Stage::FRAME);
        }
        return seconds;
    }

    ShownLevel m_shown{"1 r\n", {}, {{'1', {.type = TileObjectType::PortalColor1, .groupId = 1}}}};
    TileObjectView& m_portal = m_shown.View(0, 0);
};

TEST_F(PortalSwitchActionTest, OpensFasterThanItCloses)
{
    ActivatedAction opens(m_portal);
    EXPECT_NEAR(Play(opens), 0.2, 0.02);
    EXPECT_EQ(m_portal.GetObject().GetScale(), engine::Vec2(1, 1));
    DeActivatedAction closes(m_portal);
    EXPECT_NEAR(Play(closes), 0.4, 0.02);
    EXPECT_EQ(m_portal.GetObject().GetScale(), engine::Vec2(0, 0));
}

TEST_F(PortalSwitchActionTest, LeavesAPortalAloneThatIsNoMore)
{
    // Half the size is neither open, 1, nor closed, 0, so any change by the action would show.
    m_portal.GetObject().SetScale(0.5F);
    m_portal.GetTileObject()->Dispose(m_shown.level.playfield, DisposeReasons::Disconnected);
    ActivatedAction opens(m_portal);
    EXPECT_EQ(Play(opens), 0);
    EXPECT_EQ(m_portal.GetObject().GetScale(), engine::Vec2(0.5F, 0.5F));
}

}
}
