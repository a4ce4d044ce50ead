/*
 * Shows the ground of the chapter that the hub is on and moves it along with the hub's map.
 * OnLateUpdate compares the hub's chapter with the one last asked for, and a difference starts
 * CoLoad, which opens the bundles, waits for the pictures and swaps the grounds. Loads take turns
 * through m_isLoading, and one that a newer request has overtaken shows nothing.
 */
#include "screens/map/MapGround.h"
#include "engine/draw/PictureSet.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "foundation/AssetUtility.h"
#include "screens/map/PopupMainHub.h"
#include "services/ServiceSignals.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/levels/SagaProgress.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<MapGround> TYPE;

void MapGround::Inject(Container& container)
{
    container.Get(m_assetBundleManager, m_chapterDatabase, m_pictures, m_popupManager, m_progress, m_templates);
}

void MapGround::OnCreated()
{
    // Whoever comes home to the trophy trail and plays on has not seen the hub yet.
    Listen<GameSignals::CharacterSelectionStarted>([this] {
        // 0 means that no chapter has been asked for yet. Once there is a hub or a chosen chapter,
        // the signal changes nothing.
        if (!m_hub && m_chapterNumber == 0)
            Show(m_progress->GetLastPlayedChapterNum());
    });
}

void MapGround::OnDestroyed()
{
    for (const auto& [chapter, bundle] : m_loadedAssetBundles)
        m_assetBundleManager->UnloadBundle(bundle.Get());
}

void MapGround::OnLateUpdate()
{
    if (const auto* opened = m_popupManager->GetOpenedPopup<PopupMainHub>())
        m_hub = opened;
    // A level from another chapter brings its land along, although its start dialog takes the hub's place.
    if (!m_hub)
        return;
    GetObject().SetWorldPosition(m_hub->GetMap().GetWorldPosition());
    if (m_hub->GetCurrentChapterNumber() != m_chapterNumber)
        Show(m_hub->GetCurrentChapterNumber());
}

void MapGround::Show(int chapterNumber)
{
    // Stored before the load begins, so that OnLateUpdate does not start the same load again in
    // the next frame.
    m_chapterNumber = chapterNumber;
    BeginRoutine(CoLoad(chapterNumber));
}

Routine MapGround::CoLoad(int chapterNumber)
{
    co_await Until([this] { return !m_isLoading; });
    // A login may have brought fewer chapters.
    const LevelInfoConfig::Chapter* chapter = m_chapterDatabase->GetChapter(chapterNumber);
    if (!chapter)
        co_return;
    // Raised only after the check above: a return with the flag still up would hold back the loads
    // that wait for it.
    m_isLoading = true;
    const std::string graphic = chapter->chapter->chapterGraphic;
    if (m_assetBundleManager->IsInitialized() && !m_loadedAssetBundles.contains(chapterNumber)) {
        AssetBundleAsync shared = m_assetBundleManager->GetBundleAsync("theme_shared");
        co_await shared;
        AssetBundleAsync theme = m_assetBundleManager->GetBundleAsync(AssetUtility::GetBundleName(graphic));
        co_await theme;
        m_loadedAssetBundles[chapterNumber] = theme.GetAssetBundle();
    }
    const TemplateName ground = AssetUtility::GetTemplate(graphic);
    Routine fetching = CoFetchPictures(ground);
    co_await fetching;
    // Lowered before the next check, so that a waiting load gets its turn even when this one is
    // out of date. If chapter 4 is asked for while 3 loads, 3 ends below and the old ground stays
    // until 4 is ready.
    m_isLoading = false;
    // The player may have gone on meanwhile.
    if (chapterNumber != m_chapterNumber)
        co_return;
    if (m_shown)
        m_shown->Destroy();
    m_shown = &m_templates->Create(ground, GetObject());
}

Routine MapGround::CoFetchPictures(TemplateName ground)
{
    const PictureSet set(*m_pictures, m_templates->GetImages(ground));
    // The set lives in this routine's frame, so the pointer in the condition stays valid for the
    // whole wait.
    const PictureSet* fetched = &set;
    co_await Until([fetched] { return fetched->IsReady(); });
}

}
