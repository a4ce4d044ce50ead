/*
 * Plays figures in a scene tree on a headless screen and looks at two results: the clip that is
 * running after a change of skin, and where an attached child lands in the world. The fixture puts
 * pictures and figures into one container and hands it to the root of the tree before a test adds
 * an object. Add then builds a figure, which a test drives with skins, clips and steps of the
 * runtime.
 */
#include "engine/draw/Figure.h"
#include "engine/draw/FigureAttachment.h"
#include "engine/draw/Figures.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

const std::string ART = CONTENT_FOLDER + "/art";
const ClipName IDLE("IDLE");

class FigureTest : public testing::Test {
protected:
    FigureTest()
    {
        container.Offer(screen.GetPictures());
        tree.GetRoot().SetContainer(container);
    }

    Figure& Add(const std::string& skin, Vec2 position)
    {
        std::unique_ptr<SceneObject> object = tree.Make(skin);
        object->SetPosition(position);
        // The reference stays valid after the move below, since only the unique_ptr moves and not
        // the object it owns.
        Figure& figure = object->Add<Figure>();
        figure.SetSkin(figures.GetSkin(skin));
        tree.GetRoot().Adopt(std::move(object));
        return figure;
    }

    // The order matters: container makes figures, and tree is built from runtime. Destruction runs
    // backwards, so the tree and its objects go first.
    Screen screen{{.headless = true, .artFolder = ART}};
    Container container;
    Figures& figures = container.Add<Figures>(ART);
    Runtime runtime;
    SceneTree tree{runtime};
};

TEST_F(FigureTest, ChangesItsSkinWhileItPlays)
{
    Figure& figure = Add("kavu", {});
    figure.Loop(IDLE);
    figure.SetSkin(figures.GetSkin("navra"));
    EXPECT_EQ(figure.GetClip(), IDLE);
    // Grobs move in ways of their own.
    figure.SetSkin(figures.GetSkin("brukk"));
    EXPECT_EQ(figure.GetClip(), ClipName());
    EXPECT_TRUE(figure.HasClip(ClipName("SLAM")));
}

TEST_F(FigureTest, CarriesWhatIsAttachedToItsParts)
{
    Figure& figure = Add("catapult", {200, 0});
    SceneObject& bubble = figure.GetObject().AddChild("Bubble");
    bubble.SetPlacement({.position = {10, 260}, .rotation = 30, .scale = {2, 2}});
    AnyComponentType::Of(bubble.Add<FigureAttachment>())
        .Read(ParseJson(R"({"part": "cup"})", "cup"), *bubble.Get<FigureAttachment>(), JsonPlace("cup"));

    figure.Play(ClipName("PULL"));
    for (const bool flipped : {false, true}) {
        figure.SetFlipped(flipped);
        for (int i = 0; i < 30; i++)
            runtime.Step(1.0 / 60);
        // Wherever a point of the bubble lies on the resting figure, it goes where the cup takes it.
        const Transform resting = Transform::Make({10, 260}, 30, {2, 2});
        const Transform& cup = figure.GetPart(Name("cup")).place;
        EXPECT_LT(cup.origin.y, -30);
        // Three points that are not on one line fix a whole affine transform, so turning and
        // scaling are compared as well as the place.
        for (const Vec2 point : {Vec2{0, 0}, Vec2{20, 0}, Vec2{0, 20}})
            EXPECT_LT(Distance(bubble.GetWorld() * point, Vec2{200, 0} + cup * (resting * point)), 0.5F) << flipped;
    }
}

}
