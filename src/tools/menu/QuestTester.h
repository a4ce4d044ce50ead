#pragma once
#include "tools/menu/DebugPage.h"
#include <memory>
#include <string>

namespace zarn {

class DailyQuest;
class QuestBase;
class QuestManager;
enum class TileObjectType;

// Goes through a day of quests in a minute: completes them, claims the master quest, and lets the next day begin.
class QuestTester : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

    // Shown for a few seconds.
    void SetStatusText(std::string text);
    static std::string MakeGoalDebugString(const QuestBase* quest);
    void ExpireDailyTimer();

    // Made-up tasks.
    std::shared_ptr<DailyQuest> CreateDailyQuest() const;
    std::shared_ptr<DailyQuest> CreateDailyQuestPop(TileObjectType type, int amount) const;
    void GenerateMockDailyQuests();

private:
    void Inject(engine::Container& container) override;

    void DrawMasterQuest(DebugControls& controls);
    void CompleteMasterQuest();

    QuestManager* m_questManager = nullptr;
    std::string m_statusText;
    // In real seconds, while the page is seen.
    float m_statusTextTimeOut = 0;
};

}
