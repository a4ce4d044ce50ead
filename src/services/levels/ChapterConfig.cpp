/*
 * Looks up chapters, by position for the saga and by id for events.
 */
#include "services/levels/ChapterConfig.h"
#include "engine/core/RecordCode.h"
#include <algorithm>

template struct engine::Record<zarn::ChapterConfig>;

namespace zarn {

// With five chapters, index 9 gives the last and -1 the first. There must be at least one.
const ChapterConfig::Chapter& ChapterConfig::GetChapterForIndex(int index) const
{
    return chapters.at(static_cast<std::size_t>(std::clamp(index, 0, static_cast<int>(chapters.size()) - 1)));
}

const ChapterConfig::Chapter* ChapterConfig::GetEventChapter(std::string_view templateName) const
{
    const auto found = std::ranges::find(eventChapters, templateName, &Chapter::id);
    return found == eventChapters.end() ? nullptr : &*found;
}

}
