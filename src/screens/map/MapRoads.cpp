/*
 * Turns a level's number into a place on its map by spreading the levels evenly over the road's
 * points.
 */
#include "screens/map/MapRoads.h"
#include "engine/core/RecordCode.h"
#include <stdexcept>

using namespace engine;

template struct engine::Record<zarn::MapRoads>;

namespace zarn {

namespace {

constexpr Vec2 MAP_SIZE{1080, 1920};

}

Vec2 MapRoads::GetPlace(std::string_view map, int level, int levelCount) const
{
    const auto found = roads.find(map);
    if (found == roads.end() || found->second.empty())
        throw std::out_of_range("there is no road on the map '" + std::string(map) + "'");
    const std::vector<Vec2>& road = found->second;
    // With 5 points and 9 levels, level 3 gives 3 * 4 / 8 = 1.5, halfway between points 1 and 2. A
    // single level takes the first point, which also avoids dividing by zero.
    const float way = levelCount > 1 ? static_cast<float>(level) * static_cast<float>(road.size() - 1) / static_cast<float>(levelCount - 1) : 0;
    const auto index = std::min(static_cast<std::size_t>(way), road.size() - 1);
    const Vec2 place = Lerp(road[index], road[std::min(index + 1, road.size() - 1)], way - static_cast<float>(index));
    // Moves the origin to the middle and turns y upwards: (540, 0) becomes (0, 960).
    return {place.x - MAP_SIZE.x / 2, MAP_SIZE.y / 2 - place.y};
}

void FromJson(const json::value& from, MapRoads& to, const JsonPlace& place) { ReadValue(from, to.roads, place); }

json::value ToJson(const MapRoads& from) { return WriteValue(from.roads); }

}
