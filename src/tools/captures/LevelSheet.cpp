/*
 * Copies photographs into one large picture, whose place for the next one follows from the current
 * level and scenery. For each pair the caller adds top and bottom, then calls GoOn, until
 * IsComplete; Save comes last.
 */
#include "tools/captures/LevelSheet.h"
#include "engine/draw/PictureFile.h"
#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace zarn {

namespace {

constexpr std::size_t BYTES = 4;

}

LevelSheet::LevelSheet(Plan plan)
    : m_plan(std::move(plan))
{
    if (m_plan.levels.empty() || m_plan.themes.empty() || m_plan.file.empty())
        throw std::invalid_argument("a sheet needs levels, themes and a file");
}

void LevelSheet::GoOn()
{
    if (++m_level < m_plan.levels.size())
        return;
    // After the last level the next scenery starts again at the first column.
    m_level = 0;
    m_theme++;
}

void LevelSheet::Add(const Pixels& photo, std::size_t row)
{
    const auto width = static_cast<std::size_t>(photo.width);
    const auto height = static_cast<std::size_t>(photo.height);
    const std::size_t sheetWidth = width * m_plan.levels.size();
    // The first photograph fixes the size of the whole sheet.
    if (m_sheet.rgba.empty()) {
        m_sheet = {static_cast<int>(sheetWidth), static_cast<int>(height * 2 * m_plan.themes.size()), {}};
        m_sheet.rgba.resize(sheetWidth * static_cast<std::size_t>(m_sheet.height) * BYTES);
    }
    // With photographs 100 high, the bottom row of theme 1 starts at (1 * 2 + 1) * 100 = 300.
    const std::size_t top = (m_theme * 2 + row) * height;
    for (std::size_t y = 0; y < height; y++)
        std::copy_n(&photo.rgba.at(y * width * BYTES), width * BYTES, &m_sheet.rgba.at(((top + y) * sheetWidth + m_level * width) * BYTES));
}

void LevelSheet::Save() const { SavePng(m_sheet, m_plan.file); }

}
