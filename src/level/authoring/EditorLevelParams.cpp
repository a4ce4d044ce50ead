/*
 * Turns the objects drawn below the grid into a playable level. MakeLevelFromEditor copies the
 * settings into a LevelData, TakeTiles adds the drawn tiles and destroys their objects, and
 * LevelBuilder makes the Level from the result. Single tiles become cells of the board, grouped
 * ones become entries of groupData.
 */
#include "level/authoring/EditorLevelParams.h"
#include "engine/scene/ComponentType.h"
#include "level/authoring/EditorTileObject.h"
#include "level/authoring/EditorTileObjectGroup.h"
#include "puzzle/level/LevelBuilder.h"
#include "puzzle/level/LevelData.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include <algorithm>
#include <map>

using namespace engine;

namespace zarn {

static const ComponentType<EditorLevelParams> TYPE;

namespace {

struct DrawnGroup {
    int id = 0;
    // By their index; those of the same index stay in the order in which they came.
    std::multimap<int, StoredTile> tiles = {};
};

// Groups come to stand in the order in which their first tile is met, as a new one is put at the
// end.
void AddToGroup(const EditorTileObject& tile, int groupId, std::vector<DrawnGroup>& groups)
{
    auto group = std::ranges::find(groups, groupId, &DrawnGroup::id);
    if (group == groups.end())
        group = groups.insert(group, {.id = groupId});
    const TileObjectSpec spec = tile.GetSpec();
    group->tiles.emplace(tile.GetIndexInGroup(),
        StoredTile{.x = spec.pos.x,
            .y = spec.pos.y,
            .direction = static_cast<int>(spec.direction),
            .variant = spec.variant,
            .modifier = static_cast<int>(spec.modifier),
            .tileObjectType = TileTypeEncoder::Encode(spec.type)});
}

}

void EditorLevelParams::ParseLevelName(std::string_view fileName)
{
    // Without ".level" in the name, find gives npos and the whole name is taken; "abc.level.txt"
    // gives "abc".
    if (!fileName.empty())
        m_levelName = fileName.substr(0, fileName.find(".level"));
}

void EditorLevelParams::Reset()
{
    m_moveLimit = 15;
    m_bubbleSequence.clear();
}

void EditorLevelParams::Validate()
{
    // Replaces instead of removing, so the sequence keeps its length and the other bubbles their
    // places.
    for (TileObjectType& bubble : m_bubbleSequence)
        if (!IsBasicBubbleOrRainbowBubble(bubble))
            bubble = TileObjectType::BubbleColor1;
}

std::optional<Level> EditorLevelParams::MakeLevelFromEditor()
{
    LevelData data;
    data.moveLimit = m_moveLimit;
    data.segmentData.height = m_height;
    // Must happen before TakeTiles, which writes cells by index. A negative height gives an empty
    // board.
    data.segmentData.tileData.resize(static_cast<std::size_t>(Level::WIDTH * std::max(m_height, 0)));
    data.levelObjectiveType = m_levelObjectiveType;
    data.scrollLocks = m_scrollLocks;
    data.stars = m_stars;
    for (const TileObjectType bubble : m_bubbleSequence)
        data.bubbleFeederSequence.push_back(TileTypeEncoder::Encode(bubble));
    TakeTiles(data.segmentData);
    return LevelBuilder::LoadLevel(data, m_levelName);
}

void EditorLevelParams::TakeTiles(LevelSegmentData& segment) const
{
    std::vector<DrawnGroup> groups;
    // What was drawn last lies on top, and comes first.
    for (std::size_t left = GetObject().GetChildren().size(); left > 0; left--) {
        // Counting down keeps the remaining indices right even if destroying a child takes it out
        // of the list.
        SceneObject* drawn = GetObject().GetChildren()[left - 1].get();
        const auto* tile = drawn->Get<EditorTileObject>();
        const auto* group = drawn->Get<EditorTileObjectGroup>();
        if (tile && tile->GetGroupId() != 0)
            AddToGroup(*tile, tile->GetGroupId(), groups);
        else if (tile)
            TakeTile(*tile, segment);
        else if (group)
            for (const EditorTileObject* member : drawn->GetAllInChildren<EditorTileObject>())
                AddToGroup(*member, group->GetGroupId(), groups);
        // Children that are neither tile nor group stay in the scene.
        if (tile || group)
            drawn->Destroy();
    }
    // The multimap hands out the tiles by rising index, whatever order they were drawn in.
    for (const auto& [id, tiles] : groups) {
        StoredGroup& group = segment.groupData.emplace_back(StoredGroup{.id = id, .tiles = {}});
        for (const auto& [index, tile] : tiles)
            group.tiles.push_back(tile);
    }
}

void EditorLevelParams::TakeTile(const EditorTileObject& tile, LevelSegmentData& segment)
{
    const IntVec2 pos = tile.GetTilePos();
    // Checks against the same height that sized tileData, so the index below stays within it.
    if (pos.x < 0 || pos.x >= Level::WIDTH || pos.y < 0 || pos.y >= segment.height) {
        LogError("A drawn tile lies outside of the board at " + pos.ToString());
        return;
    }
    // Row by row: x 3 and y 2 lead to cell 2 * WIDTH + 3.
    segment.tileData[static_cast<std::size_t>(pos.y * Level::WIDTH + pos.x)] = tile.Encode();
    // One more than the highest index used, so indices 0 and 2 give 3.
    segment.numRandomGroupsUsed = std::max(segment.numRandomGroupsUsed, GetIndexWithinRandomizationGroup(tile.GetTileObjectType()) + 1);
}

}
