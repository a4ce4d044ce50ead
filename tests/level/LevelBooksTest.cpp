/*
 * Plays random levels and keeps a second set of books, to be compared with the inventory after
 * each level. Signals from the level tell what was used, paid, lost or won, and the listeners of
 * WatchLevels enter it into expected; bought packs have no listener, so BookPacks finds them by
 * watching the amounts. BeginLevel sets up a random level, and DoSomething makes one random move
 * and lets some frames pass. The books run on from level to level, so one missing entry would also
 * show in later ones.
 */
#include "engine/draw/View.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Input.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "gridview/GridView.h"
#include "level/carousel/CarouselLogic.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/profile/PlayerProfile.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "services/config/GameConfig.h"
#include "tests/level/LevelSceneTest.h"
#include <cstdlib>
#include <map>

using namespace engine;

namespace zarn {
namespace {

// Shoots, taps, pauses, pays and quits at random, and keeps the books by what can be seen in the level.
class LevelBooksTest : public LevelSceneTest {
protected:
    using Books = std::map<std::string, int>;

    LevelBooksTest()
        : LevelSceneTest(FIRST_LEVEL)
    {
        // Levels begin differently in each second.
        stage.GetRuntime().GetClock().SetWallClock(std::make_shared<SteppedWallClock>(UtcTime(std::chrono::seconds(1'800'000'000))));
        for (const PowerUp powerUp : ALL_POWER_UPS) {
            lastAmounts[powerUp] = 10;
            // Adds the difference, so each power-up starts at 10 whatever the inventory held: with
            // 3 it adds 7, with 12 it takes 2 away.
            inventory.AddCount(lastAmounts[powerUp] - inventory.GetBoostersAmount(GetId(powerUp)), ItemType::PowerUp, GetId(powerUp));
        }
        inventory.AddCount(1'000'000, ItemType::HardCurrency);
        // Above the highest count no lives come back by time.
        inventory.AddLives(10'000);
        // The books charge the full price whenever moves are bought with gems, so a free offer
        // still open would put them out.
        inventory.Apply<SetPlayerFlagOperation>(static_cast<int>(PlayerStateFlags::FreePlus5MovesUsed));
        // Taken after all the gifts above and before listening begins, so both sets of books start
        // equal.
        expected = GetBooks();
        WatchLevels();
    }

    static std::string GetId(PowerUp powerUp) { return std::string(PowerUpMethods::GetId(powerUp)); }
    Books GetBooks()
    {
        Books books{{"lives", inventory.GetLivesCount()}, {"coins", inventory.GetSoftCurrency()}, {"gems", inventory.GetHardCurrency()}};
        for (const PowerUp powerUp : ALL_POWER_UPS)
            books[GetId(powerUp)] = inventory.GetBoostersAmount(GetId(powerUp));
        // Has the same keys as expected, so the two maps can be compared as a whole.
        return books;
    }

    template <class SignalType, class Call> void Listen(Call call)
    {
        // The connections are kept, since the listeners have to last over all levels of the test.
        connections.push_back(stage.GetRuntime().GetSignals().Get<SignalType>().Listen(std::move(call)));
    }
    void Use(PowerUp powerUp)
    {
        // Two ways to pay nothing: the power-up is the one in adPowerUp, or the level gives it
        // without limit. Otherwise one is used up.
        const bool isPresent = services.Get<GameStateObject>().adPowerUp == powerUp;
        if (!isPresent && !FindLevel()->HasInfiniteAmountOfPowerup(powerUp))
            expected[GetId(powerUp)]--;
    }
    void WatchLevels()
    {
        Listen<GameSignals::NewLevelStarted>([this](const LevelMeta&) {
            const GameStateObject& state = services.Get<GameStateObject>();
            // Asked when the level starts, as winning it may change the answer. The coins booked
            // at LevelCompleted depend on it.
            isNewLevel = !services.Get<GameProgress>().LevelPlayedBefore(state.chapterNumber, state.levelNumberInChapter);
        });
        Listen<GameSignals::HammerCompleted>([this] { Use(PowerUp::Hammer); });
        Listen<GameSignals::BubbleLaunched>([this](const ShotPathResultCollection& shot) {
            // All bubbles arrive through this signal, so the first result tells whether the shot
            // was a rainbow.
            if (shot.GetResults().front().bubbleType == TileObjectType::RainbowBubble)
                Use(PowerUp::Rainbow);
        });
        Listen<GameSignals::AdditionalSlotPowerActive>([this] { Use(PowerUp::SuperSwap); });
        Listen<GameSignals::CharacterSuperChargeActivated>([this] { Use(PowerUp::SuperCharge); });
        // Turns from any other source are left out of the books on purpose: they must cost
        // nothing.
        Listen<GameSignals::ExtraTurnsAdded>([this](int, ExtraTurnSource source) {
            if (source == ExtraTurnSource::ExtraTurnPowerUp)
                Use(PowerUp::ExtraMoves);
            else if (source == ExtraTurnSource::GemsWhenOutOfMoves)
                expected["gems"] -= config.GetExtraTurnsCost();
        });
        Listen<GameSignals::InstantBoosterCharge>([this](CharacterPosition) {
            if (!FindLevel()->AreInstantChargesFree())
                expected["gems"] -= config.GetData().data.instantChargePrice;
        });
        Listen<GameSignals::LevelFailed>([this](LevelWinCondition&) { expected["lives"]--; });
        Listen<GameSignals::LevelCompleted>([this](LevelWinCondition&) {
            wonLevels++;
            // A level that was played before brings no coins.
            expected["coins"] += isNewLevel ? config.GetData().data.coinsPerLevelWin : 0;
        });
    }
    // A pack comes whenever the player has run out and buys more.
    void BookPacks()
    {
        for (const PowerUp powerUp : ALL_POWER_UPS) {
            int& amount = lastAmounts[powerUp];
            // The change since the last call; the amount seen now is kept for the next one. Going
            // from 10 to 9 gives -1 and is skipped, as Use has booked it, while 0 to 3 is a pack
            // of three.
            const int gained = inventory.GetBoostersAmount(GetId(powerUp)) - std::exchange(amount, inventory.GetBoostersAmount(GetId(powerUp)));
            if (gained <= 0)
                continue;
            const GameConfigData::InGameProduct& pack = *config.GetInGameProduct(config.GetAdHocPurchaseProductId(powerUp));
            // Only the net change is seen. A use and a purchase between two calls would look like
            // a pack that is too small, so the calls have to come close together.
            EXPECT_EQ(gained, pack.GetItem().amount);
            expected[GetId(powerUp)] += gained;
            expected[pack.price.type == ItemType::HardCurrency ? "gems" : "coins"] -= pack.price.amount;
        }
    }

    void BeginLevel()
    {
        const int level = random.Range(FIRST_LEVEL, FIRST_LEVEL + 60);
        GameStateObject& state = services.Get<GameStateObject>();
        // Comes before the team and the power-ups are chosen, and HandleLevelStart after them, so
        // that the level starts with these choices.
        gameManager().PrepareSagaLevel(level);
        const CharacterDatabase& characters = services.Get<CharacterDatabase>();
        BringAlong({.left = random.Pick(characters.GetTirloCharacters())->GetCharacter(),
            .right = random.Chance(0.2F) ? CharacterType::None : random.Pick(characters.GetGrobCharacters())->GetCharacter()});
        for (const PowerUp powerUp : {PowerUp::SuperSwap, PowerUp::ExtraMoves, PowerUp::SuperCharge})
            state.SetPrelevelPowerUpSelectedStatus(powerUp, random.Chance(0.2F) && inventory.GetBoostersAmount(GetId(powerUp)) > 0);
        gameManager().HandleLevelStart();
        services.Get<Scenes>().GoToLevel();
        StepUntil([this] { return FindLevel() && FindLevel()->GetGridInput().IsReadyForInput(); });
        // Five times as fast as the player sees it, and most levels are short.
        stage.GetRuntime().GetClock().SetScale(5);
        LevelWinCondition& winCondition = FindLevel()->GetLogic().GetWinCondition();
        // Adds the difference to reach the number drawn: with 25 turns left and 4 drawn, it adds
        // -21.
        winCondition.AddExtraTurns(random.Range(1, 10) - winCondition.GetRemainingTurnCount());
    }

    void DoSomething()
    {
        // Those of a dialog cover all others.
        const PopupManager& popups = services.Get<PopupManager>();
        // Without a dialog, 0.5 touches the screen, 0.9 taps a button and 0.99 meets the goal. If
        // there is no level with logic to win, 0.99 taps a button too.
        const float chance = random.Range(0.0F, 1.0F);
        if (popups.IsAnyPopupOpen())
            TapSomeButton(popups.GetPopupRoot());
        else if (chance < 0.7F)
            TouchSomewhere();
        else if (chance < 0.98F || !FindLevel() || !FindLevel()->HasLogic())
            TapSomeButton(stage.GetTree().GetRoot());
        else
            MeetGoal();
        for (int frames = random.Range(1, 15); frames > 0; frames--) {
            stage.Step(SLOW_FRAME);
            BookPacks();
            // Asked anew after each frame, because the level may go away during the loop.
            if (FindLevel() && FindLevel()->GetGridInput().IsReadyForInput())
                LookAtCatapult();
        }
    }
    // There is something to shoot, and the player sees what it is.
    void LookAtCatapult()
    {
        const GridInput& input = FindLevel()->GetGridInput();
        const CarouselLogic& queue = input.GetCarouselLogic();
        EXPECT_NE(queue.GetActiveShotType(), TileObjectType::Empty);
        int place = 0;
        // The queue decides what comes and the carousel shows it, so the active, next and third
        // shots must match slots 0, 1 and 2.
        for (const TileObjectType type : {queue.GetActiveShotType(), queue.GetNextShotType(), queue.GetThirdShotType()})
            EXPECT_EQ(input.GetCarousel().GetSlot(place++).typeToShoot, type);
        EXPECT_EQ(FindLevel()->GetLogic().GetBoosterShotValues().activeModifier, input.GetCarousel().GetSlot(0).modifier);
    }
    void TouchSomewhere()
    {
        const Vec2 screen = services.Get<View>().GetPixelSize();
        const auto push = [&](InputEvent::Kind kind) {
            // Each event gets a place of its own, in pixels, so a touch is mostly a drag across
            // the screen and may end on something else.
            stage.GetInput().Push({.kind = kind, .screen = {random.Range(0.0F, screen.x), random.Range(0.0F, screen.y)}});
            for (int frames = random.Range(0, 8); frames > 0; frames--)
                stage.Step(SLOW_FRAME);
        };
        for (const InputEvent::Kind kind : {InputEvent::Kind::Down, InputEvent::Kind::Move, InputEvent::Kind::Up})
            push(kind);
    }
    void TapSomeButton(const SceneObject& place)
    {
        std::vector<Button*> buttons = place.GetAllInChildren<Button>();
        // Hidden or disabled buttons are no choice for a player. If none is left, this move does
        // nothing.
        std::erase_if(buttons, [](const Button* button) { return !button->IsRunning() || !button->IsInteractable(); });
        if (buttons.empty())
            return;
        const SceneObject& button = random.Pick(buttons)->GetObject();
        // Goes through the stage's input instead of calling the button, as a finger would.
        stage.GetInput().Tap(button.GetWorldPosition());
    }
    void MeetGoal()
    {
        LevelWinCondition& winCondition = FindLevel()->GetLogic().GetWinCondition();
        for (const auto& objective : winCondition.GetObjectives())
            if (FindLevel()->GetLogic().GetCurrentLevel().levelObjectiveType == LevelObjectiveType::ScoreLimit)
                winCondition.SetScore(objective->GetTarget());
            else
                objective->SetCurrent(objective->GetTarget());
    }

    static constexpr double SLOW_FRAME = 0.05;
    static constexpr int FIRST_LEVEL = 46;
    static constexpr std::array ALL_POWER_UPS{PowerUp::Hammer, PowerUp::Rainbow, PowerUp::SuperSwap, PowerUp::ExtraMoves, PowerUp::SuperCharge};

    Random random{1};
    ZarnInventory& inventory = services.Get<ZarnInventory>();
    const GameConfig& config = services.Get<GameConfig>();
    Books expected;
    std::map<PowerUp, int> lastAmounts;
    bool isNewLevel = false;
    int wonLevels = 0;
    // Declared after what the listeners use, so they are disconnected before the books are
    // destroyed.
    std::vector<Connection> connections;
};

// LEVEL_BOOKS_MINUTES lets it play longer; they are minutes of the game's time.
TEST_F(LevelBooksTest, ComeOutEvenWhateverThePlayerDoes)
{
    constexpr double USUAL_MINUTES = 3;
    const char* wanted = std::getenv("LEVEL_BOOKS_MINUTES");
    Clock& clock = stage.GetRuntime().GetClock();
    // Text that is not a number counts as 0 minutes; then no level is played and the check for
    // more than one level fails.
    const double end = clock.GetTime() + 60 * (wanted ? std::atof(wanted) : USUAL_MINUTES);
    int levels = 0;
    // Stops at the first failure, since books that are out once would be out after the later
    // levels too.
    while (clock.GetTime() < end && !HasFailure()) {
        const double begun = clock.GetTime();
        BeginLevel();
        levels++;
        SCOPED_TRACE(services.Get<GameStateObject>().levelSequenceName);
        // A level is over when it has left the scene, whether it was won, lost or quit.
        while (FindLevel() && !HasFailure()) {
            DoSomething();
            // In seconds of the game's clock. A level that takes no more moves fails here with its
            // states instead of running forever.
            ASSERT_LT(clock.GetTime(), begun + 1000)
                << "the level stands still in " << FindLevel()->GetState() << ", its input in " << FindLevel()->GetGridInput().GetState();
        }
        // The books are compared only once the map is loaded, after the level has closed.
        StepUntil([this] { return services.Get<Scenes>().IsSceneLoaded(Scenes::MAP); });
        EXPECT_EQ(GetBooks(), expected) << "after level " << levels;
    }
    // Guards against a run that proves too little: without a second level or a win, parts of the
    // books would never have been tried.
    EXPECT_GT(levels, 1);
    EXPECT_GT(wonLevels, 0);
}

}
}
