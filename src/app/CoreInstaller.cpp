#include "app/CoreInstaller.h"
#include "app/TemporaryFolder.h"
#include "audio/SilentAudio.h"
#include "engine/Stage.h"
#include "engine/core/Preferences.h"
#include "engine/core/Record.h"
#include "engine/core/UserFolder.h"
#include "foundation/Variables.h"
#include "foundation/definitions/IconConfig.h"
#include "level/GameManager.h"
#include "presentation/cutscenes/CutsceneConfig.h"
#include "puzzle/config/GameData.h"
#include "puzzle/config/GoalConfig.h"
#include "screens/Scenes.h"
#include "services/Localization.h"
#include "services/levels/ChapterConfig.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/LevelLoader.h"
#include "ui/effects/ParticleFlowEffect.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

namespace {

UserFolder& GetUserFolder(Container& services)
{
    if (auto* folder = services.Find<UserFolder>())
        return *folder;
    return services.Add<UserFolder>(services.Add<TemporaryFolder>().GetPath());
}

// What leads from level to level.
void AddLevels(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    services.Add<LevelResources>(contentFolder + "/LevelData/Levels");
    services.Add<ChapterConfig>(Record<ChapterConfig>::ReadFile(contentFolder + "/balance/chapterConfig.json"));
    services.Offer<IChapterDatabase>(services.Add<LevelLoader>(stage.GetRuntime(), contentFolder + "/LevelData"));
    services.Add<GameStateObject>();
    services.Add<Scenes>(stage);
    services.Add<GameManager>(stage.GetRuntime());
}

}

void CoreInstaller::Install(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    services.Add<Preferences>(stage.GetRuntime(), GetUserFolder(services));
    services.Offer<ILocalization>(services.Add<Localization>(contentFolder + "/strings/strings.csv"));
    services.Offer<IAudioWrapper>(services.Add<SilentAudio>());
    services.Add<Variables>();
    services.Add<GameData>(GameData::Load(contentFolder + "/balance"));
    AddLevels(stage, contentFolder);
    services.Add<IconConfig>(Record<IconConfig>::ReadFile(contentFolder + "/balance/iconConfig.json"));
    services.Add<GoalConfig>(Record<GoalConfig>::ReadFile(contentFolder + "/balance/goalConfig.json"));
    services.Add<CutsceneConfig>(Record<CutsceneConfig>::ReadFile(contentFolder + "/balance/cutsceneConfig.json"));
    services.Add<ParticleFlowEffect>();
    services.Connect();
    services.Initialise();
    services.Get<LevelLoader>().LoadLocalData();
    PopupManager::Install(services, stage.GetTree().GetRoot());
}

}
