#include "app/CoreInstaller.h"
#include "app/TemporaryFolder.h"
#include "audio/AudioSettings.h"
#include "audio/MiddlewareAudioWrapper.h"
#include "engine/Stage.h"
#include "engine/core/Preferences.h"
#include "engine/core/Record.h"
#include "engine/core/UserFolder.h"
#include "engine/net/WebClient.h"
#include "foundation/FPS.h"
#include "foundation/Variables.h"
#include "foundation/definitions/IconConfig.h"
#include "level/GameManager.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/events/NicknameGenerator.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "presentation/cutscenes/CutsceneConfig.h"
#include "puzzle/config/GameData.h"
#include "puzzle/config/GoalConfig.h"
#include "screens/Scenes.h"
#include "services/BuildConfig.h"
#include "services/Localization.h"
#include "services/NetworkManager.h"
#include "services/Orvel.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/analytics/PlaytestStatistics.h"
#include "services/config/RemoteAppConfig.h"
#include "services/gameserver/ServerRequestHandler.h"
#include "services/levels/ChapterConfig.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/LevelLoader.h"
#include "services/levels/LevelResources.h"
#include "services/player/GameProgress.h"
#include "services/player/UserPrefs.h"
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

// In this order they are initialised and hear of a login: the player's values first, the rules before what follows them.
void AddPlayer(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    Runtime& runtime = stage.GetRuntime();
    UserFolder& folder = GetUserFolder(services);
    const auto& build = services.Add<BuildConfig>(Record<BuildConfig>::ReadFile(contentFolder + "/" + BuildConfig::ConfigFile));
    auto& preferences = services.Add<Preferences>(runtime, folder);
    services.Add<WebClient>(runtime);
    services.Add<Orvel>();
    services.Add<ServerRequestHandler>(runtime);
    const RemoteAppConfigData shipped = RemoteAppConfigData::Load(contentFolder + "/balance");

    services.Offer<IUserPrefs>(services.Add<UserPrefs>(runtime, folder, preferences, build));
    services.Offer<ILocalization>(services.Add<Localization>(contentFolder + "/strings/strings.csv"));
    services.Add<GameConfig>(runtime, shipped);
    services.Add<RemoteAppConfig>(runtime, shipped);
    services.Add<GameProgress>(runtime);
    services.Add<NetworkManager>(runtime);
    services.Add<CharacterDatabase>(runtime, Record<Characters>::ReadFile(contentFolder + "/balance/characters.json"));
    services.Add<ZarnInventory>(runtime);
    services.Add<CalendarEventManager>(runtime);
    services.Add<NicknameGenerator>(runtime, shipped);
    services.Add<GachaManager>(runtime, shipped);
    services.Add<ChapterConfig>(Record<ChapterConfig>::ReadFile(contentFolder + "/balance/chapterConfig.json"));
    services.Offer<IChapterDatabase>(services.Add<LevelLoader>(runtime, contentFolder + "/LevelData"));
}

// What leads from level to level.
void AddLevels(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    services.Add<LevelResources>(contentFolder + "/LevelData/Levels");
    services.Add<GameStateObject>();
    services.Add<FPS>(stage.GetRuntime().GetClock());
    services.Add<PlaytestStatistics>(stage.GetRuntime());
    services.Offer<IAudioSessionReport>(services.Add<AnalyticsEvents>(stage.GetRuntime()));
    services.Add<Scenes>(stage);
    services.Add<GameManager>(stage.GetRuntime());
}

}

void CoreInstaller::Install(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    AddPlayer(stage, contentFolder);
    services.Add<AudioSettings>();
    services.Offer<IAudioWrapper>(stage.GetTemplates().Create<MiddlewareAudioWrapper>(TemplateName("audio-manager"), stage.GetTree().GetRoot()));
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
