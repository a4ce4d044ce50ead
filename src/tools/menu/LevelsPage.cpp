/*
 * Lists the saga's levels as buttons, below a line about the current one. A press prepares the
 * level through GameManager and then lets DebugUI leave for it.
 */
#include "tools/menu/LevelsPage.h"
#include "engine/core/TextFormatter.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include "tools/menu/DebugUI.h"
#include <boost/algorithm/string/join.hpp>

using namespace engine;

namespace zarn {

void LevelsPage::Draw(DebugControls& controls)
{
    DrawCurrentLevel(controls);
    const IChapterDatabase& chapters = m_services->Get<IChapterDatabase>();
    // Runs on through the chapters: if chapter 1 has 20 levels, the first of chapter 2 is number
    // 21.
    int number = 0;
    for (int chapter = 1; chapter <= chapters.GetChapterCount(); chapter++)
        for (int level = 1; level <= chapters.GetLevelCountInChapter(chapter); level++)
            LevelButton(controls, ++number, chapter, level);
}

void LevelsPage::DrawCurrentLevel(DebugControls& controls) const
{
    const GameStateObject& state = m_services->Get<GameStateObject>();
    if (!state.levelManager || state.levelSequenceName.empty())
        return;
    std::string text = "Current level: " + state.levelSequenceName + " ";
    // May be null when the database does not know the name; then the line shows the name without
    // tags.
    const LevelInfoConfig::LevelMetaData* level = m_services->Get<IChapterDatabase>().FindLevelByName(state.levelSequenceName);
    if (level && !level->tags.empty())
        text += "(" + boost::algorithm::join(level->tags, ", ") + ")";
    controls.Row().Label(text);
}

void LevelsPage::CustomLevelButton(DebugControls& controls, const std::string& levelName)
{
    controls.Row().SimpleButton(levelName, [this, levelName] {
        m_services->Get<GameManager>().PrepareLevelByName(levelName);
        m_menu->GoToPreparedLevel();
    });
}

void LevelsPage::LevelButton(DebugControls& controls, int number, int chapter, int level)
{
    // The result is used unchecked, so chapter and level must lie within the counts that Draw
    // loops over, both starting at 1.
    const std::string& name = m_services->Get<IChapterDatabase>().GetLevel(chapter, level)->levelName;
    controls.Row().SimpleButton(FormatText("{0} ({1}) {2}", number, LevelPlace{chapter, level}.ToString(), name), [this, chapter, level] {
        // Preparing comes first, because GoToPreparedLevel starts whatever the game state holds.
        m_services->Get<GameManager>().PrepareSagaLevel(chapter, level);
        m_menu->GoToPreparedLevel();
    });
}

}
