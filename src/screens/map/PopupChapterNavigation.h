#pragma once
#include "engine/core/Name.h"
#include "ui/popups/Popup.h"

namespace zarn {

class GameProgress;
class IChapterDatabase;
class ScrollList;

struct ChapterNavigationProperties {
    // The one that the hub showed, and shows again when the player chooses none.
    int currentChapter = 1;
};

// All chapters, one above the other as on the way through the valley. The player goes to any that is open.
class PopupChapterNavigation : public PopupWith<ChapterNavigationProperties> {
public:
    void OnBackButtonPress() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;

    engine::Ref<ScrollList> m_list;
    // By the themes' numbers.
    std::vector<engine::ImageName> m_areaPreviewSprites;
    BOOST_DESCRIBE_CLASS(PopupChapterNavigation, (Popup), (), (), (m_list, m_areaPreviewSprites))

    const GameProgress* m_gameProgress = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
};

}
