/*
 * Finds a store item by its exact name with a linear search; an unknown name gives null.
 */
#include "services/store/IStore.h"
#include "engine/core/RecordCode.h"
#include <algorithm>

template struct engine::Record<zarn::IStore::Catalog>;

namespace zarn {

const IStore::Item* IStore::FindItem(const std::string& productId) const
{
    // The result points into the catalog itself, so it is good only while that catalog stays
    // unchanged.
    const auto found = std::ranges::find(GetCatalog(), productId, &Item::name);
    return found == GetCatalog().end() ? nullptr : &*found;
}

}
