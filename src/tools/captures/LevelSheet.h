#pragma once
#include "engine/core/Describe.h"
#include "engine/draw/Picture.h"
#include <string>
#include <vector>

namespace zarn {

// Photographs of levels, joined to one picture: a column for each level, and for each scenery a row of their tops and one of their bottoms.
class LevelSheet {
public:
    struct Plan {
        // In the saga, from 1.
        std::vector<int> levels = {};
        // Sceneries, as chapterConfig.json counts them from 0.
        std::vector<int> themes = {};
        std::string file = {};
    };

    explicit LevelSheet(Plan plan);

    // What comes next: each level in the first scenery, then in the others.
    bool IsComplete() const { return m_theme == m_plan.themes.size(); }
    int GetLevel() const { return m_plan.levels.at(m_level); }
    int GetTheme() const { return m_plan.themes.at(m_theme); }
    // All photographs are as large as the first one.
    void AddTop(const engine::Pixels& photo) { Add(photo, 0); }
    void AddBottom(const engine::Pixels& photo) { Add(photo, 1); }
    void GoOn();

    void Save() const;

private:
    void Add(const engine::Pixels& photo, std::size_t row);

    Plan m_plan;
    std::size_t m_level = 0;
    std::size_t m_theme = 0;
    engine::Pixels m_sheet;
};
BOOST_DESCRIBE_STRUCT(LevelSheet::Plan, (), (levels, themes, file))

}
