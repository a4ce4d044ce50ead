#pragma once
#include "meta/quests/QuestScreens.h"
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class IconMappingGroup;
class ValuesToText;

// A short notice at the upper edge that a quest is done. The game goes on below it.
class PopupQuestComplete : public PopupWith<QuestCompleteScreen> {
public:
    void OnPopupPressed() { Close(); }
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    engine::Routine CoCloseInTime();

    engine::Ref<engine::Image> m_icon;
    engine::Ref<engine::Text> m_description;
    engine::Ref<ValuesToText> m_progress;
    BOOST_DESCRIBE_CLASS(PopupQuestComplete, (Popup), (), (), (m_icon, m_description, m_progress, OnPopupPressed))

    const IconMappingGroup* m_questIcons = nullptr;
};

}
