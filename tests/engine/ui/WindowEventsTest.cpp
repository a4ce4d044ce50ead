/*
 * Feeds SDL events to a whole headless stage and checks what reaches the game: clicks on a button,
 * touches, pauses and the end of the run. The Push helpers fill in an event, queue it and step one
 * frame, so its effect can be checked at once. The tests that call Run queue their events
 * directly, because there the stage's own loop has to find them.
 */
#include "engine/Stage.h"
#include "engine/draw/Painter.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tests/Folders.h"
#include <SDL.h>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

class WindowEventsTest : public testing::Test {
protected:
    WindowEventsTest()
    {
        SceneObject& canvas = stage.GetTree().GetRoot().AddChild("Canvas");
        canvas.Add<Canvas>();
        button = &canvas.AddChild("Button");
        button->Add<Element>().SetSize({400, 200});
        clicking = button->Add<Button>().GetClicked().Listen([this] { clicks++; });
        stage.Step(Stage::FRAME);
    }

    void Push(SDL_Event event)
    {
        // SDL copies the event into its queue, so the local one may go away afterwards.
        SDL_PushEvent(&event);
        stage.Step(Stage::FRAME);
    }
    void PushWindow(SDL_WindowEventID what)
    {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = what;
        Push(event);
    }
    // Places are in points from the window's upper left corner.
    void PushMouse(SDL_EventType type, int x, int y)
    {
        SDL_Event event{.type = type};
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
        event.button.y = y;
        Push(event);
    }
    // Places are shares of the window.
    void PushFinger(SDL_EventType type, SDL_FingerID finger, float x, float y)
    {
        SDL_Event event{.type = type};
        event.tfinger.fingerId = finger;
        event.tfinger.x = x;
        event.tfinger.y = y;
        Push(event);
    }

    Stage stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    SceneObject* button = nullptr;
    // Declared after the stage, so it is destroyed before the button's signal that it listens to.
    Connection clicking;
    int clicks = 0;
};

}

TEST_F(WindowEventsTest, MouseAndFingersTouchWhatTheySee)
{
    // The button's 400 x 200 canvas units cover 100 x 50 points in this window, so it reaches from
    // x = 85 to 185. 90 is just inside, and 80 further down just outside.
    PushMouse(SDL_MOUSEBUTTONDOWN, 90, 230);
    PushMouse(SDL_MOUSEBUTTONUP, 90, 230);
    EXPECT_EQ(clicks, 1);
    PushMouse(SDL_MOUSEBUTTONDOWN, 80, 230);
    PushMouse(SDL_MOUSEBUTTONUP, 80, 230);
    EXPECT_EQ(clicks, 1) << "beside it";

    // The second finger has a touch of its own, and the first one stays the first.
    PushFinger(SDL_FINGERDOWN, 77, 0.1F, 0.25F);
    // This finger hits the middle of the button while the first still rests beside it, so the
    // click must not depend on being the primary touch.
    PushFinger(SDL_FINGERDOWN, 78, 0.5F, 0.5F);
    PushFinger(SDL_FINGERUP, 78, 0.5F, 0.5F);
    EXPECT_EQ(clicks, 2);
    EXPECT_TRUE(stage.GetInput().GetPrimaryTouch().isDown);
    // 0.1 * 270 = 27. SDL counts y from the top and the input from the bottom, so 0.25 becomes
    // 0.75 * 480 = 360.
    EXPECT_EQ(stage.GetInput().GetPrimaryTouch().screen, Vec2(27, 360));
    PushFinger(SDL_FINGERUP, 77, 0.1F, 0.25F);
    EXPECT_FALSE(stage.GetInput().IsTouched());
}

TEST_F(WindowEventsTest, ATouchEndsWithoutEffectWhenAnotherWindowComesBefore)
{
    PushMouse(SDL_MOUSEBUTTONDOWN, 135, 240);
    PushWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_FALSE(stage.GetInput().IsTouched());
    EXPECT_FALSE(stage.GetInput().GetPrimaryTouch().isDown);
    EXPECT_FALSE(stage.GetInput().GetPrimaryTouch().wentUp) << "an aim would become a shot";
    // The button may still be released after the focus is gone. With its touch already ended, this
    // must not count as a click.
    PushMouse(SDL_MOUSEBUTTONUP, 135, 240);
    EXPECT_EQ(clicks, 0);
}

TEST_F(WindowEventsTest, TheGamePausesWhileItsWindowIsPutAway)
{
    PushWindow(SDL_WINDOWEVENT_MINIMIZED);
    EXPECT_TRUE(stage.GetRuntime().IsPaused());
    PushWindow(SDL_WINDOWEVENT_RESTORED);
    EXPECT_FALSE(stage.GetRuntime().IsPaused());
    // On phones these two events take the part of minimizing and restoring.
    Push({.type = SDL_APP_WILLENTERBACKGROUND});
    EXPECT_TRUE(stage.GetRuntime().IsPaused());
    Push({.type = SDL_APP_DIDENTERFOREGROUND});
    EXPECT_FALSE(stage.GetRuntime().IsPaused());
}

TEST_F(WindowEventsTest, ClosingTheWindowEndsTheGameInOrder)
{
    bool heard = false;
    const Connection quitting = stage.GetRuntime().GetSignals().Get<GameQuitting>().Listen([&] { heard = true; });
    SDL_Event event{.type = SDL_QUIT};
    // Queued without a step, so that Run itself meets the event. Run has to return by itself, or
    // the test would hang.
    SDL_PushEvent(&event);
    stage.Run();
    EXPECT_TRUE(heard);
    EXPECT_TRUE(stage.GetRuntime().HasQuit());
}

TEST_F(WindowEventsTest, APauseIsNoFrameThatHung)
{
    Runtime& runtime = stage.GetRuntime();
    double longest = 0;
    // Notes the longest frame and quits at the first update that is no longer paused, which lets
    // Run return.
    const Connection measuring = runtime.Listen(Phase::Update, [&] {
        longest = std::max<double>(longest, runtime.GetClock().GetFrameSeconds());
        if (!runtime.IsPaused())
            runtime.Quit();
    });
    runtime.Pause();
    // Wakes the stage from another thread, since Run keeps this one busy. SDL allows events to be
    // pushed from any thread.
    std::jthread player([] {
        std::this_thread::sleep_for(std::chrono::seconds(1));
        SDL_Event back{.type = SDL_APP_DIDENTERFOREGROUND};
        SDL_PushEvent(&back);
    });
    stage.Run();
    // Above 0 proves that a frame was measured at all. Below 0.5 proves that the second spent
    // paused was not counted as one frame.
    EXPECT_GT(longest, 0);
    EXPECT_LT(longest, 0.5);
}
