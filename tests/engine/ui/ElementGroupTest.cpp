/*
 * Draws a small green square over a large red one in a group of alpha 0.5, and reads the pixels
 * back to tell whether the group fades as a whole.
 */
#include "engine/ui/ElementGroup.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "tests/engine/draw/TestScreen.h"
#include <gtest/gtest.h>

using namespace engine;

TEST(ElementGroup, FadesAsOnePicture)
{
    TestScreen screen;
    Container services;
    services.Offer(screen.GetView());
    services.Offer(screen.GetPictures());
    Runtime runtime;
    SceneTree tree(runtime);
    tree.GetRoot().SetContainer(services);
    SceneObject& canvas = tree.GetRoot().AddChild("Canvas");
    canvas.Add<Canvas>();
    SceneObject& group = canvas.AddChild("Group");
    group.Add<Element>();
    group.Add<ElementGroup>().SetAlpha(0.5F);
    const auto add = [&group](float size, const Color& color) {
        SceneObject& object = group.AddChild("Part");
        object.Add<Element>().SetSize({size, size});
        object.Add<Image>().SetColor(color);
    };
    add(800, {1, 0, 0, 1});
    add(400, {0, 1, 0, 1});
    runtime.Step(1 / 60.0);
    tree.GetRoot().Draw(screen.GetPainter());
    screen.Photograph();

    // The point lies 300 from the middle, within the red half width of 400 but beyond the green
    // one of 200.
    EXPECT_NEAR(screen.At({300, 0}).r, 0.5F, 0.01F);
    // What lies behind does not shine through what lies before it.
    EXPECT_NEAR(screen.At({}).r, 0, 0.01F);
    // Were each part faded by itself, the middle would keep a red of 0.5 * 0.5 = 0.25.
    EXPECT_NEAR(screen.At({}).g, 0.5F, 0.01F);
}
