#pragma once
#include "engine/scene/Service.h"
#include "foundation/CsvTable.h"
#include "foundation/signals/LevelMeta.h"
#include <optional>
#include <vector>

namespace engine {
class Container;
class UserFolder;
}

namespace zarn {

class LevelWinCondition;
enum class ExtraTurnSource;

// How one attempt at a level went.
struct LevelAttemptStats {
    int turnsLeft = 0;
    int extraTurnsPurchased = 0;
    int extraTurnsReceivedFromAds = 0;
    int extraTurnsFromPowerUp = 0;
    int extraTurnsFromBonusBubble = 0;
    // Names this attempt among those of all players.
    std::string hash = {};

    // "3", or "3 +5" after buying five turns.
    std::string ToString() const;
    // None for what makes no sense.
    static std::optional<LevelAttemptStats> TryParse(const std::string& text);
};

// All attempts at a level.
struct LevelStats {
    int attempts = 0;
    int passes = 0;
    // One for each pass.
    std::vector<LevelAttemptStats> winData = {};
    // Of every attempt that came to an end.
    std::vector<int> scores = {};

    float GetPassRate() const { return attempts == 0 ? 0 : static_cast<float>(passes) / static_cast<float>(attempts); }
    void Merge(const LevelStats& other);
};

// Counts how often levels are tried and won. For playtests it keeps the figures of all levels in a table that a spreadsheet can open.
class PlaytestStatistics : public engine::Service {
public:
    // Within the user folder.
    static constexpr const char* OUTPUT_FILE = "playtest-statistics.csv";

    using Service::Service;
    void Inject(engine::Container& services);
    void Initialize();

    // Whether the table is kept. The level in play is counted all the same.
    bool IsEnabled() const { return m_enabled; }
    void SetEnabled(bool enabled);
    void Load();
    void Save() const;
    // Reads the table and writes it back, which must change nothing.
    void TestSerialization();

    // Both are none before the first level.
    const std::optional<LevelMeta>& GetCurrentLevelMeta() const { return m_currentLevelMeta; }
    const LevelStats* GetCurrentLevelStats() const;
    const LevelAttemptStats& GetCurrentLevelAttemptStats() const { return m_currentAttemptStats; }
    LevelStats& GetLevelStats(const LevelMeta& levelMeta);

    CsvTable Serialize() const;
    // Adds what the table says to what is there.
    void Parse(CsvTable table);

private:
    struct Row {
        LevelMeta meta;
        LevelStats stats;
    };

    void AddFile();
    void OnNewLevelStarted(const LevelMeta& levelMeta);
    void OnLevelCompleted(const LevelWinCondition& winCondition);
    void OnLevelEnded(const LevelWinCondition& winCondition);
    void OnExtraTurnsAdded(int count, ExtraTurnSource source);

    engine::UserFolder* m_userFolder = nullptr;
    bool m_enabled = false;
    // What earlier sessions have counted is part of the statistics.
    bool m_isLoaded = false;
    // In the order in which the levels were first played.
    std::vector<Row> m_statistics;
    std::optional<LevelMeta> m_currentLevelMeta;
    LevelAttemptStats m_currentAttemptStats;
};

}
