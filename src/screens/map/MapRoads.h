#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Geometry.h"
#include "engine/core/Json.h"
#include <map>
#include <string>
#include <vector>

namespace zarn {

// Where the levels lie along the road of each map, the first level first. Places count in pixels from the map's upper left corner.
struct MapRoads {
    std::map<std::string, std::vector<engine::Vec2>, std::less<>> roads = {};

    // The place of a level, seen from the middle of the map. Levels count from 0; however many there are, they share the whole road.
    engine::Vec2 GetPlace(std::string_view map, int level, int levelCount) const;
};
BOOST_DESCRIBE_STRUCT(MapRoads, (), (roads))
// The file is nothing but the roads by the names of their maps.
void FromJson(const engine::json::value& from, MapRoads& to, const engine::JsonPlace& place);
engine::json::value ToJson(const MapRoads& from);

}
