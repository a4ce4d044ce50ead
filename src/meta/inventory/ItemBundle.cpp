/*
 * Reads the details of an event reward from a bundle's JSON text; a damaged text only logs a
 * warning and then counts as no reward at all.
 */
#include "meta/inventory/ItemBundle.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::EventRewardSourceData>;

namespace zarn {

std::optional<EventRewardSourceData> ReadEventReward(const ItemBundle& bundle)
{
    if (bundle.source != ItemBundleSource::EventReward)
        return std::nullopt;
    try {
        return engine::Record<EventRewardSourceData>::ReadText(bundle.sourceData.text, "the bundle " + bundle.id);
    } catch (const engine::JsonError& error) {
        engine::LogWarning(error.what());
        return std::nullopt;
    }
}

}
