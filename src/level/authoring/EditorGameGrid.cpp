/*
 * Answers questions about a level that is drawn in a scene. Size comes from EditorLevelParams and
 * rules from the injected GameData, so the grid holds no copy of either. GetScore builds on
 * GetHealth, which picks the config number that fits a tile's type.
 */
#include "level/authoring/EditorGameGrid.h"
#include "engine/scene/ComponentType.h"
#include "level/authoring/EditorLevelParams.h"
#include "level/authoring/EditorTileObject.h"
#include "puzzle/config/GameData.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <map>

using namespace engine;

namespace zarn {

static const ComponentType<EditorGameGrid> TYPE;

int EditorGameGrid::s_currentGroupId = 0;

void EditorGameGrid::Inject(Container& container) { container.Get(m_gameData); }

int EditorGameGrid::GetWidth() const { return Level::WIDTH; }
int EditorGameGrid::GetHeight() const { return m_level->GetHeight(); }
void EditorGameGrid::SetHeight(int height) { m_level->SetHeight(height); }
const EngineConfig& EditorGameGrid::GetEngineConfig() const { return m_gameData->engineConfig; }

int EditorGameGrid::GetHealth(TileObjectType type) const
{
    using enum TileObjectType;
    // Holds pointers to members instead of numbers, so the table is built once but the health is
    // read from the current config at each call. Wood2x1, for one, leads to WoodHealth.
    static const std::map<TileObjectType, int EngineConfig::*> HEALTHS{
        {Glass, &EngineConfig::GlassHealth},
        {Glass2x1, &EngineConfig::GlassHealth},
        {GlassRubberWire, &EngineConfig::GlassHealth},
        {Wood, &EngineConfig::WoodHealth},
        {Wood2x1, &EngineConfig::WoodHealth},
        {WoodRubberWire, &EngineConfig::WoodHealth},
        {Stone, &EngineConfig::StoneHealth},
        {Stone2x1, &EngineConfig::StoneHealth},
        {StoneRubberWire, &EngineConfig::StoneHealth},
        {MovingEnemy, &EngineConfig::MovingEnemyHealth},
        {ExplodingEnemy, &EngineConfig::MovingEnemyHealth},
        {FlyingEnemy, &EngineConfig::MovingEnemyHealth},
        {RotatingWheel, &EngineConfig::RotatingWheelHealth},
        {ConveyorPortal, &EngineConfig::ConveyorPortalHealth},
    };
    // The table goes first, so a type listed there keeps its own number whatever the checks below
    // would say.
    if (const auto health = HEALTHS.find(type); health != HEALTHS.end())
        return GetEngineConfig().*health->second;
    if (IsPortalType(type))
        return GetEngineConfig().PortalHealth;
    // A random gate passes this by and ends at the last line.
    if (IsLaserGate(type) && !IsRandomType(type))
        return GetEngineConfig().LaserGateHealth;
    return IsRubberWire(type) ? GetEngineConfig().RubberWireHealth : 1;
}

int EditorGameGrid::GetScore(const EditorTileObject& tile) const
{
    // The tile is scored with the full health it begins with.
    const TileObjectSpec spec = tile.GetSpec();
    return m_gameData->scoringConfig.CalculateScoreForDestroyedObject(spec.type, spec.variant, GetHealth(spec.type));
}

}
