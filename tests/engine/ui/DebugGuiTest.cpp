/*
 * Lays an ImGui window over a game button that fills the stage, and checks which of the two gets a
 * click. Input goes through SDL's event queue and takes effect as the stage steps.
 */
#include "engine/ui/DebugGui.h"
#include "engine/Stage.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "tests/Folders.h"
#include <SDL.h>
#include <gtest/gtest.h>
#include <imgui.h>

using namespace engine;

namespace {

// Also serves for motion events: in SDL's event union their x and y lie where those of the button
// event do.
void PushMouse(Uint32 type, int x, int y)
{
    SDL_Event event{};
    event.type = type;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = y;
    SDL_PushEvent(&event);
}

// SDL gives finger positions as fractions of the window, hence the divisions by 270 and 480 below.
void PushFinger(Uint32 type, float x, float y)
{
    SDL_Event event{};
    event.type = type;
    event.tfinger.x = x;
    event.tfinger.y = y;
    SDL_PushEvent(&event);
}

}

TEST(DebugGui, KeepsTheMouseFromTheGameOnlyWhereItIsOpen)
{
    Stage stage({.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER);
    SceneObject& canvas = stage.GetTree().GetRoot().AddChild("Canvas");
    canvas.Add<Canvas>();
    SceneObject& object = canvas.AddChild("Button");
    object.Add<Element>().SetSize({1080, 1920});
    int played = 0;
    int cheated = 0;
    const Connection playing = object.Add<Button>().GetClicked().Listen([&] { played++; });
    const auto click = [&](int x, int y) {
        for (const Uint32 type : {SDL_MOUSEMOTION, SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
            // Each event gets frames of its own, so press and release do not meet in one, as those
            // of the finger below do.
            PushMouse(type, x, y);
            stage.Step(Stage::FRAME);
            stage.Step(Stage::FRAME);
        }
    };
    DebugGui gui(stage.GetScreen(), stage.GetEvents());
    stage.Step(Stage::FRAME);
    gui.Open([&] {
        ImGui::SetNextWindowPos({0, 0});
        ImGui::SetNextWindowSize({200, 100});
        ImGui::Begin("Cheats");
        if (ImGui::Button("Win", {180, 60}))
            cheated++;
        ImGui::End();
    });
    click(60, 50);
    EXPECT_EQ(cheated, 1);
    EXPECT_EQ(played, 0);
    // Outside the 200 x 100 window, so the game hears it although the gui is open.
    click(60, 300);
    EXPECT_EQ(played, 1);
    // A finger comes out of nowhere, and goes within a frame.
    PushFinger(SDL_FINGERDOWN, 60 / 270.0F, 50 / 480.0F);
    PushFinger(SDL_FINGERUP, 60 / 270.0F, 50 / 480.0F);
    stage.Step(Stage::FRAME);
    stage.Step(Stage::FRAME);
    EXPECT_EQ(cheated, 2);
    EXPECT_EQ(played, 1);
    gui.Close();
    click(60, 50);
    EXPECT_EQ(cheated, 2);
    EXPECT_EQ(played, 2);
}
