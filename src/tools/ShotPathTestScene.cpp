/*
 * Builds the real game logic for one level and shows it through the grid view, with the catapult
 * filled but nobody playing. SetLevelName has to come before OnStarted, which reads the name to
 * load the level. To show another level, the scene does not reload: it makes a new copy of itself
 * under the same parent, names it and destroys its own object.
 */
#include "tools/ShotPathTestScene.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "presentation/crew/CatapultView.h"
#include "presentation/crew/MovesCounter.h"
#include "puzzle/config/GameData.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "services/levels/LevelResources.h"
#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <chrono>
#include <stdexcept>

using namespace engine;

namespace zarn {

static const ComponentType<ShotPathTestScene> TYPE;

// Defined here, where ZarnGameLogic is a complete type, because the unique_ptr member must be able
// to delete it.
ShotPathTestScene::~ShotPathTestScene() = default;

void ShotPathTestScene::Inject(Container& container) { m_services = &container; }

void ShotPathTestScene::SetLevelName(const std::string& name)
{
    const std::vector<std::string> names = m_services->Get<LevelResources>().GetNames();
    if (std::ranges::find(names, name) == names.end())
        throw std::invalid_argument("there is no level '" + name + "', only " + boost::algorithm::join(names, ", "));
    m_levelName = name;
}

void ShotPathTestScene::OnStarted()
{
    GetObject().Get<Text>("Interface/Choice/Name").SetText(m_levelName);
    const std::optional<Level> level = m_services->Get<LevelResources>().LoadLevelFromResources(m_levelName);
    // Without a level only the name is shown, and m_logic stays null.
    if (!level)
        return;
    // The seed is the second within the current minute, 0 to 59: a start at 14:05:37 gives 37. It
    // is set before the logic is made, so that all the logic draws follows from it.
    const auto second = std::chrono::floor<std::chrono::seconds>(GetClock().GetLocal()).time_since_epoch() % std::chrono::minutes(1);
    m_random.SetSeed(static_cast<int>(second.count()));
    m_logic = std::make_unique<ZarnGameLogic>(*level, m_services->Get<GameData>(), LevelCharacters{},
        Playfield::Surroundings{.random = m_random, .gridView = *m_gridView, .signals = GetRuntime().GetSignals()});
    m_logic->Setup();
    m_gridView->SetupVisualization({.playfield = *m_logic, .level = *level, .catapult = &m_catapult->GetObject()});
    m_gridView->PlayIntro();
    LoadCatapult();
}

void ShotPathTestScene::LoadCatapult()
{
    MovesCounter& moves = m_catapult->GetMovesCounter();
    moves.SetAutoUpdate(false);
    moves.SetCount(m_logic->GetCurrentLevel().turns);
    TileObjectType before = TileObjectType::Empty;
    TileObjectType last = TileObjectType::Empty;
    for (const std::unique_ptr<SceneObject>& slot : m_catapult->GetObject().Find("Bubbles")->GetChildren()) {
        // The feeder is told the two bubbles drawn before this one. If the first two are A and B,
        // the three calls get (Empty, Empty), (Empty, A) and (A, B).
        const TileObjectType next = m_logic->GetBubbleFeeder().GetNextBubble(m_logic->GetGrid().GetCountsOfColoredBubbles(), before, last);
        m_gridView->CreateDetachedTileObjectView(next, *slot);
        before = std::exchange(last, next);
    }
}

void ShotPathTestScene::ShowOther(int step)
{
    const std::vector<std::string> names = m_services->Get<LevelResources>().GetNames();
    const auto count = static_cast<int>(names.size());
    const auto here = static_cast<int>(std::ranges::find(names, m_levelName) - names.begin());
    auto& next = m_services->Get<Templates>().Create<ShotPathTestScene>(TemplateName("scenes/shot-path"), *GetObject().GetParent());
    // Wraps around at both ends. With 5 levels, a step of -1 from place 0 gives (0 - 1 + 5) % 5 =
    // 4, and a step of 1 from place 4 gives 0. Adding the count keeps the left side from going
    // negative, as % would keep the sign.
    next.SetLevelName(names[static_cast<std::size_t>((here + step + count) % count)]);
    GetObject().Destroy();
}

}
