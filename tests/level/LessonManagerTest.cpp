/*
 * Plays levels on a headless stage with pushed touches, and checks which lessons come, what ends
 * them and what counts as learned. Learner does the playing: Begin marks the earlier level as
 * reached and loads the next, ReadLessons taps lessons away until the grid input is ready, and
 * Push sends one touch event and then steps the stage. Time passes only when the stage is stepped,
 * so tests wait with StepFor or StepUntil. Begin has to come before the helpers that look into a
 * level, because they use the result of FindLevel unchecked.
 */
#include "level/lessons/LessonManager.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/PowerUp.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "foundation/signals/LevelTutorialType.h"
#include "gridview/GridView.h"
#include "level/lessons/PopupAimingTutorial.h"
#include "level/lessons/PopupCharacterTutorial.h"
#include "level/lessons/PopupWindowedLevelTutorial.h"
#include "level/lessons/PopupWindowlessTutorial.h"
#include "meta/inventory/ZarnInventory.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/turn/PlayerShot.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/level/PopupPauseButtons.h"
#include "screens/prelevel/PopupInfiniteModeIntro.h"
#include "screens/prelevel/PopupPreLevelInfo.h"
#include "screens/profile/PopupPowerUpGift.h"
#include "services/Localization.h"
#include "services/config/RemoteAppConfig.h"
#include "tests/level/LevelSceneTest.h"
#include "ui/PopupSignals.h"
#include <map>

using namespace engine;

namespace zarn {

namespace {

// Plays with fingers, on a device that remembers.
class Learner {
public:
    explicit Learner(const std::string& folder)
        : m_folder(folder)
    {
        // The folder is offered before the installer runs, so it is already among the services
        // when the others are set up.
        services.Offer(m_folder);
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        m_listening = stage.GetRuntime().GetSignals().Get<GameSignals::PopupOpened>().Listen(
            [this](const Popup& popup) { goals += dynamic_cast<const PopupInfiniteModeIntro*>(&popup) != nullptr; });
    }

    // A failed ASSERT_TRUE leaves this function but not the test that called it, so a level that
    // never comes also shows up as failures further down.
    void Begin(int sagaLevel)
    {
        const Ref<LevelManager> left = FindLevel();
        WinAllBefore(sagaLevel);
        services.Get<GameManager>().PrepareSagaLevel(sagaLevel);
        services.Get<GameManager>().HandleLevelStart();
        services.Get<Scenes>().GoToLevel();
        // The old level still has its logic while the new one loads, so waiting for any level
        // would end too early. The Ref turns null when the old one is gone; at the first Begin it
        // is null from the start.
        ASSERT_TRUE(StepUntil([&] { return !left && FindLevel() && FindLevel()->HasLogic(); }));
    }
    void WinAllBefore(int sagaLevel)
    {
        // For level 1 this asks for number 0. If there is no such place, progress stays as it is.
        if (const std::optional<LevelPlace> last = services.Get<IChapterDatabase>().GetLevelNumber(sagaLevel - 1)) {
            services.Get<GameProgress>().SetCurrentChapter(last->chapter);
            services.Get<GameProgress>().SetLastLevel(last->level);
        }
    }

    // Taps lessons away until the player can shoot, and tells which ones they were, by the keys of their texts.
    std::string ReadLessons()
    {
        std::string read;
        // The condition does the tapping itself, once per step at most, and the wait ends when the
        // grid takes input.
        EXPECT_TRUE(StepUntil([&] {
            // A tap while input is locked, or before the button is there, would not close the
            // lesson, yet its key would be written down again at the next step.
            if (const Popup* lesson = FindLesson(); lesson && lesson->GetObject().Find("Frame/Continue")->IsActive() && !IsLocked()) {
                read += (read.empty() ? "" : " ") + GetKey(*lesson);
                // Noted before the tap, so it is the step as it stands while the lesson is still
                // open.
                steps.push_back(GetStep());
                TouchMiddle();
            }
            return FindLevel()->GetGridInput().IsReadyForInput();
        }));
        return read;
    }
    // Null if neither kind is open. The aiming hand and the windowless hints are not looked for
    // here, so ReadLessons leaves them open and tests ask for them with Find.
    Popup* FindLesson()
    {
        auto& popups = services.Get<PopupManager>();
        if (Popup* window = popups.GetOpenedPopup<PopupWindowedLevelTutorial>())
            return window;
        return popups.GetOpenedPopup<PopupCharacterTutorial>();
    }
    // How far statistics have seen the player come.
    int GetStep() { return services.Get<TutorialManager>().GetFunnelTutorialStep(); }
    template <class T> T* Find() { return services.Get<PopupManager>().GetOpenedPopup<T>(); }
    bool IsLocked() { return services.Get<PopupManager>().IsInputLocked(); }
    LevelManager* FindLevel() { return stage.GetTree().GetRoot().GetInChildren<LevelManager>(); }
    GridInput& GetInput() { return FindLevel()->GetGridInput(); }

    void Push(InputEvent::Kind kind, Vec2 place)
    {
        // Places are shares of the view, so {0.5, 0.5} is its middle whatever the size of the
        // stage.
        stage.GetInput().Push({.kind = kind, .screen = stage.GetScreen().GetView().ViewToScreen(place)});
        // Stepping after each event keeps Down and Up from arriving in the same step.
        Step();
    }
    void TouchMiddle()
    {
        Push(InputEvent::Kind::Down, {0.5F, 0.5F});
        Push(InputEvent::Kind::Up, {0.5F, 0.5F});
    }
    // Aims for a while, and lets go.
    void Shoot()
    {
        Push(InputEvent::Kind::Down, {0.5F, 0.45F});
        StepFor(0.5);
        Push(InputEvent::Kind::Up, {0.5F, 0.45F});
    }
    // Two frames of time in one step: fewer updates for the same wait, but whatever lasts a single
    // frame can be missed.
    void Step() { stage.Step(2 * Stage::FRAME); }
    void StepFor(double seconds)
    {
        // Rounds up to whole steps, so at least the wanted time passes, give or take rounding.
        for (double passed = 0; passed < seconds; passed += 2 * Stage::FRAME)
            Step();
    }
    bool StepUntil(const std::function<bool()>& hasHappened)
    {
        // Gives up after 900 steps, which is 1800 frames of stage time, so that a test fails
        // instead of hanging.
        for (int i = 0; i < 900 && !hasHappened(); i++)
            Step();
        // Asks once more without a step in between, even after success. A condition must therefore
        // still hold when asked twice, and one that acts, like that of ReadLessons, must bear
        // being run again.
        return hasHappened();
    }
    template <class SignalType, class... Args> void Dispatch(Args&&... args)
    {
        stage.GetRuntime().GetSignals().Get<SignalType>().Dispatch(std::forward<Args>(args)...);
    }

private:
    static std::string GetKey(const Popup& lesson)
    {
        // Read from the content once and kept for later lessons. These are the texts of the
        // default locale, so a stage showing another language would find no keys.
        static const LocalizationTools::Strings TEXTS = LocalizationTools(CONTENT_FOLDER + "/strings").GetStrings(Localization::DEFAULT_LOCALE);
        const std::string& shown = lesson.GetObject().FindBelow("Message")->Get<Text>()->GetText();
        // Goes from the text back to its key. If two keys share a text, the first one in the table
        // wins.
        const auto found = std::ranges::find_if(TEXTS, [&](const auto& text) { return text.second == shown; });
        // A text without a key comes back in quotes, so that a failed comparison shows what was on
        // the screen.
        return found == TEXTS.end() ? "'" + shown + "'" : found->first;
    }

    // Declared before the stage, so it is destroyed after it and the services can use the folder
    // until the end.
    UserFolder m_folder;

public:
    Stage stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    // Refers into the stage, so it has to be declared after it.
    Container& services = stage.GetServices();
    // At each lesson.
    std::vector<int> steps;
    // How often a level has said what it asks for.
    int goals = 0;

private:
    // Last, so it is destroyed first: the listener changes goals through this object and must not
    // outlive it.
    Connection m_listening;
};

class LessonManagerTest : public testing::Test {
protected:
    // Declared before the player, whose stage works in this folder, so the folder is removed after
    // the stage has gone.
    TemporaryFolder folder;
    Learner player{folder.GetPath()};
};

}

TEST(NewPlayer, LearnsOneThingAfterTheOtherAndEachOnlyOnce)
{
    const TemporaryFolder folder;
    {
        Learner player(folder.GetPath());
        // The map goes through the levels in ascending order, as a real player would; the expected
        // steps below depend on that order.
        for (const auto& [level, lessons] : std::map<int, const char*>{{1, "popup.tutorial.matching"}, {2, "popup.tutorial.swapping"},
                 {3, "tutorial.charging.kavu"}, {4, "popup.tutorial.rescue"}, {5, "popup.tutorial.bounce"}, {6, "popup.tutorial.score"}, {7, ""},
                 {8, "popup.tutorial.cancel"}, {9, "popup.tutorial.hammer"}}) {
            player.Begin(level);
            EXPECT_EQ(player.ReadLessons(), lessons) << "level " << level;
            EXPECT_EQ(player.Find<PopupAimingTutorial>() != nullptr, level == 1);
            // Level 1 opens no goal popup and each later level opens one, so after level 3 there
            // have been two.
            EXPECT_EQ(player.goals, level - 1) << "a new player has enough to look at";
        }
        // Nine levels but eight entries, because level 7 has no lesson. The step rises from 6 to
        // 11 to 15 and then stays, as the later lessons do not move it.
        EXPECT_THAT(player.steps, testing::ElementsAre(6, 11, 15, 15, 15, 15, 15, 15));
        player.Step();
    }
    // A second stage on the same folder, made after the first has been destroyed. What it knows of
    // lessons can only come from what was stored there.
    Learner player(folder.GetPath());
    for (const int level : {1, 3, 9}) {
        player.Begin(level);
        EXPECT_EQ(player.ReadLessons(), "") << "level " << level;
        EXPECT_EQ(player.Find<PopupAimingTutorial>() != nullptr, level == 1) << "it helps until the first level is won";
    }
}

TEST_F(LessonManagerTest, NobodyMissesALessonByATapTooMany)
{
    player.Begin(2);
    ASSERT_TRUE(player.StepUntil([&] { return player.FindLesson() && player.FindLesson()->IsOpened(); }));
    // This tap comes the moment the lesson is open and has to be ignored; the same tap a second
    // later closes it. Other tests wait before they tap for this reason.
    player.TouchMiddle();
    EXPECT_TRUE(player.FindLesson()->IsOpened());
    player.StepFor(1);
    player.TouchMiddle();
    EXPECT_FALSE(player.FindLesson() && player.FindLesson()->IsOpened());
}

TEST_F(LessonManagerTest, ALevelGoesOnWithoutALessonThatWasTakenAway)
{
    player.Begin(2);
    ASSERT_TRUE(player.StepUntil([&] { return player.FindLesson() && player.FindLesson()->IsOpened(); }));
    // Closing from outside is not reading: the level becomes ready with no lesson left, but the
    // lesson is not marked as seen and returns at the next Begin.
    player.services.Get<PopupManager>().CloseAllPopups();
    EXPECT_EQ(player.ReadLessons(), "");
    player.Begin(2);
    EXPECT_EQ(player.ReadLessons(), "popup.tutorial.swapping") << "nobody has read it";
}

TEST_F(LessonManagerTest, AHandAimsUntilThePlayerShoots)
{
    player.Begin(1);
    player.ReadLessons();
    auto* lesson = player.Find<PopupAimingTutorial>();
    ASSERT_TRUE(lesson);
    EXPECT_EQ(player.GetStep(), 7);
    // Belongs to the popup, so neither this nor the lesson pointer may be used once the popup has
    // closed after the shot.
    const SceneObject& hand = *lesson->GetObject().Find("Hand");
    const auto getAim = [&] { return player.GetInput().GetInputState().GetInput(0, 0, InputAverage::Mean); };
    float left = 0;
    float right = 0;
    float farthest = 0;
    const View& view = player.stage.GetScreen().GetView();
    // Steps by hand instead of with StepFor, because the aim has to be compared with the hand
    // after each step. 150 steps are 300 frames, time enough to swing to both sides.
    for (int i = 0; i < 150; i++) {
        player.Step();
        const Vec2 aim = getAim().point;
        // The hand and the aim are seen by different cameras, so their world positions cannot be
        // compared. Both are turned into screen places first, and the limit of 4 applies there.
        farthest = std::max(farthest, Distance(view.WorldToScreen(hand.GetWorldPosition()), view.WorldToScreen(aim, CameraKind::Level)));
        left = std::min(left, aim.x);
        right = std::max(right, aim.x);
    }
    EXPECT_LT(farthest, 4) << "the hand is where the aim goes, but for a frame";
    EXPECT_LT(left, -1);
    EXPECT_GT(right, 1);
    EXPECT_TRUE(player.FindLevel()->GetLogic().GetShotCalculator().GetOutput().IsValid()) << "the aim line follows";

    // It keeps nobody from pausing.
    player.FindLevel()->OnPauseRequested();
    ASSERT_TRUE(player.StepUntil([&] { return player.Find<PopupPauseButtons>() && player.Find<PopupPauseButtons>()->IsOpened(); }));
    player.stage.GetInput().TapButton("Buttons/Continue");
    ASSERT_TRUE(player.StepUntil([&] { return !player.Find<PopupPauseButtons>(); }));
    player.StepFor(0.2);

    // Down alone hides the hand but keeps the popup; it is the shot on Up that ends the lesson.
    player.Push(InputEvent::Kind::Down, {0.5F, 0.45F});
    player.StepFor(0.5);
    EXPECT_FALSE(hand.IsActive()) << "the player aims";
    player.Push(InputEvent::Kind::Up, {0.5F, 0.45F});
    ASSERT_TRUE(player.StepUntil([&] { return !player.Find<PopupAimingTutorial>(); }));
    ASSERT_TRUE(player.StepUntil([&] { return player.GetInput().IsReadyForInput(); }));
    player.StepFor(0.2);
    // The hand fed its aim into the same input state as a finger would. If that were left behind,
    // the level would go on aiming by itself.
    EXPECT_EQ(getAim().action, InputAction::None) << "nobody aims any more";
}

TEST_F(LessonManagerTest, AHandLeavesWithItsLevel)
{
    player.Begin(1);
    player.ReadLessons();
    ASSERT_TRUE(player.Find<PopupAimingTutorial>());
    // Nobody has shot, so the lesson has to close because its level is gone.
    player.services.Get<Scenes>().GoToMap();
    ASSERT_TRUE(player.StepUntil([&] { return !player.FindLevel(); }));
    EXPECT_TRUE(player.StepUntil([&] { return !player.Find<PopupAimingTutorial>(); }));
}

// However the lesson goes, the player can shoot afterwards; but only who has closed it has learned something.
TEST_F(LessonManagerTest, ACharactersLessonHoldsTheLevelUntilItGoes)
{
    const auto& lessons = player.services.Get<TutorialManager>();
    player.Begin(3);
    EXPECT_EQ(player.ReadLessons(), "tutorial.charging.kavu");
    // Brings up the first lesson of the loop. The later ones come from the signal at the end of
    // each round.
    player.Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Left);
    // The order matters. The first round closes the lesson from outside, so it is not learned and
    // the signal brings it again; the second closes it by a tap, after which the same signal must
    // bring nothing.
    for (const bool isClosedByPlayer : {false, true}) {
        ASSERT_TRUE(player.StepUntil([&] { return player.FindLesson() && player.FindLesson()->IsOpened(); }));
        EXPECT_EQ(player.GetStep(), 16);
        EXPECT_TRUE(player.GetInput().IsPaused());
        // Long enough for the lesson to take a tap.
        player.StepFor(1.2);
        if (isClosedByPlayer)
            player.TouchMiddle();
        else
            player.services.Get<PopupManager>().CloseAllPopups();
        player.StepFor(0.5);
        EXPECT_FALSE(player.GetInput().IsPaused());
        EXPECT_EQ(lessons.IsCharacterTutorialShown(CharacterType::TirloKavu, CharacterTutorial::Charged), isClosedByPlayer);
        player.Dispatch<GameSignals::TargetedCharacterAction>(CharacterViewEvent::BoosterCharged, 0);
    }
    player.StepFor(0.5);
    EXPECT_FALSE(player.FindLesson());
}

TEST_F(LessonManagerTest, ALessonEndsThoughTheLevelIsPaused)
{
    player.Begin(3);
    player.ReadLessons();
    // Pausing comes before the charge, so the lesson has to open, take the tap and close while the
    // level stands still.
    player.FindLevel()->OnPauseRequested();
    player.Dispatch<GameSignals::TargetedCharacterAction>(CharacterViewEvent::BoosterCharged, 0);
    player.StepFor(1.5);
    ASSERT_TRUE(player.FindLesson());
    player.TouchMiddle();
    player.StepFor(0.5);
    EXPECT_FALSE(player.FindLesson());
}

TEST_F(LessonManagerTest, AnOpponentsLessonPointsAtHisBarIfThePlayerHasToTapIt)
{
    const auto& lessons = player.services.Get<TutorialManager>();
    player.Begin(3);
    player.ReadLessons();
    int arrows = 0;
    // Has to be kept in a variable, as dropping the Connection would end the listening. It counts
    // over all cases, so the loop sets the count back to zero.
    const Connection pointing = player.stage.GetRuntime().GetSignals().Get<GameSignals::ShowGrobBoosterTutorialArrow>().Listen([&] { arrows++; });
    struct Case {
        CharacterType opponent;
        int arrows;
        bool isLearned;
    };
    // Vorrik's lesson comes until the player has chosen one of his tricks.
    for (const Case& c : {Case{CharacterType::GrobTolk, 1, true}, {CharacterType::GrobRuvo, 0, true}, {CharacterType::GrobVorrik, 1, false}}) {
        SCOPED_TRACE(static_cast<int>(c.opponent));
        arrows = 0;
        // Swapped in the state of the running level, so one level serves all three opponents.
        player.services.Get<GameStateObject>().rightCharacter = player.services.Get<CharacterDatabase>().FindByType(c.opponent);
        // Both characters are charged in the same step, the opponent first. His lesson wins, and
        // the player's own is dropped without counting as shown, which the last check of the round
        // confirms.
        player.Dispatch<GameSignals::TargetedCharacterAction>(CharacterViewEvent::BoosterCharged, 1);
        player.Dispatch<GameSignals::TargetedCharacterAction>(CharacterViewEvent::BoosterCharged, 0);
        player.StepFor(1.5);
        EXPECT_EQ(player.services.Get<PopupManager>().GetOpenPopupCount(), 1) << "one character speaks at a time";
        player.TouchMiddle();
        player.StepFor(0.5);
        EXPECT_FALSE(player.FindLesson());
        EXPECT_EQ(arrows, c.arrows);
        EXPECT_EQ(lessons.IsCharacterTutorialShown(c.opponent, CharacterTutorial::Charged), c.isLearned);
        EXPECT_FALSE(lessons.IsCharacterTutorialShown(CharacterType::TirloKavu, CharacterTutorial::Charged));
    }
}

TEST_F(LessonManagerTest, TheHammerIsFreeInItsLesson)
{
    const auto countHammers = [&] { return player.services.Get<ZarnInventory>().GetBoostersAmount(PowerUpIds::Hammer); };
    // Taken before the level begins, so a hammer handed out or used up by the lesson would show in
    // the later comparison.
    const int hammers = countHammers();
    player.Begin(9);
    player.ReadLessons();
    const GameGrid& grid = player.FindLevel()->GetLogic().GetGrid();
    // A place in level 9 that has a tile. It is only looked at; the touch below goes where the
    // arrow is, so the tile vanishes only if the arrow points at it.
    const IntVec2 target{5, 28};
    ASSERT_TRUE(grid.GetTileObjectAtPosition(target));
    const SceneObject& scene = *player.FindLevel()->GetObject().GetParent();
    const auto isShown = [&](const char* path) { return const_cast<SceneObject&>(scene).FindBelow(path)->IsActive(); };
    // One arrow at a time: first at the button, then, once the hammer is chosen, at its target.
    EXPECT_TRUE(isShown("PowerUps/First/Arrow"));
    EXPECT_FALSE(isShown("Effects/Arrow"));
    player.stage.GetInput().TapButton("PowerUps/First");
    player.StepFor(1);
    EXPECT_FALSE(isShown("PowerUps/First/Arrow"));
    EXPECT_TRUE(isShown("Effects/Arrow"));

    // Where the arrow points.
    const View& view = player.stage.GetScreen().GetView();
    const Vec2 arrow = const_cast<SceneObject&>(scene).FindBelow("Effects/Arrow")->GetWorldPosition();
    // The arrow lies in the world of the level camera, while Push wants shares of the view.
    const Vec2 place = view.WorldToView(arrow, CameraKind::Level);
    player.Push(InputEvent::Kind::Down, place);
    player.Push(InputEvent::Kind::Up, place);
    EXPECT_TRUE(player.StepUntil([&] { return !grid.GetTileObjectAtPosition(target); }));
    ASSERT_TRUE(player.StepUntil([&] { return player.GetInput().IsReadyForInput(); }));
    EXPECT_FALSE(isShown("PowerUps/First/Arrow") || isShown("Effects/Arrow"));
    EXPECT_EQ(countHammers(), hammers);

    // Whoever has won the level gets some to keep.
    player.services.Get<GameManager>().HandleLevelCompleted(20000);
    player.services.Get<Scenes>().GoToMap();
    ASSERT_TRUE(player.StepUntil([&] { return player.Find<PopupPowerUpGift>() && player.Find<PopupPowerUpGift>()->IsOpened(); }));
    player.Find<PopupPowerUpGift>()->Close();
    player.Step();
    EXPECT_EQ(countHammers(), hammers + 3);
}

TEST_F(LessonManagerTest, ALessonBeforeALevelComesUntilThePlayerPlays)
{
    // True only if both the level's popup and a lesson are open, so false alone does not tell
    // which was missing.
    const auto openLevel = [&] {
        player.services.Get<GameManager>().OpenSagaPreLevelInfoPopup(2, 3, {});
        player.StepFor(1);
        return player.Find<PopupPreLevelInfo>() && player.FindLesson();
    };
    player.WinAllBefore(23);
    player.services.Get<Scenes>().GoToMap();
    player.StepFor(1);
    // Twice, because seeing the lesson and closing it does not use it up; that takes playing the
    // level, as at the end of this test.
    for (int i = 0; i < 2; i++) {
        EXPECT_TRUE(openLevel());
        EXPECT_TRUE(player.services.Get<GameStateObject>().IsPrelevelPowerUpSelected(PowerUp::ExtraMoves));
        player.services.Get<PopupManager>().CloseAllPopups();
        player.StepFor(0.5);
    }
    // A reference into the game state. While it is set no lesson comes, and it has to be cleared
    // before the level is begun below.
    bool& isLessonless = player.services.Get<GameStateObject>().screenShotSequenceActive;
    isLessonless = true;
    EXPECT_FALSE(openLevel());
    EXPECT_FALSE(player.services.Get<GameStateObject>().IsPrelevelPowerUpSelected(PowerUp::ExtraMoves)) << "without its lesson it costs something";
    player.services.Get<PopupManager>().CloseAllPopups();
    isLessonless = false;

    player.Begin(23);
    player.ReadLessons();
    EXPECT_TRUE(player.FindLevel()->HasInfiniteAmountOfPowerup(PowerUp::ExtraMoves)) << "it takes nothing from the player";
    EXPECT_FALSE(openLevel());
}

TEST_F(LessonManagerTest, TheFreeChoiceOfATeamIsPointedOutOnce)
{
    player.WinAllBefore(32);
    player.services.Get<Scenes>().GoToMap();
    player.StepFor(1);
    for (const bool isNew : {true, false}) {
        player.services.Get<GameManager>().OpenSagaPreLevelInfoPopup(2, 12, {});
        player.StepFor(1);
        ASSERT_TRUE(player.Find<PopupPreLevelInfo>());
        const auto* hint = player.Find<PopupWindowlessTutorial>();
        // In the second round it is enough that the arrow is missing: the hint may be gone or may
        // be there without it.
        EXPECT_EQ(hint && hint->GetObject().Find("Frame/Message/Arrow")->IsActive(), isNew);
        player.services.Get<PopupManager>().CloseAllPopups();
        player.StepFor(0.5);
    }
}

TEST_F(LessonManagerTest, InstantChargeIsShownWhereItIs)
{
    player.Begin(46);
    // Leaves the hint about the instant charge open, as it is a windowless one; the checks below
    // depend on that.
    player.ReadLessons();
    EXPECT_TRUE(player.FindLevel()->AreInstantChargesFree());
    player.StepFor(0.5);
    ASSERT_TRUE(player.Find<PopupWindowlessTutorial>());
    const SceneObject& scene = *player.FindLevel()->GetObject().GetParent();
    EXPECT_TRUE(const_cast<SceneObject&>(scene).FindBelow("Left/InstantCharge/Arrow")->IsActive());
    player.TouchMiddle();
    player.StepFor(0.5);
    EXPECT_FALSE(player.Find<PopupWindowlessTutorial>());
}

TEST_F(LessonManagerTest, ALessonDoesNotHideTheShotThatItFollows)
{
    player.Begin(3);
    player.ReadLessons();
    player.Shoot();
    // Stops at the first step that has a lesson, so the next line sees the grid just as the lesson
    // appears, with the shot played out.
    ASSERT_TRUE(player.StepUntil([&] { return player.FindLesson(); }));
    EXPECT_TRUE(player.GetInput().GetGridView().IsIdle());
}

TEST_F(LessonManagerTest, ShotsBringUpWhatTheyHaveShown)
{
    // At first, the game looks for newer rules.
    ASSERT_TRUE(player.StepUntil([&] { return player.services.Get<RemoteAppConfig>().IsConfigsLoaded(); }));
    // The first two lessons share an ID, and having seen one skips the other: only the bouncing
    // lesson comes at the start. The last two have no skip condition, so they can come again after
    // later shots.
    player.services.Get<RemoteAppConfig>().SetFromJson(R"({"tutorialConfig": {"tutorialsEnabled": true,
        "firstLevelAllowingCharacterTutorials": 2, "levelTutorials": [
        {"type": "BouncingTutorial", "tutorialID": "one of two", "sagaLevel": 1, "skipTutorialInTheFutureCondition": "WhenSeen"},
        {"type": "CancelTutorial", "tutorialID": "one of two", "sagaLevel": 1, "skipTutorialInTheFutureCondition": "WhenSeen"},
        {"type": "SwapTutorial", "tutorialID": "every", "sagaLevel": 1, "specialShowingCondition": "AnyShotFired",
            "skipTutorialInTheFutureCondition": "WhenSeen"},
        {"type": "BurstTutorial", "tutorialID": "first", "sagaLevel": 1, "specialShowingCondition": "NoMatchWithFirstShot"},
        {"type": "AutoAimTutorial", "tutorialID": "any", "sagaLevel": 1, "specialShowingCondition": "NoMatchWithAnyShot"}]}})");
    player.Begin(1);
    EXPECT_EQ(player.ReadLessons(), "popup.tutorial.bounce");
    // A finished shot without a result is enough for the lesson that waits for any shot. Reading
    // it here keeps it out of the counts below.
    player.Dispatch<GameSignals::PlayerShotFinished>();
    player.StepFor(1.5);
    ASSERT_TRUE(player.FindLesson());
    player.TouchMiddle();
    player.StepFor(0.5);
    struct Case {
        int shot;
        int matched;
        int lessons;
    };
    // Shot 0 with 4 matched items brings nothing. Shot 0 with 1 has no match and brings both
    // "first" and "any"; shot 1 with 0 brings "any" alone, as it is not the first; 3 items are a
    // match again.
    for (const Case& c : {Case{0, 4, 0}, {0, 1, 2}, {1, 0, 1}, {1, 3, 0}}) {
        player.Dispatch<GameSignals::PlayerShotResultCalculated>(PlayerShot{.shotIndex = c.shot, .matchedItems = c.matched, .centerOfItems = {}});
        player.StepFor(1.5);
        EXPECT_FALSE(player.FindLesson()) << "the shot has not arrived";
        player.Dispatch<GameSignals::PlayerShotFinished>();
        // The lessons have to come between 0.8 and 1.6 seconds after the shot has finished, and
        // not before.
        player.StepFor(0.8);
        EXPECT_FALSE(player.FindLesson()) << "there is something to see first";
        player.StepFor(0.8);
        EXPECT_EQ(player.services.Get<PopupManager>().GetOpenPopupCount(), c.lessons) << c.shot << " " << c.matched;
        // The lessons of this case must be gone before the next one counts open popups.
        player.services.Get<PopupManager>().CloseAllPopups();
        player.StepFor(0.5);
    }
}

}
