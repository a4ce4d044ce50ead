/*
 * Works out a segment's tags from the tiles in it: the types of its cells and of its groups' tiles
 * are gathered in one set, which is then matched against a fixed table.
 */
#include "services/levels/endless/LevelSegmentTags.h"
#include "puzzle/level/LevelData.h"
#include "puzzle/level/TileDataEncoder.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include <set>
#include <utility>

namespace zarn {

void LevelSegmentTags::AutoTagSegmentData(LevelSegmentData& segment)
{
    static constexpr std::array TAGS{
        std::pair(TileObjectType::TNT, Tnt),
        std::pair(TileObjectType::HorizontalBlast, HorizontalBlast),
        std::pair(TileObjectType::VerticalBlast, VerticalBlast),
        std::pair(TileObjectType::TurnBonus, TurnBonusBubble),
        std::pair(TileObjectType::FloatingCollectible, FloatingCollectible),
    };
    std::set<TileObjectType> types;
    for (const int cell : segment.tileData)
        types.insert(TileDataEncoder::Decode(cell, segment.version).type);
    for (const StoredGroup& group : segment.groupData)
        for (const StoredTile& tile : group.tiles)
            types.insert(TileTypeEncoder::Decode(tile.tileObjectType));
    // The new tags follow the order of the table, not of the tiles, and a type that occurs many
    // times gives one tag.
    segment.tags.clear();
    for (const auto& [type, tag] : TAGS)
        if (types.contains(type))
            segment.tags.emplace_back(tag);
}

}
