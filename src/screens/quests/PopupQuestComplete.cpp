/*
 * Fills a short notice with a finished quest's icon, description and progress, then closes it by
 * itself. UpdateView starts the closing routine, which waits for the time limit from the
 * properties.
 */
#include "screens/quests/PopupQuestComplete.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/IconMappingGroup.h"
#include "meta/quests/DailyQuest.h"
#include "screens/quests/QuestView.h"
#include "ui/widgets/ValuesToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupQuestComplete> TYPE;

void PopupQuestComplete::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_questIcons);
}

void PopupQuestComplete::UpdateView()
{
    const QuestBase& quest = *m_props.quest;
    m_icon->SetPicture(m_questIcons->GetIcon(quest.iconId));
    m_description->SetText(QuestView::GetDescription(quest, *m_localization));
    const auto [progress, target] = QuestView::GetProgression(quest);
    m_progress->SetValue1(progress);
    m_progress->SetValue2(target);
    BeginRoutine(CoCloseInTime());
}

Routine PopupQuestComplete::CoCloseInTime()
{
    // The time limit counts from the filling of the view, so a limit shorter than the opening
    // animation is stretched until the popup has opened.
    co_await Seconds(m_props.timeLimit);
    // One that is just coming cannot close yet.
    co_await Until([this] { return !IsOpening(); });
    Close();
}

void PopupQuestComplete::DebugOpen()
{
    const auto quest = std::make_shared<DailyQuest>();
    quest->dailyQuestDisplayName = "Pop 80 red bubbles";
    quest->iconId = "quest_red";
    quest->objectives.push_back(std::make_unique<QuestObjective>(80));
    // Sets the progress to the target, so the sample shows 80 of 80 like a quest that is really
    // done.
    quest->objectives.front()->SetProgress(80);
    Open({.quest = quest});
}

}
