/*
 * Checks the character card and the power display in a headless stage. The fixture installs the
 * services, creates the card from its template below a canvas and sets it up for Dris; the tests
 * then change the card and read texts, fills and active flags back from its scene objects.
 * Animations are routines that advance as Step runs frames, so a test begins one, steps, and looks
 * afterwards.
 */
#include "screens/team/CollectionCharacter.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/team/CharacterPowerPresentation.h"
#include "screens/team/CharacterStatElement.h"
#include "screens/team/CharacterUpgradeProgressBar.h"
#include "services/ILocalization.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

namespace {

// The card of Dris, who costs 10 tokens.
class CollectionCharacterTest : public testing::Test {
protected:
    CollectionCharacterTest()
    {
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        m_canvas.Add<Canvas>();
        m_config = m_stage.GetServices().Get<CharacterDatabase>().FindByType(CharacterType::TirloDris);
        m_card = &m_stage.GetTemplates().Create<CollectionCharacter>(TemplateName("team/character-card"), m_canvas);
        m_card->Setup(*m_config);
    }

    void Step(double seconds)
    {
        // The margin of 0.001 absorbs the rounding of the summed 0.05, so that Step(1) runs 20
        // frames and not 21.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            m_stage.GetRuntime().Step(0.05);
    }
    std::string GetText(const char* path) const { return m_card->GetObject().Get<Text>(path).GetText(); }
    bool IsShown(const char* path) const { return m_card->GetObject().Find(path)->IsActive(); }

    Stage m_stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    // Must stay below m_stage, since members are built in this order and the canvas lives in the
    // stage's tree.
    SceneObject& m_canvas = m_stage.GetTree().GetRoot().AddChild("Canvas");
    const CharacterConfig* m_config = nullptr;
    CollectionCharacter* m_card = nullptr;
};

}

TEST_F(CollectionCharacterTest, ShowsHowFarTheCharacterHasCome)
{
    m_card->Lock(true);
    m_card->UpdateMaterialCount(3);
    EXPECT_EQ(GetText("Progress/Counter"), "3/10");
    EXPECT_TRUE(IsShown("Lock") && IsShown("Shade") && !IsShown("Level"));
    // The highest level also takes away the lock set above, and the 3 tokens counted next no
    // longer show as 3/10.
    m_card->SetLevel(m_config->GetMaxLevel());
    m_card->UpdateMaterialCount(3);
    EXPECT_EQ(GetText("Progress/Counter"), "MAX");
    EXPECT_EQ(m_card->GetObject().Get<Image>("Progress/Fill").GetFill(), 1);
    EXPECT_TRUE(!IsShown("Lock") && !IsShown("Shade") && IsShown("Level"));
    // Zero gets no plus, and a negative count keeps its own sign.
    for (const auto& [count, text] : {std::pair(12, "+12"), std::pair(0, "0"), std::pair(-4, "-4")}) {
        m_card->ShowPlusCount(count);
        EXPECT_EQ(GetText("PlusCount"), text);
    }
}

TEST_F(CollectionCharacterTest, UnlocksAndGrowsBeforeThePlayersEyes)
{
    // The unlock sound is checked by its debug message, so capturing has to start before the
    // routine does.
    const LogCapture log;
    m_card->Lock(false);
    m_card->UpdateMaterialCount(4);
    m_card->BeginRoutine(m_card->CoAnimateProgression(1, 2));
    Step(1);
    EXPECT_TRUE(IsShown("Progress/Arrow"));
    EXPECT_TRUE(IsShown("Lock"));
    Step(5);
    EXPECT_FALSE(IsShown("Lock"));
    EXPECT_EQ(GetText("Level/Number"), "1");
    EXPECT_EQ(m_card->GetUpgradeBar().GetMaterialsNow(), 2);
    EXPECT_TRUE(IsShown("UnlockedPreview") && !IsShown("LevelUpPreview") && !IsShown("Progress"));
    EXPECT_TRUE(log.Has(LogLevel::Debug, m_config->GetUnlockAudio()));

    // The unlock ended with the progress hidden, so the bar is switched on by hand. Level 1 stays
    // this time and the tokens go from 2 to 5.
    m_card->GetUpgradeBar().GetObject().SetActive(true);
    m_card->BeginRoutine(m_card->CoAnimateProgression(1, 5));
    Step(1.2);
    EXPECT_EQ(m_card->GetUpgradeBar().GetMaterialsNow(), 5);
    EXPECT_TRUE(IsShown("Progress"));
}

TEST_F(CollectionCharacterTest, DigitsTurnUpwardsOneByOne)
{
    m_card->SetLevel(1);
    m_card->UpdateMaterialCount(95);
    m_card->BeginRoutine(m_card->CoAnimateMaterialsCount(102, 10));
    std::vector<int> seen{95};
    for (int i = 0; i < 200; i++) {
        Step(0.05);
        if (const int count = m_card->GetUpgradeBar().GetMaterialsNow(); count != seen.back())
            seen.push_back(count);
    }
    // Digits turn from the left and wrap from 9 to 0 without a carry: 095 becomes 195, then 105,
    // and the last digit runs 5 to 9, 0, 1, 2. The count therefore overshoots 102 on its way.
    EXPECT_EQ(seen, (std::vector{95, 195, 105, 106, 107, 108, 109, 100, 101, 102}));
}

TEST_F(CollectionCharacterTest, PowerTellsWhatHasBecomeBetter)
{
    auto& power = m_stage.GetTemplates().Create<CharacterPowerPresentation>(TemplateName("team/power"), m_canvas);
    const ILocalization& localization = m_stage.GetServices().Get<ILocalization>();
    power.Setup(*m_config, 2, localization);
    const auto& stats = power.GetObject().Find("Stats")->GetChildren();
    ASSERT_EQ(stats.size(), 3U);
    Step(2);
    // Stats count from 1 in the config and from 0 among the children.
    for (int stat = 1; stat <= 3; stat++)
        EXPECT_EQ(stats[static_cast<std::size_t>(stat - 1)]->Get<CharacterStatElement>()->GetStatCount(), m_config->GetStatForLevel(2, stat));
    power.Setup(*m_config, localization);
    EXPECT_TRUE(power.GetObject().Find("Description")->IsActive());
}

}
