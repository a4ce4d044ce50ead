/*
 * Sends the badge manager the signals of a level and checks what badges count, keep and pay. The
 * fixture's helpers first write the game state and then dispatch, so that listeners find the new
 * state. A badge's count consists of a kept part and the share of the running level; EndLevel
 * joins the share to the kept part or drops it, and Show prints both. The last two tests need no
 * fixture: one merges a state with the server's numbers, the other fetches achievements from a
 * GameServer.
 */
#include "engine/core/Log.h"
#include "engine/core/RecordCode.h"
#include "engine/core/TemporaryFolder.h"
#include "foundation/signals/LevelMeta.h"
#include "meta/inventory/ProgressOperations.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/playfield/TileObject.h"
#include "services/ServiceSignals.h"
#include "tests/services/PlayerServices.h"
#include "tools/cloud/GameServer.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

// Three small badges: two for tiles that leave the grid, one for shots.
const char* BADGES = R"({"badgeConfig": {
    "disposeBadges": [{"type": "SimpleDispose1", "unlockLevel": 1, "acceptedDisposeMethods": "Matched, Disconnected",
        "disposeTargets": ["BubbleColor1", 17], "badgeLevels": [{"requirement": 5, "xpReward": 10}, {"requirement": 10, "xpReward": 20}]}],
    "goalTypeDisposeBadges": [{"type": "GoalTypeDispose1", "unlockLevel": 7, "goalType": "RescueTirlets", "acceptedDisposeMethods": 30,
        "disposeTargets": ["BubbleColor1"], "badgeLevels": [{"requirement": 5, "xpReward": 10}]}],
    "aimLineBadges": [{"type": "RubberBounce", "unlockLevel": 1, "pathEvents": ["Bounce"], "collisionTargets": ["Rubber1x1"],
        "badgeLevels": [{"requirement": 5, "xpReward": 10}]}, {"type": "EnterPortal", "unlockLevel": 1, "pathEvents": ["EnterPortal"],
        "badgeLevels": [{"requirement": 5, "xpReward": 10}]}]}})";

class BadgeManagerTest : public testing::Test {
protected:
    // The badges replace the config after the player is built. The flag matters too: without a
    // real game, tiles are not counted.
    explicit BadgeManagerTest(const std::string& server = {})
        : m_player(m_folder.GetPath(), server)
    {
        m_player.remoteConfig->SetFromJson(BADGES);
        m_player.gameState->isRealGame = true;
    }

    template <class Signal, class... Arguments> void Dispatch(Arguments&&... arguments)
    {
        m_player.runtime.GetSignals().Get<Signal>().Dispatch(std::forward<Arguments>(arguments)...);
    }
    void BeginLevel(int sagaLevel, LevelObjectiveType goal = LevelObjectiveType::PopAllBubbles)
    {
        m_player.gameState->levelSequenceNumber = sagaLevel;
        m_player.gameState->levelObjectiveType = goal;
        Dispatch<GameSignals::NewLevelStarted>(LevelMeta());
    }
    void Pop(int count, TileObjectType type = TileObjectType::BubbleColor1, DisposeReasons reason = DisposeReasons::Matched)
    {
        for (int i = 0; i < count; i++)
            Dispatch<GameSignals::TileObjectDisposed>(type, reason);
    }
    void EndLevel(bool isWon, bool playedBefore = false)
    {
        // Set before the signal, because whether a lost level's share is kept depends on whether
        // the level had been played before.
        m_player.gameState->results = GameStateObject::LevelResults{.levelPlayedBefore = playedBefore};
        LevelWinCondition condition(10);
        isWon ? Dispatch<GameSignals::LevelCompleted>(condition) : Dispatch<GameSignals::LevelFailed>(condition);
    }
    // As in "1: 3+2", for three that are kept and two of the running level.
    std::string Show(AchievementType type) const
    {
        // A badge that has not been opened has no state and gives "none". GetCount includes the
        // kept part, so a count of 5 with 3 kept is shown as 3+2.
        const std::shared_ptr<BadgeState> state = m_player.badges->GetBadgeState(type);
        return state ? std::to_string(state->GetLevel()) + ": " + std::to_string(state->GetSyncedCount()) + "+"
                + std::to_string(state->GetCount() - state->GetSyncedCount())
                     : "none";
    }

    const engine::LogCapture m_log;
    // Declared before the player, whose construction needs the path and who must be gone before
    // the folder is.
    const engine::TemporaryFolder m_folder;
    PlayerServices m_player;
};

}

TEST_F(BadgeManagerTest, CountsOnlyWhatABadgeIsAbout)
{
    using enum AchievementType;
    BeginLevel(3);
    Pop(2);
    Pop(1, TileObjectType::BubbleColor1, DisposeReasons::Matched | DisposeReasons::Damaged);
    Pop(1, TileObjectType::BubbleColor2);
    // Two of four tiles count: the one with Damaged as a further reason does not, nor does the one
    // of another colour.
    EXPECT_EQ(Show(SimpleDispose1), "0: 0+2");
    EXPECT_EQ(Show(GoalTypeDispose1), "none") << "the goal is another one";

    // Its level has not been reached, but levels of an event know no such limit.
    BeginLevel(3, LevelObjectiveType::RescueTirlets);
    Pop(1);
    EXPECT_EQ(Show(GoalTypeDispose1), "none");
    // The goal now fits, but level 3 is below the unlock level 7. Outside the saga that limit
    // falls away, and the next tile opens the badge.
    m_player.gameState->isSagaLevel = false;
    Pop(1);
    EXPECT_EQ(Show(GoalTypeDispose1), "0: 0+1");
    m_player.gameState->isRealGame = false;
    Pop(1);
    // The first two tiles plus one from each of the next two pops. A new level that starts without
    // the end of the last keeps the share, and the tile outside a real game is ignored.
    EXPECT_EQ(Show(SimpleDispose1), "0: 0+4");

    TileObject rubber(TileObjectType::Rubber1x1, {});
    TileObject glass(TileObjectType::Glass, {});
    ShotPathResultCollection shot;
    // A reference into the shot, so the points added here are part of what is dispatched below.
    ShotPath& path = shot.AttachNext(TileObjectType::BubbleColor1, LineStyle::Normal).path;
    path.AddPoint({.pathEvent = PathEvent::Bounce, .collisionObject = &rubber});
    path.AddPoint({.pathEvent = PathEvent::Bounce, .collisionObject = &glass, .indirectCollisionObject = &rubber});
    path.AddPoint({.pathEvent = PathEvent::Bounce, .indirectCollisionObject = &rubber});
    path.AddPoint({.pathEvent = PathEvent::Bounce});
    path.AddPoint({.pathEvent = PathEvent::EnterPortal});
    Dispatch<GameSignals::BubbleLaunched>(shot);
    // Two of four bounces count. Rubber is hit directly in the first, stands behind glass in the
    // second and is the indirect object alone in the third; the fourth hits nothing. The portal
    // badge names no targets, so its point needs no object.
    EXPECT_EQ(Show(RubberBounce), "0: 0+2");
    EXPECT_EQ(Show(EnterPortal), "0: 0+1");
}

TEST_F(BadgeManagerTest, KeepsALevelsShareWhenItEnds)
{
    using enum AchievementType;
    BeginLevel(1);
    Pop(3);
    EndLevel(false);
    EXPECT_EQ(Show(SimpleDispose1), "0: 0+0") << "whoever fails where the badge opens has not opened it";
    Pop(3);
    // Lost again, but in a level that had been played before, so the three tiles are kept this
    // time.
    EndLevel(false, true);
    EXPECT_EQ(Show(SimpleDispose1), "0: 3+0");
    ASSERT_FALSE(m_player.inventory->GetOperations().empty());
    // The cast to a reference throws if the last operation is of another kind, which fails the
    // test as well.
    EXPECT_EQ(dynamic_cast<const OperationAchievement&>(*m_player.inventory->GetOperations().back()).value, 3);

    // New rules in the middle of a level, as after a login, leave its share alone.
    Pop(2);
    m_player.remoteConfig->SetFromJson(BADGES);
    EXPECT_EQ(Show(SimpleDispose1), "0: 3+2");
    // So does an answer of the server, after which everything is repeated that it has not seen.
    m_player.inventory->UpdateFromData({}, 0);
    EXPECT_EQ(Show(SimpleDispose1), "0: 3+2");

    // Another player has other badges, and gets these back later.
    const std::shared_ptr<BadgeState> state = m_player.badges->GetBadgeState(SimpleDispose1);
    // The pointer taken above outlives the change of player, so the test can see that the old
    // state is disposed of.
    m_player.LogIn("anna");
    m_player.LogIn("ben");
    EXPECT_EQ(Show(SimpleDispose1), "none");
    EXPECT_TRUE(state->IsDisposed());
    m_player.LogIn("anna");
    // Anna gets back the three that were kept; the two of the running level are gone.
    EXPECT_EQ(Show(SimpleDispose1), "0: 3+0");
}

TEST_F(BadgeManagerTest, ReachesSeveralLevelsAtOnceAndPaysForEach)
{
    using enum AchievementType;
    BeginLevel(1);
    Pop(17);
    EndLevel(true);
    // Requirements are counted level by level: 17 - 5 = 12 and 12 - 10 = 2, so two levels are due,
    // worth 10 + 20 = 30, with 2 left over. Asking for the sum changes nothing yet.
    EXPECT_EQ(m_player.badges->GetAccumulatedXpAfterLevelingUp(), 30);
    EXPECT_EQ(Show(SimpleDispose1), "0: 17+0");
    ASSERT_EQ(m_player.badges->GetBadgeStatesReadyToLevelUp().size(), 1u);
    m_player.badges->AutoLevelUpBadges();
    // The second call finds nothing due, so the experience stays at 30 and is not doubled.
    m_player.badges->AutoLevelUpBadges();
    EXPECT_EQ(Show(SimpleDispose1), "2: 2+0");
    EXPECT_EQ(m_player.inventory->GetCount(ItemType::Experience), 30);
    // One badge, though it rose by two levels.
    EXPECT_EQ(m_player.badges->GetRecentlyUpgradedBadges().size(), 1u);
    Pop(1);
    EXPECT_EQ(Show(SimpleDispose1), "2: 2+0") << "there is nothing more to reach";
    m_player.badges->LoadLocalData();
    EXPECT_TRUE(m_player.badges->GetBadgeStatesReadyToLevelUp().empty()) << "the next start pays nothing again";
}

TEST(BadgeState, TakesTheFurtherOfTwoStates)
{
    struct Case {
        AchievementState server;
        int level;
        int value;
    };
    // The device is at level 1, with 4 and 2 of the running level.
    for (const Case& c : {Case{{1, 2, 0}, 2, 0}, Case{{1, 1, 9}, 1, 9}, Case{{1, 1, 5}, 1, 6}, Case{{1, 0, 99}, 1, 6}}) {
        BadgeState state({.id = 1, .level = 1, .value = 4}, nullptr);
        state.AddCount(2);
        state.ApplyLatestValues(c.server.level, c.server.value);
        EXPECT_EQ(state.GetLevel(), c.level);
        EXPECT_EQ(state.GetSyncedCount(), c.value);
        // The running share has gone into the kept value, so no change is left over.
        EXPECT_FALSE(state.Changed());
    }
}

TEST(BadgeSync, AsksTheServerWhenItKnowsSomethingNewer)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    GameServer server;
    PlayerServices player(folder.GetPath(), server.GetAddress());
    player.LogIn("anna");
    ASSERT_TRUE(player.Synchronize());

    // The reply names one badge that the config knows and one that it does not. The unknown one is
    // logged as an error and must not keep the other from arriving.
    server.SayInstead({{.body = R"({"achievements": [{"id": 302, "level": 1, "value": 7}, {"id": 999, "level": 1, "value": 1}]})"}});
    const PlayerStateResponse news{.achievementsUpdated = 50};
    player.runtime.GetSignals().Get<GameSignals::NewPlayerStateReceived>().Dispatch(news);
    const auto isThere = [&] { return player.badges->GetBadgeState(AchievementType::EnterPortal) != nullptr; };
    // The signal merely sets off a request, so the badge appears some frames later.
    ASSERT_TRUE(player.StepUntil(isThere));
    EXPECT_EQ(player.badges->GetBadgeState(AchievementType::EnterPortal)->GetLevel(), 1);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Config data for 999 not found"));

    const std::size_t asked = server.GetRequests().size();
    // The same news again, with the same 50: it has been dealt with, so thirty frames must pass
    // without a further request.
    player.runtime.GetSignals().Get<GameSignals::NewPlayerStateReceived>().Dispatch(news);
    for (int frame = 0; frame < 30; frame++)
        player.Step();
    EXPECT_EQ(server.GetRequests().size(), asked);
}

}
