/*
 * Registers a builder for each of the three scenes and leads from one to another. The GoTo methods
 * tell the audio side first and then ask LoadSceneWithTransition, which either loads directly or
 * leaves the name in m_wanted. A single CoSwitch routine takes names from there until none is
 * left, so requests never run side by side. LoadScene goes past all this.
 */
#include "screens/Scenes.h"
#include "audio/AudioAnalytics.h"
#include "engine/Stage.h"
#include "engine/draw/PictureSet.h"
#include "foundation/AssetUtility.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/levels/SagaProgress.h"
#include "ui/popups/PopupManager.h"
#include "ui/transition/TransitionEffect.h"
#include <algorithm>
#include <utility>

using namespace engine;

namespace zarn {

Scenes::Scenes(Stage& stage)
    : m_stage(stage)
    , m_loader(stage.GetScenes())
{
    RegisterScene(START, "scenes/start");
    m_loader.Register(MAP, [this](SceneObject& root) { return BuildMap(root); });
    m_loader.Register(INFINITE_LEVEL, [this](SceneObject& root) { return BuildLevel(root); });
}

void Scenes::RegisterScene(const char* sceneName, const char* templateName)
{
    // The template's name is kept by value, because the builder runs long after this call.
    m_loader.Register(sceneName, [this, name = TemplateName(templateName)](SceneObject& root) -> Routine {
        root.Adopt(m_stage.GetTemplates().Make(name));
        return {};
    });
}

Routine Scenes::BuildMap(SceneObject& root)
{
    Templates& templates = m_stage.GetTemplates();
    root.Adopt(templates.Make(TemplateName("scenes/map")));
    // The hub and the chapter's land come when the map wakes, and have to be there at once.
    std::vector<ImageName> pictures = templates.GetImages(TemplateName("screens/PopupMainHub"));
    std::ranges::copy(templates.GetImages(TemplateName("map/level-button")), std::back_inserter(pictures));
    const Container& services = m_stage.GetServices();
    // Without a chapter, the pictures of the hub and the level buttons are awaited alone.
    if (const auto* chapter = services.Get<IChapterDatabase>().GetChapter(services.Get<SagaProgress>().GetLastPlayedChapterNum()))
        std::ranges::copy(templates.GetImages(AssetUtility::GetTemplate(chapter->chapter->chapterGraphic)), std::back_inserter(pictures));
    const PictureSet set(m_stage.GetScreen().GetPictures(), pictures);
    // The set lives in the routine's frame and so lasts through the wait. The map's builder does
    // not finish before the pictures are ready.
    const PictureSet* fetched = &set;
    co_await Until([fetched] { return fetched->IsReady(); });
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

// False while there is no scene at all.
bool Scenes::IsSceneLoaded(std::string_view sceneName) const
{
    const SceneObject* scene = m_loader.GetScene();
    return scene && scene->GetName() == sceneName;
}

void Scenes::LoadScene(const std::string& sceneName) { m_loader.Load(sceneName); }

void Scenes::LoadSceneWithTransition(std::string sceneName)
{
    // Whoever opens the game wants to play, and has the start screen to look at until then.
    if ((!m_loader.GetScene() && !m_loader.IsLoading()) || IsSceneLoaded(START))
        return LoadScene(sceneName);
    // A newer wish overwrites one not yet taken up: whoever asks for the map and then for the
    // level during the fade gets the level alone. A running routine finds the name by itself, so
    // no second one is begun.
    m_wanted = std::move(sceneName);
    if (!m_switching.IsRunning())
        m_switching = m_stage.GetRuntime().GetRoutines().Begin(*this, CoSwitch());
}

Routine Scenes::CoSwitch()
{
    TransitionEffect& transition = m_stage.GetServices().Get<PopupManager>().GetTransition();
    const TransitionEffect* curtain = &transition;
    // The outer loop catches a wish made while the curtain opens, and closes it again. The inner
    // one catches a wish made during loading, and serves it behind the same closed curtain.
    while (!m_wanted.empty()) {
        transition.FadeFromSceneToBlank({});
        co_await Until([curtain] { return !curtain->IsFading(); });
        while (!m_wanted.empty()) {
            // Pictures that nobody sees any more make room for the next ones.
            const Ref<SceneObject> scene = m_loader.GetScene();
            if (scene)
                scene->SetHidden(true);
            // The name is taken out before loading starts. Clearing it afterwards would wipe out a
            // wish made meanwhile, and a scene that failed would be tried again without end.
            Routine loading = m_loader.CoLoad(std::exchange(m_wanted, {}));
            try {
                co_await loading;
            } catch (...) {
                // The curtain opens again on the scene that was to be left.
                LogException("the way to another scene");
                // The reference taken before loading is what makes it possible to show the old
                // scene again.
                if (scene)
                    scene->SetHidden(false);
            }
        }
        transition.FadeFromBlankToScene();
        co_await Until([curtain] { return !curtain->IsFading(); });
    }
}

}
