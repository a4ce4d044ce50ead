/*
 * Checks when a timeline starts, updates, replaces and destroys its actions. The tests add small
 * actions that append letters to one shared string, step the timeline and compare the whole
 * string. A capital is a start, a small letter an update and an exclamation mark a Destroy. Play
 * adds a space after a step and a full stop after the one that reports the end.
 */
#include "gridview/ActionTimeline.h"
#include "engine/core/Log.h"
#include "gridview/TileObjectView.h"
#include <functional>
#include <gtest/gtest.h>

namespace zarn {
namespace {

class ActionTimelineTest : public testing::Test {
protected:
    // Writes down what happens to it, and lasts for so many updates.
    class Note : public GridObjectAction {
    public:
        Note(std::string& story, char name, int updates, TileObjectView* view = nullptr)
            : GridObjectAction(view)
            , m_story(story)
            , m_name(name)
            , m_updatesLeft(updates)
        {
        }

        void Update(float) override
        {
            m_story += m_name;
            if (--m_updatesLeft == 0)
                Complete();
        }
        void Destroy() override { m_story += '!'; }

        std::function<void()> onStart;

    private:
        void OnStart() override
        {
            m_story += static_cast<char>(std::toupper(m_name));
            if (onStart)
                onStart();
            // With 0 updates the action is over within its start and never writes a small letter.
            if (m_updatesLeft == 0)
                Complete();
        }

        std::string& m_story;
        char m_name;
        int m_updatesLeft;
    };
    class Override : public Note {
    public:
        using Note::Note;
        bool OverridesExisting() const override { return true; }
    };

    template <class Action = Note> Action& Add(char name, float startTime, int updates, TileObjectView* view = nullptr)
    {
        auto action = std::make_unique<Action>(m_story, name, updates, view);
        Action& added = *action;
        added.SetStartTime(startTime);
        // The timeline owns the action from here on, so the returned reference is good only while
        // the timeline keeps it.
        m_timeline.Add(std::move(action));
        return added;
    }

    // The story of all steps, up to the one that says it is over.
    std::string Play()
    {
        for (int step = 0; step < 20; step++) {
            const bool isOver = m_timeline.Step(0.1F);
            m_story += isOver ? '.' : ' ';
            if (isOver)
                break;
        }
        return std::exchange(m_story, {});
    }

    // Declared before the timeline and so destroyed after it, as the actions hold a reference to
    // this string.
    std::string m_story;
    ActionTimeline m_timeline;
};

TEST_F(ActionTimelineTest, BeginsEachActionAtItsTimeAndEndsWithTheLast)
{
    EXPECT_EQ(Play(), ".") << "a turn in which nothing is to be seen";
    m_timeline.Clear();

    Add('a', 0.15F, 2);
    Add('b', 0, 3);
    Add('c', 0, 0);
    // The steps are at 0, 0.1, 0.2 and so on, so a, due at 0.15, starts in the third. The first
    // update comes in the step after the start.
    EXPECT_EQ(Play(), "BC b Ab ab a.");
}

TEST_F(ActionTimelineTest, WaitsForWhatItsActionsAdd)
{
    Add('a', 0, 0).onStart = [this] { Add('b', 0, 1); };
    // The first step must not report the end although a is complete, because b was added while a
    // started.
    EXPECT_EQ(Play(), "A B b.");
}

TEST_F(ActionTimelineTest, ReplacesOnlyTheSameKindOfActionOfTheSameView)
{
    TileObjectView one;
    TileObjectView other;
    Add<Override>('a', 0, 1, &one);
    Add<Override>('b', 0, 1, &other);
    Add('c', 0, 1, &one);
    Add<Override>('d', 0, 1, &one);
    // Adding d destroys a before it starts. Action b belongs to another view and c does not
    // override, so both stay.
    EXPECT_EQ(Play(), "!BCD bcd.");
}

TEST_F(ActionTimelineTest, EndsOnlyWhatStillGoesOnWhenItIsCleared)
{
    Add('a', 0, 1);
    Add('b', 0, 3);
    Add('c', 5, 1);
    m_timeline.Step(0.1F);
    m_timeline.Step(0.1F);
    m_timeline.Clear();
    // By the second step a is complete, so only b, still running, and c, not yet started, get a
    // Destroy.
    EXPECT_EQ(Play(), "ABab!!.");
}

TEST_F(ActionTimelineTest, EndsThoughAnActionFails)
{
    engine::LogCapture log;
    Add('a', 0, 5).onStart = [] { throw std::runtime_error("no such clip"); };
    Add('b', 0, 1);
    // The failed a gets no update and no longer holds up the end, which comes with b.
    EXPECT_EQ(Play(), "AB b.");
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "no such clip"));
}

}
}
