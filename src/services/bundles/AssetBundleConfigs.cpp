/*
 * Looks a bundle up by name and tests its flags; if a name is listed twice, the first entry
 * counts.
 */
#include "services/bundles/AssetBundleConfigs.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::AssetBundleConfigs>;

namespace zarn {

bool AssetBundleConfigs::CheckLocation(std::string_view assetBundle, Location location) const
{
    const auto config = std::ranges::find(configs, assetBundle, &AssetBundleConfig::assetBundle);
    // An unlisted bundle passes only for NotIncluded. One listed as Both passes for Orvel, as -1 &
    // 2 is 2.
    return config == configs.end() ? location == Location::NotIncluded : config->Has(location);
}

}
