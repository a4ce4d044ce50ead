#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Image;
}

namespace zarn {

class IAudioWrapper;
class PopupMainHub;

// Stands before a chapter's first level and leads back to the chapter before.
class PreviousChapterSelector : public engine::Component {
public:
    // The picture stands for the chapter to which this leads.
    void Setup(PopupMainHub& hub, engine::ImageName sign);
    // From where a reward flies that the chapter's last level has brought.
    engine::SceneObject& GetSpawnPoint() const { return *m_spawnPoint; }

private:
    void Inject(engine::Container& container) override;
    void OnTapped();

    engine::Ref<engine::Image> m_sign;
    engine::Ref<engine::SceneObject> m_spawnPoint;
    BOOST_DESCRIBE_CLASS(PreviousChapterSelector, (Component), (), (), (m_sign, m_spawnPoint, OnTapped))

    IAudioWrapper* m_audio = nullptr;
    engine::Ref<PopupMainHub> m_hub;
};

// Stands behind a chapter's last level and leads on to the next chapter, once this one is won.
class NextChapterSelector : public engine::Component {
public:
    void Setup(PopupMainHub& hub, engine::ImageName sign, bool allowNextChapterAccess);

private:
    void Inject(engine::Container& container) override;
    void OnTapped();

    engine::Ref<engine::Image> m_sign;
    engine::Ref<engine::Button> m_button;
    BOOST_DESCRIBE_CLASS(NextChapterSelector, (Component), (), (), (m_sign, m_button, OnTapped))

    IAudioWrapper* m_audio = nullptr;
    engine::Ref<PopupMainHub> m_hub;
};

}
