// Plays the saga's levels as many people would, and tells how many win, and which moves and scores for stars the plan asks for.
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "meta/characters/CharacterConfig.h"
#include "puzzle/level/LevelBuilder.h"
#include "puzzle/level/LevelData.h"
#include "services/ZipArchive.h"
#include "tests/Folders.h"
#include "tests/bench/judge/Crew.h"
#include "tests/bench/judge/Judge.h"
#include <charconv>
#include <iomanip>
#include <iostream>

using namespace engine;
using namespace zarn;

namespace {

constexpr const char* USAGE = "judge LEVEL [PLAYERS [SEED]]: lets 200 imagined players, or as many as you say, play a level at the first try.\n"
                              "LEVEL is a name such as level_012, a number in the saga, or all.\n";
constexpr int PLAYERS = 200;

// Gives a number only if the whole text is one and it is positive. "12a", "0", "-3" and numbers
// too large for an int give nothing.
std::optional<int> ReadNumber(std::string_view text)
{
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() && number > 0 ? std::optional(number) : std::nullopt;
}

// All that is known about the saga's levels, and about those who play them.
class Saga {
public:
    explicit Saga(const Judge& judge)
        : m_judge(judge)
    {
        // The chapters are joined in their order, so a level's number in the saga is its place in
        // this list, counted from 1.
        const auto pack = Record<LevelInfoConfig::LevelPack>::ReadFile(LEVEL_DATA + "/levels_manifest.json");
        for (const LevelInfoConfig::Chapter& chapter : pack.chapters)
            m_levels.insert(m_levels.end(), chapter.levels.begin(), chapter.levels.end());
    }

    // The numbers of all levels that are meant.
    std::vector<int> Find(std::string_view wanted) const
    {
        std::vector<int> found;
        // A text that is no number gives an empty optional, which equals no number here, so an
        // unknown name finds nothing and Run answers with the usage.
        for (int number = 1; number <= static_cast<int>(m_levels.size()); number++)
            if (wanted == "all" || wanted == GetInfo(number).levelName || ReadNumber(wanted) == number)
                found.push_back(number);
        return found;
    }

    // Plays the level with each crew at its own moves and keeps the crew with the most winners.
    // For that crew it looks for the moves that fit the plan, and then for the star scores that
    // fit those moves. It prints one row, and below it a warning where the board runs out too
    // early.
    void JudgeLevel(int number) const
    {
        const LevelInfoConfig::LevelMetaData& info = GetInfo(number);
        const auto players = m_players.find(number);
        // The exception ends the whole run, so with "all" the levels after this one are not
        // judged.
        if (players == m_players.end())
            throw std::invalid_argument("players.json tells nothing about level " + std::to_string(number));
        const Level level = LoadLevel(info.levelName);
        const std::vector<Crew> crews = FindCrews(info, players->second.friends, m_characters);

        const Crew* best = nullptr;
        Outcome outcome;
        // The number of players is the same for each crew, so counting winners is enough to
        // compare them. On a tie the earlier crew stays. The pointer leads into the list of crews,
        // which therefore must not change until the row is printed.
        for (const Crew& crew : crews)
            if (Outcome now = m_judge.Play(level, crew.characters, level.turns); !best || now.scores.size() > outcome.scores.size()) {
                best = &crew;
                outcome = std::move(now);
            }
        const int moves = m_judge.FindMoves(level, best->characters, players->second.planToWin);
        // The outcome above belongs to the level's own moves. Scores depend on the moves, so the
        // stars need a play with the number just found.
        const Stars stars = m_judge.Play(level, best->characters, moves).GetStars(level);
        std::cout << std::setw(9) << info.levelName << std::setw(7) << level.turns << std::setw(5) << std::lround(outcome.GetWinRate()) << '%'
                  << std::setw(5) << players->second.planToWin << '%' << std::setw(7) << moves << std::setw(9) << stars.oneStarScore << std::setw(6)
                  << stars.twoStarsScore << std::setw(6) << stars.threeStarsScore << "   " << best->name << std::endl;
        // A goal of points is checked against all crews. For other goals, the players counted are
        // those of the best crew at the level's own moves.
        if (level.levelObjectiveType == LevelObjectiveType::ScoreLimit)
            CheckGoal(level, crews);
        else if (!outcome.strandedScores.empty())
            std::cout << "  " << outcome.strandedScores.size() << " players had moves left, but nothing to shoot at\n";
    }

private:
    static inline const std::string LEVEL_DATA = CONTENT_FOLDER + "/LevelData";

    // Numbers start at 1 and the list at 0. A number outside the saga throws instead of reading
    // past the end.
    const LevelInfoConfig::LevelMetaData& GetInfo(int number) const { return m_levels.at(static_cast<std::size_t>(number - 1)); }
    Level LoadLevel(const std::string& name) const
    {
        // A level that is not in the archive or cannot be built throws here, and main prints the
        // reason.
        return LevelBuilder::LoadLevel(Record<LevelData>::ReadText(m_archive.Read(name).value(), name), name).value();
    }

    // The points have to be there, whoever comes along.
    void CheckGoal(const Level& level, const std::vector<Crew>& crews) const
    {
        // Starting from the goal means that crews without stranded players change nothing. With a
        // goal of 5000 and one crew whose unluckiest player gets 4200, the least is 4200 and the
        // warning appears.
        int least = level.stars.oneStarScore;
        for (const Crew& crew : crews)
            least = std::min(least, m_judge.FindLeastScore(level, crew.characters));
        if (least < level.stars.oneStarScore)
            std::cout << "  the goal is too high: to some players, the whole board brings only " << least << " points\n";
    }

    const Judge& m_judge;
    std::vector<LevelInfoConfig::LevelMetaData> m_levels;
    ZipArchive m_archive{ReadFile(LEVEL_DATA + "/levels.zip").value()};
    PlayersByLevel m_players = Record<PlayersByLevel>::ReadFile(CONTENT_FOLDER + "/levels/players.json");
    std::vector<CharacterConfig> m_characters = Record<Characters>::ReadFile(CONTENT_FOLDER + "/balance/characters.json").characters;
};

// False when the arguments make no sense.
bool Run(const std::vector<std::string>& arguments)
{
    // An argument left out takes its default, but one that is given and unreadable stays empty, so
    // that a typing error shows the usage instead of starting a long run with other numbers.
    const std::optional<int> players = arguments.size() > 1 ? ReadNumber(arguments[1]) : PLAYERS;
    const std::optional<int> seed = arguments.size() > 2 ? ReadNumber(arguments[2]) : 1;
    if (arguments.empty() || arguments.size() > 3 || !players || !seed)
        return false;
    // The judge keeps a reference to this data and the saga one to the judge, so they have to be
    // made in this order and live until the last level is judged.
    const GameData gameData = GameData::Load(CONTENT_FOLDER + "/balance");
    const Judge judge(gameData, *players, *seed);
    const Saga saga(judge);
    const std::vector<int> levels = saga.Find(arguments[0]);
    if (levels.empty())
        return false;
    // The gaps match the widths that JudgeLevel sets: its first two columns are 9 and 7 wide, so
    // "moves" ends at 16. Change both together.
    std::cout << "level      moves   win  plan  needs    stars then          friends\n";
    for (const int number : levels)
        saga.JudgeLevel(number);
    return true;
}

}

int main(int argc, char** argv)
{
    // Has to live as long as the run, because warnings about levels and tables come up while they
    // are read and played.
    const LogSink warnings([](const LogLine& line) {
        if (line.level >= LogLevel::Warning)
            PrintLogLine(line);
    });
    try {
        // The program's own name is skipped. The exit code is 0 when the levels were judged, 2 for
        // arguments that make no sense and 1 for an exception.
        if (Run({argv + 1, argv + argc}))
            return 0;
        std::cerr << USAGE;
        return 2;
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}
