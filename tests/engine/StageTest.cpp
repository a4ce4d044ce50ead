#include "engine/Stage.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include <SDL.h>
#include <SDL_opengl.h>
#include <gtest/gtest.h>
#include <numeric>

using namespace engine;

namespace {

// What phones do to games in the background.
void LoseTextures()
{
    std::vector<GLuint> names(500);
    std::iota(names.begin(), names.end(), 1);
    const auto deleteTextures = reinterpret_cast<void(APIENTRY*)(GLsizei, const GLuint*)>(SDL_GL_GetProcAddress("glDeleteTextures"));
    deleteTextures(static_cast<GLsizei>(names.size()), names.data());
}

}

TEST(Stage, ComesBackWhenTheGraphicsCardHasForgottenItsTextures)
{
    Stage stage({.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER);
    SceneObject& canvas = stage.GetTree().GetRoot().AddChild("Canvas");
    canvas.Add<Canvas>();
    SceneObject& panel = canvas.AddChild("Panel");
    panel.Add<Element>().SetSize({900, 900});
    panel.Add<Image>().SetPicture(ImageName("ui/panel"));
    SceneObject& plain = canvas.AddChild("Plain");
    plain.Add<Element>().SetSize({600, 300});
    plain.Add<Image>().SetColour({1, 0, 0, 1});
    SceneObject& title = canvas.AddChild("Title");
    title.Add<Element>().SetSize({900, 200});
    title.Add<Text>().SetText("BACK");

    const auto photograph = [&] {
        stage.Step(Stage::FRAME);
        return stage.GetScreen().GetPainter().Photograph().rgba;
    };
    const std::vector<std::uint8_t> before = photograph();
    LoseTextures();
    ASSERT_NE(photograph(), before);
    SDL_Event event{.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&event);
    EXPECT_EQ(photograph(), before);
}
