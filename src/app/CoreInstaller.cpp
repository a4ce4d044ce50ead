#include "app/CoreInstaller.h"
#include "audio/AudioSettings.h"
#include "audio/MiddlewareAudioWrapper.h"
#include "engine/Stage.h"
#include "engine/core/Preferences.h"
#include "engine/core/Record.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "engine/net/WebClient.h"
#include "engine/ui/DebugGui.h"
#include "foundation/FPS.h"
#include "foundation/Variables.h"
#include "foundation/definitions/AvatarConfig.h"
#include "foundation/definitions/IconConfig.h"
#include "gridview/TileViewConfig.h"
#include "level/bot/Bot.h"
#include "level/lessons/LessonManager.h"
#include "meta/badges/BadgeManager.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/events/NicknameGenerator.h"
#include "meta/features/FeatureConfig.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/gacha/GachaManager.h"
#include "meta/gacha/GachaProbabilityCalculator.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/MailboxConsumer.h"
#include "meta/mailbox/MessageHandlerFactory.h"
#include "meta/offers/TargetedOfferFactory.h"
#include "meta/offers/TargetedOfferManager.h"
#include "meta/quests/QuestManager.h"
#include "meta/shop/ShopManager.h"
#include "meta/tutorials/TutorialViewConfig.h"
#include "presentation/cutscenes/CutsceneConfig.h"
#include "presentation/effects/GameFxConfig.h"
#include "puzzle/config/GameData.h"
#include "screens/AppManager.h"
#include "screens/Scenes.h"
#include "screens/Screens.h"
#include "screens/shop/CardOfferConfig.h"
#include "services/BuildConfig.h"
#include "services/Localization.h"
#include "services/LogCollector.h"
#include "services/NetworkManager.h"
#include "services/Orvel.h"
#include "services/TimeManager.h"
#include "services/ads/AdsManager.h"
#include "services/ads/LegalDialogs.h"
#include "services/ads/LocalAds.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/analytics/PlaytestStatistics.h"
#include "services/backend/OrvelAssets.h"
#include "services/backend/nimb/OfflineSdk.h"
#include "services/bundles/AssetBundleDownloader.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/config/RemoteAppConfig.h"
#include "services/gameserver/ServerRequestHandler.h"
#include "services/levels/ChapterConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/GoalConfig.h"
#include "services/levels/LevelEntrance.h"
#include "services/levels/LevelLoader.h"
#include "services/levels/LevelResources.h"
#include "services/player/GameProgress.h"
#include "services/player/RatingPrompt.h"
#include "services/player/UserPrefs.h"
#include "services/social/FacebookManager.h"
#include "services/social/ICredentialStore.h"
#include "services/social/NoSocialNetwork.h"
#include "services/store/LocalStore.h"
#include "tools/CrashReporter.h"
#include "tools/DebugHud.h"
#include "tools/automation/OddrikAutomationController.h"
#include "tools/cloud/CloudFolder.h"
#include "tools/cloud/CloudStore.h"
#include "tools/menu/DebugUI.h"
#include "ui/effects/ParticleFlowEffect.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"
#include "ui/scene/DataEvent.h"

using namespace engine;

namespace zarn {

namespace {

UserFolder& GetUserFolder(Container& services)
{
    if (auto* folder = services.Find<UserFolder>())
        return *folder;
    return services.Add<UserFolder>(services.Add<TemporaryFolder>().GetPath());
}

// There are no cloud services here, so the game is offline, unless somebody has offered some to try out. Another form of them only needs
// another line.
void AddLibrary(Container& services)
{
    auto* cloud = services.Find<CloudFolder>();
    if (!cloud) {
        services.Offer<Nimb::NIMBSDK>(services.Add<Nimb::OfflineSdk>());
        return;
    }
    cloud->Connect(services.Get<BuildConfig>());
    services.Offer<Nimb::NIMBSDK>(cloud->GetLibrary());
}

const BuildConfig& GetBuildConfig(Container& services, const std::string& contentFolder)
{
    if (auto* build = services.Find<BuildConfig>())
        return *build;
    return services.Add<BuildConfig>(BuildConfig::Load(contentFolder + "/" + BuildConfig::ConfigFile));
}

void AddBackend(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    Runtime& runtime = stage.GetRuntime();
    AddLibrary(services);
    services.Offer<ICredentialStore>(services.Add<MemoryCredentialStore>());
    services.Offer<ISocialNetwork>(services.Add<NoSocialNetwork>());
    auto& ads = services.Add<AdsManager>(runtime, [&stage] {
        const Vec2 size = stage.GetScreen().GetView().GetPixelSize();
        return size.x / size.y;
    });
    if (services.Get<BuildConfig>().cheatsEnabled)
        services.Offer<IAds>(services.Add<LocalAds>(runtime));
    else
        services.Offer<IAds>(ads);
    services.Add<LegalDialogs>(runtime);
    services.Offer<IAssets>(services.Add<OrvelAssets>(services.Add<Orvel>(runtime)));
    services.Add<AssetBundleDownloader>(
        runtime, Record<AssetBundleConfigs>::ReadFile(contentFolder + "/balance/assetBundleConfigs.json"), contentFolder);
    services.Add<AssetBundleManager>(runtime);
    services.Add<FacebookManager>(runtime);
}

// In this order they are initialized and hear of a login: the player's values first, the rules before what follows them.
void AddPlayer(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    Runtime& runtime = stage.GetRuntime();
    UserFolder& folder = GetUserFolder(services);
    const BuildConfig& build = GetBuildConfig(services, contentFolder);
    if (auto* log = services.Find<LogCollector>())
        log->StartCollector(build.cheatsEnabled);
    auto& preferences = services.Add<Preferences>(runtime, folder);
    services.Add<WebClient>(runtime);
    auto& screens = services.Add<ServiceScreens>();
    RegisterScreens(screens, services);
    services.Offer<IServiceScreens>(screens);
    services.Add<ServerRequestHandler>(runtime);
    const RemoteAppConfigData shipped = RemoteAppConfigData::Load(contentFolder + "/balance");

    services.Offer<IUserPrefs>(services.Add<UserPrefs>(runtime, folder, preferences, build));
    services.Offer<ILocalization>(services.Add<Localization>(runtime, contentFolder + "/strings"));
    services.Add<GameConfig>(runtime, shipped);
    services.Add<RemoteAppConfig>(runtime, shipped);
    services.Add<GameProgress>(runtime);
    services.Add<NetworkManager>(runtime);
    services.Add<CharacterDatabase>(runtime, Record<Characters>::ReadFile(contentFolder + "/balance/characters.json"));
    services.Add<ZarnInventory>(runtime);
    services.Add<CalendarEventManager>(runtime);
    services.Add<NicknameGenerator>(runtime, shipped);
    services.Add<FeatureUnlockConfig>();
    services.Add<FeatureConfig>(Record<FeatureConfig>::ReadFile(contentFolder + "/balance/featureConfig.json"));
    services.Add<GachaManager>(runtime, shipped);
    services.Add<GachaProbabilityCalculator>();
    services.Add<ShopManager>(runtime, shipped);
    const auto catalog = Record<IStore::Catalog>::ReadFile(contentFolder + "/balance/localStore.json");
    if (auto* cloud = services.Find<CloudFolder>())
        services.Offer<IStore>(services.Add<CloudStore>(runtime, *cloud, catalog));
    else
        services.Offer<IStore>(services.Add<LocalStore>(runtime, catalog));
    services.Add<TargetedOfferFactory>(runtime);
    services.Add<TargetedOfferManager>(runtime, shipped);
    services.Add<Mailbox>(runtime);
    services.Add<BadgeManager>(runtime, shipped, Record<AutogeneratedIconMappingGroup>::ReadFile(contentFolder + "/balance/badgeIcons.json"));
    services.Add<QuestManager>(runtime, shipped);
    services.Add<IconMappingGroup>(Record<IconMappingGroup>::ReadFile(contentFolder + "/balance/questIcons.json"));
    services.Offer<MessageHandlerFactory>(services.Add<MessageHandlerFactoryImplementation>(services));
    services.Add<MailboxConsumer>();
    auto& lessons = services.Add<LessonManager>(runtime, shipped);
    services.Offer<TutorialManager>(lessons);
    services.Offer<ITutorialManager>(lessons);
    services.Add<ChapterConfig>(Record<ChapterConfig>::ReadFile(contentFolder + "/balance/chapterConfig.json"));
    services.Offer<IChapterDatabase>(services.Add<LevelLoader>(runtime, contentFolder + "/LevelData"));
    AddBackend(stage, contentFolder);
}

// What leads from level to level.
void AddLevels(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    services.Add<RatingPrompt>(stage.GetRuntime());
    services.Add<LevelResources>(contentFolder + "/LevelData/Levels");
    services.Add<GameStateObject>();
    services.Add<FPS>(stage.GetRuntime().GetClock());
    services.Add<PlaytestStatistics>(stage.GetRuntime());
    services.Offer<IAudioSessionReport>(services.Add<AnalyticsEvents>(stage.GetRuntime()));
    services.Add<TimeManager>(stage.GetRuntime().GetClock());
    services.Offer<IScenes>(services.Add<Scenes>(stage));
    services.Add<GameManager>(stage.GetRuntime());
    services.Add<SagaProgress>();
    services.Add<LevelEntrance>(stage.GetRuntime());
    if (services.Get<BuildConfig>().cheatsEnabled)
        services.Add<Bot>(stage.GetRuntime());
}

// Chinese, Japanese and Korean share letters, and each writes them in its own way.
void WriteInChosenLanguage(Container& services)
{
    auto& fonts = services.Get<Fonts>();
    auto& localization = services.Get<Localization>();
    fonts.SetLanguage(localization.GetCurrentLocale());
    services.Add<Connection>(localization.LocaleChanged.Listen([&fonts](const std::string& locale) { fonts.SetLanguage(locale); }));
}

// Only those who make the game have them.
void AddTools(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    services.Add<DebugGui>(stage.GetScreen(), stage.GetEvents(), contentFolder + "/fonts/NotoSans-Regular.ttf");
    services.Offer(stage.GetTree().GetRoot().AddChild("DebugUI").Add<DebugUI>());
    auto& hud = stage.GetTemplates().Create<DebugHud>(TemplateName("tools/debug-hud"), stage.GetTree().GetRoot());
    services.Offer(hud);
    services.Offer(*hud.GetObject().Get<OddrikAutomationController>());
}

}

void CoreInstaller::Install(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    AddPlayer(stage, contentFolder);
    services.Offer<IGameAudio>(services.Add<AudioSettings>(stage.GetRuntime()));
    services.Offer<IAudioWrapper>(stage.GetTemplates().Create<MiddlewareAudioWrapper>(TemplateName("audio-manager"), stage.GetTree().GetRoot()));
    services.Add<Variables>();
    services.Add<DataEvents>();
    services.Add<GameData>(GameData::Load(contentFolder + "/balance"));
    AddLevels(stage, contentFolder);
    services.Add<AvatarConfig>(Record<AvatarConfig>::ReadFile(contentFolder + "/balance/avatarConfig.json"));
    services.Add<TutorialViewConfig>(Record<TutorialViewConfig>::ReadFile(contentFolder + "/balance/tutorialViewConfig.json"));
    services.Add<IconConfig>(Record<IconConfig>::ReadFile(contentFolder + "/balance/iconConfig.json"));
    services.Add<GoalConfig>(Record<GoalConfig>::ReadFile(contentFolder + "/balance/goalConfig.json"));
    services.Add<CardOfferConfig>(Record<CardOfferConfig>::ReadFile(contentFolder + "/balance/cardOfferConfig.json"));
    services.Add<CutsceneConfig>(Record<CutsceneConfig>::ReadFile(contentFolder + "/balance/cutsceneConfig.json"));
    services.Add<TileViewConfig>(Record<TileViewConfig>::ReadFile(contentFolder + "/balance/tileViewConfig.json"));
    services.Add<GameFxConfig>(Record<GameFxConfig>::ReadFile(contentFolder + "/balance/gameFxConfig.json"));
    services.Add<ParticleFlowEffect>();
    services.Connect();
    services.Initialize();
    WriteInChosenLanguage(services);
    services.Get<LevelLoader>().LoadLocalData();
    PopupManager::Install(services, stage.GetTree().GetRoot());
    services.Offer(stage.GetTemplates().Create<AppManager>(TemplateName("app-manager"), stage.GetTree().GetRoot()));
    services.Offer(stage.GetTemplates().Create<CrashReporter>(TemplateName("crash-reporter"), stage.GetTree().GetRoot()));
    if (services.Get<BuildConfig>().cheatsEnabled)
        AddTools(stage, contentFolder);
}

}
