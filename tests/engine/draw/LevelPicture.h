/*
 * Lays out one fixed level in its constructor and paints it as often as Draw is called. The
 * helpers turn positions of tiles, figure parts and interface pieces into a common list of
 * pictures with a transform, a size and a paint. Draw only walks that list and hands the entries
 * to the painter, so no files are read and no names are looked up while painting. The entries
 * point at pictures obtained from the Pictures object, which therefore has to outlive this one.
 */
#pragma once
#include "engine/core/Json.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include <boost/json.hpp>
#include <sstream>
#include <string>
#include <vector>

namespace engine {

// A whole level as a player sees it, without texts: some 250 tiles, two figures, the interface and 200 particles.
class LevelPicture {
public:
    LevelPicture(Pictures& pictures, const std::string& artFolder)
        : m_pictures(pictures)
    {
        for (const char* part : {"back", "middle", "front"}) {
            const Picture& picture = Get("scenery/level-meadow-day-" + std::string(part));
            // Half the height lifts the centre so that the lower edge lies at -960, the bottom of
            // a canvas 1920 high around the origin.
            Add(picture, {0, -960 + picture.GetSize().y / 2}, picture.GetSize(), {.layer = -1});
        }
        AddGrid();
        AddFigure(artFolder, "kavu", "tirlo", {-360, -734}, 1);
        AddFigure(artFolder, "tolk", "grob", {350, -734}, -1);
        AddInterface();
        // Multiplying by 97 and 61 and taking the remainder scatters the particles but gives the
        // same places in each run. Number 11 lands at x = 1067 % 1000 - 500 = -433 and y = 671 -
        // 500 = 171. Stars and sparks take turns, and with them the two ways of blending.
        for (int i = 0; i < 200; i++)
            Add(Get(i % 2 ? "tiles/particle-star" : "tiles/particle-spark"),
                {static_cast<float>(i * 97 % 1000 - 500), static_cast<float>(i * 61 % 900 - 500)}, {30, 30}, {.layer = 2},
                i % 2 ? Blending::Normal : Blending::Additive);
    }

    void Draw(Painter& painter) const
    {
        for (const Thing& thing : m_things)
            if (thing.sliced)
                painter.DrawSliced(*thing.picture, thing.world, Rect::Around({}, thing.size), thing.paint);
            else
                painter.DrawPicture(*thing.picture, thing.world, Rect::Around({}, thing.size), thing.paint);
    }

    std::size_t GetCount() const { return m_things.size(); }

private:
    struct Thing {
        const Picture* picture = nullptr;
        Transform world;
        Vec2 size;
        Paint paint;
        bool sliced = false;
    };

    const Picture& Get(const std::string& name) { return m_pictures.Get(ImageName(name)); }

    void Add(const Picture& picture, Vec2 place, Vec2 size, Stacking stacking, Blending blending = Blending::Normal)
    {
        // The size stays in canvas units because the axes scale it. The origin is not scaled by
        // them, so the place is multiplied here.
        const Transform world{{View::CANVAS_UNIT, 0}, {0, View::CANVAS_UNIT}, place * View::CANVAS_UNIT};
        m_things.push_back({&picture, world, size, {.stacking = stacking, .blending = blending}});
    }

    void AddGrid()
    {
        const std::vector<std::string> names{"bubble-red", "bubble-red", "bubble-yellow", "bubble-green", "bubble-green", "bubble-blue",
            "bubble-purple", "bubble-white", "captive-tirlo", "stone", "ice-blue", "wood", "enemy-walker", "glass"};
        // Odd rows hold ten tiles and even ones eleven, which makes 12 * 11 + 12 * 10 = 252.
        for (int row = 0; row < 24; row++)
            for (int column = 0; column < 11 - row % 2; column++) {
                // Halving the column first puts equal tiles side by side in pairs. Column 4 of row
                // 1 gives 2 * 5 + 3 = 13, the last name. The 14 has to match the number of names.
                const std::string& name = names[static_cast<std::size_t>((column / 2 * 5 + row * 3) % 14)];
                Add(Get("tiles/" + name),
                    {(static_cast<float>(column) - 5 + static_cast<float>(row % 2) / 2) * 95, 698 - static_cast<float>(row) * 82.27F}, {95, 95}, {});
            }
    }

    // Puts the parts of a rig at the places the skin gives for them, relative to the feet. A side
    // of -1 mirrors the figure, which takes both the negated offset and the flipped picture. Parts
    // whose image the skin lacks are left out.
    void AddFigure(const std::string& artFolder, const std::string& name, const std::string& rig, Vec2 feet, float side)
    {
        const json::value skin = ReadJsonFile(artFolder + "/figures/skins/" + name + ".json");
        const json::value parts = ReadJsonFile(artFolder + "/figures/" + rig + ".json");
        for (const json::value& part : parts.at("parts").as_array()) {
            const json::value* image = skin.at("images").as_object().if_contains(part.at("image").as_string());
            if (!image)
                continue;
            const std::string file(image->at("file").as_string());
            const auto at = [&](std::size_t i) { return image->at("at").at(i).to_number<float>(); };
            // Pictures are asked for without a file ending. A name without a dot stays whole,
            // because substr then gets npos as its length.
            const Picture& picture = Get("figures/" + file.substr(0, file.rfind('.')));
            Add(picture, feet + Vec2{at(0) * side, at(1)}, picture.GetSize(), {.layer = 1});
            m_things.back().paint.flipX = side < 0;
        }
    }

    void AddInterface()
    {
        // Takes the upper left corner on a canvas of 1080 by 1920 with y going down, and turns it
        // into a centre around the origin with y going up. The pause button's background at 934,
        // 20 with a side of 132 ends up at 934 + 66 - 540 = 460 and 960 - 20 - 66 = 874.
        const auto put = [this](const std::string& name, float x, float y, float width, float height, bool sliced = false) {
            Add(Get(name), {x + width / 2 - 540, 960 - y - height / 2}, {width, height}, {.camera = CameraKind::Interface});
            m_things.back().sliced = sliced;
        };
        put("scenery/top-border", 0, 62, 1080, 160);
        put("ui/panel-dark", 18, 22, 256, 128, true);
        put("ui/goal-rescue-tirlo", 32, 32, 104, 104);
        put("ui/star-bar", 300, 66, 520, 74, true);
        put("ui/star-bar-fill", 316, 82, 330, 36, true);
        for (const float x : {431.0F, 591.0F, 753.0F})
            put("ui/icon-star", x, 59, 78, 78);
        put("ui/round-button", 934, 20, 132, 132);
        put("ui/icon-pause", 968, 50, 64, 64);
        put("ui/charge-tirlo-frame", 8, 1778, 320, 108, true);
        put("ui/charge-tirlo-fill", 92, 1813, 150, 48, true);
        put("ui/charge-grob-frame", 752, 1778, 320, 108, true);
        put("ui/charge-grob-fill", 772, 1813, 100, 48, true);
        float x = 338;
        for (const char* power : {"hammer", "rainbow", "super-swap"}) {
            put("ui/round-button-wood", x, 1770, 132, 132);
            put("ui/power-" + std::string(power), x + 24, 1788, 84, 84);
            put("ui/badge-dot", x + 86, 1854, 52, 52);
            // Buttons are 132 wide, so a step of 136 leaves a gap of 4 between them.
            x += 136;
        }
    }

    Pictures& m_pictures;
    std::vector<Thing> m_things;
};

}
