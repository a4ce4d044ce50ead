/*
 * Checks text by drawing it on a headless screen and reading single pixels back, and by asking it
 * for its sizes and letter counts. The fixture offers fonts and letter pictures through the root's
 * container and adds a red text of size 8 with a green edge, so the color at a place tells whether
 * stroke, edge or background is there. The last test gives its own label other letter pictures,
 * which arrive some frames later.
 */
#include "engine/ui/Text.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/LetterPictures.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneTree.h"
#include "tests/Folders.h"
#include <chrono>
#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace {

constexpr Color RED{1, 0, 0, 1};
constexpr Color GREEN{0, 1, 0, 1};

class TextTest : public testing::Test {
protected:
    TextTest()
    {
        services.Offer(fonts);
        services.Offer(letters);
        tree.GetRoot().SetContainer(services);
        text = &tree.GetRoot().AddChild("Text").Add<Text>();
        text->SetSize(8);
        text->SetColor(RED);
        text->SetEdge({.color = GREEN, .reach = 0.12F, .drop = 0});
    }

    // The color that the screen shows at a place in the world.
    Color LookAt(Vec2 world)
    {
        screen.Update();
        tree.GetRoot().Draw(screen.GetPainter());
        screen.Show();
        const Pixels picture = screen.GetPainter().Photograph();
        const Vec2 at = screen.GetView().WorldToScreen(world);
        // The picture's rows count from the top while screen places count from the bottom: at a
        // height of 480, y = 100 lies in row 379.
        const int row = picture.height - 1 - static_cast<int>(at.y);
        const std::uint8_t* pixel = &picture.rgba[static_cast<std::size_t>(row * picture.width + static_cast<int>(at.x)) * 4];
        // Each channel is rounded to 0 or 1, so that slightly blended pixels still equal the pure
        // colors. Alpha is set to 1 and not read.
        return {std::round(pixel[0] / 255.0F), std::round(pixel[1] / 255.0F), std::round(pixel[2] / 255.0F), 1};
    }

    Screen screen{{.width = 270, .height = 480, .headless = true, .artFolder = CONTENT_FOLDER + "/art"}};
    Fonts fonts{CONTENT_FOLDER + "/fonts"};
    // Built from the screen's pictures and the fonts, so both must be declared above.
    LetterPictures letters{screen.GetPictures(), fonts};
    Container services;
    Runtime runtime;
    SceneTree tree{runtime};
    Text* text = nullptr;
};

TEST_F(TextTest, ShowsLettersOverTheirEdge)
{
    text->SetText("I");
    // The middle of a capital stands on the object's place; its stroke is about a tenth of its size wide.
    EXPECT_EQ(LookAt({0, 0}), RED);
    EXPECT_EQ(LookAt({0, 2}), RED);
    EXPECT_EQ(LookAt({1, 0}), GREEN);
    // Beyond stroke and edge only the black background is left.
    EXPECT_EQ(LookAt({3, 0}), Color(0, 0, 0, 1));

    text->SetText("<color=#0000FF>I</color>");
    // The color in the markup wins over the red from SetColor.
    EXPECT_EQ(LookAt({0, 0}), Color(0, 0, 1, 1));
    text->SetLetterLook(0, {.offset = {2, 0}});
    EXPECT_EQ(LookAt({2, 0}), Color(0, 0, 1, 1));
    text->SetLetterLook(0, {.alpha = 0});
    EXPECT_EQ(LookAt({0, 0}), Color(0, 0, 0, 1));
}

TEST_F(TextTest, FollowsItsRoom)
{
    text->SetText("I");
    text->SetRoom(Rect::Around({2, 3}, {1, 1}));
    // The letter stands in the middle of its room and no longer on the object's place.
    EXPECT_EQ(LookAt({2, 3}), RED);
    EXPECT_EQ(LookAt({0, 0}), Color(0, 0, 0, 1));
}

TEST_F(TextTest, FillsAnElementThatFitsIt)
{
    SceneObject& object = tree.GetRoot().AddChild("Element");
    auto& element = object.Add<Element>();
    auto& label = object.Add<Text>();
    element.SetFit(true, true);
    label.SetText("a");
    element.UpdateLayout();
    // Kept as the measure for the longer text, which must widen the element.
    const Vec2 small = element.GetSize();
    label.SetText("a longer text");
    element.UpdateLayout();
    EXPECT_GT(element.GetRect().GetSize().x, small.x);
    EXPECT_EQ(label.GetRoom(), element.GetRect());
    // It still stands on one line.
    EXPECT_EQ(label.GetMeasuredSize(), label.Measure({}));
}

TEST_F(TextTest, TellsItsSize)
{
    text->SetText("one two");
    const Vec2 line = text->GetMeasuredSize();
    EXPECT_FLOAT_EQ(line.y, 8);
    // With only 0.7 of its width the text breaks into more lines and grows taller. Measuring for
    // another room must leave the text's own measured size as it was.
    EXPECT_GT(text->Measure({line.x * 0.7F, 0}).y, line.y);
    EXPECT_EQ(text->GetMeasuredSize(), line);

    text->SetText("<b>one</b>");
    EXPECT_EQ(text->GetLetterCount(), 3);
    text->SetMarkup(false);
    // Without markup the tags count as letters: 3 for the opening one, 3 for the word and 4 for
    // the closing one.
    EXPECT_EQ(text->GetLetterCount(), 10);
}

// In a window, no frame waits for letters.
TEST_F(TextTest, StaysAsItWasUntilAllItsNewLettersAreDrawn)
{
    Pictures impatient(screen.GetRenderer(), {.artFolder = CONTENT_FOLDER + "/art"});
    LetterPictures drawnLater(impatient, fonts);
    Container window;
    window.Offer(fonts);
    window.Offer(drawnLater);
    SceneObject& object = tree.GetRoot().AddChild("Window");
    // The object's own container takes the place of the root's, so the label gets its letters from
    // drawnLater.
    object.SetContainer(window);
    auto& label = object.Add<Text>();
    label.SetSize(8);
    label.SetColor(RED);
    const auto becomes = [&](const Color& color) {
        // Draws and ticks until the color shows, and gives up after 1000 rounds, which sleep for
        // two seconds or more in all.
        for (int i = 0; i < 1000 && LookAt({0, 2}) != color; i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            drawnLater.Tick();
        }
        return LookAt({0, 2}) == color;
    };
    // The place (0, 2) tells the two texts apart: the stroke of "I" covers it, a dot does not.
    label.SetText("I");
    EXPECT_EQ(LookAt({0, 2}), Color(0, 0, 0, 1));
    EXPECT_TRUE(becomes(RED));
    label.SetText(".");
    // The dot is not drawn yet, so the old letter stays instead of a gap.
    EXPECT_EQ(LookAt({0, 2}), RED);
    EXPECT_TRUE(becomes({0, 0, 0, 1}));
}

}
