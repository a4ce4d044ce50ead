#pragma once
#include "engine/core/Name.h"
#include "foundation/definitions/UnlockableFeature.h"
#include <string>
#include <vector>

namespace zarn {

// How each feature is announced when it opens.
class FeatureConfig {
public:
    struct Feature {
        UnlockableFeature feature = UnlockableFeature::Undefined;
        engine::ImageName image = {};
        std::string messageLocKey = {};
        std::string titleLocKey = {};
    };

    // None for a feature that opens without a word.
    const Feature* GetItem(UnlockableFeature feature) const;
    const std::vector<Feature>& GetFeatures() const { return m_featureConfigs; }

private:
    std::vector<Feature> m_featureConfigs;
    BOOST_DESCRIBE_CLASS(FeatureConfig, (), (), (), (m_featureConfigs))
};
BOOST_DESCRIBE_STRUCT(FeatureConfig::Feature, (), (feature, image, messageLocKey, titleLocKey))

}
