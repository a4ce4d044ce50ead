#include "screens/Scenes.h"
#include "audio/AudioAnalytics.h"
#include "engine/Stage.h"

using namespace engine;

namespace zarn {

Scenes::Scenes(Stage& stage)
    : m_loader(stage.GetScenes())
{
    m_loader.Register(INFINITE_LEVEL, [&stage](SceneObject& root) -> Routine {
        root.Adopt(stage.GetTemplates().Make(TemplateName("scenes/level")));
        return {};
    });
}

void Scenes::GoToLevel()
{
    AudioAnalytics::AnnounceGameContextChange("ingame");
    m_loader.Load(INFINITE_LEVEL);
}

}
