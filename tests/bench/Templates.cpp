/*
 * Measures how fast a template becomes living objects, with two small described components that
 * stand for the view of a tile. The template is written to a temporary folder, made once ahead of
 * the loop, and then created 2000 times under a fresh parent in each iteration.
 */
#include "engine/scene/Templates.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/scene/ComponentType.h"
#include <benchmark/benchmark.h>
#include <filesystem>
#include <fstream>

using namespace engine;

namespace {

class Picture : public Component {
public:
    ImageName m_image;
    Color m_color;
    int m_order = 0;
    // The JSON below uses these names without their "m_": "image" is for m_image. Renaming a
    // member therefore means changing the template text as well.
    BOOST_DESCRIBE_CLASS(Picture, (Component), (m_image, m_color, m_order), (), ())
};
const ComponentType<Picture> PICTURE;

class TileView : public Component {
public:
    Ref<Picture> m_picture;
    std::string m_sound;
    BOOST_DESCRIBE_CLASS(TileView, (Component), (m_picture, m_sound), (), ())
};
const ComponentType<TileView> TILE_VIEW;

// The views of a long level are made in one call.
void CreateViews(benchmark::State& state)
{
    const TemporaryFolder temporary;
    const std::filesystem::path folder = temporary.GetPath();
    std::filesystem::create_directories(folder / "templates");
    std::filesystem::create_directories(folder / "art/tiles");
    // Templates only look whether a picture is there.
    std::ofstream(folder / "art/tiles/bubble-red.svg");
    // The unnamed stream closes at the end of the statement, so the file is complete before
    // Templates can read it.
    std::ofstream(folder / "templates/tile.json")
        << R"({"TileView": {"picture": "Picture", "sound": "pop"}, "children": [{"name": "Picture", "Picture": {"image": "tiles/bubble-red"}}]})";
    Runtime runtime;
    SceneTree tree(runtime);
    Templates templates(tree, folder);
    const TemplateName tile("tile");
    // Done ahead of the loop, so that the first iteration does not pay for it.
    templates.Make(tile);
    for (auto _ : state) {
        SceneObject& grid = tree.GetRoot().AddChild("Grid");
        for (int i = 0; i < 2000; i++)
            templates.Create(tile, grid);
        // Clearing away is not timed. Without it the tree would grow by 2000 views, each with a
        // child, in every iteration.
        state.PauseTiming();
        grid.Destroy();
        runtime.Step(0.01);
        state.ResumeTiming();
    }
}
BENCHMARK(CreateViews)->Unit(benchmark::kMillisecond);

}
