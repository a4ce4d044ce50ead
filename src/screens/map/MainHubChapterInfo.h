#pragma once
#include "engine/scene/Component.h"
#include "services/levels/LevelInfoConfig.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class ILocalization;

// Names the chapter on the map, and shows how much of it is won.
class MainHubChapterInfo : public engine::Component {
public:
    struct Progress {
        int chapter = 0;
        // The last level that was won there.
        int level = 0;
    };

    void Setup(const LevelInfoConfig::Chapter& shownChapter, int shownChapterNumber, const Progress& player);

private:
    void Inject(engine::Container& container) override;

    engine::Ref<engine::Text> m_chapterName;
    engine::Ref<engine::Text> m_levels;
    engine::Ref<engine::Image> m_progressFill;
    BOOST_DESCRIBE_CLASS(MainHubChapterInfo, (Component), (), (), (m_chapterName, m_levels, m_progressFill))

    const ILocalization* m_localization = nullptr;
};

}
