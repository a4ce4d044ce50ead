#include "screens/Scenes.h"
#include "audio/AudioAnalytics.h"
#include "engine/Stage.h"
#include "foundation/AssetUtility.h"
#include "services/levels/ChapterConfig.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

Scenes::Scenes(Stage& stage)
    : m_loader(stage.GetScenes())
{
    m_loader.Register(INFINITE_LEVEL, [&stage](SceneObject& root) -> Routine {
        SceneObject& level = root.Adopt(stage.GetTemplates().Make(TemplateName("scenes/level")));
        // With the scene, so that the first picture of the level shows it.
        if (const int theme = stage.GetServices().Get<GameStateObject>().themeIndex; theme >= 0) {
            const ChapterConfig::Chapter& chapter = stage.GetServices().Get<ChapterConfig>().GetChapterForIndex(theme);
            level.Adopt(stage.GetTemplates().Make(AssetUtility::GetTemplate(chapter.ingameThemeTemplate)));
        }
        return {};
    });
}

void Scenes::GoToLevel()
{
    AudioAnalytics::AnnounceGameContextChange("ingame");
    m_loader.Load(INFINITE_LEVEL);
}

}
