#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "services/levels/LevelInfoConfig.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class GameProgress;
class IChapterDatabase;
class ILocalization;
class Popup;
class PopupManager;
class TooltipSpawner;

// The card of a chapter: its land, its levels, and how many of their stars the player has. A tap leads there.
class ChapterPreview : public engine::Component {
public:
    // True while the chapter is locked. The pictures are those of all themes.
    bool Setup(int chapterNumber, const std::vector<engine::ImageName>& areaPreviewSprites, Popup& popup);

private:
    void Inject(engine::Container& container) override;
    void ShowStars(int maximum);
    void OnTapped();
    void OnLockedTapped();
    // The first one that could bring more stars, by its number in the whole saga; none in a chapter that is not yet won.
    std::optional<int> FindLevelToImprove() const;

    engine::Ref<engine::Text> m_chapterName;
    engine::Ref<engine::Text> m_chapterNumberText;
    engine::Ref<engine::Text> m_levels;
    engine::Ref<engine::Text> m_progressText;
    engine::Ref<engine::Image> m_progressFill;
    engine::Ref<engine::Image> m_areaPicture;
    engine::Ref<engine::SceneObject> m_lockedIndicator;
    engine::Ref<engine::SceneObject> m_allStarsIndicator;
    engine::Ref<TooltipSpawner> m_lockedTooltip;
    BOOST_DESCRIBE_CLASS(ChapterPreview, (Component), (), (),
        (m_chapterName, m_chapterNumberText, m_levels, m_progressText, m_progressFill, m_areaPicture, m_lockedIndicator, m_allStarsIndicator,
            m_lockedTooltip, OnTapped))

    const IChapterDatabase* m_chapterDatabase = nullptr;
    GameProgress* m_gameProgress = nullptr;
    const ILocalization* m_localization = nullptr;
    PopupManager* m_popupManager = nullptr;

    engine::Ref<Popup> m_popup;
    int m_chapterNumber = 0;
    // In the whole saga.
    int m_firstLevelInChapter = 0;
    int m_lastLevelInChapter = 0;
    bool m_locked = false;
};

}
