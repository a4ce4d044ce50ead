#include "audio/music/TavrelForZarn.h"
#include "engine/core/Log.h"
#include "engine/ui/Image.h"
#include "foundation/signals/BotSetup.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "level/bot/Bot.h"
#include "level/carousel/CarouselLogic.h"
#include "level/hud/GameHud.h"
#include "level/powerups/InLevelPowerUpButton.h"
#include "meta/badges/BadgeManager.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/quests/DailyQuest.h"
#include "meta/quests/QuestManager.h"
#include "presentation/cutscenes/CutsceneConfig.h"
#include "presentation/theme/LevelTheme.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/level/PopupLevelCompleted.h"
#include "screens/level/PopupLevelFailed.h"
#include "screens/level/PopupLevelPaused.h"
#include "screens/level/PopupOutOfTurns.h"
#include "screens/level/PopupPauseButtons.h"
#include "services/NetworkManager.h"
#include "services/ads/IAds.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/GameConfig.h"
#include "services/gameserver/ServerRequestHandler.h"
#include "services/player/GameProgress.h"
#include "tests/level/LevelSceneTest.h"
#include "tests/services/PlayerServices.h"
#include "ui/dialogs/PopupLoading.h"
#include <set>

using namespace engine;

namespace zarn {
namespace {

// Plays as a player does: through touches, and by what the buttons do.
class LevelPlayTest : public LevelSceneTest {
protected:
    using LevelSceneTest::LevelSceneTest;

    template <class T> bool IsOpen()
    {
        return services.Get<PopupManager>().IsPopupOpen<T>() && services.Get<PopupManager>().GetOpenedPopup<T>()->IsOpened();
    }
    template <class T> void TapIn(std::string_view button)
    {
        StepUntil([this] { return IsOpen<T>(); });
        stage.GetInput().TapButton(button);
        stage.Step(Stage::FRAME);
    }
    void StepUntilOnMap()
    {
        StepUntil([this] { return !FindLevel() && services.Get<Scenes>().IsSceneLoaded(Scenes::MAP); });
    }
    int GetLives() { return services.Get<ZarnInventory>().GetLivesCount(); }

    // What the shot would take away: those of its color that hang together there, and what else it touches.
    int CountHits(IntVec2 from, TileObjectType type)
    {
        const GameGrid& grid = FindLevel()->GetLogic().GetGrid();
        std::set<const TileObject*> found;
        std::vector<IntVec2> open{from};
        while (!open.empty()) {
            const IntVec2 cell = open.back();
            open.pop_back();
            for (const Directions direction : DIRECTIONS) {
                const IntVec2 next = GridUtils::HexNeighbor(cell, direction);
                const TileObject* t = grid.GetTileObjectAtPosition(next);
                if (t && (cell == from || t->GetTileObjectType() == type) && found.insert(t).second && t->GetTileObjectType() == type)
                    open.push_back(next);
            }
        }
        return static_cast<int>(found.size());
    }

    // False when the level did not wait for a shot any more.
    bool ShootBest(int sign = 1)
    {
        StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput() || services.Get<PopupManager>().IsAnyPopupOpen(); });
        GridInput& input = FindLevel()->GetGridInput();
        if (!input.IsReadyForInput())
            return false;
        const Vec2 catapult = input.GetObject().GetWorldPosition();
        Vec2 best{};
        int most = -1000;
        for (float degrees = -78; degrees <= 78; degrees++) {
            const Vec2 point = catapult + GameMath::Rotate({0, 3}, degrees);
            input.Aim(point);
            const ShotPathResultCollection& shot = FindLevel()->GetLogic().GetShotCalculator().GetOutput();
            if (!shot.IsValid())
                continue;
            // Some ways end outside of the grid, and hit nothing.
            const IntVec2 end = shot.GetResults().front().path.GetHitHex();
            if (end.x < 0 || end.y < 0)
                continue;
            const int count = sign * CountHits(end, input.GetActiveShotType());
            if (count > most) {
                most = count;
                best = point;
            }
        }
        EXPECT_TRUE(input.Shoot(best));
        stage.Step(Stage::FRAME);
        return true;
    }
};

TEST_F(LevelPlayTest, LeadsFromAWonLevelToTheNext)
{
    const int lives = GetLives();
    for (int shots = 0; shots < 90 && !IsOpen<PopupLevelCompleted>(); shots++)
        if (!ShootBest()) {
            StepUntil([this] { return IsOpen<PopupOutOfTurns>() || IsOpen<PopupLevelCompleted>(); });
            if (!IsOpen<PopupOutOfTurns>())
                break;
            TapIn<PopupOutOfTurns>("MoreTurns");
            StepUntil([this] { return !services.Get<PopupManager>().IsAnyPopupOpen(); });
        }
    StepUntil([this] { return IsOpen<PopupLevelCompleted>(); });
    const GameStateObject& state = services.Get<GameStateObject>();
    GameProgress& progress = services.Get<GameProgress>();
    EXPECT_GT(state.results->starRating, 0);
    EXPECT_EQ(state.results->score, FindLevel()->GetLogic().GetWinCondition().GetScore());
    EXPECT_EQ(progress.GetLevelRecord(1, 1).score, state.results->score);
    EXPECT_TRUE(progress.LevelPlayedBefore(1, 1));
    EXPECT_EQ(GetLives(), lives);

    TapIn<PopupLevelCompleted>("Continue");
    StepUntil([&] { return state.levelSequenceName == "level_002" && FindLevel() && FindLevel()->HasLogic(); });
    StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput(); });
}

TEST_F(LevelPlayTest, AWonLevelSaysThatItWaitsForTheNetworkAndDoesNotWaitForLong)
{
    SilentOrvel orvel(stage.GetRuntime());
    Container online(&services);
    online.Offer<Orvel>(orvel);
    services.Get<ServerRequestHandler>().Inject(online);
    FindLevel()->Dispatch<GameSignals::CheatWinLevel>();
    StepUntil([this] { return FindLevel()->GetState() == "LevelCompleted"; });
    const Clock& clock = stage.GetRuntime().GetClock();
    const double begin = clock.GetRealTime();
    StepUntil([this] { return IsOpen<PopupLoading>(); });
    StepUntil([this] { return services.Get<PopupManager>().IsPopupOpen<PopupLevelCompleted>(); });
    EXPECT_NEAR(clock.GetRealTime() - begin, 2, 0.1);
    StepUntil([this] { return IsOpen<PopupLevelCompleted>(); });
    EXPECT_FALSE(IsOpen<PopupLoading>());
}

TEST_F(LevelPlayTest, GivesMoreTurnsForNothingInTheFirstLevels)
{
    LevelWinCondition& winCondition = FindLevel()->GetLogic().GetWinCondition();
    winCondition.AddExtraTurns(1 - winCondition.GetRemainingTurnCount());
    const int gems = services.Get<ZarnInventory>().GetHardCurrency();
    ASSERT_TRUE(ShootBest(-1));
    TapIn<PopupOutOfTurns>("MoreTurns");
    StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput(); });
    EXPECT_EQ(winCondition.GetRemainingTurnCount(), 7);
    EXPECT_EQ(services.Get<ZarnInventory>().GetHardCurrency(), gems);
    EXPECT_TRUE(services.Get<NetworkManager>().GetConnection().GetProfile().HasFreeExtra5Moves()) << "the present is for later";
}

TEST_F(LevelPlayTest, CostsALifeToLeaveAfterATurn)
{
    const GameStateObject& state = services.Get<GameStateObject>();
    const int lives = GetLives();
    int failures = 0;
    const Connection listening = stage.GetRuntime().GetSignals().Get<GameSignals::LevelFailed>().Listen([&](LevelWinCondition&) { failures++; });
    for (const int expected : {0, 1}) {
        if (expected == 1) {
            gameManager().HandleLevelStart();
            services.Get<Scenes>().GoToLevel();
            StepUntil([this] { return FindLevel() && FindLevel()->GetGridInput().IsReadyForInput(); });
            ASSERT_TRUE(ShootBest());
            StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput(); });
        }
        FindLevel()->OnPauseRequested();
        TapIn<PopupPauseButtons>("Quit");
        if (expected == 1)
            TapIn<PopupLevelPaused>("Quit");
        StepUntilOnMap();
        EXPECT_TRUE(stage.GetTree().GetRoot().GetInChildren<TavrelForZarn>()->GetLayerAdaptation().starts_with("menu"));
        EXPECT_EQ(failures, expected);
        EXPECT_EQ(state.results.has_value(), expected == 1);
        EXPECT_EQ(GetLives(), lives - expected);
    }
}

TEST_F(LevelPlayTest, IsWonThoughTheLastGoalGoesWhileAShotIsShown)
{
    ASSERT_TRUE(ShootBest());
    StepUntil([this] { return FindLevel()->GetState() == "PlayerMove"; });
    ASSERT_FALSE(FindLevel()->GetGridInput().GetGridView().IsIdle());
    // As when the last beetle walks into another one.
    LevelObjective& objective = *FindLevel()->GetLogic().GetWinCondition().GetObjectives().front();
    objective.SetCurrent(objective.GetTarget());
    StepUntil([this] { return FindLevel()->GetState() == "WinningSequence"; });
}

TEST_F(LevelPlayTest, BeginsWithGiftsAfterAWinStreakAndOnTheMapWithoutALevel)
{
    const auto countExplosives = [this] {
        return std::ranges::count_if(
            FindLevel()->GetLogic().GetGrid().GetTileObjects(), [](const TileObject* t) { return IsExplosive(t->GetTileObjectType()); });
    };
    const auto before = countExplosives();
    const Ref<LevelManager> left = FindLevel();
    services.Get<GameStateObject>().cheatWinStreakLevel = 2;
    services.Get<Scenes>().GoToLevel();
    StepUntil([&] { return !left && FindLevel() && FindLevel()->HasLogic(); });
    EXPECT_EQ(countExplosives(), before + services.Get<GameConfig>().GetWinStreakRewards().at(1));
    StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput(); });
    for (const TileObject* t : FindLevel()->GetLogic().GetGrid().GetTileObjects())
        EXPECT_TRUE(!GridView::GetView(*t) || GridView::GetView(*t)->GetObject().IsActive()) << "a gift that nobody sees";

    gameManager().PrepareLevelByName("nowhere");
    services.Get<Scenes>().GoToLevel();
    StepUntilOnMap();
}

TEST_F(LevelPlayTest, GetsAnotherSceneryInItsMiddle)
{
    const SceneObject& scene = *FindLevel()->GetObject().GetParent();
    const auto getTitle = [&] { return scene.GetInChildren<LevelTheme>()->GetObject().GetName(); };
    const std::string before = getTitle();
    FindLevel()->SetBackgroundTheme(2);
    stage.Step(Stage::FRAME);
    EXPECT_EQ(scene.GetAllInChildren<LevelTheme>().size(), 1U);
    EXPECT_NE(getTitle(), before);
    EXPECT_TRUE(ShootBest());
}

TEST_F(LevelPlayTest, AppliesWhatWasChosenBeforeItOnce)
{
    GameStateObject& state = services.Get<GameStateObject>();
    ZarnGameLogic& logic = FindLevel()->GetLogic();
    const int turns = logic.GetWinCondition().GetRemainingTurnCount();
    state.selectedPrelevelPowerups = {PowerUp::Hammer, PowerUp::ExtraMoves, PowerUp::SuperCharge, PowerUp::SuperSwap};
    const LogCapture log;
    for (int i = 0; i < 2; i++)
        stage.GetRuntime().GetSignals().Get<GameSignals::GridInputAllowed>().Dispatch();
    EXPECT_TRUE(log.Has(LogLevel::Error, "Hammer is not supported as a prelevel booster"));
    EXPECT_THAT(state.selectedPrelevelPowerups, testing::IsEmpty());
    EXPECT_EQ(logic.GetWinCondition().GetRemainingTurnCount(), turns + services.Get<GameConfig>().GetExtraTurnsTurnWithPowerUpCount());
    EXPECT_EQ(state.leftCharacterLevel, state.leftCharacter->GetMaxLevel());
    EXPECT_EQ(logic.GetTirloBooster().GetChargePercentage(), logic.GetCharacters().left.boosterConfig.InitialCharge);
    StepUntil([this] { return FindLevel()->GetGridInput().GetCarouselLogic().GetThirdShotType() != TileObjectType::Empty; });
    const Image& charge = *stage.GetTree().Find("Bottom/Left/Fill")->Get<Image>();
    StepUntil([&] { return charge.GetFill() * 100 >= static_cast<float>(logic.GetTirloBooster().GetChargePercentage()); });
}

TEST_F(LevelPlayTest, IsWonAtOnceForTools)
{
    const GameStateObject& state = services.Get<GameStateObject>();
    services.Get<GameStateObject>().skipLevelEndPopups = true;
    ASSERT_TRUE(ShootBest());
    SignalHub& signals = stage.GetRuntime().GetSignals();
    signals.Get<GameSignals::CheatLoseLevel>().Dispatch();
    signals.Get<GameSignals::CheatWinLevel>().Dispatch();
    StepUntil([&] { return state.levelSequenceName == "level_002"; });
    EXPECT_TRUE(services.Get<GameProgress>().LevelPlayedBefore(1, 1));
}

TEST_F(LevelPlayTest, LeadsBackToTheMapWhenItWasWonBefore)
{
    WinAllUpTo(1);
    services.Get<GameStateObject>().skipLevelEndPopups = true;
    FindLevel()->Dispatch<GameSignals::CheatWinLevel>();
    StepUntilOnMap();
}

// One that ends with a cutscene.
class CutscenePlayTest : public LevelPlayTest {
protected:
    CutscenePlayTest()
        : LevelPlayTest(4)
    {
        stage.GetRuntime().GetClock().SetScale(5);
    }
};

TEST_F(CutscenePlayTest, LeadsToTheMapWithoutAWordAboutPoints)
{
    CutsceneConfig::CutscenePlacement& placement = services.Get<CutsceneConfig>().placements.front();
    // The second one has no director.
    for (const TemplateName& scene : {placement.scene, TemplateName("effects/dust")}) {
        placement.scene = scene;
        if (!FindLevel()) {
            gameManager().HandleLevelStart();
            services.Get<Scenes>().GoToLevel();
            StepUntil([this] { return FindLevel() && FindLevel()->GetGridInput().IsReadyForInput(); });
        }
        LevelObjective& objective = *FindLevel()->GetLogic().GetWinCondition().GetObjectives().front();
        objective.SetCurrent(objective.GetTarget());
        for (int frames = 0; frames < 2; frames++)
            stage.Step(Stage::FRAME);
        EXPECT_FALSE(FindLevel()->GetGridInput().IsReadyForInput()) << "whatever the player bought would be lost";
        StepUntil([this] { return FindLevel()->GetState() == "Cutscene" || FindLevel()->GetState() == "LevelCompletedNoCutscene"; });
        EXPECT_TRUE(services.Get<GameProgress>().LevelPlayedBefore(1, 4)) << "whoever closes the game now has won";
        StepUntil([this] {
            EXPECT_FALSE(IsOpen<PopupLevelCompleted>());
            return !FindLevel();
        });
        StepUntilOnMap();
    }
}

// With beetles in it.
class BeetlePlayTest : public LevelPlayTest {
protected:
    BeetlePlayTest()
        : LevelPlayTest(36)
    {
    }
};

TEST_F(BeetlePlayTest, BeetlesWalkAfterAShot)
{
    const auto findBeetles = [this] {
        std::set<std::pair<int, int>> places;
        for (const TileObject* t : FindLevel()->GetLogic().GetGrid().GetTileObjects())
            if (IsEnemyType(t->GetTileObjectType()))
                places.emplace(t->GetTilePos().x, t->GetTilePos().y);
        return places;
    };
    const auto before = findBeetles();
    ASSERT_TRUE(ShootBest(-1));
    StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput(); });
    EXPECT_NE(findBeetles(), before);
}

// Where more turns are no longer free.
class LaterLevelPlayTest : public LevelPlayTest {
protected:
    LaterLevelPlayTest()
        : LevelPlayTest(15)
    {
    }
};

TEST_F(LaterLevelPlayTest, GivesMoreTurnsOnceAndThenLosesTheLevel)
{
    const int lives = GetLives();
    LevelWinCondition& winCondition = FindLevel()->GetLogic().GetWinCondition();
    winCondition.AddExtraTurns(1 - winCondition.GetRemainingTurnCount());
    ASSERT_TRUE(ShootBest(-1));
    StepUntil([this] { return IsOpen<PopupOutOfTurns>(); });
    EXPECT_FALSE(services.Get<NetworkManager>().GetConnection().GetProfile().HasFreeExtra5Moves()) << "offered is taken";
    TapIn<PopupOutOfTurns>("MoreTurns");
    StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput(); });

    winCondition.AddExtraTurns(1 - winCondition.GetRemainingTurnCount());
    ASSERT_TRUE(ShootBest(-1));
    TapIn<PopupOutOfTurns>("GiveUp");
    // The player is told what that costs.
    if (IsOpen<PopupOutOfTurns>())
        TapIn<PopupOutOfTurns>("GiveUp");
    StepUntil([this] { return IsOpen<PopupLevelFailed>(); });
    EXPECT_EQ(GetLives(), lives - 1);
    EXPECT_EQ(services.Get<GameStateObject>().results->starRating, 0);
    EXPECT_EQ(services.Get<GameProgress>().GetLevelRecord(1, 15).score, 0);
    services.Get<PopupManager>().GetOpenedPopup<PopupLevelFailed>()->Close();
    StepUntilOnMap();
}

TEST_F(LaterLevelPlayTest, CountsWhatIsPoppedForQuestsAndBadges)
{
    const std::vector colors{TileObjectType::BubbleColor1, TileObjectType::BubbleColor2, TileObjectType::BubbleColor3, TileObjectType::BubbleColor4,
        TileObjectType::BubbleColor5, TileObjectType::BubbleColor6};
    const auto quest = std::make_shared<DailyQuest>();
    quest->objectives.push_back(std::make_unique<QuestDestroyObjective>(colors, 1000));
    services.Get<QuestManager>().AddQuest(quest);
    ASSERT_TRUE(ShootBest());
    EXPECT_GE(quest->GetObjectives().front()->progress, 3);
    EXPECT_GE(services.Get<BadgeManager>().GetOrCreateBadgeState(AchievementType::SimpleDispose1)->GetCount(), 3);
}

// Shows what it is told to, until somebody closes it.
struct Cinema : IAds {
    bool IsAdsReady(const std::string& placement) const override { return std::ranges::count(films, placement) > 0; }
    void OnAdButtonShowAttempted(const std::string&) override { }
    void ShowInterstitial(const std::string& placement, Callback<> onClose) override
    {
        shown = placement;
        close = std::move(onClose);
    }
    void ShowVideoForReward(const std::string&, Callback<>, Callback<>) override { }

    std::vector<std::string> films;
    std::string shown;
    Callback<> close;
};

TEST_F(LevelPlayTest, LeadsToTheMapAfterAnAdvertisement)
{
    Cinema cinema;
    cinema.films = {IAds::PlacementSurvey, IAds::PlacementLevelEndInterstitial};
    FindLevel()->GetObject().GetContainer()->Offer<IAds>(cinema);
    services.Get<GameStateObject>().skipLevelEndPopups = true;
    FindLevel()->Dispatch<GameSignals::CheatWinLevel>();
    StepUntil([&] { return !cinema.shown.empty(); });
    EXPECT_EQ(cinema.shown, IAds::PlacementLevelEndInterstitial) << "only those who know the game are asked about it";
    for (int frames = 0; frames < 30; frames++)
        stage.Step(Stage::FRAME);
    ASSERT_TRUE(FindLevel());
    cinema.close();
    StepUntilOnMap();
}

// Many close the game as soon as they see that they have won.
TEST_F(LevelPlayTest, CountsAsWonFromTheBeginningOfTheCelebration)
{
    TestOrvel orvel(stage.GetRuntime());
    orvel.isOnline = true;
    Container online(&services);
    online.Offer<Orvel>(orvel);
    services.Get<AnalyticsEvents>().Inject(online);
    const int lives = GetLives();
    // Badges, offers and quests follow this.
    int toldTimes = 0;
    const Connection told = stage.GetRuntime().GetSignals().Get<GameSignals::LevelCompleted>().Listen([&](LevelWinCondition&) { toldTimes++; });
    ASSERT_TRUE(ShootBest());
    LevelObjective& objective = *FindLevel()->GetLogic().GetWinCondition().GetObjectives().front();
    objective.SetCurrent(objective.GetTarget());
    StepUntil([this] { return FindLevel()->GetState() == "WinningSequence"; });
    EXPECT_EQ(toldTimes, 1);
    ASSERT_FALSE(orvel.analytics.events.empty());
    EXPECT_EQ(orvel.analytics.events.back().name, "level_end");
    EXPECT_TRUE(services.Get<GameProgress>().LevelPlayedBefore(1, 1));
    EXPECT_EQ(GetLives(), lives);
    const int score = services.Get<GameProgress>().GetLevelRecord(1, 1).score;
    StepUntil([this] { return IsOpen<PopupLevelCompleted>(); });
    EXPECT_EQ(toldTimes, 1);
    EXPECT_EQ(std::ranges::count(orvel.analytics.events, "level_end", &TestAnalytics::Event::name), 1);
    EXPECT_EQ(services.Get<GameStateObject>().results->score, score);
    EXPECT_TRUE(services.Get<GameStateObject>().results->didLevelUp);
}

// Its victory unlocks the rainbow bubble.
class RainbowPlayTest : public LevelPlayTest {
protected:
    RainbowPlayTest()
        : LevelPlayTest(14)
    {
    }
};

TEST_F(RainbowPlayTest, LeavesItToTheMapToTellWhatTheVictoryUnlocks)
{
    const auto isLocked = [this](PowerUp powerUp) {
        const auto buttons = FindLevel()->GetObject().GetContainer()->Get<GameHud>().GetObject().GetAllInChildren<InLevelPowerUpButton>();
        const auto button = std::ranges::find(buttons, powerUp, &InLevelPowerUpButton::GetType);
        return (*button)->GetObject().Find("Lock")->IsActive();
    };
    LevelObjective& objective = *FindLevel()->GetLogic().GetWinCondition().GetObjectives().front();
    objective.SetCurrent(objective.GetTarget());
    StepUntil([this] { return FindLevel()->GetState() == "WinningSequence"; });
    EXPECT_TRUE(services.Get<GameProgress>().LevelPlayedBefore(1, 14));
    EXPECT_FALSE(isLocked(PowerUp::Hammer));
    EXPECT_TRUE(isLocked(PowerUp::Rainbow));
}

// The bot plays instead, until it has won a level.
TEST_F(LevelPlayTest, LetsTheBotPlayOn)
{
    const GameStateObject& state = services.Get<GameStateObject>();
    stage.GetRuntime().GetSignals().Get<GameSignals::BotActive>().Dispatch(
        {.mode = BotMode::BiggestGroup, .startLevel = 1, .endLevel = 5, .moveLimit = 30});
    EXPECT_EQ(FindLevel()->GetLogic().GetWinCondition().GetRemainingTurnCount(), 30);
    for (int i = 0; i < 20'000 && state.levelSequenceNumber == 1; i++)
        stage.Step(Stage::FRAME);
    EXPECT_EQ(state.levelSequenceNumber, 2);
    StepUntil([this] { return FindLevel() && FindLevel()->GetGridInput().IsReadyForInput(); });
    EXPECT_EQ(FindLevel()->GetLogic().GetWinCondition().GetRemainingTurnCount(), 30);
    EXPECT_EQ(services.Get<Bot>().GetCurrentLevelLog().data.at("Chapter-Level"), "1-2");
}
}
}
