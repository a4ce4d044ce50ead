#include "app/CoreInstaller.h"
#include "audio/SilentAudio.h"
#include "engine/Stage.h"
#include "engine/core/Record.h"
#include "foundation/Variables.h"
#include "foundation/definitions/IconConfig.h"
#include "puzzle/config/GameData.h"
#include "puzzle/config/GoalConfig.h"
#include "services/Localization.h"
#include "services/levels/LevelResources.h"
#include "ui/effects/ParticleFlowEffect.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

void CoreInstaller::Install(Stage& stage, const std::string& contentFolder)
{
    Container& services = stage.GetServices();
    services.Offer<ILocalization>(services.Add<Localization>(contentFolder + "/strings/strings.csv"));
    services.Offer<IAudioWrapper>(services.Add<SilentAudio>());
    services.Add<Variables>();
    services.Add<GameData>(GameData::Load(contentFolder + "/balance"));
    services.Add<LevelResources>(contentFolder + "/LevelData/Levels");
    services.Add<IconConfig>(Record<IconConfig>::ReadFile(contentFolder + "/balance/iconConfig.json"));
    services.Add<GoalConfig>(Record<GoalConfig>::ReadFile(contentFolder + "/balance/goalConfig.json"));
    services.Add<ParticleFlowEffect>();
    services.Connect();
    services.Initialise();
    PopupManager::Install(services, stage.GetTree().GetRoot());
}

}
