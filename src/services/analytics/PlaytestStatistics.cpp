/*
 * Keeps a table of how levels were played, one row for each LevelMeta, and stores it as CSV in the
 * user folder. Level signals drive it: a start counts an attempt and begins fresh attempt
 * statistics, extra turns add to these, and the end records the score and saves. Rows are
 * collected in memory even while it is disabled; only reading and writing the file depend on that
 * switch. AnalyticsParameters reads the current level and attempt from here.
 */
#include "services/analytics/PlaytestStatistics.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "engine/core/UserFolder.h"
#include "engine/scene/Container.h"
#include "foundation/CsvReader.h"
#include "foundation/StringUtils.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include <algorithm>
#include <array>
#include <boost/algorithm/string/split.hpp>
#include <boost/algorithm/string/trim.hpp>
#include <regex>
#include <stdexcept>

using namespace engine;

namespace zarn {

namespace {

// Of the table, from left to right.
constexpr std::array HEADERS{
    "Level name", "Objective", "Turn count", "Tirlo", "Grob", "Attempts", "Passes", "Pass rate", "Turns left for each pass", "Scores"};

// Cells with several entries.
std::vector<std::string> SplitList(const std::string& cell)
{
    // An empty cell still yields one empty entry, which the callers have to pass over.
    std::vector<std::string> entries;
    boost::algorithm::split(entries, cell, [](char c) { return c == ','; });
    for (std::string& entry : entries)
        boost::algorithm::trim(entry);
    return entries;
}

// The counterpart of SplitList: scores 100 and 250 become "100, 250", and the spaces are trimmed
// on reading.
template <class Entries, class Write> std::string JoinList(const Entries& entries, Write write)
{
    std::string cell;
    for (const auto& entry : entries)
        cell += (cell.empty() ? "" : ", ") + write(entry);
    return cell;
}

}

// Purchased turns follow with their sign, and zero is left out: 12 left and 5 purchased give "12
// +5", without a purchase just "12". The other fields of an attempt are not written, so they do
// not survive a reload.
std::string LevelAttemptStats::ToString() const { return FormatText("{0}{1: +#; -#;}", turnsLeft, extraTurnsPurchased); }

// Reads what ToString writes. The whole text has to match, so an empty entry gives no value.
std::optional<LevelAttemptStats> LevelAttemptStats::TryParse(const std::string& text)
{
    static const std::regex FORMAT(R"((\d+)\s*(\+?-?\d+)?)");
    std::smatch parts;
    if (!std::regex_match(text, parts, FORMAT))
        return std::nullopt;
    const std::string purchased = parts[2].str();
    const std::optional<int> left = StringUtils::ParseNumber(parts[1].str());
    // A missing second number counts as 0. A leading plus is cut off before parsing: starts_with
    // gives 1 as the offset then, and 0 otherwise, so "+5" becomes "5" and "-5" stays.
    const std::optional<int> extra = purchased.empty() ? 0 : StringUtils::ParseNumber(purchased.substr(purchased.starts_with('+')));
    // Both signs at once are none.
    if (!left || !extra || purchased.starts_with("+-"))
        return std::nullopt;
    return LevelAttemptStats{.turnsLeft = *left, .extraTurnsPurchased = *extra};
}

// Adds up counts and appends lists, so merging the same data twice would count it twice.
void LevelStats::Merge(const LevelStats& other)
{
    attempts += other.attempts;
    passes += other.passes;
    winData.insert(winData.end(), other.winData.begin(), other.winData.end());
    scores.insert(scores.end(), other.scores.begin(), other.scores.end());
}

void PlaytestStatistics::Inject(Container& services) { services.Get(m_userFolder); }

// Inject must have run, as loading may need the user folder. Loading comes before listening
// because it clears the rows.
void PlaytestStatistics::Initialize()
{
    Load();
    Listen<GameSignals::NewLevelStarted>([this](const LevelMeta& level) { OnNewLevelStarted(level); });
    Listen<GameSignals::LevelCompleted>([this](LevelWinCondition& result) { OnLevelCompleted(result); });
    Listen<GameSignals::LevelFailed>([this](LevelWinCondition& result) { OnLevelEnded(result); });
    Listen<GameSignals::ExtraTurnsAdded>([this](int count, ExtraTurnSource source) { OnExtraTurnsAdded(count, source); });
}

void PlaytestStatistics::SetEnabled(bool enabled)
{
    m_enabled = enabled;
    // Saving would otherwise forget the earlier sessions.
    if (m_enabled && !m_isLoaded)
        AddFile();
}

// Starts over from the file. Rows that were not saved are lost, and pointers from
// GetCurrentLevelStats are no longer valid.
void PlaytestStatistics::Load()
{
    m_statistics.clear();
    m_isLoaded = false;
    if (m_enabled)
        AddFile();
}

// Merges the file into the rows at hand, which may already hold levels played while disabled. The
// flag is set even if there is no file, and it keeps SetEnabled from adding the same file again.
void PlaytestStatistics::AddFile()
{
    m_isLoaded = true;
    if (const std::optional<std::string> table = m_userFolder->Read(OUTPUT_FILE))
        Parse(CsvReader::ReadCsv(*table));
}

// Replaces the file with the rows in memory, which is why the file must have been added to them
// before.
void PlaytestStatistics::Save() const
{
    if (m_enabled)
        m_userFolder->Write(OUTPUT_FILE, Serialize().ToString());
}

void PlaytestStatistics::TestSerialization()
{
    Load();
    Save();
}

// Creates an empty row if there is none yet, unlike GetCurrentLevelStats, which returns null.
LevelStats& PlaytestStatistics::GetLevelStats(const LevelMeta& levelMeta)
{
    const auto found = std::ranges::find(m_statistics, levelMeta, &Row::meta);
    return found != m_statistics.end() ? found->stats : m_statistics.emplace_back(Row{levelMeta, {}}).stats;
}

const LevelStats* PlaytestStatistics::GetCurrentLevelStats() const
{
    const auto found = m_currentLevelMeta ? std::ranges::find(m_statistics, *m_currentLevelMeta, &Row::meta) : m_statistics.end();
    return found != m_statistics.end() ? &found->stats : nullptr;
}

// The attempt is counted here and not at the end, so a level that is neither won nor lost still
// counts, but has no score. The new attempt statistics also reset the extra turns to zero.
void PlaytestStatistics::OnNewLevelStarted(const LevelMeta& levelMeta)
{
    m_currentLevelMeta = levelMeta;
    m_currentAttemptStats = {.hash = StringUtils::MakeGuid()};
    ++GetLevelStats(levelMeta).attempts;
}

void PlaytestStatistics::OnLevelCompleted(const LevelWinCondition& winCondition)
{
    if (!m_currentLevelMeta)
        return;
    LevelStats& stats = GetLevelStats(*m_currentLevelMeta);
    stats.passes++;
    m_currentAttemptStats.turnsLeft = winCondition.GetRemainingTurnCount();
    // Stores a copy, so the turns left have to be set before. Only wins get here.
    stats.winData.push_back(m_currentAttemptStats);
    // Comes last because it saves, and the file should include the pass and the win data.
    OnLevelEnded(winCondition);
}

void PlaytestStatistics::OnLevelEnded(const LevelWinCondition& winCondition)
{
    if (!m_currentLevelMeta)
        return;
    GetLevelStats(*m_currentLevelMeta).scores.push_back(winCondition.GetScore());
    Save();
}

// Sources are kept apart because only purchased turns are written to the table.
void PlaytestStatistics::OnExtraTurnsAdded(int count, ExtraTurnSource source)
{
    switch (source) {
    case ExtraTurnSource::None:
        return;
    case ExtraTurnSource::GemsWhenOutOfMoves:
        m_currentAttemptStats.extraTurnsPurchased += count;
        return;
    case ExtraTurnSource::AdWhenOutOfMoves:
        m_currentAttemptStats.extraTurnsReceivedFromAds += count;
        return;
    case ExtraTurnSource::ExtraTurnPowerUp:
        m_currentAttemptStats.extraTurnsFromPowerUp += count;
        return;
    case ExtraTurnSource::TurnBonusBubble:
        m_currentAttemptStats.extraTurnsFromBonusBubble += count;
        return;
    }
    throw std::out_of_range("extraTurnSource");
}

// The cells must keep the order of HEADERS and of the column numbers in Parse.
CsvTable PlaytestStatistics::Serialize() const
{
    CsvTable table;
    table.GetRow(0).assign(HEADERS.begin(), HEADERS.end());
    for (const auto& [meta, stats] : m_statistics)
        table.GetRow(table.GetRowsCount()) = {meta.levelName, meta.levelObjective, std::to_string(meta.turnCount), meta.tirloCharacter,
            meta.grobCharacter, std::to_string(stats.attempts), std::to_string(stats.passes), FormatText("{0:N2}", stats.GetPassRate()),
            JoinList(stats.winData, [](const LevelAttemptStats& attempt) { return attempt.ToString(); }),
            JoinList(stats.scores, [](int score) { return std::to_string(score); })};
    return table;
}

void PlaytestStatistics::Parse(CsvTable table)
{
    // Row 0 holds the headers. A number that cannot be read counts as 0, and the pass rate in
    // column 7 is not read back.
    for (int row = 1; row < table.GetRowsCount(); row++) {
        const auto getNumber = [&](int column) { return StringUtils::ParseNumber(table(row, column)).value_or(0); };
        LevelStats stats{.attempts = getNumber(5), .passes = getNumber(6)};
        for (const std::string& entry : SplitList(table(row, 8)))
            if (const std::optional<LevelAttemptStats> attempt = LevelAttemptStats::TryParse(entry))
                stats.winData.push_back(*attempt);
        for (const std::string& entry : SplitList(table(row, 9)))
            if (const std::optional<int> score = StringUtils::ParseNumber(entry))
                stats.scores.push_back(*score);
        // Rows with the same meta are combined: 2 and 3 attempts become 5.
        GetLevelStats({table(row, 0), table(row, 1), getNumber(2), table(row, 3), table(row, 4)}).Merge(stats);
    }
}

}
