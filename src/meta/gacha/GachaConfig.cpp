/*
 * Picks the loot table for a category and level, logs trial draws, and writes or reads the whole
 * set of rules as a file. Lookups and draws work on the data that the section holds at that
 * moment. Import swaps that data as a whole, while a table handed out earlier keeps the old data
 * alive.
 */
#include "meta/gacha/GachaConfig.h"
#include "engine/core/Files.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/RecordCode.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "foundation/EngineRandom.h"
#include <algorithm>

template struct engine::Record<zarn::GachaConfigData>;

namespace zarn {

std::shared_ptr<const GachaLootTable> GachaConfig::GetLootTable(LootTableCategory category, int sagaLevel) const
{
    // The pointer shares ownership of all the configuration data but points at one table in it.
    for (const GachaLootTable& table : GetLootTables())
        if (table.category == category && table.IsWithinLevelRange(sagaLevel))
            return {GetConfigData(), &table};
    return nullptr;
}

void GachaConfig::TestDistribution(engine::Runtime& runtime, int testCount, std::string_view testFilter) const
{
    engine::LogInfo("-------- Loot Distribution --------");
    engine::LogInfo(engine::FormatText("Time: {0}", runtime.GetClock().GetLocal()));
    EngineRandom random(runtime.GetRandom());
    engine::OrderedMap<std::string, int> counts;
    for (const GachaLootTable& table : GetLootTables()) {
        if (table.tableName.find(testFilter) == std::string::npos)
            continue;
        engine::LogInfo("Loot table: " + table.tableName);
        // This overload leaves out the sets of fixed order and touches no player's progress.
        // Counts go by id across all matching tables, so items with the same id are added up.
        for (const GachaItem& item : table.WithdrawItems(testCount, random))
            counts[item.id]++;
    }
    std::vector<std::pair<std::string, int>> sorted(counts.begin(), counts.end());
    std::ranges::stable_sort(sorted, std::greater(), &std::pair<std::string, int>::second);
    for (const auto& [id, count] : sorted)
        engine::LogInfo(id + " (" + std::to_string(count) + ")");
    engine::LogInfo("-----------------------------------");
}

void GachaConfig::Export(const std::string& fileName) const
{
    if (!engine::WriteFileSafely(fileName, engine::Record<GachaConfigData>::WriteText(GetData())))
        engine::LogError("The piñatas' rules could not be written to " + fileName);
}

void GachaConfig::Import(const std::string& fileName)
{
    // Reading comes before setting, so an exception from the file never reaches SetConfigData.
    SetConfigData(std::make_shared<const GachaConfigData>(engine::Record<GachaConfigData>::ReadFile(fileName)));
}

}
