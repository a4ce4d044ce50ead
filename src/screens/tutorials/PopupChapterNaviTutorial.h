#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class ElementGroup;
}

namespace zarn {

class PopupMainHub;

// Shows that the chapter's name on the map leads to all chapters: everything else grows dark. A tap on the name opens them at once.
class PopupChapterNaviTutorial : public Popup {
private:
    void OnExitOpening() override;
    void OnDisabled() override;

    engine::Ref<engine::ElementGroup> m_background;
    float m_fadeTargetAlpha = 0.7F;
    // The map's caption stands here for a while.
    engine::Ref<engine::SceneObject> m_captionPlace;
    BOOST_DESCRIBE_CLASS(PopupChapterNaviTutorial, (Popup), (), (), (m_background, m_fadeTargetAlpha, m_captionPlace))

    engine::Ref<PopupMainHub> m_hub;
};

}
