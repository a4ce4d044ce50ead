#pragma once
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/Scenes.h"
#include "services/config/RemoteAppConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "tests/Folders.h"
#include "ui/popups/PopupManager.h"
#include <functional>
#include <gmock/gmock.h>

namespace zarn {

// Who comes along into a level; None for whomever the player has chosen.
struct LevelCrew {
    CharacterType left = CharacterType::None;
    CharacterType right = CharacterType::None;
};

// A level of the saga, whose player has won all before it and needs no lessons, from the moment when the player can shoot. Time goes on only
// with Step.
class LevelSceneTest : public testing::Test {
protected:
    explicit LevelSceneTest(int sagaLevel = 1, LevelCrew crew = {})
    {
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        // At first, the game looks for newer rules.
        StepUntil([this] { return services.Get<RemoteAppConfig>().IsConfigsLoaded(); });
        services.Get<RemoteAppConfig>().SetFromJson(R"({"tutorialConfig": {"tutorialsEnabled": false}})");
        if (sagaLevel > 1)
            WinAllUpTo(sagaLevel - 1);
        gameManager().PrepareSagaLevel(sagaLevel);
        BringAlong(crew);
        gameManager().HandleLevelStart();
        services.Get<Scenes>().GoToLevel();
        StepUntil([this] { return FindLevel() && FindLevel()->GetGridInput().IsReadyForInput(); });
    }

    void WinAllUpTo(int sagaLevel)
    {
        const LevelPlace place = services.Get<IChapterDatabase>().GetLevelNumber(sagaLevel).value();
        services.Get<GameProgress>().SetCurrentChapter(place.chapter);
        services.Get<GameProgress>().SetLastLevel(place.level);
    }

    void BringAlong(LevelCrew crew)
    {
        GameStateObject& state = services.Get<GameStateObject>();
        const CharacterDatabase& characters = services.Get<CharacterDatabase>();
        if (crew.left != CharacterType::None) {
            state.leftCharacter = characters.FindByType(crew.left);
            state.leftCharacterLevel = 1;
        }
        if (crew.right != CharacterType::None) {
            state.rightCharacter = characters.FindByType(crew.right);
            state.rightCharacterLevel = 1;
        }
    }

    GameManager& gameManager() { return services.Get<GameManager>(); }
    LevelManager* FindLevel() { return stage.GetTree().GetRoot().GetInChildren<LevelManager>(); }

    void StepUntil(const std::function<bool()>& isReached)
    {
        for (int i = 0; i < 1200 && !isReached(); i++)
            stage.Step(engine::Stage::FRAME);
        ASSERT_TRUE(isReached()) << "the level stands still in " << (FindLevel() ? FindLevel()->GetState() : "no scene");
    }

    engine::Stage stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    engine::Container& services = stage.GetServices();
};

}
