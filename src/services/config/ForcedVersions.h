#pragma once
#include "engine/core/Describe.h"
#include <string>
#include <string_view>
#include <vector>

namespace zarn {

// Which versions of the game may not be played any more, by the channel through which players got them.
struct ForcedVersions {
    // The page on which a channel's players find the newest version.
    struct StoreSettings {
        std::string distributionChannel = {};
        std::string address = {};
    };
    // Older versions than this one.
    struct MinVersionSettings {
        std::string version = {};
        std::vector<std::string> distributionChannels = {};

        // Also when all channels are meant.
        bool HasDistributionChannel(std::string_view name) const;
        bool HasVersion(std::string_view text) const { return version == text; }
    };
    // Exactly these versions.
    struct ForcedVersionsSettings {
        std::vector<std::string> versions = {};
        std::vector<std::string> distributionChannels = {};

        bool HasDistributionChannel(std::string_view name) const;
        bool HasVersion(std::string_view text) const;
    };

    std::vector<StoreSettings> stores = {};
    std::vector<MinVersionSettings> minVersions = {};
    std::vector<ForcedVersionsSettings> forcedVersions = {};

    // Empty when this version may be played.
    std::string FindRequiredVersion(const std::string& version, std::string_view distributionChannel) const;
    std::string FindMinVersion(const std::string& version, std::string_view distributionChannel) const;
    std::string FindForcedVersion(const std::string& version, std::string_view distributionChannel) const;
    std::string GetStoreAddress(std::string_view distributionChannel) const;

    // Below 0 when A is older, above 0 when it is newer. Throws for what is no version.
    static int CompareVersions(std::string_view verA, std::string_view verB);
};
BOOST_DESCRIBE_STRUCT(ForcedVersions::StoreSettings, (), (distributionChannel, address))
BOOST_DESCRIBE_STRUCT(ForcedVersions::MinVersionSettings, (), (version, distributionChannels))
BOOST_DESCRIBE_STRUCT(ForcedVersions::ForcedVersionsSettings, (), (versions, distributionChannels))
BOOST_DESCRIBE_STRUCT(ForcedVersions, (), (stores, minVersions, forcedVersions))

}
