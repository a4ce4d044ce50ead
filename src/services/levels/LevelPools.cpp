/*
 * Finds pools by a linear search over their names and appends a missing one at the end, which
 * keeps the order of first use.
 */
#include "services/levels/LevelPools.h"
#include <algorithm>

namespace zarn {

bool LevelPoolContainer::HasLevelPool(std::string_view name) const { return std::ranges::find(m_pools, name, &LevelPool::name) != m_pools.end(); }

LevelPool& LevelPoolContainer::GetLevelPool(std::string_view name)
{
    const auto found = std::ranges::find(m_pools, name, &LevelPool::name);
    // Adding a pool can move the others, so references from earlier calls may dangle.
    return found != m_pools.end() ? *found : m_pools.emplace_back(LevelPool{.name = std::string(name)});
}

std::vector<std::string> LevelPoolContainer::GetAllTags() const
{
    std::vector<std::string> tags;
    std::ranges::transform(m_pools, std::back_inserter(tags), &LevelPool::name);
    return tags;
}

}
