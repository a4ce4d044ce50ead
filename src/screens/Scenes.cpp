#include "screens/Scenes.h"
#include "audio/AudioAnalytics.h"
#include "engine/Stage.h"
#include "foundation/AssetUtility.h"
#include "services/levels/GameManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/transition/TransitionEffect.h"
#include <utility>

using namespace engine;

namespace zarn {

Scenes::Scenes(Stage& stage)
    : m_stage(stage)
    , m_loader(stage.GetScenes())
{
    RegisterScene(START, "scenes/start");
    RegisterScene(MAP, "scenes/map");
    m_loader.Register(INFINITE_LEVEL, [this](SceneObject& root) { return BuildLevel(root); });
}

void Scenes::RegisterScene(const char* sceneName, const char* templateName)
{
    m_loader.Register(sceneName, [this, name = TemplateName(templateName)](SceneObject& root) -> Routine {
        root.Adopt(m_stage.GetTemplates().Make(name));
        return {};
    });
}

Routine Scenes::BuildLevel(SceneObject& root)
{
    SceneObject& level = root.Adopt(m_stage.GetTemplates().Make(TemplateName("scenes/level")));
    // With the scene, so that the first picture of the level shows it.
    if (const ChapterConfig::Chapter* chapter = m_stage.GetServices().Get<GameManager>().GetCurrentChapterConfig())
        level.Adopt(m_stage.GetTemplates().Make(AssetUtility::GetTemplate(chapter->ingameThemeTemplate)));
    return {};
}

void Scenes::GoToStartScreen()
{
    AudioAnalytics::AnnounceGameContextChange("startscreen");
    LoadSceneWithTransition(START);
}

void Scenes::GoToMap()
{
    AudioAnalytics::AnnounceGameContextChange("map");
    LoadSceneWithTransition(MAP);
}

void Scenes::GoToLevel()
{
    AudioAnalytics::AnnounceGameContextChange("ingame");
    LoadSceneWithTransition(INFINITE_LEVEL);
}

bool Scenes::IsSceneLoaded(std::string_view sceneName) const
{
    const SceneObject* scene = m_loader.GetScene();
    return scene && scene->GetName() == sceneName;
}

void Scenes::LoadScene(const std::string& sceneName) { m_loader.Load(sceneName); }

void Scenes::LoadSceneWithTransition(std::string sceneName)
{
    if (!m_loader.GetScene() && !m_loader.IsLoading())
        return LoadScene(sceneName);
    m_wanted = std::move(sceneName);
    // On the manager, because it outlives the scene that is left.
    if (!m_switching.IsRunning())
        m_switching = m_stage.GetServices().Get<PopupManager>().BeginRoutine(CoSwitch());
}

Routine Scenes::CoSwitch()
{
    TransitionEffect& transition = m_stage.GetServices().Get<PopupManager>().GetTransition();
    while (!m_wanted.empty()) {
        bool isDone = false;
        const bool* done = &isDone;
        transition.FadeFromSceneToBlank({transition, [&isDone] { isDone = true; }});
        co_await Until([done] { return *done; });
        while (!m_wanted.empty()) {
            Routine loading = m_loader.CoLoad(std::exchange(m_wanted, {}));
            try {
                co_await loading;
            } catch (...) {
                // The curtain opens again on the scene that was to be left.
                LogException("the way to another scene");
            }
        }
        isDone = false;
        transition.FadeFromBlankToScene({transition, [&isDone] { isDone = true; }});
        co_await Until([done] { return *done; });
    }
}

}
