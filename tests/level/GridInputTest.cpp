/*
 * Plays real levels through the scene and checks how touches, power-ups, bought charges and
 * dialogs work together with the grid. Touches enter as world positions that are turned into
 * screen points, and signals stand in for display buttons. A test then steps the stage until the
 * input is ready again and compares three views of the state: the logical queue, the bubbles shown
 * in the catapult, and the win condition's turn count. The derived fixtures choose a level and the
 * characters on both sides. Waiting for readiness matters, since touches during a running turn are
 * not taken as shots.
 */
#include "engine/draw/View.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "gridview/decorators/BubbleGumDecorator.h"
#include "gridview/decorators/GrobBoosterDecorator.h"
#include "level/LevelVariables.h"
#include "level/carousel/CarouselLogic.h"
#include "level/powerups/PowerUpHandler.h"
#include "meta/inventory/ZarnInventory.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/config/GameData.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/level/PopupInLevelPowerSelector.h"
#include "screens/level/PopupInstantChargePurchase.h"
#include "services/ServiceSignals.h"
#include "tests/level/LevelSceneTest.h"

using namespace engine;

namespace zarn {
namespace {

// Touches the grid and the catapult as a finger does.
class GridInputTest : public LevelSceneTest {
protected:
    using LevelSceneTest::LevelSceneTest;

    void Push(InputEvent::Kind kind, Vec2 world)
    {
        // Positions are given in the level camera's world. What belongs to the display is seen by
        // another camera, so a button's place has to be converted without this one.
        stage.GetInput().Push({.kind = kind, .screen = services.Get<View>().WorldToScreen(world, CameraKind::Level)});
    }
    void Step(double seconds)
    {
        // The tolerance keeps rounding in the summed frame times from adding a frame. With zero
        // seconds no frame runs at all.
        for (double passed = 0; passed < seconds - 0.001; passed += Stage::FRAME)
            stage.Step(Stage::FRAME);
    }
    // How long the finger rests decides what a touch means: up to about a quarter of a second it
    // is a tap, from 0.35 on it is an aimed shot. With zero seconds Down and Up arrive in the same
    // frame. The frame at the end lets the Up be handled before the caller looks at the result.
    void Touch(Vec2 world, double seconds)
    {
        Push(InputEvent::Kind::Down, world);
        Step(seconds);
        Push(InputEvent::Kind::Up, world);
        Step(Stage::FRAME);
    }
    template <class SignalType, class... Args> void Dispatch(Args... args) { stage.GetRuntime().GetSignals().Get<SignalType>().Dispatch(args...); }
    void StepUntilReady()
    {
        // This returns at once when the input is ready already. After a button tap, a short Step
        // has to come first, so that the tap is handled and the turn has begun.
        StepUntil([this] { return input.IsReadyForInput(); });
    }
    // Ordered from the bubble that is shot next to the one that waits longest; a missing one is
    // Empty.
    std::vector<TileObjectType> GetQueue() { return {queue.GetActiveShotType(), queue.GetNextShotType(), queue.GetThirdShotType()}; }
    // What the player sees in the catapult, from the top on.
    std::vector<TileObjectType> GetShown()
    {
        std::vector<TileObjectType> shown;
        // A slot without a view counts as Empty whatever type it still holds, so comparing this
        // with GetQueue finds a bubble that is queued but not drawn, and the other way round.
        for (int i = 0; i < BubbleCarousel::SLOT_COUNT; i++)
            shown.push_back(input.GetCarousel().GetSlot(i).view ? input.GetCarousel().GetSlot(i).typeToShoot : TileObjectType::Empty);
        return shown;
    }

    std::vector<IntVec2> GetMarkedTiles()
    {
        std::vector<IntVec2> cells;
        for (const std::unique_ptr<SceneObject>& marker : input.GetGridView().GetObject().Find("Highlights")->GetChildren()) {
            // Markers know only their world position, so the grid's offset is taken off before the
            // position is turned into a cell. Hidden markers are skipped, and so is one over an
            // empty cell, such as the place where the shot itself will land.
            const IntVec2 cell = GridUtils::CoordToHex(marker->GetWorldPosition() - input.GetGridView().GetGlobalSpaceOffset());
            if (marker->IsActive() && logic.GetGrid().GetTileObjectAtPosition(cell))
                cells.push_back(cell);
        }
        return cells;
    }

    // The members are initialized in this order and build on each other: queue and bubbles need
    // input, and winCondition needs logic. The two positions are copies taken at the start.
    GridInput& input = FindLevel()->GetGridInput();
    CarouselLogic& queue = input.GetCarouselLogic();
    ZarnGameLogic& logic = FindLevel()->GetLogic();
    LevelWinCondition& winCondition = logic.GetWinCondition();
    const Vec2 catapult = input.GetObject().GetWorldPosition();
    const Vec2 bubbles = input.GetCarousel().GetObject().GetWorldPosition();
};

// A level by which the hammer is known.
class HammerInputTest : public GridInputTest {
protected:
    HammerInputTest()
        : GridInputTest(21)
    {
    }
};

// Pirra shoots chewing gum.
class GumInputTest : public GridInputTest {
protected:
    GumInputTest()
        : GridInputTest(21, {.left = CharacterType::TirloPirra})
    {
    }
};

// Both borrow what others can do.
class BorrowingInputTest : public GridInputTest {
protected:
    BorrowingInputTest()
        : GridInputTest(21, {.left = CharacterType::TirloNavra, .right = CharacterType::GrobVorrik})
    {
    }

    PopupInLevelPowerSelector& WaitForChoice()
    {
        PopupManager& popups = services.Get<PopupManager>();
        // A popup counts as open before it has finished appearing, so both are asked for. A tap in
        // between could be lost.
        StepUntil(
            [&popups] { return popups.IsPopupOpen<PopupInLevelPowerSelector>() && popups.GetOpenedPopup<PopupInLevelPowerSelector>()->IsOpened(); });
        return *popups.GetOpenedPopup<PopupInLevelPowerSelector>();
    }
    void ChooseFirst()
    {
        WaitForChoice();
        // The cards are copies of one template and share its name, so the path finds the first.
        // The second afterwards lets the popup close.
        stage.GetInput().TapButton("Cards/power-card(Copy)");
        Step(1);
    }
};

// Kaldo leaves the grid alone, but beetles walk on it.
class KaldoInputTest : public GridInputTest {
protected:
    KaldoInputTest()
        : GridInputTest(36, {.right = CharacterType::GrobKaldo})
    {
    }
};

// An opponent whose charge can be bought.
class OpponentInputTest : public GridInputTest {
protected:
    OpponentInputTest()
        : GridInputTest(46, {.right = CharacterType::GrobTolk})
    {
        // He cheers for long.
        stage.GetRuntime().GetClock().SetScale(3);
    }

    // He has to be charged and needs something to hit. Otherwise the input stays ready and the
    // expectation in here fails.
    void CallOpponent()
    {
        Dispatch<GameSignals::GrobBoosterButtonPressed>();
        EXPECT_FALSE(input.IsReadyForInput());
        StepUntilReady();
    }
};

TEST_F(GridInputTest, ShootsUpwardsFromAboveAndBelowTheCatapult)
{
    // The second finger lies below the catapult, and its shot must still go up into the grid. The
    // statistics count each of the two on its own side.
    for (const Vec2 finger : {Vec2{0.4F, 4}, Vec2{-0.2F, -1.9F}}) {
        const int turns = winCondition.GetRemainingTurnCount();
        const std::vector<TileObjectType> before = GetQueue();
        Touch(catapult + finger, 0.4);
        EXPECT_FALSE(input.IsReadyForInput());
        // The next bubble moves up as soon as the shot has left, long before the turn is over.
        EXPECT_EQ(queue.GetActiveShotType(), before[1]);
        StepUntilReady();
        EXPECT_EQ(winCondition.GetRemainingTurnCount(), turns - 1);
        EXPECT_EQ(GetShown(), GetQueue());
        EXPECT_NE(queue.GetNextShotType(), TileObjectType::Empty);
    }
    EXPECT_EQ(winCondition.GetStatistics().shotsAboveCatapultCount, 1);
    EXPECT_EQ(winCondition.GetStatistics().shotsBelowCatapultCount, 1);
}

TEST_F(GridInputTest, SwapsOnATapAndLetsATouchBeTakenBack)
{
    const std::vector<TileObjectType> before = GetQueue();
    // With two equal bubbles on top a swap could not be told from no swap.
    ASSERT_NE(before[0], before[1]);
    Touch(bubbles, 0.1);
    StepUntilReady();
    // Only the first two change places; the third stays where it is.
    EXPECT_EQ(GetQueue(), std::vector({before[1], before[0], before[2]}));
    EXPECT_EQ(GetShown(), GetQueue());

    // Back to the bubbles: the player has thought better of it.
    Push(InputEvent::Kind::Down, catapult + Vec2{0, 4});
    Step(0.4);
    // The finger aimed long enough for a shot, but what counts is where it is lifted. Over the
    // bubbles it neither shoots nor swaps, so the order from the tap before remains.
    Push(InputEvent::Kind::Move, bubbles);
    Step(0.1);
    Push(InputEvent::Kind::Up, bubbles);
    Step(0.5);
    EXPECT_TRUE(input.IsReadyForInput());
    EXPECT_EQ(winCondition.GetTurnsUsed(), 0);
    EXPECT_EQ(queue.GetActiveShotType(), before[1]);
}

TEST_F(GridInputTest, AimingMarksWhatWillPop)
{
    Vec2 aim{};
    std::vector<IntVec2> marked;
    // Sweeps the aim from left to right until at least two tiles are marked. The loop ends before
    // x is used again, so aim still holds the very place that gave the marks and can be shot at.
    for (float x = -3; x <= 3 && marked.size() < 2; x += 0.1F) {
        aim = catapult + Vec2{x, 4};
        input.Aim(aim);
        marked = GetMarkedTiles();
    }
    ASSERT_GE(marked.size(), 2U);
    ASSERT_TRUE(input.Shoot(aim));
    // The marks must vanish with the shot and not stay until the tiles have popped.
    EXPECT_TRUE(GetMarkedTiles().empty());
    StepUntilReady();
    for (const IntVec2 cell : marked)
        EXPECT_FALSE(logic.GetGrid().GetTileObjectAtPosition(cell)) << cell.ToString();
}

// As when a portal opens.
TEST_F(GridInputTest, AimFollowsTheGridWhileTheFingerRests)
{
    const auto aim = [this] {
        input.Aim(catapult + Vec2{0, 4});
        return logic.GetShotCalculator().GetOutput().GetResults().front().path.GetTileObjectCollidedWith();
    };
    TileObject* met = aim();
    ASSERT_TRUE(met);
    // The tile goes away without the input being told. A path remembered for an unmoved finger
    // would still end at it, so the second aim has to calculate anew. The old pointer is only
    // compared, not followed.
    met->Dispose(logic, DisposeReasons::Popped);
    EXPECT_NE(aim(), met);
}

// A tap says where the bubble should go; whoever aims for a while knows where it will.
TEST_F(GridInputTest, RefusesATapOnWhatNoShotReaches)
{
    int refused = 0;
    const Connection connection = stage.GetRuntime().GetSignals().Get<GameSignals::ImpossibleShotAttempted>().Listen([&refused](Vec2) { refused++; });
    const Vec2 behindTheBubbles = catapult + Vec2{0, 9};
    // Both durations count as taps: one within a single frame, the other just below the limit.
    // Each is refused, leaves the input ready and so costs no turn.
    for (const double seconds : {0.0, 0.25}) {
        Touch(behindTheBubbles, seconds);
        EXPECT_TRUE(input.IsReadyForInput());
    }
    EXPECT_EQ(refused, 2);
    const SceneObject& sign = *stage.GetTree().Find("NotAllowed/Mark");
    EXPECT_GT(sign.Get<Image>()->GetAlpha(), 0);
    EXPECT_NEAR(sign.GetWorldPosition().y, behindTheBubbles.y, 0.01F);
    // The same place held for longer is an aim. The bubble flies as far as it gets, and no further
    // refusal is told.
    Touch(behindTheBubbles, 0.35);
    EXPECT_FALSE(input.IsReadyForInput());
    EXPECT_EQ(refused, 2);
}

TEST_F(GridInputTest, FingerThatHoldsTheDisplayNeverShoots)
{
    Touch(catapult + Vec2{0, 4}, 0.4);
    const Vec2 goal = stage.GetTree().Find("Top/Goal")->GetWorldPosition();
    // The finger goes down on the goal display during a running turn and is lifted after the next
    // shot has become possible. Had the input forgotten where the touch began, lifting it would
    // shoot.
    Push(InputEvent::Kind::Down, goal);
    // The turn is shown meanwhile.
    StepUntilReady();
    Step(0.5);
    Push(InputEvent::Kind::Up, goal);
    Step(0.1);
    EXPECT_TRUE(input.IsReadyForInput());
    // The one turn is that of the first shot.
    EXPECT_EQ(winCondition.GetTurnsUsed(), 1);
}

TEST_F(GridInputTest, WaitsWhilePaused)
{
    input.SetPaused(true);
    // The touch is dropped for good: it must not be made up for when the pause ends.
    Touch(catapult + Vec2{0, 4}, 0.4);
    input.SetPaused(false);
    Step(0.1);
    EXPECT_TRUE(input.IsReadyForInput());
    EXPECT_EQ(winCondition.GetTurnsUsed(), 0);
}

TEST_F(HammerInputTest, HammerCostsOneWhenItStrikesAndNoTurn)
{
    const GameGrid& grid = logic.GetGrid();
    // Searches from the last row towards the first and stops at the first tile found. It relies on
    // the level having at least one tile, because the outer loop has no other end.
    TileObject* target = nullptr;
    // Nothing hangs from it, so the turn is soon over.
    for (int y = grid.GetHeight() - 1; !target; y--)
        for (int x = 0; x < grid.GetWidth() && !target; x++)
            target = grid.GetTileObjectAtPosition({x, y});
    const IntVec2 cell = target->GetTilePos();
    const Vec2 place = GridUtils::HexToCoord(cell) + input.GetGridView().GetGlobalSpaceOffset();
    ZarnInventory& inventory = services.Get<ZarnInventory>();
    // Adding the difference brings the stock to exactly two whatever the level began with: five
    // would get minus three. The signal after it lets the display and the power-up buttons catch
    // up.
    inventory.AddCount(2 - inventory.GetBoostersAmount("hammer"), ItemType::PowerUp, "hammer");
    Dispatch<GameSignals::InventorySync>();
    const int lives = inventory.GetLivesCount();

    // The second tap takes it back.
    for (int taps = 0; taps < 2; taps++) {
        stage.GetInput().TapButton("PowerUps/First");
        Step(0.1);
    }
    EXPECT_TRUE(grid.GetTileObjectAtPosition(cell));
    EXPECT_EQ(inventory.GetBoostersAmount("hammer"), 2);

    stage.GetInput().TapButton("PowerUps/First");
    Step(0.5);
    Touch(place, 0.1);
    EXPECT_FALSE(input.IsReadyForInput());
    // Whatever the player touches while it falls.
    Step(0.1);
    // During the blow the opponent's button and the pause request must both go unheard. A dialog
    // or another turn in between would break into the strike that is about to change the grid.
    Dispatch<GameSignals::GrobBoosterButtonPressed>();
    FindLevel()->OnPauseRequested();
    EXPECT_FALSE(services.Get<PopupManager>().IsAnyPopupOpen());
    StepUntilReady();
    EXPECT_FALSE(grid.GetTileObjectAtPosition(cell));
    // The price is paid when the hammer strikes, and the two taps before it cost nothing.
    EXPECT_EQ(inventory.GetBoostersAmount("hammer"), 1);
    EXPECT_EQ(winCondition.GetTurnsUsed(), 0);
    EXPECT_EQ(inventory.GetLivesCount(), lives) << "whoever has not shot yet can leave for nothing";

    // The next one comes with the first tap.
    stage.GetInput().TapButton("PowerUps/First");
    // Had the strike left the hammer marked as active, this tap would switch it off, as the second
    // tap did above.
    Step(1);
    EXPECT_EQ(FindLevel()->GetObject().GetContainer()->Get<PowerUpHandler>().GetActivePowerUp(), PowerUp::Hammer);
}

TEST_F(GridInputTest, BoughtChargeBecomesTheNextShotAndBringsItsTurn)
{
    const int turns = winCondition.GetRemainingTurnCount();
    const std::vector<TileObjectType> before = GetQueue();
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Left);
    EXPECT_FALSE(input.IsReadyForInput());
    StepUntilReady();
    // The bought shot goes on top and the first two bubbles each move one place down. Once it is
    // fired they move up again and the queue reads as it did at the start.
    EXPECT_EQ(GetQueue(), std::vector({TileObjectType::BoosterShot1, before[0], before[1]}));
    EXPECT_EQ(GetShown(), GetQueue());
    EXPECT_EQ(winCondition.GetRemainingTurnCount(), turns + 1);
    // The counter on the display is a variable of its own, so it is checked next to the win
    // condition.
    EXPECT_EQ(FindLevel()->GetObject().GetContainer()->Get<Variables>().GetInt(LevelVariables::MOVES_COUNT), turns + 1);
    Touch(catapult + Vec2{0, 4}, 0.4);
    StepUntilReady();
    EXPECT_EQ(GetQueue(), before);
}

TEST_F(GridInputTest, RainbowBubbleCanBeGivenBackUntilItIsShot)
{
    const std::vector<TileObjectType> before = GetQueue();
    // While it is still being loaded, and afterwards.
    for (const double seconds : {0.3, 1.2}) {
        Dispatch<GameSignals::RainbowBoosterActivated>();
        Step(seconds);
        // After 0.3 seconds the bubble is still on its way and the queue is untouched; after 1.2
        // it lies on top. Giving it back must restore the same queue from both states.
        EXPECT_EQ(queue.GetActiveShotType() == TileObjectType::RainbowBubble, seconds > 1);
        Dispatch<GameSignals::PowerUpCanceled>();
        Step(1);
        EXPECT_TRUE(input.IsReadyForInput());
        EXPECT_EQ(GetQueue(), before);
        EXPECT_EQ(GetShown(), before);
    }
    Dispatch<GameSignals::RainbowBoosterActivated>();
    Step(1.2);
    Touch(catapult + Vec2{0, 4}, 0.4);
    StepUntilReady();
    // The rainbow bubble had taken the place of the first one, which does not come back once the
    // shot is made. The second one is next.
    EXPECT_EQ(queue.GetActiveShotType(), before[1]);
}

TEST_F(OpponentInputTest, RainbowBubbleCostsOneOnceItIsShot)
{
    ZarnInventory& inventory = services.Get<ZarnInventory>();
    inventory.AddCount(2 - inventory.GetBoostersAmount("rainbow"), ItemType::PowerUp, "rainbow");
    Dispatch<GameSignals::InventorySync>();
    // Starting from two, the first round ends with one left and the second with none. In each
    // round the stock is read before and after the shot, since loading the bubble alone must not
    // be charged for.
    for (const int left : {1, 0}) {
        stage.GetInput().TapButton("PowerUps/Second");
        Step(0.4);
        Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Right);
        Step(1);
        // His turn follows the first rainbow bubble, and finds the second one waiting.
        CallOpponent();
        EXPECT_EQ(queue.GetActiveShotType(), TileObjectType::RainbowBubble);
        EXPECT_EQ(inventory.GetBoostersAmount("rainbow"), left + 1);
        Touch(catapult + Vec2{0, 4}, 0.4);
        StepUntilReady();
        EXPECT_EQ(inventory.GetBoostersAmount("rainbow"), left);
    }
}

TEST_F(OpponentInputTest, BothCharactersMayBeChargedAtOnce)
{
    const std::vector<TileObjectType> before = GetQueue();
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Right);
    // The next shot charges the shooter while the opponent still cheers.
    logic.GetTirloBooster().SetChargeFull();
    Touch(catapult + Vec2{0, 4}, 0.4);
    StepUntilReady();
    Step(1);
    const std::vector<TileObjectType> after = GetQueue();
    EXPECT_EQ(after[0], TileObjectType::BoosterShot1);
    // The shot used up the first bubble. The second one lies below the booster shot, and a fresh
    // one has been fed into the third place.
    EXPECT_EQ(after[1], before[1]);
    EXPECT_TRUE(IsBasicBubble(after[2]));
    EXPECT_EQ(GetShown(), after);
    // Though no light has flown to his bar, nor to the opponent's with the next shot.
    EXPECT_FALSE(stage.GetTree().Find("Left/InstantCharge")->IsActive());
    logic.GetGrobBooster().SetChargeFull();
    Touch(catapult + Vec2{0, 4}, 0.4);
    StepUntilReady();
    Step(1);
    EXPECT_FALSE(stage.GetTree().Find("Right/InstantCharge")->IsActive());
}

TEST_F(OpponentInputTest, HammerWaitsWhileAChargeIsBought)
{
    ZarnInventory& inventory = services.Get<ZarnInventory>();
    inventory.AddCount(1 - inventory.GetBoostersAmount("hammer"), ItemType::PowerUp, "hammer");
    Dispatch<GameSignals::InventorySync>();
    stage.GetInput().TapButton("PowerUps/First");
    Step(0.5);
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Left);
    StepUntilReady();
    const int row = logic.GetGridView().GetVisibleRows().first + 1;
    // The touch lasts long enough to count as a shot, yet the hammer picked before the purchase
    // must still claim it. That the stock falls to zero and the booster shot still lies on top
    // shows that the hammer struck and nothing was fired.
    Touch(GridUtils::HexToCoord({1, row}) + input.GetGridView().GetGlobalSpaceOffset(), 0.4);
    StepUntilReady();
    Step(1);
    EXPECT_EQ(inventory.GetBoostersAmount("hammer"), 0);
    EXPECT_EQ(queue.GetActiveShotType(), TileObjectType::BoosterShot1);
}

TEST_F(OpponentInputTest, TurnsOfABonusBubbleAreSeenBeforeTheNextShot)
{
    const auto& tiles = logic.GetGrid().GetTileObjects();
    const auto bonus = std::ranges::find(tiles, TileObjectType::TurnBonus, &TileObject::GetTileObjectType);
    ASSERT_NE(bonus, tiles.end());
    (*bonus)->Dispose(logic, DisposeReasons::Damaged);
    // Read after the bonus tile is gone but before its turns are added. The shot takes one away,
    // and still more must remain than were counted here.
    const int turns = winCondition.GetRemainingTurnCount();
    Touch(catapult + Vec2{0, 4}, 0.4);
    StepUntilReady();
    EXPECT_GT(winCondition.GetRemainingTurnCount(), turns);
    EXPECT_EQ(FindLevel()->GetObject().GetContainer()->Get<Variables>().GetInt(LevelVariables::MOVES_COUNT), winCondition.GetRemainingTurnCount());
}

TEST_F(OpponentInputTest, HisChargeCanBeBoughtAgainAndAgain)
{
    // Enough for all three purchases, so no round fails for want of money.
    services.Get<ZarnInventory>().AddCount(1000, ItemType::HardCurrency);
    PopupManager& popups = services.Get<PopupManager>();
    for (int uses = 1; uses <= 3; uses++) {
        SCOPED_TRACE(uses);
        stage.GetInput().TapButton("Right/InstantCharge");
        StepUntil(
            [&] { return popups.IsPopupOpen<PopupInstantChargePurchase>() && popups.GetOpenedPopup<PopupInstantChargePurchase>()->IsOpened(); });
        stage.GetInput().TapButton("Buy");
        Step(1.5);
        EXPECT_FALSE(stage.GetTree().Find("Right/InstantCharge")->IsActive());
        stage.GetInput().TapButton("Bottom/Right");
        // Without this step the input would still be ready from before, and the wait after it
        // would end before his turn has begun.
        Step(0.1);
        StepUntilReady();
        // Gives the button for buying time to come back, which the next round has to tap.
        Step(0.7);
        EXPECT_EQ(winCondition.GetStatistics().grobBoosterUseCount, uses);
    }
}

TEST_F(OpponentInputTest, NoFingerShootsBeneathADialogThatAnotherHasOpened)
{
    PopupManager& popups = services.Get<PopupManager>();
    const Vec2 aim = catapult + Vec2{0, 4};
    // The button belongs to the display, so the default camera is used here and not the level's.
    // The second finger's events are pushed directly for the same reason.
    const Vec2 button = services.Get<View>().WorldToScreen(stage.GetTree().Find("Right/InstantCharge")->GetWorldPosition());
    enum class GoesUp { WithTheTap, BeneathTheDialog, AfterTheDialog };
    // The aiming finger can be lifted in the same frame as the tap that opens the dialog, while
    // the dialog is open, or after it has closed. In each case the shot has to be called off,
    // though the finger had aimed for long enough.
    for (const GoesUp moment : {GoesUp::WithTheTap, GoesUp::BeneathTheDialog, GoesUp::AfterTheDialog}) {
        SCOPED_TRACE(static_cast<int>(moment));
        Push(InputEvent::Kind::Down, aim);
        Step(0.4);
        for (const InputEvent::Kind kind : {InputEvent::Kind::Down, InputEvent::Kind::Up})
            stage.GetInput().Push({.kind = kind, .pointer = 1, .screen = button});
        if (moment == GoesUp::WithTheTap)
            Push(InputEvent::Kind::Up, aim);
        Step(1);
        ASSERT_TRUE(popups.IsPopupOpen<PopupInstantChargePurchase>());
        if (moment == GoesUp::BeneathTheDialog)
            Push(InputEvent::Kind::Up, aim);
        Step(0.1);
        popups.GetOpenedPopup<PopupInstantChargePurchase>()->OnBackButtonPress();
        Step(1);
        ASSERT_FALSE(popups.IsAnyPopupOpen());
        if (moment == GoesUp::AfterTheDialog)
            Push(InputEvent::Kind::Up, aim);
        Step(0.1);
        ASSERT_TRUE(input.IsReadyForInput()) << "it has shot";
    }
    // The same aim does shoot when no dialog comes between, so the refusals above were not due to
    // the place aimed at.
    Touch(aim, 0.4);
    EXPECT_FALSE(input.IsReadyForInput());
}

TEST_F(OpponentInputTest, HeWaitsWhileThereIsNothingToHit)
{
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Right);
    Step(2);
    // A copy of the list, because disposing of tiles changes the grid's own while the loop still
    // runs.
    const std::vector<TileObject*> all = logic.GetGrid().GetTileObjects();
    for (TileObject* t : all)
        if (t->GetTileObjectType() != TileObjectType::Goal)
            t->Dispose(logic, DisposeReasons::Popped);
    stage.GetInput().TapButton("Bottom/Right");
    Step(0.1);
    // His call is turned down with a hint instead of starting a turn. The charge is kept for when
    // there are tiles again.
    EXPECT_TRUE(input.IsReadyForInput());
    EXPECT_TRUE(stage.GetTree().Find("Bottom/Right/Tooltip")->IsActive());
    EXPECT_TRUE(logic.GetGrobBooster().IsReady());
}

TEST_F(GridInputTest, GridIsDimOnlyWhileTheRainbowBubbleIsOnTop)
{
    const SceneObject& dimness = *stage.GetTree().Find("Effects/Rainbow");
    Dispatch<GameSignals::RainbowBoosterActivated>();
    Step(1.2);
    // Each swap exchanges the first two bubbles, so the rainbow bubble is on top, below and on top
    // again, and the dimming has to follow it both ways.
    for (const bool isOnTop : {true, false, true}) {
        EXPECT_EQ(queue.GetActiveShotType() == TileObjectType::RainbowBubble, isOnTop);
        EXPECT_EQ(dimness.IsActive(), isOnTop);
        Touch(bubbles, 0.1);
        StepUntilReady();
    }
}

TEST_F(BorrowingInputTest, NavraShootsWhatThePlayerChooses)
{
    // With one type allowed there is only one possible card, so the choice is known: Umbek's shot
    // is BoosterShot3.
    services.Get<GameData>().engineConfig.navraBoosterShotTypes = {CharacterType::TirloUmbek};
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Left);
    ChooseFirst();
    StepUntilReady();
    EXPECT_EQ(queue.GetActiveShotType(), TileObjectType::BoosterShot3);
}

TEST_F(BorrowingInputTest, VorrikWaitsForAChoiceAndIsHimselfAgainAfterwards)
{
    // As players have him later, he never begins with nothing.
    LevelCharacters characters = logic.GetCharacters();
    characters.right.boosterConfig.InitialCharge = 30;
    logic.SetCharacters(characters);
    const int turns = winCondition.GetRemainingTurnCount();
    // A reference, so the expectations further down read the count as it is then and not as it was
    // here.
    const int& used = winCondition.GetStatistics().grobBoosterUseCount;
    Dispatch<GameSignals::GrobBoosterButtonPressed>();
    EXPECT_TRUE(input.IsReadyForInput()) << "he is not charged";
    Dispatch<GameSignals::CheatFullBoosterCharge>(CharacterPosition::Right);
    Step(4);

    Dispatch<GameSignals::GrobBoosterButtonPressed>();
    // Leaving the dialog without a choice gives the control back and uses nothing up; the charge
    // is still there for the second call.
    WaitForChoice().OnBackButtonPress();
    Step(1);
    StepUntilReady();
    EXPECT_EQ(used, 0);

    Dispatch<GameSignals::GrobBoosterButtonPressed>();
    ChooseFirst();
    StepUntilReady();
    EXPECT_EQ(used, 1);
    EXPECT_EQ(winCondition.GetRemainingTurnCount(), turns);
    // While the borrowed power works, another character takes his place. Afterwards his own type
    // has to be back and the charge spent, and the whole matter has cost the player no turn.
    EXPECT_EQ(logic.GetCharacters().right.type, CharacterType::GrobVorrik);
    EXPECT_FALSE(logic.GetGrobBooster().IsReady());
    EXPECT_FALSE(logic.GetGrobBooster().ShootingStartsATurn()) << "somebody else stands in for him";
    Step(2);
    // The bar ends at the initial charge of 30 out of 100 set above. An empty bar would mean that
    // the borrowed character's start value was shown.
    EXPECT_NEAR(stage.GetTree().Find("Bottom/Right/Fill")->Get<Image>()->GetFill(), 0.3F, 0.03F) << "his bar shows it";
}

TEST_F(GumInputTest, GumCoversWhatItIsAboutToBlowAway)
{
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Left);
    StepUntilReady();
    std::size_t most = 0;
    std::size_t left = 0;
    Touch(catapult + Vec2{0, 4}, 0.4);
    StepUntil([&] {
        // Counted before readiness is asked for, so left holds the number at the very moment the
        // turn ends, while most keeps the highest number seen on the way. The gum has to appear on
        // at least three tiles and be gone by the end.
        left = input.GetGridView().GetObject().GetAllInChildren<BubbleGumDecorator>().size();
        most = std::max(most, left);
        return input.IsReadyForInput();
    });
    EXPECT_GE(most, 3U);
    EXPECT_EQ(left, 0U);
}

TEST_F(KaldoInputTest, WhatMakesABubbleStrongerFliesAlong)
{
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Right);
    Step(4);
    Dispatch<GameSignals::GrobBoosterButtonPressed>();
    StepUntilReady();
    ASSERT_TRUE(input.GetCarousel().GetSlot(0).HasBubbleBoost());
    // This reference turns false when the effect is destroyed, which makes it possible to follow
    // one and the same effect from the slot to the flying bubble and to its end.
    const Ref<GrobBoosterDecorator> effect = input.GetCarousel().GetSlot(0).viewEffect;
    ASSERT_TRUE(effect);
    Touch(catapult + Vec2{0, 4}, 0.4);
    ASSERT_TRUE(effect);
    // The effect has not been replaced: it now hangs below the view of the bubble in flight. Left
    // at the slot, it would seem to belong to the next bubble.
    EXPECT_TRUE(effect->GetObject().GetParent()->Get<TileObjectView>());
    StepUntilReady();
    EXPECT_FALSE(effect);
}

TEST_F(KaldoInputTest, StrengthPassesToTheBubbleThatTakesAnothersPlace)
{
    // Nobody else is charged by what falls.
    LevelCharacters characters = logic.GetCharacters();
    // An empty character on the left cannot be charged, so no booster shot pushes itself onto the
    // top of the queue and blurs which bubble carries the strength.
    characters.left = {};
    logic.SetCharacters(characters);
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Right);
    Step(4);
    Dispatch<GameSignals::GrobBoosterButtonPressed>();
    StepUntilReady();
    // The hammer strikes the last one of the color that is to be shot, and beetles that fall with the others win no level.
    winCondition.GetObjectives().front()->SetCurrent(-100);
    const TileObjectType gone = queue.GetActiveShotType();
    // Each match disposes of the one found before it, so a single tile of the color is left. With
    // three of them, the second removes the first, the third removes the second, and the third
    // stays for the hammer.
    TileObject* last = nullptr;
    for (TileObject* t : logic.GetGrid().GetTileObjects())
        if (ColorEquals(t->GetTileObjectType(), gone)) {
            if (last)
                last->Dispose(logic, DisposeReasons::Replaced);
            last = t;
        }
    Dispatch<GameSignals::HammerBoosterActivated>();
    Step(0.5);
    Touch(GridUtils::HexToCoord(last->GetTilePos()) + input.GetGridView().GetGlobalSpaceOffset(), 0.1);
    StepUntilReady();
    // With its color gone from the grid the waiting bubble gets another one. The boost belongs to
    // the place and not to the color, so both the slot and the logic's modifier must still have
    // it.
    EXPECT_NE(queue.GetActiveShotType(), gone);
    EXPECT_TRUE(input.GetCarousel().GetSlot(0).HasBubbleBoost());
    EXPECT_EQ(logic.GetBoosterShotValues().activeModifier, Modifiers::KaldoBooster);
}

TEST_F(KaldoInputTest, BeetlesAreSeenWhereTheyAre)
{
    std::vector<const TileObject*> beetles;
    // Enemies without a view are left out, as there would be nothing to compare at the end. The
    // pointers are used again after his turn, so it must not remove any of these beetles.
    for (const TileObject* t : logic.GetGrid().GetTileObjects())
        if (IsEnemyType(t->GetTileObjectType()) && GridView::GetView(*t))
            beetles.push_back(t);
    std::vector<IntVec2> before;
    std::ranges::transform(beetles, std::back_inserter(before), &TileObject::GetTilePos);
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Right);
    Step(4);
    Dispatch<GameSignals::GrobBoosterButtonPressed>();
    Step(1);
    StepUntilReady();
    std::vector<IntVec2> after;
    std::ranges::transform(beetles, std::back_inserter(after), &TileObject::GetTilePos);
    EXPECT_NE(after, before) << "none has walked";
    // The views were animated from cell to cell and have to rest exactly where the logic has put
    // the beetles, or the next shot would seem to hit empty space.
    for (const TileObject* t : beetles)
        EXPECT_EQ(GridView::GetView(*t)->GetObject().GetPosition(), TileObjectView::GetTileObjectViewPosition(t->GetTilePos()));
}

TEST_F(GridInputTest, SuperSwapTurnsThreeBubblesAround)
{
    Dispatch<GameSignals::AdditionalSlotPowerUpActivated>();
    Step(0.5);
    const std::vector<TileObjectType> before = GetQueue();
    // The power-up is what fills the third place. With it empty, the tap would have only two
    // bubbles to turn.
    ASSERT_NE(before[2], TileObjectType::Empty);
    EXPECT_EQ(GetShown(), before);
    Touch(bubbles, 0.1);
    StepUntilReady();
    // The first bubble goes to the end and the other two move up, unlike the plain swap, which
    // leaves the third alone.
    EXPECT_EQ(GetQueue(), std::vector({before[1], before[2], before[0]}));
    EXPECT_EQ(GetShown(), GetQueue());
}

TEST_F(GridInputTest, FeedsNoMoreBubblesThanThereAreTurns)
{
    // Adding the difference sets the count to exactly two, also downwards: from twenty it adds
    // minus eighteen. After one shot a single turn is left, so no bubble may wait behind the
    // active one.
    winCondition.AddExtraTurns(2 - winCondition.GetRemainingTurnCount());
    Touch(catapult + Vec2{0, 4}, 0.4);
    StepUntilReady();
    EXPECT_EQ(queue.GetNextShotType(), TileObjectType::Empty);
    const TileObjectType last = queue.GetActiveShotType();
    Touch(bubbles, 0.1);
    StepUntilReady();
    // A tap has nothing to swap with and must not bring the empty place to the top.
    EXPECT_EQ(queue.GetActiveShotType(), last);

    // The last bubble of all charges the shooter, who brings a turn of his own.
    logic.GetTirloBooster().SetChargeFull();
    Touch(catapult + Vec2{0, 4}, 0.4);
    StepUntilReady();
    EXPECT_EQ(GetQueue(), std::vector({TileObjectType::BoosterShot1, TileObjectType::Empty, TileObjectType::Empty}));
    EXPECT_EQ(GetShown(), GetQueue());

    // A rainbow bubble beside it brings one as well, and takes it along when it is given back.
    Dispatch<GameSignals::RainbowBoosterActivated>();
    Step(1.2);
    // A booster shot is not replaced by the rainbow bubble as an ordinary one is, but moves down
    // behind it. That makes two shots, so a second turn is lent for them.
    EXPECT_EQ(GetQueue(), std::vector({TileObjectType::RainbowBubble, TileObjectType::BoosterShot1, TileObjectType::Empty}));
    const int& movesShown = FindLevel()->GetObject().GetContainer()->Get<Variables>().GetInt(LevelVariables::MOVES_COUNT);
    EXPECT_EQ(movesShown, 2);
    Dispatch<GameSignals::PowerUpCanceled>();
    EXPECT_EQ(GetQueue(), std::vector({TileObjectType::BoosterShot1, TileObjectType::Empty, TileObjectType::Empty}));
    EXPECT_EQ(GetShown(), GetQueue());
    // The lent turn goes as soon as the bubble is given back, without a step in between. The
    // variable is held by reference, so it shows the present count.
    EXPECT_EQ(movesShown, 1);
    Touch(catapult + Vec2{0, 4}, 0.4);
    // The turn the shooter brought is enough to fire his shot, and only firing it counts as a use
    // of the booster.
    EXPECT_EQ(winCondition.GetStatistics().tirloBoosterUseCount, 1);
}

}
}
