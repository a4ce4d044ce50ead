/*
 * Reads the list of offers one by one, so that a faulty entry costs only itself. A missing or null
 * list leaves no offers.
 */
#include "meta/offers/OfferConfig.h"
#include "engine/core/RecordCode.h"

using namespace engine;

namespace zarn {

void FromJson(const json::value& from, OfferConfigData& to, const JsonPlace& place)
{
    to.targetedOffers.clear();
    const json::value* offers = detail::GetObject(from, place).if_contains("targetedOffers");
    if (!offers || offers->is_null())
        return;
    const JsonPlace list = place / "targetedOffers";
    for (std::size_t i = 0; const json::value& offer : detail::GetArray(*offers, list)) {
        try {
            TargetedOfferInfo info;
            // The index moves on before the reading can fail, so later errors still name the right
            // entry.
            ReadValue(offer, info, list / i++);
            to.targetedOffers.push_back(std::move(info));
        } catch (const JsonError& error) {
            LogWarning(std::string("An offer is passed over: ") + error.what());
        }
    }
}

}
