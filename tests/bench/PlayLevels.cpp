#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "gridview/GridView.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/playfield/TileObjectSet.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/Scenes.h"
#include "services/levels/GameManager.h"
#include "tests/Folders.h"
#include "ui/popups/PopupManager.h"
#include <algorithm>
#include <benchmark/benchmark.h>
#include <ctime>
#include <iostream>

using namespace engine;

namespace zarn {
namespace {

// Ten times as fast as the player sees it.
constexpr float TIME_SCALE = 10;
// Of game time. Whoever watches a turn for longer thinks that the game has stopped.
constexpr double LONGEST_TURN = 30;

double GetOwnMilliseconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

enum class Skill { None, Best };

// Plays a level by the input's own operations: always where most goes away at once, or anywhere.
class Player {
public:
    Player(int level, Skill skill)
        : m_level(GetLevelName(level))
        , m_skill(skill)
    {
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        auto& gameManager = m_stage.GetServices().Get<GameManager>();
        gameManager.PrepareLevelByName(m_level);
        gameManager.HandleLevelStart();
        m_stage.GetServices().Get<Scenes>().GoToLevel();
    }

    // What a frame of each turn costs is added to the times. The longest time that the grid was busy is returned, in game seconds.
    double Play(std::vector<double>& frameTimes)
    {
        double busy = 0;
        double longest = 0;
        // The level shows its goal first, and ends with a screen, or with the map.
        const auto hasEnded = [&] {
            return busy > 0
                && (m_stage.GetServices().Get<PopupManager>().IsAnyPopupOpen() || !m_stage.GetTree().GetRoot().GetInChildren<LevelManager>());
        };
        for (int frame = 0; frame < 60 * 60 && !hasEnded(); frame++) {
            LevelManager* level = m_stage.GetTree().GetRoot().GetInChildren<LevelManager>();
            if (level && level->GetGridInput().IsReadyForInput()) {
                m_stage.GetRuntime().GetClock().SetScale(TIME_SCALE);
                busy = Stage::FRAME * TIME_SCALE;
                Shoot(*level);
            }
            const double before = GetOwnMilliseconds();
            m_stage.Step(Stage::FRAME);
            if (busy == 0)
                continue;
            frameTimes.push_back(GetOwnMilliseconds() - before);
            busy += Stage::FRAME * TIME_SCALE;
            longest = std::max(longest, busy);
            if (busy > LONGEST_TURN && level) {
                std::cerr << m_level << " stands still: level " << level->GetState() << ", input " << level->GetGridInput().GetState() << '\n';
                break;
            }
        }
        return longest;
    }

private:
    static std::string GetLevelName(int level)
    {
        const std::string number = std::to_string(level);
        return "level_" + std::string(3 - number.size(), '0') + number;
    }

    void Shoot(LevelManager& level)
    {
        GridInput& input = level.GetGridInput();
        const Vec2 catapult = input.GetObject().GetWorldPosition();
        if (m_skill == Skill::None) {
            input.Shoot(catapult + GameMath::Rotate({0, 3}, m_random.Range(-78.0F, 78.0F)));
            return;
        }
        Vec2 best = catapult + Vec2{0, 3};
        int most = -1;
        for (float degrees = -78; degrees <= 78; degrees += 2) {
            const Vec2 point = catapult + GameMath::Rotate({0, 3}, degrees);
            input.Aim(point);
            const ShotPathResultCollection& shot = level.GetLogic().GetShotCalculator().GetOutput();
            if (!shot.IsValid())
                continue;
            const IntVec2 end = shot.GetResults().front().path.GetHitHex();
            if (end.x < 0 || end.y < 0)
                continue;
            const auto count = static_cast<int>(level.GetLogic().GetMatchLogic().PreviewObjectsToRemove(end, input.GetActiveShotType(), 1).size());
            if (count > most) {
                most = count;
                best = point;
            }
        }
        input.Shoot(best);
    }

    std::string m_level;
    Skill m_skill;
    Random m_random;
    Stage m_stage{{.width = 54, .height = 96, .headless = true}, CONTENT_FOLDER};
};

// Reports how long the grid is busy at most, and what a frame costs the game's own thread.
void PlayLevels(benchmark::State& state, int plays, Skill skill)
{
    constexpr int LEVELS = 120;
    std::vector<double> frameTimes;
    double longest = 0;
    for (auto _ : state)
        for (int play = 0; play < plays; play++)
            longest = std::max(longest, Player(play % LEVELS + 1, skill).Play(frameTimes));
    std::ranges::sort(frameTimes);
    const auto getPart = [&](double part) { return frameTimes[static_cast<std::size_t>(part * static_cast<double>(frameTimes.size() - 1))]; };
    state.counters["longest turn"] = longest;
    state.counters["ms median"] = getPart(0.5);
    state.counters["ms 99%"] = getPart(0.99);
    state.counters["ms worst"] = getPart(1);
}
BENCHMARK_CAPTURE(PlayLevels, EveryLevelWell, 120, Skill::Best)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(PlayLevels, ByChance, 200, Skill::None)->Unit(benchmark::kSecond)->Iterations(1);

}
}
