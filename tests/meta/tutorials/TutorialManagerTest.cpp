/*
 * Checks which lessons a level offers and when a player is done with them. Lessons wraps the real
 * manager and turns its answers into ids joined by spaces, so that one string shows both content
 * and order. The tests write the level straight into the shared game state, then change
 * preferences, send signals or replace the remote configuration, and ask again. The manager gets
 * no notice of a new level from them; it has to find out when it is asked.
 */
#include "meta/tutorials/TutorialManager.h"
#include "engine/core/TemporaryFolder.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "tests/services/PlayerServices.h"
#include <boost/algorithm/string/join.hpp>
#include <gtest/gtest.h>

namespace zarn {

namespace {

// What the levels teach to one player.
class Lessons : public TutorialManager {
public:
    // The services are injected before Initialize, which may then rely on them. The player's game
    // state is kept by reference, so the player must outlive this object.
    explicit Lessons(PlayerServices& player)
        : TutorialManager(player.runtime, RemoteAppConfigData::Load(CONTENT_FOLDER + "/balance"))
        , m_gameState(*player.gameState)
    {
        Inject(player.services);
        Initialize();
    }

    // Changes the state that the player's services share and sends no signal.
    void GoTo(int sagaLevel, LevelObjectiveType objective = LevelObjectiveType::PopAllBubbles)
    {
        m_gameState.levelSequenceNumber = sagaLevel;
        m_gameState.levelObjectiveType = objective;
    }
    std::string GetAll() { return boost::algorithm::join(GetCurrentLevelTutorialIds(), " "); }
    // Those that the player still needs.
    std::string GetNeeded()
    {
        // Keeps the order of the configuration, which the expected strings depend on.
        std::vector<std::string> needed;
        for (const LevelTutorialConfig& tutorial : GetCurrentLevelTutorials())
            if (!LevelTutorialShown(tutorial))
                needed.push_back(tutorial.tutorialID);
        return boost::algorithm::join(needed, " ");
    }
    // An id that the current level does not teach is ignored without a failure, so a misspelled
    // one shows up as a lesson that is still needed.
    void See(const std::string& id)
    {
        for (const LevelTutorialConfig& tutorial : GetCurrentLevelTutorials())
            if (tutorial.tutorialID == id)
                OnTutorialSeen(tutorial);
    }

private:
    GameStateObject& m_gameState;
};

// One lesson for each condition that ends it, all in level 7. The ids name the condition and
// appear in this order in the expected strings.
constexpr const char* ONE_OF_EACH = R"({"tutorialConfig": {"tutorialsEnabled": true, "levelTutorials": [
    {"type": "BurstTutorial", "tutorialID": "always", "sagaLevel": 7, "skipTutorialInTheFutureCondition": "Never"},
    {"type": "BurstTutorial", "tutorialID": "seen", "sagaLevel": 7, "skipTutorialInTheFutureCondition": "WhenSeen"},
    {"type": "SwapTutorial", "tutorialID": "swapped", "sagaLevel": 7, "skipTutorialInTheFutureCondition": "WhenBubbleSwapped"},
    {"type": "BurstTutorial", "tutorialID": "won", "sagaLevel": 7, "skipTutorialInTheFutureCondition": "WhenLevelFinished"},
    {"type": "BurstTutorial", "tutorialID": "mastered", "sagaLevel": 7, "skipTutorialInTheFutureCondition": "WhenLevelFinishedWithThreeStars"}
]}})";

}

TEST(TutorialManager, TeachesWhatIsNewInEachLevel)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    Lessons lessons(player);
    struct Case {
        int level;
        LevelObjectiveType objective;
        const char* lessons;
    };
    using enum LevelObjectiveType;
    // Levels with two lessons list both, as 5 does with "rescue bouncing", and level 10 shows that
    // a level may have none.
    for (const Case& c : {Case{1, PopAllBubbles, "matching aiming"}, {4, RescueTirlets, "rescue"}, {5, RescueTirlets, "rescue bouncing"},
             {6, ScoreLimit, "score"}, {8, PopAllBubbles, "cancel"}, {9, PopAllBubbles, "hammer"}, {10, PopAllBubbles, ""},
             {15, CollectAllCollectibles, "acorns rainbow"}, {23, PopAllBubbles, "extra_moves"}, {46, OpenAllLocks, "instant_charge locks"}}) {
        lessons.GoTo(c.level, c.objective);
        EXPECT_EQ(lessons.GetAll(), c.lessons) << "level " << c.level;
    }
    // The level is still 46, which has just listed two lessons, so this flag alone empties the
    // list.
    player.gameState->isSagaLevel = false;
    EXPECT_EQ(lessons.GetAll(), "") << "levels of an event only look like those of the saga";
    // Gifts are looked up by id, whatever the current level is: hammer belongs to level 9, and the
    // state still says 46. An unknown id gives an amount of 0.
    EXPECT_EQ(lessons.GetTutorialGift("hammer").amount, 3);
    EXPECT_EQ(lessons.GetTutorialGift("hammer").powerUp, PowerUp::Hammer);
    EXPECT_EQ(lessons.GetTutorialGift("no such lesson").amount, 0);
}

TEST(TutorialManager, ForgetsALessonOnceItIsNotNeeded)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    Lessons lessons(player);
    // Set before going to level 7, because a new configuration counts from the next level on.
    player.remoteConfig->SetFromJson(ONE_OF_EACH);
    lessons.GoTo(7);
    // The stars travel in the game state and not in the signal, so the results must be in place
    // before it is sent.
    const auto win = [&](int stars) {
        player.gameState->results = GameStateObject::LevelResults{.starRating = stars};
        LevelWinCondition won(10);
        player.runtime.GetSignals().Get<GameSignals::LevelCompleted>().Dispatch(won);
    };
    const auto swap = [&] { player.runtime.GetSignals().Get<GameSignals::SwappingBubbles>().Dispatch(); };

    // While this is set, seeing, winning and swapping leave no trace, even with the three stars
    // that would otherwise end two lessons at once.
    player.gameState->screenShotSequenceActive = true;
    lessons.See("seen");
    win(3);
    swap();
    player.gameState->screenShotSequenceActive = false;
    EXPECT_EQ(lessons.GetNeeded(), "always seen swapped won mastered") << "nobody has learned anything while pictures were taken";

    // Seeing a lesson ends just the one marked WhenSeen: "always" never ends, and "won" still
    // waits for a victory.
    for (const char* id : {"always", "seen", "won"})
        lessons.See(id);
    EXPECT_EQ(lessons.GetNeeded(), "always swapped won mastered");
    swap();
    EXPECT_EQ(lessons.GetNeeded(), "always won mastered");
    // Two stars are enough for WhenLevelFinished but not for the last condition. That one ends
    // with the third star, though its lesson was never seen.
    win(2);
    EXPECT_EQ(lessons.GetNeeded(), "always mastered");
    win(3);
    EXPECT_EQ(lessons.GetNeeded(), "always");
}

TEST(TutorialManager, KnowsWhatEarlierVersionsHaveTaught)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    Lessons lessons(player);
    lessons.GoTo(1);
    // The key is the lesson's id with "_tutorial_shown" after it. It is written after the manager
    // has started, and the second one even after a query in the same level, so the preferences
    // have to be read afresh.
    player.prefs->SetInt("matching_tutorial_shown", 1);
    EXPECT_EQ(lessons.GetNeeded(), "aiming");
    player.prefs->SetInt("aiming_tutorial_shown", 1);
    EXPECT_EQ(lessons.GetNeeded(), "");
}

TEST(TutorialManager, FollowsANewConfigurationFromTheNextLevelOn)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    Lessons lessons(player);
    lessons.GoTo(9);
    EXPECT_EQ(lessons.GetAll(), "hammer");
    // Level 9 has already been asked for, so it keeps "hammer" although the new list has another
    // lesson for it. Going to level 10 brings the new list in.
    player.remoteConfig->SetFromJson(R"({"tutorialConfig": {"tutorialsEnabled": true, "levelTutorials": [
        {"type": "BurstTutorial", "tutorialID": "new", "sagaLevel": 9}, {"type": "BurstTutorial", "tutorialID": "next", "sagaLevel": 10}]}})");
    EXPECT_EQ(lessons.GetAll(), "hammer");
    lessons.GoTo(10);
    EXPECT_EQ(lessons.GetAll(), "next");
    // Without anything to hit, the hammer's lesson could not go on.
    player.remoteConfig->SetFromJson(
        R"({"tutorialConfig": {"levelTutorials": [{"type": "HammerTutorial", "tutorialID": "hammer", "sagaLevel": 11}]}})");
    EXPECT_TRUE(lessons.AreTutorialsEnabled());
}

TEST(TutorialManager, AnnouncesThePremiumPinataToThoseWhoKnowTheFirst)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    player.levels->LoadLocalData();
    // Nothing calls it below; it is here to answer the signal.
    const Lessons lessons(player);
    // Looks right after the signal, so the message must be posted while it is being sent.
    const auto isAnnounced = [&] {
        player.runtime.GetSignals().Get<GameSignals::NewPlayerStateReceived>().Dispatch({});
        return player.mailbox->GetMessage(Mailbox::ID_FEATURE) != nullptr;
    };
    // Progress is stored as a chapter and a level, so the running number 43 is translated first.
    // Having come this far is not enough without the preference set below.
    const LevelPlace last = player.levels->GetLevelNumber(43).value();
    player.progress->SetCurrentChapter(last.chapter);
    player.progress->SetLastLevel(last.level);
    EXPECT_FALSE(isAnnounced());
    player.prefs->SetInt("pinata_tutorial_shown_2", 1);
    EXPECT_TRUE(isAnnounced());
}

}
