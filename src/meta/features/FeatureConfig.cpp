/*
 * Looks up how a feature is announced.
 */
#include "meta/features/FeatureConfig.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::FeatureConfig>;

namespace zarn {

const FeatureConfig::Feature* FeatureConfig::GetItem(UnlockableFeature feature) const
{
    const auto found = std::ranges::find(m_featureConfigs, feature, &Feature::feature);
    // Points into the config's own list, so it must not outlive the config.
    return found == m_featureConfigs.end() ? nullptr : &*found;
}

}
