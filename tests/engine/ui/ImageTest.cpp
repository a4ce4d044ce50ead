/*
 * Draws a single image with fields given as JSON, and probes one point that must show it and one
 * that must stay black. Show builds the scene anew for each set of fields, so no state passes from
 * one case to the next.
 */
#include "engine/ui/Image.h"
#include "engine/core/Json.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Canvas.h"
#include "tests/engine/draw/TestScreen.h"
#include <boost/json.hpp>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// An image in the middle of the screen, in a room of 1000 x 1000.
class ImageTest : public testing::Test {
protected:
    ImageTest()
    {
        services.Offer(screen.GetView());
        services.Offer(screen.GetPictures());
        tree.GetRoot().SetContainer(services);
    }

    void Show(std::string_view fields)
    {
        // Null on the first call. Later the canvas of the case before has to go, or it would be
        // drawn as well.
        if (canvas)
            canvas->Destroy();
        canvas = &tree.GetRoot().AddChild("Canvas");
        canvas->Add<Canvas>();
        SceneObject& object = canvas->AddChild("Image");
        object.Add<Element>().SetSize({1000, 1000});
        Image& image = object.Add<Image>();
        AnyComponentType::Of(image).Read(boost::json::parse(fields), image, JsonPlace("the image"));
        // Read has filled in the fields, and this passes the picture through its setter too before
        // the first frame.
        image.SetPicture(image.GetPicture());
        runtime.Step(1 / 60.0);
        tree.GetRoot().Draw(screen.GetPainter());
        screen.Photograph();
    }

    TestScreen screen;
    Container services;
    Runtime runtime;
    // Declared after the runtime and the services it uses, so that it is destroyed before them.
    SceneTree tree{runtime};
    Ref<SceneObject> canvas;
};

}

TEST_F(ImageTest, ShowsAsMuchOfItsPictureAsItIsFilled)
{
    struct Case {
        const char* fields;
        Vec2 seen;
        Vec2 hidden;
    };
    // The room reaches from -500 to 500, so a fill of 0.4 ends at -100, or starts at 100 in
    // reverse. The quarter circle covers the upper right only. The triangle of the last case shows
    // where x + y is below zero.
    const Case cases[]{
        {R"({"picture": "ui/panel", "fill": 0.4})", {-150, 0}, {-50, 0}},
        {R"({"picture": "ui/panel", "fill": 0.4, "fillReverse": true})", {150, 0}, {50, 0}},
        {R"({"picture": "ui/panel", "fill": 0.4, "fillKind": "Vertical"})", {0, -150}, {0, -50}},
        {R"({"picture": "ui/panel", "fill": 0.25, "fillKind": "Radial"})", {300, 100}, {300, -100}},
        {R"({"picture": "ui/icon-map", "fill": 0.4})", {-150, 0}, {-50, 0}},
        {R"({"picture": "ui/icon-map", "fill": 0.4, "fillKind": "Vertical", "fillReverse": true})", {0, 150}, {0, 50}},
        {R"({"picture": "scenery/top-border", "keepAspect": true})", {0, 0}, {0, 350}},
        {R"({"shape": [[0, 0], [1, 0], [0, 1]]})", {-100, -100}, {100, 100}},
    };
    for (const Case& expected : cases) {
        Show(expected.fields);
        // Anything but black counts as seen, so a probed point must not be black in the picture
        // itself.
        EXPECT_NE(screen.At(expected.seen), Color(0, 0, 0, 1)) << expected.fields;
        EXPECT_EQ(screen.At(expected.hidden), Color(0, 0, 0, 1)) << expected.fields;
    }
}

TEST_F(ImageTest, AShapeOfOneColorIsSharp)
{
    Show(R"({"color": "#FF0000", "shape": [[0, 0], [1, 0], [1, 1], [0, 1]]})");
    // The edge is at -500. Five units to either side the colors must already be pure, with no
    // blend between them.
    EXPECT_EQ(screen.At({-495, -495}), Color(1, 0, 0, 1));
    EXPECT_EQ(screen.At({-505, -495}), Color(0, 0, 0, 1));
}
