/*
 * Plays clips, read from JSON, on a small tree: a player on a room moves, tints and calls a lamp
 * beneath it. The fixture reads the clips and collects the names of those that complete, and the
 * tests step frames of 1/60 second and compare the lamp with values worked out from the keys. They
 * also cover what ends a clip early and which mistakes are refused when a clip is read or played.
 */
#include "engine/scene/ClipPlayer.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/ITinted.h"
#include "engine/scene/Templates.h"
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Notes what clips do to it: colour and alpha come in through ITinted, and calls through Ring,
// which is listed in the class description below.
class Lamp : public Component, public ITinted {
public:
    const Color& GetColor() const { return m_color; }
    float GetAlpha() const override { return m_color.a; }
    void SetAlpha(float alpha) override { m_color.a = alpha; }
    void SetColor(const Color& color) override { m_color = color; }
    void Ring(const std::string& tone) { m_rung.push_back(tone); }

    std::vector<std::string> m_rung;

private:
    Color m_color{1, 0, 0, 1};
    BOOST_DESCRIBE_CLASS(Lamp, (Component), (Ring), (), ())
};
const ComponentType<Lamp> LAMP;

const ClipName RISE("RISE");
const ClipName SWING("SWING");
const ClipName LEAVE("LEAVE");

class ClipPlayerTest : public testing::Test {
protected:
    void SetUp() override
    {
        lamp.Add<Lamp>();
        lamp.SetPosition({100, 50});
        // Moves are offsets from where the object stands, while scale and rotation are set as
        // given. The empty name means the player's own object, here the room.
        const json::value fields = ParseJson(R"json({"clips": {
            "RISE": {
                "length": 1,
                "objects": {
                    "Lamp": {"move": [[0, [0, -40], "Linear"], [1, [0, 0]]], "alpha": [[0, 0, "Linear"], [1, 1]], "scale": [[0.5, [2, 2]]]},
                    "": {"rotate": [[0, 90]]}
                },
                "calls": [[0, "Lamp:Ring(\"low\")"], [0.5, "Lamp:Ring(\"high\")"]]
            },
            "SWING": {"length": 0.5, "loop": true, "objects": {"Lamp": {"move": [[0, [0, 0], "Linear"], [0.25, [10, 0], "Linear"]]}}},
            "LEAVE": {"length": 0.1, "objects": {"Lamp": {"color": [[0, "#00ff00"]], "active": [[0, true], [0.1, false]]}}}
        }})json",
            "the test's clips");
        AnyComponentType::Of(player).Read(fields, player, JsonPlace("the test's clips"));
        player.Listen(player.Completed, [this](const ClipName& clip) { completed.push_back(clip); });
        // One frame passes before a test begins to play.
        Step(1);
    }

    void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
            runtime.Step(1.0 / 60);
    }

    Runtime runtime;
    SceneTree tree{runtime};
    SceneObject& room = tree.GetRoot().AddChild("Room");
    SceneObject& lamp = room.AddChild("Lamp");
    ClipPlayer& player = room.Add<ClipPlayer>();
    std::vector<ClipName> completed;
};

TEST_F(ClipPlayerTest, ChangesWhatItNamesFromWhereItStands)
{
    player.Play(RISE);
    // The first keys apply within Play, before any frame: 50 - 40 = 10.
    EXPECT_EQ(lamp.GetPosition(), (Vec2{100, 10}));
    Step(30);
    // After 30 frames, half of the clip, the offset is -20 and y is 50 - 20 = 30.
    EXPECT_NEAR(lamp.GetPosition().y, 30, 0.01);
    EXPECT_EQ(lamp.GetPosition().x, 100);
    EXPECT_EQ(lamp.GetScale(), (Vec2{2, 2}));
    EXPECT_EQ(room.GetRotation(), 90);
    EXPECT_NEAR(lamp.Get<Lamp>()->GetColor().a, 0.5, 0.001);
    EXPECT_EQ(lamp.Get<Lamp>()->GetColor().r, 1);

    // What moves the object besides is kept.
    lamp.SetPosition(lamp.GetPosition() + Vec2{5, 0});
    Step(30);
    EXPECT_FALSE(player.IsPlaying());
    // The 5 added from outside stay, so the lamp ends at 100 + 5 and at its old height of 50.
    EXPECT_NEAR(Distance(lamp.GetPosition(), {105, 50}), 0, 0.001);
    EXPECT_THAT(lamp.Get<Lamp>()->m_rung, testing::ElementsAre("low", "high"));
    EXPECT_THAT(completed, testing::ElementsAre(RISE));
}

TEST_F(ClipPlayerTest, LoopsUntilAnotherOneWaits)
{
    player.Play(SWING);
    // A round of 0.5 seconds takes 30 frames, so 37 frames end 7 into the next one. The way to 10
    // takes 15 frames, which gives 10 * 7 / 15.
    Step(37);
    // Seven frames into the second round.
    EXPECT_NEAR(lamp.GetPosition().x, 100 + 10 * 7 / 15.0, 0.01);
    player.ThenPlay(LEAVE);
    // Frame 57 still belongs to the second round, which ends at frame 60; the waiting clip doesn't
    // cut it short. LEAVE then needs 6 frames and is over by frame 67.
    Step(20);
    EXPECT_EQ(player.GetClip(), SWING);
    Step(10);
    // A looping clip reports the end of every round.
    EXPECT_THAT(completed, testing::ElementsAre(SWING, SWING, LEAVE));
    EXPECT_FALSE(lamp.IsActive());
    EXPECT_EQ(lamp.Get<Lamp>()->GetColor(), (Color{0, 1, 0, 1}));
}

TEST_F(ClipPlayerTest, WhatIsInterruptedNeverCompletes)
{
    player.Play(RISE);
    Step(10);
    // Replaces RISE after 10 of its 60 frames, before the call at half a second, so "high" is not
    // rung.
    player.Play(LEAVE);
    Step(3);
    // Switching the player's object off ends the clip, and switching it on again doesn't resume
    // it.
    room.SetActive(false);
    room.SetActive(true);
    Step(60);
    EXPECT_THAT(completed, testing::IsEmpty());
    EXPECT_THAT(lamp.Get<Lamp>()->m_rung, testing::ElementsAre("low"));

    // Shows a single moment without playing on: a quarter into RISE the offset is -30, and y stays
    // 20 over the next frames. It is counted from 50, so nothing is left of the interrupted RISE.
    player.Show(RISE, 0.25F);
    Step(5);
    EXPECT_NEAR(lamp.GetPosition().y, 20, 0.01);
}

TEST_F(ClipPlayerTest, WhoeverWaitsForAClipGoesOnWithItsEnd)
{
    const RoutineHandle ended = player.BeginRoutine(player.CoPlay(LEAVE));
    // LEAVE lasts 0.1 seconds, which is 6 frames: the routine still waits after five and goes on
    // with the sixth.
    Step(5);
    EXPECT_TRUE(ended.IsRunning());
    Step(1);
    EXPECT_FALSE(ended.IsRunning());
    EXPECT_THAT(completed, testing::ElementsAre(LEAVE));

    const RoutineHandle replaced = player.BeginRoutine(player.CoPlay(RISE));
    Step(2);
    // Whoever waits for RISE is let go when another clip takes its place, although RISE never
    // completes.
    player.Play(SWING);
    Step(1);
    EXPECT_FALSE(replaced.IsRunning());
}

TEST_F(ClipPlayerTest, GoesOnWithoutWhatWasDestroyed)
{
    player.Play(RISE);
    Step(2);
    // The clip still names the lamp, but the player has to skip it and reach the end.
    lamp.Destroy();
    Step(60);
    EXPECT_THAT(completed, testing::ElementsAre(RISE));
}

TEST_F(ClipPlayerTest, TemplatesNameClipsByTheirFiles)
{
    const TemporaryFolder folder;
    std::filesystem::create_directories(folder.GetPath() + "/templates");
    // Each stream is a temporary that closes at the end of its statement, so both files are
    // complete before Templates reads them.
    std::ofstream(folder.GetPath() + "/turn.json") << R"({"length": 0.1, "objects": {"": {"rotate": [[0, 45]]}}})";
    std::ofstream(folder.GetPath() + "/templates/sign.json") << R"({"ClipPlayer": {"clips": {"TURN": "turn"}, "starts": "TURN"}})";
    Templates templates(tree, folder.GetPath());
    // The starting clip has applied its first key by the time Create returns.
    EXPECT_EQ(templates.Create(TemplateName("sign"), room).GetRotation(), 45);
}

TEST_F(ClipPlayerTest, NamesWhatItDoesNotFind)
{
    const auto play = [&](const char* clip) { player.Play(ClipName(clip)); };
    EXPECT_THROW(play("DANCE"), std::invalid_argument);
    // The clip was read while the name still fitted. Objects are looked up by name when a clip is
    // played, so renaming the lamp is noticed there.
    lamp.SetName("Lantern");
    EXPECT_THROW(play("RISE"), std::invalid_argument);
}

}

TEST_F(ClipPlayerTest, RefusesCallsThatNobodyListsWhenAClipIsRead)
{
    // The argument contains a colon too, and the object's name must end at the first one. The
    // error names the spot as call 0, element 1.
    const json::value fields = ParseJson(R"json({"clips": {"RING": {"calls": [[0, "Lamp:Rign(\"a:b\")"]]}}})json", "clips");
    try {
        AnyComponentType::Of(player).Read(fields, player, JsonPlace("clips"));
        FAIL();
    } catch (const JsonError& error) {
        EXPECT_STREQ(error.what(), "clips, clips/RING/calls/0/1: no component lists an operation 'Rign'");
    }
}
