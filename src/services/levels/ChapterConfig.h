#pragma once
#include "engine/core/Describe.h"
#include <string>
#include <string_view>
#include <vector>

namespace zarn {

// How the chapters of the saga and of events look, on the map and in their levels.
struct ChapterConfig {
    struct Chapter {
        std::string id = {};
        // The key of its name.
        std::string chapterDisplayName = {};
        // Both are paths such as "theme_meadow_day:templates/scenery/level-meadow-day".
        std::string chapterGraphic = {};
        std::string ingameThemeTemplate = {};
    };

    std::vector<Chapter> chapters = {};
    std::vector<Chapter> eventChapters = {};

    // The nearest one there is.
    const Chapter& GetChapterForIndex(int index) const;
    const Chapter* GetEventChapter(std::string_view templateName) const;
};
BOOST_DESCRIBE_STRUCT(ChapterConfig::Chapter, (), (id, chapterDisplayName, chapterGraphic, ingameThemeTemplate))
BOOST_DESCRIBE_STRUCT(ChapterConfig, (), (chapters, eventChapters))

}
