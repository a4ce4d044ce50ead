#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace zarn {

// Levels that have a tag in common. Events draw from them.
struct LevelPool {
    std::string name = {};
    std::vector<std::string> levels = {};

    bool IsEmpty() const { return levels.empty(); }
};

// Pools in the order in which their tags first appear in the saga.
class LevelPoolContainer {
public:
    bool HasLevelPool(std::string_view name) const;
    // A new, empty one when there was none.
    LevelPool& GetLevelPool(std::string_view name);
    std::vector<std::string> GetAllTags() const;

private:
    std::vector<LevelPool> m_pools;
};

}
