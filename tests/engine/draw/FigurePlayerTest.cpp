/*
 * Checks how a FigurePlayer turns the clips of a rig into part placements, images and events over
 * time. Play() replaces what runs and what is queued, Loop() repeats a clip, and ThenPlay() and
 * ThenLoop() queue up for the end of the current clip or round. Advance() moves the time on and,
 * as it goes, reports events by name and completed clips by the entry number that the starting
 * call returned. The fixture collects both reports in one list, heard, so that their order can be
 * compared. Reading a rig file that contradicts itself has to fail with a telling message.
 */
#include "engine/draw/FigurePlayer.h"
#include "engine/core/Json.h"
#include "engine/core/Record.h"
#include "engine/core/TemporaryFolder.h"
#include "tests/Folders.h"
#include <fstream>
#include <gmock/gmock.h>

using namespace engine;

namespace {

std::shared_ptr<const FigureRig> ReadRig(const std::string& name)
{
    return std::make_shared<const FigureRig>(FigureRig::ReadFile(CONTENT_FOLDER + "/art/figures/" + name + ".json"));
}

void ExpectNear(Vec2 a, Vec2 b, const std::string& where)
{
    EXPECT_NEAR(a.x, b.x, 0.05F) << where;
    EXPECT_NEAR(a.y, b.y, 0.05F) << where;
}

// One part, one clip of a second that moves it from 0 to 10, and others to go with it.
class FigurePlayerTest : public testing::Test {
protected:
    void SetUp() override
    {
        // The connections have to be kept, for a listener is no longer called once its connection
        // is gone.
        m_connections.push_back(player.Completed.Listen([this](FigureEntry entry) { heard.push_back("end " + std::to_string(entry)); }));
        m_connections.push_back(player.EventReached.Listen([this](Name event) { heard.push_back(event.GetText()); }));
    }

    float GetX() const { return player.GetPart(Name("body")).place.origin.x; }
    void Advance(int frames)
    {
        for (int i = 0; i < frames; i++)
            player.Advance(1 / 60.0F);
    }

    static FigureRig MakeRig()
    {
        // GO moves evenly from 0 to 10 in a second, so x tells its time; ROUND starts at 10, where
        // GO ends; TURN stands still at 350 degrees, which is the same as -10, and leaves x at 0.
        return Record<FigureRig>::ReadText(R"({
            "parts": [{"name": "body", "parent": "", "image": "calm", "pivot": [0, 0]}],
            "clips": {
                "GO": {"length": 1, "loop": false, "events": [[0, "begins"], [0.5, "middle"], [1, "ends"]],
                       "parts": {"body": {"move": [[0, 0, 0, "linear"], [1, 10, 0]], "image": [[0.5, "glad"]]}}},
                "ROUND": {"length": 0.5, "loop": true, "parts": {"body": {"move": [[0, 10, 0, "linear"], [0.25, 20, 0, "linear"]]}}},
                "TURN": {"length": 1, "loop": false, "parts": {"body": {"rotate": [[0, 350]]}}}
            }})",
            "a test rig");
    }

    FigurePlayer player{std::make_shared<const FigureRig>(MakeRig())};
    std::vector<std::string> heard;

private:
    // Declared last and so destroyed first, before the player they listen to and the list they
    // write to.
    std::vector<Connection> m_connections;
};

const ClipName GO("GO");
const ClipName ROUND("ROUND");
const ClipName TURN("TURN");

TEST(FigureClips, MoveThePartsAsTheyWereDrawn)
{
    // Composed from the same files by the kit's own preview.
    const struct {
        const char* rig;
        const char* clip;
        float time;
        const char* part;
        const char* image;
        Transform place;
    } MOMENTS[] = {
        {"tirlo", "WIN", 1.2F, "armR", "armR", {{0.4081F, 0.9475F}, {-0.8837F, 0.4376F}, {105.348F, 17.0706F}}},
        {"tirlo", "IDLE", 0.05F, "head", "head", {{0.9999F, 0.0203F}, {-0.0203F, 0.9996F}, {2.2748F, 0.027F}}},
        {"tirlo", "SHOOT", 0.11F, "earL", "earL", {{1.0047F, 0.1013F}, {-0.1034F, 0.9848F}, {23.7546F, 3.1699F}}},
        {"tirlo", "IDLE_UI", 1.15F, "prop", "prop", {{1.0411F, 0.1427F}, {-0.1602F, 0.9272F}, {11.9424F, 25.6531F}}},
        {"grob", "THROW", 0.5F, "prop", "prop", {{0.2016F, -0.9945F}, {0.9709F, 0.2065F}, {131.7944F, 203.5564F}}},
        {"grob", "IDLE", 2.75F, "eyes", "eyes", {{1, 0.0106F}, {-0.0106F, 0.9998F}, {1.2981F, -0.2422F}}},
        {"catapult", "SHOOT", 0.05F, "cup", "cup", {{0.9911F, 0}, {0, 1.0595F}, {0, 2.7145F}}},
        {"pinata", "BREAK", 0.7F, "body", "none", {{1.26F, 0}, {0, 1.24F}, {0, -54.24F}}},
        {"pinata", "BREAK", 1.5F, "earL", "earL", {{0, 0}, {0, 0}, {-333.27F, 57.36F}}},
    };
    for (const auto& [rig, clip, time, part, image, place] : MOMENTS) {
        const std::string where = std::string(rig) + " " + clip + " " + part;
        FigurePlayer player(ReadRig(rig));
        player.Play(ClipName(clip));
        player.Advance(time);
        const FigurePlayer::Part& shown = player.GetPart(Name(part));
        EXPECT_EQ(shown.image.GetText(), image) << where;
        ExpectNear(shown.place.origin, place.origin, where);
        // Where a point far out on the part goes tells its turn and scale.
        ExpectNear(shown.place * Vec2{10, 100}, place * Vec2{10, 100}, where);
    }
}

TEST_F(FigurePlayerTest, PlaysOnceAndHoldsItsEnd)
{
    const FigureEntry entry = player.Play(GO);
    Advance(15);
    EXPECT_NEAR(GetX(), 2.5F, 0.01F);
    EXPECT_THAT(heard, testing::ElementsAre("begins"));
    // The full second: the clip's last event comes before its completion.
    Advance(45);
    EXPECT_THAT(heard, testing::ElementsAre("begins", "middle", "ends", "end " + std::to_string(entry)));
    Advance(30);
    EXPECT_EQ(heard.size(), 4u);
    EXPECT_EQ(GetX(), 10);
    EXPECT_EQ(player.GetPart(Name("body")).image, Name("glad"));
    EXPECT_EQ(player.GetClip(), GO);

    // What is queued later goes on from there.
    player.ThenLoop(ROUND);
    Advance(1);
    EXPECT_EQ(player.GetClip(), ROUND);
    EXPECT_NEAR(GetX(), 10, 0.2F);
}

TEST_F(FigurePlayerTest, QueuedClipsFollowAtTheEndOfARound)
{
    const FigureEntry round = player.Loop(ROUND);
    // ROUND takes 30 frames, so 40 complete one round and begin another. The queue waits for frame
    // 60: 59 still shows ROUND and 61 shows TURN, which gives way in turn after its own 60.
    Advance(40);
    const FigureEntry once = player.ThenPlay(TURN);
    player.ThenLoop(ROUND);
    Advance(19);
    EXPECT_EQ(player.GetClip(), ROUND);
    Advance(2);
    EXPECT_EQ(player.GetClip(), TURN);
    Advance(60);
    EXPECT_EQ(player.GetClip(), ROUND);
    const std::string end = "end ";
    EXPECT_THAT(heard, testing::ElementsAre(end + std::to_string(round), end + std::to_string(round), end + std::to_string(once)));
}

TEST_F(FigurePlayerTest, WhatIsInterruptedNeverCompletes)
{
    player.Play(GO);
    player.ThenPlay(TURN);
    Advance(10);
    // Drops the running GO and the queued TURN, neither of which may report an end.
    const FigureEntry last = player.Play(GO);
    // Also when a clip's own event puts another one in its place.
    const Connection interrupts = player.EventReached.Listen([&](Name event) {
        if (event == Name("middle"))
            player.Play(TURN);
    });
    Advance(40);
    EXPECT_EQ(player.GetClip(), TURN);
    Advance(90);
    // Entries count upwards, so last + 1 is the TURN begun by the listener; the second GO never
    // reaches "ends".
    EXPECT_THAT(heard, testing::ElementsAre("begins", "begins", "middle", "end " + std::to_string(last + 1)));
}

TEST_F(FigurePlayerTest, BlendsOutOfThePoseOnScreenTheShortWayRound)
{
    player.Play(GO);
    Advance(60);
    player.Play(TURN);
    // Half of a blend that takes 0.1 seconds: x is midway from 10 to 0, the turn midway from 0 to
    // -10 degrees.
    player.Advance(0.05F);
    EXPECT_NEAR(GetX(), 5, 0.01F);
    // Half of the ten degrees back, not half of 350 forwards.
    EXPECT_NEAR(player.GetPart(Name("body")).place.right.y, std::sin(-5 * 3.14159F / 180), 0.001F);
    player.Advance(0.05F);
    EXPECT_EQ(GetX(), 0);

    player.Reset();
    EXPECT_EQ(player.GetPart(Name("body")).place.right, (Vec2{1, 0}));
}

TEST_F(FigurePlayerTest, LooksTheOtherWay)
{
    player.SetFlipped(true);
    player.Play(GO);
    Advance(60);
    EXPECT_EQ(GetX(), -10);
}

TEST(FigureRig, RefusesWhatContradictsItself)
{
    // Each text comes with a piece of the expected message. "move/1" names the second key, counted
    // from 0, whose easing is unknown.
    const std::pair<const char*, const char*> CASES[] = {
        {R"({"parts": [{"name": "a", "parent": "b"}]})", "no parent b"},
        {R"({"parts": [{"name": "a", "parent": "b"}, {"name": "b", "parent": "a"}]})", "its own ancestor"},
        {R"({"parts": [{"image": "a"}]})", "no name"},
        {R"({"clips": {"GO": {"length": 0}}})", "clips/GO"},
        {R"({"clips": {"GO": {"length": 1, "parts": {"a": {}}}}})", "no part a"},
        {R"({"parts": [{"name": "a"}], "clips": {"GO": {"length": 1, "parts": {"a": {"move": [[0, 1, 1], [0, 1, 1, "swift"]]}}}}})", "move/1"},
        {R"({"parts": [{"name": "a"}], "clips": {"GO": {"length": 1, "parts": {"a": {"rotate": [[0.5, 1], [0, 1]]}}}}})", "order"},
    };
    const TemporaryFolder folder;
    const std::string file = folder.GetPath() + "/rig.json";
    for (const auto& [text, complaint] : CASES) {
        // The unnamed stream closes at the end of this statement, so the file is complete before
        // it is read.
        std::ofstream(file) << text;
        try {
            FigureRig::ReadFile(file);
            // Reached only if nothing was thrown; FAIL() leaves the test, so the remaining cases
            // are not tried.
            FAIL() << complaint;
        } catch (const JsonError& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(complaint));
        }
    }
}

}
