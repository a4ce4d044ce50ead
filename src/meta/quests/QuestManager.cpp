/*
 * Keeps the player's daily quests from the moment they are drawn until their rewards are paid.
 * Destroyed tiles and a periodic tick move them along; a quest that becomes complete comes back
 * through the QuestCompleted signal, which advances the master quest and saves. When a new batch
 * is drawn, quests whose reward still waits move to a second list and the others are dropped.
 * Smaller changes only set m_needSave, and Save writes both lists and the metadata together. The
 * tick does nothing until a remote configuration has been loaded.
 */
#include "meta/quests/QuestManager.h"
#include "engine/core/RecordCode.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/quests/DailyQuestGenerator.h"
#include "meta/quests/QuestScreens.h"
#include "puzzle/LevelSignals.h"
#include "services/BuildConfig.h"
#include "services/ILocalization.h"
#include "services/IServiceScreens.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/RemoteAppConfig.h"
#include "services/levels/GameStateObject.h"
#include "services/player/StoredRecord.h"
#include <algorithm>
#include <utility>

using namespace engine;

namespace zarn {

namespace {

// Stored progress is found by these keys, so renaming one loses what players have saved under it.
const std::string KEY_QUEST_DATA = "QuestData";
const std::string KEY_PENDING_QUEST_DATA = "PendingQuestData";
const std::string KEY_QUEST_META_DATA = "QuestMetaData";

struct QuestMetaData {
    UtcTime nextDailyQuestCreateTime = {};
    bool hasRefreshedQuests = false;
};
BOOST_DESCRIBE_STRUCT(QuestMetaData, (), (nextDailyQuestCreateTime, hasRefreshedQuests))

const PolymorphicCollection<QuestBase>& GetStoredQuests()
{
    // Reading and writing both go through this collection, so a new kind of quest has to be added
    // here.
    static const auto QUESTS = PolymorphicCollection<QuestBase>().Add<DailyQuest>("DailyQuest").Add<DailyMasterQuest>("DailyMasterQuest");
    return QUESTS;
}

std::vector<QuestManager::Quest> ReadQuests(const IUserPrefs& prefs, const std::string& key)
{
    std::vector<QuestManager::Quest> quests;
    // A daily quest without objectives has nothing missing and would count as complete, so such
    // entries are left out.
    for (std::unique_ptr<QuestBase>& quest : ReadStoredList(prefs, key, GetStoredQuests()))
        if (!quest->GetObjectives().empty())
            quests.push_back(std::move(quest));
    return quests;
}

const std::string ANALYTICS_ACTION = "reward_quest";

std::string GetAnalyticsName(const QuestBase& quest)
{
    // The master quest has no identifier of its own and gives "reward_quest_dailymaster"; a daily
    // quest with the identifier "q7" gives "reward_quest_q7".
    return ANALYTICS_ACTION + "_" + (quest.questType == QuestType::DailyMaster ? "dailymaster" : quest.uniqueId);
}

}

QuestManager::QuestManager(Runtime& runtime, const RemoteAppConfigData& shipped)
    : Service(runtime)
    , m_dailyQuestGenerationConfig(shipped.dailyQuestConfig)
{
}

void QuestManager::Inject(Container& services)
{
    services.Get(m_userPrefs, m_gameStateObject, m_localization, m_inventory, m_featureUnlockConfig, m_analyticsEvents, m_screens, m_buildConfig);
}

void QuestManager::Initialize()
{
    LogInfo("Init QuestManager");
    // The save comes after OnQuestCompleted, so that it includes the master quest's new progress.
    Listen<GameSignals::QuestCompleted>([this](QuestBase& quest) {
        OnQuestCompleted(quest);
        // The player reads of it now, and may leave the next moment.
        Save();
    });
    Listen<GameSignals::LevelCompleted>([this] { OnLevelCompleted(); });
    Listen<GameSignals::RemoteConfigsLoaded>([this](const RemoteAppConfig& config) { LoadConfig(config); });
    Listen<GameSignals::LevelFailed>([this] { SaveIfNeeded(); });
    Listen<GameSignals::LevelCompleted>([this] { SaveIfNeeded(); });
    Listen<GameSignals::UserChanged>([this] { Load(); });
    Load();
}

void QuestManager::LoadConfig(const RemoteAppConfig& remoteAppConfig)
{
    // Without data the former configuration stays in use, at first the shipped one.
    if (!remoteAppConfig.GetDailyQuestConfigInstance().HasConfigData())
        return;
    LogInfo("Updating QuestConfig");
    m_dailyQuestGenerationConfig = remoteAppConfig.GetDailyQuestConfigInstance();
    m_configLoaded = true;
}

void QuestManager::Tick()
{
    if (!m_configLoaded)
        return;
    m_delay += GetClock().GetDelta();
    if (m_delay <= 1)
        return;
    m_delay = 0;
    // Must come before the check for a new day: a quest that is found complete here then counts as
    // waiting and is carried over instead of dropped.
    UpdateStates();
    // Many close the game in the middle of a level, and have seen what is done.
    SaveIfNeeded();
    if (IsNewDayDue() && FeatureUnlocked())
        GenerateNewQuests();
}

bool QuestManager::IsNewDayDue() const
{
    // With a questsRegenTime of 14400, the longest wait is 28 hours, from midnight to 04:00 of the
    // next day. A batch drawn at 10:00 waits 18 hours.
    const auto wait = m_nextDailyQuestCreateTime - GetClock().GetUtc();
    // No day begins later than that: a clock that ran ahead was set right.
    const auto longestWait = std::chrono::days(1) + std::chrono::seconds(m_dailyQuestGenerationConfig.GetData().questsRegenTime);
    return wait < std::chrono::seconds(0) || wait > longestWait;
}

void QuestManager::UpdateStates()
{
    const UtcTime now = GetClock().GetUtc();
    // A copy: whoever hears of a completed quest may change the list.
    for (const Quest& quest : std::vector(m_quests)) {
        // A finished quest keeps its state after its end time, so its reward does not expire.
        if (quest->state == QuestState::Completed || quest->state == QuestState::Rewarded)
            continue;
        const bool hasStarted = now >= quest->startTime;
        // One that was done before it began is noticed now, even if the game was closed for as long as it lasted.
        const bool hasEnded = now > quest->endTime && quest->state != QuestState::NotStarted;
        // Expired is not final: if the clock is set back before the end time, the quest becomes
        // active again.
        SetQuestState(*quest, !hasStarted ? QuestState::NotStarted : hasEnded ? QuestState::Expired : QuestState::Active, false);
        // Tiles have counted while the clock was wrong, too.
        quest->CheckIfCompleted(GetRuntime().GetSignals());
    }
}

// Despite its name, forceNotify informs nobody; it only marks the data as unsaved even when the
// state stays the same.
void QuestManager::SetQuestState(QuestBase& quest, QuestState newState, bool forceNotify)
{
    m_needSave = m_needSave || forceNotify || quest.state != newState;
    quest.state = newState;
}

void QuestManager::GenerateNewQuests()
{
    // Has to run before Clear, which drops the list. Quests that are still pending from earlier
    // batches stay where they are.
    for (const Quest& quest : m_quests) {
        if (!quest->IsRewardWaiting())
            continue;
        SetQuestState(*quest, QuestState::Pending, false);
        m_pendingQuests.push_back(quest);
    }
    Clear();

    // Experience only counts once the player can look at it.
    const bool giveXp = m_featureUnlockConfig->IsOpen(UnlockableFeature::ProfileView);
    // The generator keeps only a reference to the configuration, so this pointer holds the data
    // alive while it draws.
    const std::shared_ptr<const QuestData> config = m_dailyQuestGenerationConfig.GetConfigData();
    const auto today = std::chrono::floor<std::chrono::days>(GetClock().GetUtc());
    // Set before the quests are drawn, because they take it as their end time. Drawn on a Monday
    // at 02:00 or at 22:00, a batch with a questsRegenTime of 14400 ends on Tuesday at 04:00.
    m_nextDailyQuestCreateTime = today + std::chrono::days(1) + std::chrono::seconds(config->questsRegenTime);
    DailyQuestGenerator(GetRuntime(), *this, *config, *m_localization).GenerateQuests(giveXp);
    m_hasRefreshedQuests = true;
    // At once, or the next start would draw others than those that the player has seen.
    Save();
    Dispatch<GameSignals::DailyQuestsStarted>();
}

void QuestManager::AddQuest(Quest quest)
{
    m_quests.push_back(std::move(quest));
    m_needSave = true;
}

void QuestManager::Clear()
{
    m_quests.clear();
    m_needSave = true;
}

void QuestManager::OnLevelCompleted()
{
    const auto& results = m_gameStateObject->results;
    // The level-up that unlocks quests brings the first batch at once, without waiting for the
    // tick or asking whether a new day is due.
    if (results && results->didLevelUp && std::ranges::count(results->featuresUnlockedAfterLevel, UnlockableFeature::Quests))
        GenerateNewQuests();
}

void QuestManager::HandleTileDestroyed(TileObjectType objType)
{
    // A copy: whoever hears of a completed quest may change the list.
    for (const Quest& quest : std::vector(m_quests))
        if (quest->HandleObjectDestroyed(objType, GetRuntime().GetSignals()))
            m_needSave = true;
}

void QuestManager::OnQuestCompleted(const QuestBase& quest)
{
    // The master quest's completion sends the same signal and ends here, so the nested call
    // neither counts further nor shows a screen.
    if (m_notificationsDisabled || quest.questType != QuestType::Daily)
        return;
    // The copy also shares ownership, so the quests stay alive if a listener replaces the list
    // meanwhile.
    const std::vector<Quest> quests = m_quests;
    for (const Quest& other : quests)
        other->HandleQuestCompleted(quest, GetRuntime().GetSignals());
    // The signal carries a plain reference, but the screen needs the shared pointer that belongs
    // to it.
    if (const auto found = std::ranges::find(quests, &quest, &Quest::get); found != quests.end())
        m_screens->Show(QuestCompleteScreen{.quest = *found});
}

// Pays a quest's reward once. A null quest calls neither callback. The quest is taken by value, so
// it outlives its removal from the pending list even when the caller passed an element of that
// list.
void QuestManager::CompleteQuest(Quest quest, const std::function<void(const std::vector<QuestCompleteResponse>&)>& onSuccess,
    const std::function<void(const std::string&)>& onFailure)
{
    if (!quest)
        return;
    // A screen may still hold a quest from before the user changed; its reward must not go to the
    // new player.
    if (quest->IsDisposed())
        return onFailure("The quest is another player's");
    // Read before the state changes below. A late quest pays its reward, but gives no experience
    // and sends no completion event.
    const bool isLate = quest->state == QuestState::Pending;
    if (!isLate && !quest->IsRewardWaiting())
        return onFailure("Quest state was " + std::string(GetEnumeratorName(quest->state)));

    std::erase(m_pendingQuests, quest);
    if (!quest->CalculateIsCompleted()) {
        onFailure("Quest not completed");
        return Save();
    }
    // Set before paying, so that a second request for the same quest is refused.
    SetQuestState(*quest, QuestState::Rewarded, false);
    const std::vector<QuestCompleteResponse> response = PayReward(*quest);
    if (!isLate) {
        PayExperience(*quest);
        m_analyticsEvents->QuestComplete(*quest);
    }
    // Saved before the caller hears of it, so that the stored quest is already marked as rewarded.
    Save();
    onSuccess(response);
}

std::vector<QuestManager::QuestCompleteResponse> QuestManager::PayReward(const QuestBase& quest)
{
    std::vector<QuestCompleteResponse> response;
    for (const QuestRewardItem& reward : quest.rewardItems) {
        // The response lists each reward, even one with a count of zero or less, which is not
        // deposited.
        response.push_back({.currencyType = reward.rewardType, .currencyGained = reward.rewardCount});
        if (reward.rewardCount <= 0)
            continue;
        const ItemType itemType = CurrencyTypeExtensions::ToItemType(reward.rewardType);
        auto deposit = std::make_unique<InventoryDepositOperation>("Quest", itemType, reward.rewardCount);
        deposit->desc = GetEnumeratorName(quest.questType);
        m_inventory->ApplyOperation(std::move(deposit));
        // Sent after the deposit, because it reports the balance that results from it.
        m_analyticsEvents->CurrencyGain(
            itemType, "", reward.rewardCount, m_inventory->GetCurrency(reward.rewardType), ANALYTICS_ACTION, GetAnalyticsName(quest));
    }
    return response;
}

void QuestManager::PayExperience(const QuestBase& quest)
{
    m_inventory->Apply<InventoryDepositOperation>("Quest", ItemType::Experience, quest.xpAmount);
    if (quest.xpAmount > 0)
        m_analyticsEvents->CurrencyGain(
            ItemType::Experience, "", quest.xpAmount, m_inventory->GetCount(ItemType::Experience), ANALYTICS_ACTION, GetAnalyticsName(quest));
}

// Finds the first quest of this type in any state, or null; GetActiveQuestByType passes over those
// that are not active.
QuestManager::Quest QuestManager::GetQuestByType(QuestType questType) const
{
    const auto found = std::ranges::find(m_quests, questType, &QuestBase::questType);
    return found == m_quests.end() ? nullptr : *found;
}

QuestManager::Quest QuestManager::GetActiveQuestByType(QuestType questType) const
{
    const auto found
        = std::ranges::find_if(m_quests, [&](const Quest& quest) { return quest->questType == questType && quest->state == QuestState::Active; });
    return found == m_quests.end() ? nullptr : *found;
}

bool QuestManager::FeatureUnlocked() const { return m_featureUnlockConfig->HasUnlockedFeature(UnlockableFeature::Quests); }
bool QuestManager::HasUnrewardedQuests() const { return std::ranges::any_of(m_quests, [](const Quest& quest) { return quest->IsRewardWaiting(); }); }

bool QuestManager::HasUnrewardedDailyQuests() const
{
    return std::ranges::any_of(m_quests, [](const Quest& quest) { return quest->questType == QuestType::Daily && quest->IsRewardWaiting(); });
}

void QuestManager::Load()
{
    // Others may still hold these quests. Disposing them in both lists tells the holders that they
    // are no longer valid, and CompleteQuest then refuses them.
    for (const auto* quests : {&m_quests, &m_pendingQuests})
        for (const Quest& quest : *quests)
            quest->Dispose();
    m_quests = ReadQuests(*m_userPrefs, KEY_QUEST_DATA);
    // The sort is stable, so quests with equal start times keep their stored order.
    std::ranges::stable_sort(m_quests, {}, &QuestBase::startTime);
    m_pendingQuests = ReadQuests(*m_userPrefs, KEY_PENDING_QUEST_DATA);
    const auto data = ReadStoredRecord<QuestMetaData>(*m_userPrefs, KEY_QUEST_META_DATA);
    m_nextDailyQuestCreateTime = data.nextDailyQuestCreateTime;
    m_hasRefreshedQuests = data.hasRefreshedQuests;
    // A change left over from the former user must not cause a save for this one.
    m_needSave = false;
    LogInfo("QuestManager Loaded\n" + m_userPrefs->GetString(KEY_QUEST_DATA, "[]"));
}

void QuestManager::Save()
{
    // One flag covers all three entries, so they are written together.
    m_needSave = false;
    m_userPrefs->SetString(KEY_QUEST_DATA, GetStoredQuests().Serialize(m_quests));
    m_userPrefs->SetString(KEY_QUEST_META_DATA, Record<QuestMetaData>::WriteText({m_nextDailyQuestCreateTime, m_hasRefreshedQuests}));
    m_userPrefs->SetString(KEY_PENDING_QUEST_DATA, GetStoredQuests().Serialize(m_pendingQuests));
}

void QuestManager::SetHasRefreshedQuests(bool hasRefreshed)
{
    // The exchange stores the new value and returns the old one, so an unchanged value costs no
    // save.
    if (std::exchange(m_hasRefreshedQuests, hasRefreshed) != hasRefreshed)
        Save();
}

void QuestManager::SaveIfNeeded()
{
    if (m_needSave)
        Save();
}

void QuestManager::DebugComplete(QuestBase& quest)
{
    if (!m_buildConfig->cheatsEnabled)
        return;
    quest.DebugComplete(GetRuntime().GetSignals());
    // A quest that is not active sends no signal and so causes no save, but its filled-in progress
    // still has to be written.
    m_needSave = true;
}

}
