#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "services/bundles/AssetBundle.h"
#include <map>

namespace engine {
class Pictures;
class Templates;
}

namespace zarn {

class AssetBundleManager;
class IChapterDatabase;
class PopupMainHub;
class PopupManager;
class SagaProgress;

// The land of the chapter that the main hub shows. It goes where the hub's stage goes, and stays while something else has the hub's place.
class MapGround : public engine::Component {
private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnLateUpdate() override;
    void OnDestroyed() override;

    void Show(int chapterNumber);
    engine::Routine CoLoad(int chapterNumber);
    engine::Routine CoFetchPictures(engine::TemplateName ground);
    BOOST_DESCRIBE_CLASS(MapGround, (Component), (), (), ())

    AssetBundleManager* m_assetBundleManager = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    engine::Pictures* m_pictures = nullptr;
    PopupManager* m_popupManager = nullptr;
    const SagaProgress* m_progress = nullptr;
    engine::Templates* m_templates = nullptr;

    engine::Ref<const PopupMainHub> m_hub;
    int m_chapterNumber = 0;
    engine::Ref<engine::SceneObject> m_shown;
    bool m_isLoading = false;
    // By the chapter's number. They stay open as long as the map.
    std::map<int, engine::Ref<AssetBundle>> m_loadedAssetBundles;
};

}
