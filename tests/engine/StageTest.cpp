/*
 * Drives headless stages frame by frame and checks scene loading, resizing, recovery of lost
 * textures and the ticking of services. The drawing tests build the same small scene, let Step
 * draw it and compare photographs byte for byte, either between two stages or between two moments
 * of one. Textures are deleted directly through OpenGL, so the engine learns of the loss only from
 * the event sent afterwards.
 */
#include "engine/Stage.h"
#include "engine/draw/Painter.h"
#include "engine/draw/PictureSet.h"
#include "engine/draw/Pictures.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "tests/Folders.h"
#include <SDL.h>
#include <SDL_opengl.h>
#include <gtest/gtest.h>
#include <numeric>

using namespace engine;

namespace {

const ImageName MAP("scenery/map-meadow-day");

// Looks round when it comes into the world.
class Newcomer : public Component {
public:
    // Records the state at the moment of OnCreated only; a picture that becomes ready later leaves
    // it false.
    bool sawMap = false;

private:
    void Inject(Container& container) override { m_pictures = &container.Get<Pictures>(); }
    // Relies on Inject having run before, since that sets the pointer.
    void OnCreated() override { sawMap = PictureSet(*m_pictures, {MAP}).IsReady(); }

    Pictures* m_pictures = nullptr;
};

void ShowSomething(Stage& stage)
{
    // A picture, a bare color and a text, so that a photograph covers three ways of filling an
    // element.
    SceneObject& canvas = stage.GetTree().GetRoot().AddChild("Canvas");
    canvas.Add<Canvas>();
    SceneObject& panel = canvas.AddChild("Panel");
    panel.Add<Element>().SetSize({900, 900});
    panel.Add<Image>().SetPicture(ImageName("ui/panel"));
    SceneObject& plain = canvas.AddChild("Plain");
    plain.Add<Element>().SetSize({600, 300});
    plain.Add<Image>().SetColor({1, 0, 0, 1});
    SceneObject& title = canvas.AddChild("Title");
    title.Add<Element>().SetSize({900, 200});
    title.Add<Text>().SetText("BACK");
}

// What phones do to games in the background.
void LoseTextures()
{
    std::vector<GLuint> names(500);
    // Texture names are plain numbers and OpenGL ignores unused ones, so deleting 1 to 500 hits
    // the stage's textures without asking for their names.
    std::iota(names.begin(), names.end(), 1);
    const auto deleteTextures = reinterpret_cast<void(APIENTRY*)(GLsizei, const GLuint*)>(SDL_GL_GetProcAddress("glDeleteTextures"));
    deleteTextures(static_cast<GLsizei>(names.size()), names.data());
}

}

TEST(Stage, WakesASceneWhenItsPicturesAreThere)
{
    Stage stage({.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER);
    stage.GetScenes().Register("Map", [](SceneObject& root) -> Routine {
        // Added before the image that needs the map, so it sees the picture only if its waking is
        // held back until the pictures are loaded.
        root.Add<Newcomer>();
        root.AddChild("Ground").Add<Image>().SetPicture(MAP);
        return {};
    });
    stage.GetScenes().Load("Map");
    for (int i = 0; i < 5; i++)
        stage.Step(Stage::FRAME);
    // Ends the test if five frames were not enough, because the next line dereferences the scene.
    ASSERT_NE(stage.GetScenes().GetScene(), nullptr);
    EXPECT_TRUE(stage.GetScenes().GetScene()->Get<Newcomer>()->sawMap);
}

TEST(Stage, IsAsSharpAfterResizingAsFromTheStart)
{
    Stage fresh({.width = 540, .height = 960, .headless = true}, CONTENT_FOLDER);
    // A quarter of the final width and height, so anything kept from this size would look coarse
    // at 540 by 960.
    Stage resized({.width = 135, .height = 240, .headless = true}, CONTENT_FOLDER);
    for (Stage* stage : {&fresh, &resized})
        ShowSomething(*stage);
    // Draws once while small; otherwise there would be nothing outdated to replace.
    resized.Step(Stage::FRAME);
    resized.GetScreen().Resize(540, 960);
    // It looks how the player leaves the window before it draws anew.
    for (int i = 0; i < 20; i++)
        resized.Step(Stage::FRAME);
    fresh.Step(Stage::FRAME);
    EXPECT_EQ(resized.GetScreen().GetPainter().Photograph().rgba, fresh.GetScreen().GetPainter().Photograph().rgba);
}

TEST(Stage, ComesBackWhenTheGraphicsCardHasForgottenItsTextures)
{
    Stage stage({.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER);
    ShowSomething(stage);
    const auto photograph = [&] {
        stage.Step(Stage::FRAME);
        return stage.GetScreen().GetPainter().Photograph().rgba;
    };
    const std::vector<std::uint8_t> before = photograph();
    LoseTextures();
    // Proves that the loss is visible, or the last comparison would pass without any recovery.
    ASSERT_NE(photograph(), before);
    SDL_Event event{.type = SDL_RENDER_DEVICE_RESET};
    // The event waits in SDL's queue until the step inside the next photograph.
    SDL_PushEvent(&event);
    EXPECT_EQ(photograph(), before);
}

TEST(Stage, TicksTheGamesServicesOncePerFrame)
{
    // Has no base class, so the stage must find Tick by the type's shape alone.
    struct Tide {
        int ticks = 0;
        void Tick() { ticks++; }
    };
    Stage stage({.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER);
    const Tide& tide = stage.GetServices().Add<Tide>();
    stage.GetServices().Connect();
    stage.GetServices().Initialize();
    for (int i = 0; i < 3; i++)
        stage.Step(Stage::FRAME);
    // Exactly three also means that neither Connect nor Initialize ticks.
    EXPECT_EQ(tide.ticks, 3);
}
