/*
 * Walks through the configured tile types and lays their views out in rows of ten cells, from the
 * top down, where wide types take two cells.
 */
#include "tools/TileSheetScene.h"
#include "engine/scene/ComponentType.h"
#include "gridview/TileObjectViewFactory.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

using namespace engine;

namespace zarn {

static const ComponentType<TileSheetScene> TYPE;

namespace {

constexpr int COLUMNS = 10;
constexpr Vec2 CELL{0.75F, 1.2F};

}

TileSheetScene::~TileSheetScene() = default;

void TileSheetScene::OnStarted()
{
    m_factory = std::make_unique<TileObjectViewFactory>(*m_services, GetObject(), LevelObjectiveType::RescueGroblets);
    int cell = 0;
    for (const auto& [type, view] : m_services->Get<TileViewConfig>().tiles) {
        const int width = IsMultiTileType(type) ? 2 : 1;
        // A wide tile is not split over two rows: at cell 9, 9 + 2 exceeds 10, so it moves to cell
        // 10.
        if (cell % COLUMNS + width > COLUMNS)
            cell++;
        // Centres the columns: x runs from -3.375 to 3.375.
        const Vec2 place{(static_cast<float>(cell % COLUMNS) - (COLUMNS - 1) / 2.0F) * CELL.x, 6 - static_cast<float>(cell / COLUMNS) * CELL.y};
        m_factory->CreateView(type, nullptr, GetObject()).GetObject().SetPosition(place);
        cell += width;
    }
}

}
