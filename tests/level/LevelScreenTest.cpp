/*
 * Runs whole level scenes without a window and checks what surrounds the grid: pausing, texts, the
 * star bar, cell markers, warnings and effects. Most tests call Open first, which installs the
 * services, starts a level by name and steps the stage until the grid takes input; Get then finds
 * components in the container that Open has stored. Two tests install the services themselves,
 * open no level and therefore do without Get. The tests step the frames themselves, so they await
 * effects with StepUntil or a set number of steps.
 */
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/signals/AnimatedlyGainableType.h"
#include "gridview/GridView.h"
#include "level/GameInstaller.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/effects/GameViewEffects.h"
#include "level/effects/GridHighlighting.h"
#include "level/hud/GameHud.h"
#include "level/hud/LevelStarBar.h"
#include "level/powerups/InLevelPowerUpButton.h"
#include "presentation/crew/MovesCounter.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/Scenes.h"
#include "screens/level/PopupPauseButtons.h"
#include "screens/quests/PopupQuestComplete.h"
#include "services/levels/GameManager.h"
#include "tests/Folders.h"
#include "ui/effects/CounterValueAnimator.h"
#include "ui/popups/PopupManager.h"
#include "ui/scene/DataEvent.h"
#include <cmath>
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

// What stands around the grid, in a level that waits for its first shot.
class LevelScreenTest : public testing::Test {
protected:
    // The wait asks for the manager, then its logic, then the grid's readiness, because each
    // question needs the one before it to hold.
    void Open(const std::string& levelName)
    {
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        stage.GetServices().Get<GameManager>().PrepareLevelByName(levelName);
        stage.GetServices().Get<GameManager>().HandleLevelStart();
        stage.GetServices().Get<Scenes>().GoToLevel();
        ASSERT_TRUE(StepUntil([this] {
            const auto* level = stage.GetTree().GetRoot().GetInChildren<LevelManager>();
            return level && level->HasLogic() && level->GetGridInput().IsReadyForInput();
        }));
        scene = stage.GetTree().GetRoot().GetInChildren<LevelManager>()->GetObject().GetContainer();
    }
    // Looks in the container that Open has stored, so it needs a successful Open first.
    template <class T> T& Get() { return scene->Get<T>(); }

    // Asks before each step and once more at the end: a condition that already holds costs no
    // frame, and a timeout after 1200 steps returns false. The condition runs repeatedly, so it
    // should change nothing.
    bool StepUntil(const std::function<bool()>& isReached)
    {
        for (int i = 0; i < 1200 && !isReached(); i++)
            stage.Step(Stage::FRAME);
        return isReached();
    }

    Stage stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    Container* scene = nullptr;
};

TEST_F(LevelScreenTest, PausesByButtonAndByKey)
{
    Open("level_001");
    PopupManager& popups = stage.GetServices().Get<PopupManager>();
    stage.GetInput().TapButton("Top/Pause");
    // IsPopupOpen comes first because the popup is dereferenced right after it.
    EXPECT_TRUE(StepUntil([&] { return popups.IsPopupOpen<PopupPauseButtons>() && popups.GetOpenedPopup<PopupPauseButtons>()->IsOpened(); }));
    stage.GetInput().TapButton("Continue");
    EXPECT_TRUE(StepUntil([&] { return !popups.IsAnyPopupOpen(); }));
    // A note passes by, and wants no answer.
    popups.GetPopup<PopupQuestComplete>().DebugOpen();
    // Both must hold in the same frame: the note is open and the grid takes input nevertheless.
    // The back key then has to open the pause popup on top of that.
    EXPECT_TRUE(StepUntil([&] { return popups.IsPopupOpen<PopupQuestComplete>() && Get<GridInput>().IsReadyForInput(); }));
    stage.GetInput().Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
    EXPECT_TRUE(StepUntil([&] { return popups.IsPopupOpen<PopupPauseButtons>(); }));
}

TEST_F(LevelScreenTest, WhoeverTriesOutALevelHasAllPowerUps)
{
    Open("level_001");
    for (const InLevelPowerUpButton* button : Get<GameHud>().GetObject().GetAllInChildren<InLevelPowerUpButton>())
        EXPECT_FALSE(button->GetObject().Find("Lock")->IsActive()) << button->GetObject().GetName();
}

TEST_F(LevelScreenTest, EveryLevelCountsFromTheNumbersOfTheContent)
{
    CoreInstaller::Install(stage, CONTENT_FOLDER);
    const VariableName keys("keys");
    for (int level = 0; level < 2; level++) {
        std::unique_ptr<SceneObject> made = stage.GetTemplates().Make(TemplateName("scenes/level"));
        GameInstaller& installer = *made->Get<GameInstaller>();
        AnyComponentType::Of(installer).Read(boost::json::parse(R"({"variables": {"ints": {"keys": 5}}})"), installer, JsonPlace("the level"));
        SceneObject& scene = stage.GetTree().GetRoot().Adopt(std::move(made));
        // The reference reaches the stored variable, so writing 7 changes this scene's own count.
        // The second round must read 5 again, not that 7.
        int& count = scene.GetContainer()->Get<Variables>().GetInt(keys);
        EXPECT_EQ(count, 5);
        count = 7;
        scene.Destroy();
        stage.Step(Stage::FRAME);
    }
    // The services have their own Variables, which the numbers of the two scenes must not reach.
    EXPECT_EQ(stage.GetServices().Get<Variables>().GetInt(keys), 0);
}

TEST_F(LevelScreenTest, ContentAnswersEventsOfTheGame)
{
    CoreInstaller::Install(stage, CONTENT_FOLDER);
    SceneObject& object = stage.GetTree().GetRoot().AddChild("Listener");
    // Captures from here on, so errors of adding the listener are seen and those of the
    // installation are not.
    const LogCapture log;
    object.Add<DataEventListener>();
    EXPECT_FALSE(log.Has(LogLevel::Error, ""));
}

TEST_F(LevelScreenTest, CollectedAcornsReachTheGoalCounter)
{
    Open("level_059");
    ZarnGameLogic& logic = Get<LevelManager>().GetLogic();
    const Text& count = Get<GameHud>().GetObject().Get<Text>("Top/Goal/Count");
    ASSERT_EQ(count.GetText().substr(0, 2), "0/");
    // The counter goes up with the edge of a window that the player makes taller.
    stage.GetScreen().Resize(270, 600);
    stage.Step(Stage::FRAME);
    stage.Step(Stage::FRAME);
    // After the resize, flying items must aim at where the counter stands now, not at where it
    // stood before.
    EXPECT_EQ(Get<GridView>().GetCollectTarget(AnimatedlyGainableType::Collectible), count.GetObject().GetWorldPosition());
    // Only what can be seen has something that flies.
    const auto& tiles = logic.GetGrid().GetTileObjects();
    const auto acorn = std::find_if(tiles.rbegin(), tiles.rend(),
        [](const TileObject* t) { return t->GetTileObjectType() == TileObjectType::FloatingCollectible && GridView::GetView(*t); });
    ASSERT_NE(acorn, tiles.rend());
    (*acorn)->Dispose(logic, DisposeReasons::Popped);
    // The tile was disposed of directly, without a shot, so the test starts the view's actions
    // itself. The text changes during the steps that follow.
    Get<GridView>().RunActionsStart();
    EXPECT_TRUE(StepUntil([&] { return count.GetText().substr(0, 2) == "1/"; })) << count.GetText();
}

TEST_F(LevelScreenTest, ScoresCanBeReadAtAGlance)
{
    Open("level_006");
    SceneObject& hud = Get<GameHud>().GetObject();
    EXPECT_NE(hud.Get<Text>("Top/Goal/Count").GetText().find(','), std::string::npos) << "the goal of this level is a score";
    // Sets the number without counting up to it, so one step is enough for the text.
    hud.Get<CounterValueAnimator>("Top/Score").SetValueImmediately(12500);
    stage.Step(Stage::FRAME);
    EXPECT_EQ(hud.Get<Text>("Top/Score").GetText(), "12,500");
}

TEST_F(LevelScreenTest, TheScoreForAStarFillsTheBarUpToIt)
{
    Open("level_001");
    const Stars stars = stage.GetServices().Get<GameStateObject>().stars.value();
    SceneObject& bar = Get<GameHud>().GetStarBar().GetObject();
    const Image& fill = bar.Get<Image>("Fill");
    const Rect room = bar.Get<Element>("Fill").GetWorldRect();
    for (const auto& [mark, score] :
        {std::pair("First", stars.oneStarScore), std::pair("Second", stars.twoStarsScore), std::pair("Third", stars.threeStarsScore)}) {
        Get<GameHud>().GetStarBar().UpdateFillAmount(score);
        // The fill is a share of the room's width. If the room went from x = -50 to 50, a fill of
        // 0.25 would end at -25, and the mark would have to stand there.
        const float end = std::lerp(room.min.x, room.max.x, fill.GetFill());
        EXPECT_NEAR(end, bar.Find(std::string("Marks/") + mark)->GetWorldPosition().x, 0.01F) << mark;
    }
}

TEST_F(LevelScreenTest, MarksEachCellOnce)
{
    Open("level_001");
    GridHighlighting& highlighting = Get<GridHighlighting>();
    SceneObject& grid = Get<GridView>().GetObject();
    // Counts active markers, because hidden ones may stay in the grid as children.
    const auto countMarkers = [&] {
        int markers = 0;
        for (const std::unique_ptr<SceneObject>& child : grid.GetChildren())
            if (child->GetName() == "Highlights")
                for (const std::unique_ptr<SceneObject>& marker : child->GetChildren())
                    markers += marker->IsActive();
        return markers;
    };
    for (int round = 0; round < 2; round++) {
        // Six calls name five different cells, yet two markers must result: the repeated {2, 3}
        // adds none, nor do three of the cells. The second round shows that hidden markers come
        // back in the same number.
        for (const IntVec2 cell : {IntVec2{2, 3}, IntVec2{3, 30}, IntVec2{2, 3}, IntVec2{-1, 3}, IntVec2{11, 4}, IntVec2{2, -1}})
            highlighting.HighlightLocation(cell);
        EXPECT_EQ(countMarkers(), 2);
        highlighting.HideAll();
        EXPECT_EQ(countMarkers(), 0);
    }
}

TEST_F(LevelScreenTest, MovesCounterIsRestlessWhileFewMovesAreLeft)
{
    Open("level_001");
    MovesCounter& moves = *stage.GetTree().GetRoot().GetInChildren<MovesCounter>();
    const Text& text = *moves.GetObject().Get<Text>();
    const ClipPlayer& warning = *moves.GetObject().Get<ClipPlayer>();
    EXPECT_EQ(text.GetText(), std::to_string(Get<LevelManager>().GetLogic().GetWinCondition().GetRemainingTurnCount()));
    const Color calm = text.GetColor();
    // Otherwise the level's own number of moves could replace the counts set by hand.
    moves.SetAutoUpdate(false);
    moves.SetCount(5);
    StepUntil([&] { return text.GetColor() != calm; });
    EXPECT_TRUE(warning.IsPlaying());
    // Five moves left give a warning, 5 + 1 = 6 do not. Text, colour, scale and clip are checked
    // without a step in between, so AddCount itself must put them right, wherever the pulsing has
    // just been.
    moves.AddCount(1);
    EXPECT_FALSE(warning.IsPlaying());
    EXPECT_EQ(text.GetText(), "6");
    EXPECT_EQ(text.GetColor(), calm);
    EXPECT_EQ(moves.GetObject().GetScale(), (Vec2{1, 1}));
}

TEST_F(LevelScreenTest, AnnouncesTheSecondChargeThoughTheFirstIsStillShown)
{
    Open("level_040");
    auto& effects = Get<GameViewEffects>();
    // Measures by the stage's clock and in whole frames, so it can end a little late, by less than
    // a frame.
    const auto wait = [this](double seconds) {
        const double until = stage.GetRuntime().GetClock().GetTime() + seconds;
        StepUntil([&] { return stage.GetRuntime().GetClock().GetTime() >= until; });
    };
    effects.StartCharacterChargingSequence(0);
    const Image& darkness = *effects.GetObject().Find("Charged/Overlay/Darkness")->Get<Image>();
    wait(0.05);
    const float atFirst = darkness.GetColor().a;
    wait(0.45);
    EXPECT_LT(atFirst, darkness.GetColor().a) << "night does not fall at once";
    wait(1);
    EXPECT_TRUE(effects.GetCharacterChargingCompleted());
    effects.StartCharacterChargingSequence(1);
    // The second charge starts about 1.5 seconds after the first. It must still be shown 0.8
    // seconds after its own start and be gone after 1.8, so the end of the first must not hide it
    // early.
    wait(0.8);
    EXPECT_TRUE(effects.GetObject().Find("Charged")->IsActive());
    wait(1);
    EXPECT_FALSE(effects.GetObject().Find("Charged")->IsActive());
}

TEST_F(LevelScreenTest, CelebrationCountsTheTurnsAndCanBeSkippedOnce)
{
    Open("level_001");
    GameHud& hud = Get<GameHud>();
    int calls = 0;
    Get<GameViewEffects>().StartWinningSequence({hud, [&] { calls++; }});
    const SceneObject& skip = hud.GetSkipButton().GetObject();
    EXPECT_TRUE(StepUntil([&] { return skip.IsActive(); }));
    EXPECT_TRUE(StepUntil([&] { return hud.GetScoreCounter().GetActualAmount() > 0; })) << "turns fly into the score";
    EXPECT_EQ(calls, 0);
    stage.GetInput().TapButton("Skip");
    stage.Step(Stage::FRAME);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(skip.IsActive());
    // The score of the rules comes last, and nobody has won a point yet.
    EXPECT_TRUE(StepUntil([&] { return hud.GetScoreCounter().GetActualAmount() == 0; }));
    // The callback came with the skip, and the end of the sequence must not call it again.
    EXPECT_EQ(calls, 1);
}

}
}
