/*
 * Checks that capture settings hide and show parts of a level, override its theme and sound, and
 * can photograph levels onto one sheet. The tests build a CaptureConfig on the services of level
 * 41 and either apply it once with ApplySettings or call Init and let the game go on. The result
 * is then read from the scene tree, the shared GameStateObject, the audio settings or the picture
 * file.
 */
#include "tools/captures/CaptureConfig.h"
#include "audio/AudioSettings.h"
#include "engine/core/Files.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/draw/ILayered.h"
#include "engine/draw/PictureFile.h"
#include "engine/ui/Image.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "gridview/decorators/GlueDecorator.h"
#include "level/carousel/BubbleCarousel.h"
#include "level/carousel/BubbleCarouselCircleVisualization.h"
#include "level/hud/BoosterChargeBar.h"
#include "level/hud/GameHud.h"
#include "level/hud/LevelStarBar.h"
#include "presentation/crew/CatapultView.h"
#include "presentation/crew/MovesCounter.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "services/levels/GameStateObject.h"
#include "tests/level/LevelSceneTest.h"
#include "tools/menu/DebugUI.h"
#include "ui/effects/CounterValueAnimator.h"
#include <map>
#include <set>

using namespace engine;

namespace zarn {
namespace {

// A level with glue.
class CaptureConfigTest : public LevelSceneTest {
protected:
    CaptureConfigTest()
        : LevelSceneTest(41)
    {
    }

    // Dereferences the result at once, so a T has to be in the scene when this is called.
    template <class T> T& Find() { return *stage.GetTree().GetRoot().GetInChildren<T>(); }
    bool IsScoreShown() { return Find<GameHud>().GetStarBar().GetObject().GetInChildren<Image>()->IsEnabled(); }
    // How many pieces lie on the grid, and how many of them are seen.
    std::pair<int, int> CountGlue()
    {
        // Both counts start at zero, because std::pair value-initialises its members.
        std::pair<int, int> count;
        for (const GlueDecorator* glue : Find<GridView>().GetObject().GetAllInChildren<GlueDecorator>())
            for (const SceneObject* piece : glue->GetGlueDecorations()) {
                count.first++;
                // The bool adds 1 or 0: four pieces with one of them hidden give {4, 3}.
                count.second += piece->IsActiveSelf();
            }
        return count;
    }
};

}

TEST_F(CaptureConfigTest, HidesWhatIsSwitchedOffUnlessItsGroupShowsIt)
{
    struct Case {
        CaptureSettings settings;
        bool isScoreShown;
        bool isGlueShown;
        bool areQuestsAnnounced;
    };
    // The same three switches are off throughout, and from the second case on one group is added.
    // mainHUD brings back the score, visuals the glue as well, and everythingNormal also the
    // popups at the end of a level.
    const Case cases[]{
        {{.score = false, .glue = false, .levelEndPopups = false}, false, false, false},
        {{.mainHUD = true, .score = false, .glue = false, .levelEndPopups = false}, true, false, false},
        {{.visuals = true, .score = false, .glue = false, .levelEndPopups = false}, true, true, false},
        {{.everythingNormal = true, .score = false, .glue = false, .levelEndPopups = false, .backgroundTheme = 3}, true, true, true},
    };
    // The last case asks for theme 3, yet the theme read here has to stay.
    const int theme = services.Get<GameStateObject>().themeIndex;
    for (const Case& expected : cases) {
        // This CaptureConfig is gone after the statement, so the checks see what it left behind.
        // The cases share one level, so a later one has to bring back what an earlier one hid.
        CaptureConfig(services, expected.settings).ApplySettings();
        EXPECT_EQ(IsScoreShown(), expected.isScoreShown);
        const auto [all, seen] = CountGlue();
        // Without any glue the next check would compare 0 with 0 and prove nothing.
        EXPECT_GT(all, 0);
        EXPECT_EQ(seen, expected.isGlueShown ? all : 0);
        EXPECT_EQ(services.Get<GameStateObject>().skipLevelEndPopups, !expected.areQuestsAnnounced);
        EXPECT_EQ(services.Get<GameStateObject>().themeIndex, theme);
    }
}

TEST_F(CaptureConfigTest, HidesEveryPartOfALevel)
{
    const GameHud& hud = Find<GameHud>();
    const CatapultView& catapult = Find<CatapultView>();
    const SceneObject& circle = Find<BubbleCarousel>().GetCarouselCircle().GetObject();
    const std::map<std::string, const SceneObject*> parts{{"goal", &hud.GetGoalBar()}, {"star bar", &hud.GetStarBar().GetObject()},
        {"score", &hud.GetScoreCounter().GetObject()}, {"power-ups", &hud.GetPowerUpContainer()}, {"pause button", &hud.GetPauseButton()},
        {"left charge", &hud.GetLeftChargeBar().GetObject()}, {"right charge", &hud.GetRightChargeBar().GetObject()},
        {"platform", &catapult.GetPlatform()}, {"moves", &catapult.GetMovesCounter().GetObject()}, {"border", Find<GridView>().GetBorder()}};
    // A part counts as seen while at least one enabled component in it is ILayered. The
    // dynamic_cast asks a Component for that separate interface, and those without it are left
    // out.
    const auto countSeen = [](const SceneObject& part) {
        return std::ranges::count_if(part.GetAllInChildren<Component>(),
            [](const Component* component) { return dynamic_cast<const ILayered*>(component) && component->IsEnabled(); });
    };
    for (const bool isShown : {false, true}) {
        // The switches of the single parts stay off in both rounds, while the groups and the
        // border follow isShown. In the second round the groups alone therefore have to bring back
        // the parts hidden in the first.
        CaptureConfig captures(services,
            {.mainHUD = isShown,
                .platformAndLauncher = isShown,
                .tirlo = isShown,
                .grob = isShown,
                .goal = false,
                .score = false,
                .powerUps = false,
                .pauseButton = false,
                .platform = false,
                .launcher = false,
                .moves = false,
                .tirloChargingBar = false,
                .grobChargingBar = false,
                .border = isShown});
        captures.ApplySettings();
        // Nothing shows itself again.
        for (int i = 0; i < 30; i++)
            stage.Step(Stage::FRAME);
        for (const auto& [name, part] : parts)
            EXPECT_EQ(countSeen(*part) > 0, isShown) << name;
        EXPECT_EQ(circle.IsActiveSelf(), isShown);
    }
}

TEST_F(CaptureConfigTest, HoldsForTheNextLevelToo)
{
    CaptureConfig captures(services, {.score = false, .glue = false, .backgroundTheme = 3});
    captures.Init();
    services.Get<DebugUI>().GotoLevel(41);
    // Turns false once the old level is destroyed. Without that test the wait could end on the old
    // level, which is still there at first.
    const Ref<LevelManager> before = FindLevel();
    StepUntil([&] { return !before && FindLevel() && FindLevel()->GetGridInput().IsReadyForInput(); });
    EXPECT_FALSE(IsScoreShown());
    EXPECT_GT(CountGlue().first, 0);
    EXPECT_EQ(CountGlue().second, 0);
    EXPECT_EQ(services.Get<GameStateObject>().themeIndex, 3);
}

TEST_F(CaptureConfigTest, FollowsThePlayersSoundOrImposesItsOwn)
{
    AudioSettings& audio = services.Get<AudioSettings>();
    for (const bool follows : {true, false}) {
        // With follows set, switching the music off reaches both the game and the settings.
        // Otherwise the music stays on in both.
        CaptureConfig captures(services, {.useExistingPlayerAudioSettings = follows});
        captures.Init();
        audio.SetMusic(false);
        EXPECT_EQ(audio.IsMusicEnabled(), !follows);
        EXPECT_EQ(captures.GetSettings().music, !follows);
        // Switched on again so that the second round does not start with the first one's silence.
        audio.SetMusic(true);
    }
}

TEST_F(CaptureConfigTest, PhotographsTopsAndBottomsInEveryScenery)
{
    const TemporaryFolder folder;
    const std::string file = folder.GetPath() + "/sheet";
    // One level in two themes, with a top and a bottom for each, makes the four photographs
    // checked below.
    CaptureConfig captures(services, {.sheet = LevelSheet::Plan{.levels = {41}, .themes = {0, 4}, .file = file + ".png"}});
    captures.Init();
    // The game quits by itself when the sheet is done; the limit keeps a sheet that never gets
    // done from hanging the test.
    for (int i = 0; i < 3000 && !stage.GetRuntime().HasQuit(); i++)
        stage.Step(Stage::FRAME);
    ASSERT_TRUE(stage.GetRuntime().HasQuit());
    const std::optional<PictureFile> sheet = PictureFile::Find(file);
    ASSERT_TRUE(sheet);
    // The photographs are 270 by 480 and stand below one another. The row arithmetic below depends
    // on this layout.
    EXPECT_EQ(sheet->GetSize(), Vec2(270, 4 * 480));
    const Bitmap bitmap = sheet->Draw(*ReadFile(sheet->GetPath()), 1);
    // Each shows something else in its middle; a closed curtain has one color there.
    std::set<std::set<std::uint32_t>> middles;
    for (int photo = 0; photo < 4; photo++) {
        const auto row = bitmap.argb.begin() + (photo * 480 + 120) * 270;
        const std::set<std::uint32_t> colors(row, row + 270);
        EXPECT_GT(colors.size(), 20U) << "photograph " << photo;
        middles.insert(colors);
    }
    // Equal color sets collapse into one entry, so four entries mean that no two photographs agree
    // on that line.
    EXPECT_EQ(middles.size(), 4U);
}

}
