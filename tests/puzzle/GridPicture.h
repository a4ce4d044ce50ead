#pragma once
#include "engine/core/SignalHub.h"
#include "foundation/GameRandom.h"
#include "puzzle/config/EngineConfig.h"
#include "puzzle/objects/TileObjectFactory.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/HeadlessGridView.h"
#include <algorithm>
#include <sstream>
#include <string>
#include <string_view>

namespace zarn {

inline void PrintTo(IntVec2 v, std::ostream* out) { *out << '(' << v.ToString() << ')'; }

// What the characters of a picture stand for. A test may add its own, with group, direction and so on.
using GridLegend = std::vector<std::pair<char, TileObjectSpec>>;

inline const GridLegend& GetGridLegend()
{
    using enum TileObjectType;
    static const GridLegend LEGEND = [] {
        GridLegend legend;
        constexpr std::string_view COLORS = "rygbpo";
        for (int i = 0; i < TileObject::BubbleColorCount; i++) {
            const auto color = [i](TileObjectType first) { return TileObjectSpec{.type = static_cast<TileObjectType>(static_cast<int>(first) + i)}; };
            legend.emplace_back(COLORS[static_cast<std::size_t>(i)], color(BubbleColor1));
            legend.emplace_back(COLORS[static_cast<std::size_t>(i)] - 'a' + 'A', color(GlueBubble1));
            legend.emplace_back('1' + i, color(MatchExplodingBubble1));
        }
        for (const auto& [letter, type] :
            std::initializer_list<std::pair<char, TileObjectType>>{{'a', Glass}, {'w', Wood}, {'s', Stone}, {'u', Rubber1x1}, {'A', Glass2x1},
                {'W', Wood2x1}, {'S', Stone2x1}, {'U', Rubber2x1}, {'t', TNT}, {'h', HorizontalBlast}, {'v', VerticalBlast}, {'c', ColorBomb},
                {'f', FireworkRocket}, {'m', MovingEnemy}, {'x', ExplodingEnemy}, {'n', FlyingEnemy}, {'@', RotatingWheel},
                {'*', FloatingCollectible}, {'!', Goal}, {'+', TurnBonus}, {'=', ScrollLock}, {'~', SoapBubble}, {'#', RainbowBubble}})
            legend.emplace_back(letter, TileObjectSpec{.type = type});
        return legend;
    }();
    return LEGEND;
}

// Explosives go off as in the game.
inline EngineConfig MakeEngineConfig()
{
    EngineConfig config;
    for (DisposeReasons* reasons :
        {&config.tntExplosionIgnitionCondition, &config.horizontalExplosionIgnitionCondition, &config.verticalExplosionIgnitionCondition,
            &config.explodingEnemyIgnitionCondition, &config.fireworkIgnitionCondition, &config.grobExplosiveIgnitionCondition})
        *reasons = DisposeReasons::Damaged;
    config.explodingMatchableIgnitionCondition = DisposeReasons::Matched | DisposeReasons::Damaged;
    config.turnBonusCondition = config.boosterChargeBonusCondition = DisposeReasons::Damaged | DisposeReasons::Disconnected;
    return config;
}

// Makes tiles that only have a type and some health, for tests that care for nothing else.
class PlainTileFactory : public ITileObjectFactory {
public:
    explicit PlainTileFactory(int health = 1)
        : m_health(health)
    {
    }

    TileObject& CreateTileObject(const TileObjectSpec& spec, GameGrid& grid) override
    {
        auto t = std::make_unique<TileObject>(spec.type, spec.pos, spec.direction, m_health, spec.modifier);
        t->SetVariant(spec.variant);
        t->SetGroupId(spec.groupId);
        t->SetFloatingOverGrid(spec.layer > 0);
        return grid.AddTileObject(std::move(t));
    }

private:
    int m_health;
};

// Lets tests say what only a turn can change otherwise.
class OpenPlayfield : public Playfield {
public:
    using Playfield::Playfield;
    using Playfield::SetLastLaunchedBubble;
    using Playfield::SetLinesCleared;
};

// The tiles of a picture: one character a cell, "." where nothing is, every odd row moved in by one. A blocker of two cells takes two
// characters side by side.
inline std::vector<TileObjectSpec> ReadTiles(std::string_view picture, const GridLegend& legend)
{
    std::vector<TileObjectSpec> tiles;
    std::istringstream rows{std::string(picture)};
    std::string row;
    for (int y = 0; std::getline(rows, row); y++)
        for (std::size_t column = 0; column < row.size(); column++) {
            const IntVec2 pos{static_cast<int>(column) / 2, y};
            const bool isSecondHalf = !tiles.empty() && IsMultiTileType(tiles.back().type) && tiles.back().pos + IntVec2{1, 0} == pos;
            if (row[column] == '.' || row[column] == ' ' || isSecondHalf)
                continue;
            const auto entry = std::ranges::find(legend, row[column], &GridLegend::value_type::first);
            if (entry == legend.end())
                throw std::logic_error(std::string("no tile is drawn as ") + row[column]);
            tiles.push_back(entry->second);
            tiles.back().pos = pos;
        }
    return tiles;
}

inline IntVec2 GetPictureSize(std::string_view picture)
{
    return {static_cast<int>((picture.find('\n') + 1) / 2), static_cast<int>(std::ranges::count(picture, '\n'))};
}

// Where shots fly: between the sides of the picture and a little below it.
inline engine::Rect GetPlayArea(const GameGrid& grid)
{
    const float tile = grid.GetHexColliderSize();
    const float right = GridUtils::HexToCoord({grid.GetWidth() - 1, 0}).x + tile;
    return {{-tile, GridUtils::HexToCoord({0, grid.GetHeight()}).y}, {right, GridUtils::HexSize}};
}

// Disposed objects are not drawn, nor are those that hang over the grid; "?" stands for types without a character.
inline std::string DrawGrid(const GameGrid& grid, const GridLegend& legend)
{
    const auto getCharacter = [&legend](const TileObject* t) {
        if (!t || t->IsDisposed())
            return '.';
        const auto entry = std::ranges::find_if(legend, [t](const auto& e) { return e.second.type == t->GetTileObjectType(); });
        return entry == legend.end() ? '?' : entry->first;
    };
    std::string text;
    for (int y = 0; y < grid.GetHeight(); y++) {
        std::string row(static_cast<std::size_t>(2 * grid.GetWidth() - 1), ' ');
        for (int x = 0; x < grid.GetRowWidth(y); x++)
            row[static_cast<std::size_t>(2 * x + (y & 1))] = getCharacter(grid.GetTileObjectAtPosition({x, y}));
        text += row + '\n';
    }
    return text;
}

// A playfield without a screen, drawn as text. What is created later follows changes to the configuration.
//
//     GridPicture level("r r . b\n"
//                       " r g . \n");
//     level.At(0, 0).Dispose(level.playfield, DisposeReasons::Popped);
//     EXPECT_EQ(level.Draw(), ". r . b\n"
//                             " r g . \n");
class GridPicture {
public:
    explicit GridPicture(std::string_view picture, GridLegend extraLegend = {}, std::unique_ptr<ITileObjectFactory> factory = nullptr)
        : playfield(GameGrid(GetPictureSize(picture).x, GetPictureSize(picture).y),
            factory ? std::move(factory) : std::make_unique<TileObjectFactory>(config, TileObject::BubbleColorCount, random),
            {.random = random, .gridView = view, .signals = signals})
        , m_legend(std::move(extraLegend))
    {
        view.SetPlayfield(playfield);
        m_legend.insert(m_legend.end(), GetGridLegend().begin(), GetGridLegend().end());
        for (const TileObjectSpec& tile : ReadTiles(picture, m_legend))
            playfield.GetTileObjectFactory().CreateTileObject(tile, grid);
    }

    TileObject* Find(int x, int y) { return grid.GetTileObjectAtPosition({x, y}); }
    TileObject& At(int x, int y)
    {
        if (TileObject* t = Find(x, y))
            return *t;
        throw std::logic_error("nothing at " + IntVec2{x, y}.ToString());
    }

    std::string Draw() const { return DrawGrid(grid, m_legend); }

    EngineConfig config = MakeEngineConfig();
    GameRandom random{1};
    engine::SignalHub signals;
    HeadlessGridView view;
    OpenPlayfield playfield;
    GameGrid& grid = playfield.GetGrid();

private:
    GridLegend m_legend;
};

}
