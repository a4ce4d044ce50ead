/*
 * Reads level pieces from JSON files and stacks them into one endless level. SegmentFromFile does
 * the reading, and SegmentFromResource wraps it, naming the piece and turning exceptions into an
 * empty result. Both test levels end in FillLevelWithRandomSegments, which adds random pieces by
 * difficulty and hands the stack to LevelBuilder.
 */
#include "services/levels/endless/InfiniteLevel.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "foundation/ListExtensions.h"
#include "puzzle/config/EngineConfig.h"
#include "puzzle/level/LevelBuilder.h"
#include "services/levels/endless/LevelSegmentDatabase.h"
#include "services/levels/endless/LevelSegmentSequence.h"
#include <algorithm>
#include <filesystem>

using namespace engine;

namespace zarn {

std::vector<LevelSegmentData> InfiniteLevel::LoadAllSegments(const std::string& levelDataFolder, const std::string& subfolder)
{
    std::vector<LevelSegmentData> segments;
    for (const std::string& file : ListFiles(levelDataFolder + SegPath + "/" + subfolder)) {
        // The stem drops the extension, which SegmentFromResource adds again: "level_003-6.json"
        // becomes "easy/level_003-6".
        std::optional<LevelSegmentData> segment = SegmentFromResource(levelDataFolder, subfolder + "/" + std::filesystem::path(file).stem().string());
        // One bad piece discards the whole difficulty, including those read before it.
        if (!segment)
            return {};
        segments.push_back(std::move(*segment));
    }
    if (segments.empty())
        LogError("Could not load segment No segments found?");
    return segments;
}

std::optional<LevelSegmentData> InfiniteLevel::SegmentFromResource(const std::string& levelDataFolder, const std::string& name)
{
    try {
        LevelSegmentData segment = SegmentFromFile(levelDataFolder, name + ".json");
        // Set after reading, so that the name always follows from the path, whatever the file
        // holds.
        segment.name = name;
        return segment;
    } catch (const std::exception& error) {
        LogError("Could not load segment " + name + ": " + error.what());
        return std::nullopt;
    }
}

LevelSegmentData InfiniteLevel::SegmentFromFile(const std::string& levelDataFolder, const std::string& name)
{
    return Record<LevelSegmentData>::ReadFile(levelDataFolder + SegPath + "/" + name);
}

std::optional<Level> InfiniteLevel::FillLevelWithRandomSegments(const LevelSegmentDatabase& database, std::span<const char* const> allowedTags,
    std::vector<LevelSegmentData> chosen, const EngineConfig& engineConfig, IGameRandom& random)
{
    // Only reserves memory; the configuration decides how many pieces there are.
    chosen.reserve(TotalSegmentsCount);
    const auto add = [&](LevelSegmentDatabase::Difficulty difficulty, int count) {
        const std::vector<const LevelSegmentData*> segments = database.GetFilteredLevelList(difficulty, allowedTags);
        // When the tags leave no piece, this difficulty is skipped, PickRandom never sees an empty
        // list, and the level gets shorter.
        for (int i = 0; i < count && !segments.empty(); i++)
            chosen.push_back(*PickRandom(segments, random));
    };
    // Pieces chosen beforehand count as easy ones. With 30 configured and 10 chosen, 20 are added;
    // with 40 chosen the count is -10 and the loop does not run. Medium and hard ones are added in
    // full either way.
    add(LevelSegmentDatabase::Difficulty::Easy, engineConfig.EasySegmentsCount - static_cast<int>(chosen.size()));
    add(LevelSegmentDatabase::Difficulty::Medium, engineConfig.MediumSegmentsCount);
    add(LevelSegmentDatabase::Difficulty::Hard, engineConfig.HardSegmentsCount);
    // Collected from the bottom up, but passed on from the top down, so the hard pieces come
    // first.
    std::ranges::reverse(chosen);
    return LevelBuilder::LoadLevelFromSegments(chosen, engineConfig.InfiniteLevelBaseTurns, "of random segments");
}

std::optional<Level> InfiniteLevel::LoadFakeInfiniteTestLevel(
    const LevelSegmentDatabase& database, std::span<const char* const> allowedTags, const EngineConfig& engineConfig, IGameRandom& random)
{
    // Nothing is chosen beforehand, so all pieces are random.
    return FillLevelWithRandomSegments(database, allowedTags, {}, engineConfig, random);
}

std::optional<Level> InfiniteLevel::LoadInfiniteTestLevelFromSequence(const std::string& sequenceName, const LevelSegmentDatabase& database,
    std::span<const char* const> allowedTags, const EngineConfig& engineConfig, IGameRandom& random)
{
    const std::string& folder = database.GetLevelDataFolder();
    const std::optional<LevelSegmentSequence> sequence = LevelSegmentSequence::FromFile(folder, sequenceName);
    if (!sequence)
        return std::nullopt;
    std::vector<LevelSegmentData> chosen;
    // Keeps the order of the sequence, whose first piece ends up at the very bottom. A single
    // piece that fails to load gives up the whole level.
    for (const std::string& name : sequence->segments) {
        std::optional<LevelSegmentData> segment = SegmentFromResource(folder, name);
        if (!segment)
            return std::nullopt;
        chosen.push_back(std::move(*segment));
    }
    return FillLevelWithRandomSegments(database, allowedTags, std::move(chosen), engineConfig, random);
}

}
