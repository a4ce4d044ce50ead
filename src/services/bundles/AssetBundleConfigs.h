#pragma once
#include "engine/core/Describe.h"
#include <string>
#include <string_view>
#include <vector>

namespace zarn {

// Every bundle of content that there is, and where it can be had.
struct AssetBundleConfigs {
    // Flags.
    enum class Location {
        NotIncluded = 0,
        // It came with the game.
        PackagedAssets = 1,
        // The backend serves it.
        Orvel = 2,
        Both = -1,
    };
    struct AssetBundleConfig {
        std::string assetBundle = {};
        Location location = Location::PackagedAssets;

        bool Has(Location flags) const { return (static_cast<int>(location) & static_cast<int>(flags)) == static_cast<int>(flags); }
    };

    std::vector<AssetBundleConfig> configs = {};

    // Whether it can be had in all these places. A bundle that is not listed can be had nowhere.
    bool CheckLocation(std::string_view assetBundle, Location location) const;
};
BOOST_DESCRIBE_ENUM(AssetBundleConfigs::Location, NotIncluded, PackagedAssets, Orvel, Both)
BOOST_DESCRIBE_STRUCT(AssetBundleConfigs::AssetBundleConfig, (), (assetBundle, location))
BOOST_DESCRIBE_STRUCT(AssetBundleConfigs, (), (configs))

}
