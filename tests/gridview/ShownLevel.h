#pragma once
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "presentation/ScreenBounds.h"
#include "puzzle/level/Level.h"
#include "tests/Folders.h"
#include "tests/audio/Ears.h"
#include "tests/puzzle/GridPicture.h"

namespace zarn {

// A level drawn as text, and shown.
//
//     ShownLevel level("r r b\n"
//                      " g g \n");
//     level.View(1, 0).SpawnDestroyEffect(...);
class ShownLevel {
public:
    // Besides the picture there may be tiles that lie under or over others in it.
    explicit ShownLevel(
        std::string_view picture, const Level& rules = {}, const GridLegend& extraLegend = {}, const std::vector<TileObjectSpec>& more = {})
        : level(picture, extraLegend)
    {
        for (const TileObjectSpec& tile : more)
            level.playfield.GetTileObjectFactory().CreateTileObject(tile, level.grid);
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        services.Offer<IAudioWrapper>(audio);
        engine::SceneObject& place = stage.GetTree().GetRoot().AddChild("Scene");
        place.SetContainer(services);
        engine::SceneObject& scene = stage.GetTemplates().Create(engine::TemplateName("level/grid"), place);
        gridView = scene.GetInChildren<GridView>();
        catapult = &scene.AddChild("Catapult");
        Show(rules);
    }

    // Once more, if a test has changed what is on the grid.
    void Show(const Level& rules)
    {
        for (TileObject* t : level.grid.GetTileObjects()) {
            t->Setup(level.playfield);
            t->SetView(nullptr);
        }
        level.playfield.GetCollision().SetupColliders(level.grid);
        gridView->SetupVisualization({.playfield = level.playfield, .level = rules, .catapult = catapult});
        gridView->PlayIntro();
    }

    void Step(double seconds)
    {
        for (double passed = 0; passed < seconds - 0.001; passed += engine::Stage::FRAME)
            stage.Step(engine::Stage::FRAME);
    }

    // None where there is no tile or no view of it.
    TileObjectView* Find(int x, int y)
    {
        const TileObject* t = level.Find(x, y);
        return t ? GridView::GetView(*t) : nullptr;
    }
    TileObjectView& View(int x, int y)
    {
        if (TileObjectView* view = Find(x, y))
            return *view;
        throw std::logic_error("no view at " + IntVec2{x, y}.ToString());
    }

    GridPicture level;
    Ears audio;
    engine::Stage stage{{.width = 1080, .height = 1920, .headless = true}, CONTENT_FOLDER};
    engine::Container services{&stage.GetServices()};
    GridView* gridView = nullptr;
    engine::SceneObject* catapult = nullptr;
};

}
