/*
 * Runs the whole app without a window on the content folder and walks through what a player sees
 * before a level: the level popup, the choice of characters and the goal splash. A test first sets
 * up progress, inventory and characters in the services, then opens a popup or creates a
 * selection, taps its way through it and compares texts, visible parts and the resulting state.
 * The setup comes first because the popups are filled from it. Time moves on just when a test
 * steps the stage, and each test gets a stage of its own.
 */
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/Log.h"
#include "engine/ui/Element.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"
#include "level/lessons/PopupWindowlessTutorial.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/tutorials/TutorialManager.h"
#include "screens/prelevel/CharacterSelection.h"
#include "screens/prelevel/PopupInfiniteModeIntro.h"
#include "screens/prelevel/PopupPreLevelInfo.h"
#include "screens/prelevel/PreLevelCharSelectionButton.h"
#include "screens/team/PopupCharacterSelection.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "tests/Folders.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tooltip.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

namespace {

// A player who has come some way, and opens what leads into a level.
class BeforeLevelTest : public testing::Test {
protected:
    // The services must be installed before Get can find any of them. The tutorial about choosing
    // a team is marked as shown, so that its hint does not open over the popups; the tests about
    // that tutorial set it back themselves.
    BeforeLevelTest()
    {
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        Get<TutorialManager>().SetFreeSelectionTutorialShown(true);
        Step(0.1);
    }

    // Runs the stage in slices of 0.05 seconds. The small margin keeps a rounding error in the sum
    // from adding a slice: Step(0.1) runs at 0 and at 0.05 and then stops.
    void Step(double seconds)
    {
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            m_stage.GetRuntime().Step(0.05);
    }

    template <class T> T& Get() { return m_stage.GetServices().Get<T>(); }
    template <class T> T& GetPopup() { return Get<PopupManager>().GetPopup<T>(); }
    GameStateObject& GetState() { return Get<GameStateObject>(); }
    CharacterDatabase& GetCharacters() { return Get<CharacterDatabase>(); }

    // Saga levels are counted through all chapters, while the progress holds a chapter and a level
    // within it, so both have to be set. A number without a level throws here.
    void SetLevelReached(int sagaLevel)
    {
        const LevelPlace place = Get<IChapterDatabase>().GetLevelNumber(sagaLevel).value();
        Get<GameProgress>().SetCurrentChapter(place.chapter);
        Get<GameProgress>().SetLastLevel(place.level);
    }
    void Give(ItemType type, int amount, const std::string& id)
    {
        Get<ZarnInventory>().ApplyOperation(std::make_unique<InventoryDepositOperation>("Test", type, amount, id));
    }
    // The tokens for exactly the price are handed out first, since the unlocking has to be paid
    // for. The id must exist, as the character found is used without a check.
    void Unlock(const std::string& character)
    {
        Give(ItemType::CharacterTokens, GetCharacters().FindById(character)->GetUnlockPrice(), character);
        GetCharacters().UnlockCharacter(*GetCharacters().FindById(character), 0);
    }

    // Goal and stars are the same for every level opened here, so the tests can expect fixed
    // texts. The second that passes at the end gives the popup time to come in before somebody
    // taps on it.
    PopupPreLevelInfo& OpenLevel(int sagaLevel, PowerUp adPowerUp = PowerUp::None)
    {
        const LevelPlace place = Get<IChapterDatabase>().GetLevelNumber(sagaLevel).value();
        PopupPreLevelInfo& popup = GetPopup<PopupPreLevelInfo>();
        popup.Open({.onPlayLevel = Note("play "),
            .onCancel = Note("cancel "),
            .sagaLevelMode = true,
            .chapterNumber = place.chapter,
            .levelNumber = place.level,
            .level = *Get<IChapterDatabase>().GetLevel(place.chapter, place.level),
            .goalImage = ImageName("ui/goal-defeat-beetle"),
            .goalText = "goal.defeat_enemies",
            .starsAchieved = 2,
            .adPowerUp = adPowerUp});
        Step(1);
        return popup;
    }
    // The notes are appended, not replaced, so a callback that runs twice or the wrong one running
    // as well shows up in the comparison.
    Callback<> Note(const char* what)
    {
        return {Get<PopupManager>(), [this, what] { m_notes += what; }};
    }

    void Tap(std::string_view button)
    {
        m_stage.GetInput().TapButton(button);
        Step(1);
    }
    // For objects without a name of their own, such as the children of a list. The tap goes to the
    // middle of the object on the screen, so the object needs an Element.
    void Tap(const SceneObject& object)
    {
        m_stage.GetInput().Tap(object.Get<Element>()->GetWorldCenter());
        Step(1);
    }

    static std::string GetText(const Popup& popup, std::string_view path) { return popup.GetObject().Get<Text>(path).GetText(); }
    static bool IsShown(const Popup& popup, std::string_view path) { return popup.GetObject().Find(path)->IsActive(); }

    Stage m_stage{{.title = "Test", .width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    std::string m_notes;
};

}

TEST_F(BeforeLevelTest, BeginnersSeeOnlyWhatTheyHave)
{
    const PopupPreLevelInfo& popup = OpenLevel(1);
    EXPECT_EQ(GetText(popup, "Frame/Header/Title"), "Level 1");
    EXPECT_EQ(GetText(popup, "Frame/Goal/Words/Text"), "Chase off the pests");
    EXPECT_TRUE(IsShown(popup, "Frame/Beginner/Instruction"));
    EXPECT_FALSE(IsShown(popup, "Frame/PowerUps"));
    // OpenLevel passes two achieved stars, so the second is lit and the third is not.
    EXPECT_TRUE(IsShown(popup, "Frame/Stars/Second/Star"));
    EXPECT_FALSE(IsShown(popup, "Frame/Stars/Third/Star"));

    // Kavu is there from the beginning, the others cannot be taken yet.
    const auto& tirlos = popup.GetObject().Find("Frame/Team/Tirlos")->GetChildren();
    // The test stops here if the number is wrong, since the next lines reach into the list by
    // index.
    ASSERT_EQ(tirlos.size(), 3U);
    Tap(*tirlos[1]);
    EXPECT_EQ(GetCharacters().GetActiveLeftCharacter(), "tirlo_kavu");
    // Not one of the 10 tokens has been collected, so the tap must leave the active character as
    // it was.
    EXPECT_EQ(tirlos[1]->Get<Text>("Body/Progress/Counter").GetText(), "0/10");

    Tap("Play");
    EXPECT_EQ(m_notes, "play ");
}

TEST_F(BeforeLevelTest, LevelSaysWhatItIs)
{
    struct Case {
        int sagaLevel;
        const char* title;
        bool isHard;
        bool isExtreme;
    };
    // Level 0 stands for one of an event.
    for (const Case& test : {Case{19, "Level 19", false, false}, Case{20, "Level 20", true, false}, Case{100, "Level 100", false, true},
             Case{0, "Trophy trail", true, false}}) {
        SCOPED_TRACE(test.title);
        // OpenLevel has already opened the popup for a saga level. For the event it is just
        // fetched here and opened below, with a level found by its name.
        PopupPreLevelInfo& popup = test.sagaLevel ? OpenLevel(test.sagaLevel) : GetPopup<PopupPreLevelInfo>();
        if (!test.sagaLevel)
            popup.Open({.sagaLevelMode = false, .level = *Get<IChapterDatabase>().FindLevelByName("level_040"), .starsAchieved = 2});
        Step(1);
        EXPECT_EQ(GetText(popup, "Frame/Header/Title"), test.title);
        EXPECT_EQ(IsShown(popup, "Frame/Goal/Words/Hard"), test.isHard);
        EXPECT_EQ(IsShown(popup, "Frame/Goal/Words/Extreme"), test.isExtreme);
        // The event's level is opened with two stars as well, so the stars are hidden because of
        // the mode and not because there are none.
        EXPECT_EQ(IsShown(popup, "Frame/Stars"), test.sagaLevel != 0);
        // The popup has to be gone before the next case opens it with other data.
        popup.Close();
        Step(1);
    }
}

TEST_F(BeforeLevelTest, PowerUpsAndCharactersGoIntoTheLevel)
{
    SetLevelReached(29);
    Unlock("tirlo_dris");
    Give(ItemType::PowerUp, 2, "extra_moves");
    const PopupPreLevelInfo& popup = OpenLevel(30, PowerUp::SuperSwap);
    // Compares the whole list with its order, so a power-up that is chosen later must come after
    // the earned one.
    const auto expect = [&](std::vector<PowerUp> powerUps) { EXPECT_EQ(GetState().selectedPrelevelPowerups, powerUps); };

    // The one that the player has earned stays.
    expect({PowerUp::SuperSwap});
    EXPECT_EQ(GetState().adPowerUp, PowerUp::SuperSwap);
    EXPECT_TRUE(IsShown(popup, "Frame/PowerUps/SuperSwap/Body/Ad"));
    // A tap on the earned power-up does not take it out of the selection; it opens a tooltip that
    // says why.
    Tap("SuperSwap");
    expect({PowerUp::SuperSwap});
    const Tooltip& tooltip = popup.GetObject().Get<Tooltip>("Frame/PowerUps/Tooltip");
    EXPECT_TRUE(tooltip.IsOpen());
    EXPECT_EQ(tooltip.GetData().text, "You earned this one.");

    // The player has two of these, so the first tap selects it and the second takes it back.
    Tap("ExtraMoves");
    expect({PowerUp::SuperSwap, PowerUp::ExtraMoves});
    Tap("ExtraMoves");
    expect({PowerUp::SuperSwap});

    // It opens only at level 37.
    Tap("SuperCharge");
    expect({PowerUp::SuperSwap});
    EXPECT_NE(tooltip.GetData().text.find("37"), std::string::npos);

    // The button is found by its picture, so the test does not depend on the order of the
    // characters. If none had this picture, nothing would be tapped and the check below would
    // fail.
    for (const auto& tirlo : popup.GetObject().Find("Frame/Team/Tirlos")->GetChildren())
        if (tirlo->Get<PreLevelCharSelectionButton>()->GetIcon() == ImageName("figures/dris/standing"))
            Tap(*tirlo);
    EXPECT_EQ(GetCharacters().GetActiveLeftCharacter(), "tirlo_dris");

    Tap("PopupPreLevelInfo(Copy)/Frame/Close");
    EXPECT_EQ(m_notes, "cancel ");
}

TEST_F(BeforeLevelTest, SuperChargeIsForThoseWhoCanStillGrow)
{
    SetLevelReached(39);
    Give(ItemType::PowerUp, 1, "super_charge");
    // Brings the one Tirlo the player has to his highest level, so that he has nothing to gain
    // from the power-up.
    GetCharacters().CheatSetCharacterLevel("tirlo_kavu", GetCharacters().FindById("tirlo_kavu")->GetMaxLevel());
    // The order matters: the round without an opponent has to come first, because the character
    // unlocked in the second stays unlocked.
    for (const bool hasOpponent : {false, true}) {
        if (hasOpponent)
            Unlock("grob_hesk");
        PopupPreLevelInfo& popup = OpenLevel(40);
        Tap("SuperCharge");
        // Level 40 is past the level that opens this power-up and the player owns one, so the
        // selection depends on the characters alone. Hesk has just been unlocked and can still
        // grow, and that is enough.
        EXPECT_EQ(GetState().IsPrelevelPowerUpSelected(PowerUp::SuperCharge), hasOpponent);
        popup.Close();
        Step(1);
    }
}

TEST_F(BeforeLevelTest, ALevelSuggestsWhoComesAlong)
{
    struct Case {
        const char* about;
        CharacterType recommended;
        const char* chosenBefore;
        bool sameLevelAsLastTime;
        const char* chosen;
    };
    // A recommended character is taken on a new level if he is unlocked. Otherwise the one chosen
    // before stays, provided the level offers him. In the last case Umbek is not on the list,
    // Navra is first on it but still locked, and so Kavu is taken.
    for (const Case& test : {
             Case{"a new level brings its own", CharacterType::TirloDris, "tirlo_kavu", false, "tirlo_dris"},
             Case{"the player's choice stays for another try", CharacterType::TirloDris, "tirlo_kavu", true, "tirlo_kavu"},
             Case{"who has not come yet is not chosen", CharacterType::TirloNavra, "tirlo_dris", false, "tirlo_dris"},
             Case{"who is not offered goes", CharacterType::None, "tirlo_umbek", true, "tirlo_kavu"},
         }) {
        SCOPED_TRACE(test.about);
        // All cases share one stage, so from the second case on these two are unlocked already and
        // must be left alone.
        for (const char* character : {"tirlo_dris", "tirlo_umbek"})
            if (!GetCharacters().IsCharacterUnlocked(character))
                Unlock(character);
        GetCharacters().SetActiveLeftCharacter(test.chosenBefore);
        // The selection is created from its template without a popup around it, which lets the
        // test choose the offered characters and the recommendation freely.
        auto& selection
            = m_stage.GetTemplates().Create<CharacterSelection>(TemplateName("prelevel/character-selection"), m_stage.GetTree().GetRoot());
        selection.CreateCharacterButtons(
            {.tirlos = {CharacterType::TirloNavra, CharacterType::TirloKavu, CharacterType::TirloDris}, .recommendedTirlo = test.recommended},
            test.sameLevelAsLastTime);
        EXPECT_EQ(GetCharacters().GetActiveLeftCharacter(), test.chosen);
        // Without a list of its own, a level offers the first three.
        EXPECT_EQ(selection.GetObject().Find("Grobs")->GetChildren().size(), 3U);
        selection.GetObject().Destroy();
        Step(0.1);
    }
}

TEST_F(BeforeLevelTest, LaterAnybodyCanCome)
{
    SetLevelReached(39);
    Unlock("tirlo_navra");
    const PopupPreLevelInfo& popup = OpenLevel(40);
    // At this level the fixed team gives way to the free one, where a button opens a popup with
    // all the cards.
    EXPECT_FALSE(IsShown(popup, "Frame/Team"));
    Tap("Frame/FreeTeam/Tirlos/Swap");
    PopupCharacterSelection* choice = Get<PopupManager>().GetOpenedPopup<PopupCharacterSelection>();
    ASSERT_TRUE(choice);
    const auto& cards = choice->GetObject().Find("Frame/Cards")->GetChildren();
    ASSERT_EQ(cards.size(), 8U);
    // One who has not come yet only tells how to meet him.
    Tap(*cards[6]);
    EXPECT_TRUE(choice->IsOpened());
    EXPECT_TRUE(choice->GetObject().Get<Tooltip>("Frame/Tooltip").IsOpen());
    // The tooltip from the tap before is open now; this leaves it time to go before the next card
    // is tapped.
    Step(5);
    // Navra was unlocked above, so this tap chooses him and also closes the popup.
    Tap(*cards[7]);
    EXPECT_EQ(GetCharacters().GetActiveLeftCharacter(), "tirlo_navra");
    EXPECT_FALSE(Get<PopupManager>().IsPopupOpen<PopupCharacterSelection>());
    Tap("Frame/Play");
    EXPECT_EQ(m_notes, "play ");
}

TEST_F(BeforeLevelTest, TheHintAboutChoosingATeamGoesWithTheBackKey)
{
    const auto isHintOpen = [this] { return Get<PopupManager>().IsPopupOpen<PopupWindowlessTutorial>(); };
    const auto goBack = [this] {
        m_stage.GetInput().Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
        Step(1);
    };
    // The fixture has marked this tutorial as shown. It has to be undone before the level is
    // opened, or the hint would not come.
    Get<TutorialManager>().SetFreeSelectionTutorialShown(false);
    SetLevelReached(39);
    OpenLevel(40);
    ASSERT_TRUE(isHintOpen());
    // One press has to do both: cancel the level and take the hint away with it.
    goBack();
    EXPECT_EQ(m_notes, "cancel ");
    EXPECT_FALSE(isHintOpen());

    // Opened once more by itself and given just a tenth of a second, so the key arrives during the
    // opening.
    GetPopup<PopupWindowlessTutorial>().Open();
    Step(0.1);
    goBack();
    EXPECT_FALSE(isHintOpen()) << "it was still on its way in";
}

TEST_F(BeforeLevelTest, AtFirstBothPlacesWaitForAChoice)
{
    SceneObject& place = m_stage.GetTree().GetRoot().AddChild("Place");
    SetLevelReached(39);
    Unlock("tirlo_umbek");
    // Before the tutorial the place does not show the player's earlier choice and Kavu comes
    // along; Dris is offered too but has not been unlocked. After it Umbek is kept, although the
    // level does not offer him, unlike in the fixed team.
    for (const bool isTaught : {false, true}) {
        Get<TutorialManager>().SetFreeSelectionTutorialShown(isTaught);
        // Set again in each round, because the first one makes Kavu the active character.
        GetCharacters().SetActiveLeftCharacter("tirlo_umbek");
        auto& selection = m_stage.GetTemplates().Create<CharacterSelection>(TemplateName("prelevel/free-character-selection"), place);
        selection.CreateCharacterButtons({.tirlos = {CharacterType::TirloKavu, CharacterType::TirloDris}}, false);
        const auto& waiting = selection.GetObject().Get<PreLevelCharSelectionButton>("Tirlos/Place/active-character(Copy)");
        EXPECT_EQ(waiting.GetIcon() == ImageName("figures/umbek/standing"), isTaught);
        // Somebody who suits the level comes along until then.
        EXPECT_EQ(GetCharacters().GetActiveLeftCharacter(), isTaught ? "tirlo_umbek" : "tirlo_kavu");
        selection.GetObject().Destroy();
        Step(0.1);
    }
}

TEST_F(BeforeLevelTest, TheGoalLeavesByItselfOrWithATap)
{
    for (const bool isTapped : {false, true}) {
        PopupInfiniteModeIntro& splash = GetPopup<PopupInfiniteModeIntro>();
        // The goal comes with an animated character and no picture, so the place for the picture
        // has to stay hidden.
        splash.Open({.goalConfig = {.animatedCharacterIcon = TemplateName("level/goals/tirlo"), .objectiveText = "goal.rescue_tirlets"},
            .levelNumber = 7,
            .isSagaLevel = true});
        EXPECT_EQ(GetText(splash, "Frame/Header/Title"), "Level 7");
        EXPECT_EQ(GetText(splash, "Frame/Normal/Message"), "Free the little Tirlos");
        EXPECT_FALSE(IsShown(splash, "Frame/Goal/Picture"));
        // Begins after the opening, and anew in each round, so the sound found below belongs to
        // the closing of this splash.
        const LogCapture log;
        Step(1);
        // After one second the splash must still be there. With a tap it has to be gone a second
        // later, without one after three more.
        EXPECT_TRUE(splash.IsOpened());
        if (isTapped)
            Tap("Anywhere");
        else
            Step(3);
        EXPECT_FALSE(Get<PopupManager>().IsPopupOpen<PopupInfiniteModeIntro>());
        // Without a window the sound is known from the debug log. It is expected in both rounds,
        // also when the splash leaves by itself.
        EXPECT_TRUE(log.Has(LogLevel::Debug, "sfx/ui/ui_select"));
    }
}

}
