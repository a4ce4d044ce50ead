/*
 * Keeps a player's belongings in step with the clock, the saved values and the character database.
 * Inject has to come before Initialize, which sets up saving and loads the items; from then on the
 * methods for lives work on m_lives, a pointer into the item list. Coins, experience and rewards
 * go in as operations, while the times of the lives are changed on the item itself and marked for
 * saving. Grant, Claim and ClaimGacha note the characters' states, apply their operation and then
 * let the characters grow. LevelUp pays with experience and passes its rewards through Grant.
 */
#include "meta/inventory/ZarnInventory.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "meta/badges/BadgeManager.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ProgressOperations.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/GameConfig.h"
#include "services/config/RemoteAppConfig.h"
#include "services/player/GameProgress.h"
#include "services/player/IUserPrefs.h"
#include <algorithm>
#include <stdexcept>

using namespace engine;
using namespace std::chrono;

namespace zarn {

void ZarnInventory::Inject(Container& services)
{
    services.Get(m_userPrefs, m_gameConfig, m_gameProgress, m_remoteAppConfig, m_networkManager, m_gachaManager, m_analyticsEvents,
        m_characterDatabase, m_badgeManager, m_calendarEvents);
}

void ZarnInventory::Initialize()
{
    Listen<GameSignals::UserChanged>([this] { Load(*m_userPrefs); });
    // Shortly before the player's values are stored: what somebody has won or paid for must not be lost when the same frame already
    // remembers the level or the free piñata that it came from.
    m_saving = GetRuntime().Listen(Phase::Draw, [this] {
        // Comes first because it may mark the inventory as changed, which the next line then saves
        // in the same frame.
        FollowClock();
        SaveIfNeeded();
    });
    // After these there may be no further frame, or another player's.
    Listen<GamePaused>([this] { SaveIfNeeded(); });
    Listen<GameQuitting>([this] { SaveIfNeeded(); });
    Listen<GameSignals::OnOrvelLoginStart>([this] { SaveIfNeeded(); });
    Load(*m_userPrefs);
}

void ZarnInventory::SaveIfNeeded()
{
    if (GetNeedToSave())
        Save(*m_userPrefs);
}

void ZarnInventory::OnInventoryDeserialized()
{
    // Has to run before the signal: whoever hears it may ask for lives, and m_lives may still
    // point at an item from before loading.
    EnsureBasicItems();
    // Gains not yet shown belong to the items from before, so they are dropped.
    m_gainedCoins = 0;
    m_gainedExperienceToVisualize = 0;
    Dispatch<GameSignals::InventoryLoaded>();
}

void ZarnInventory::EnsureBasicItems()
{
    // A deposit of 0 creates the entry without giving anything. The check is for the entry and not
    // its count, so a player who has spent all coins is left alone.
    for (const ItemType currency : {ItemType::SoftCurrency, ItemType::HardCurrency})
        if (!HasCountDefined(currency))
            Apply<InventoryDepositOperation>("Init", currency, 0);
    // Looked up anew on each call, since the items may have been replaced since the last one.
    m_lives = GetItem<LivesInventoryItem>(GetItems(), ItemType::Lives);
    if (m_lives)
        return;
    auto lives = std::make_unique<LivesInventoryItem>(ItemType::Lives, "", m_gameConfig->GetLives().initialCount);
    lives->lastLifeRefillTime = GetNow();
    // Taken before the move, which leaves the unique_ptr empty. The list owns the item from then
    // on.
    m_lives = lives.get();
    AddItem(std::move(lives));
}

void ZarnInventory::ClearEverything()
{
    // Between these two calls m_lives may point at an item that is gone, so nothing may ask for
    // lives there.
    InventoryBase::ClearEverything();
    EnsureBasicItems();
}

std::int64_t ZarnInventory::OnOperationApplied(std::unique_ptr<OperationBase> operation)
{
    // Has to be set before the move gives the operation away.
    operation->configSignature = m_remoteAppConfig->GetConfigSignature();
    return InventoryBase::OnOperationApplied(std::move(operation));
}

PlayerProfile& ZarnInventory::GetPlayerProfile() const { return m_networkManager->GetConnection().GetProfile(); }

void ZarnInventory::SetProfileFlag(std::int64_t flag)
{
    // The profile is changed first, and then its whole set of flags is handed on, so that both
    // places hold the same.
    GetPlayerProfile().SetFlag(flag);
    m_gameProgress->SetPlayerFlags(GetPlayerProfile().flags);
}

UtcTime ZarnInventory::GetNow() const { return GetClock().GetUtc(); }

int ZarnInventory::GetLivesCount()
{
    // Asking for the count can therefore change the item and send LivesRefilled.
    UpdateLivesCount();
    return m_lives->count;
}

int ZarnInventory::GetMaxLivesCount() const { return m_gameConfig->GetLives().refillableMaxCount; }

void ZarnInventory::UpdateLivesCount()
{
    const seconds period(m_gameConfig->GetLives().refillTimeSeconds);
    // A clock that ran ahead was set right; without this, the next life would be as far away as it had been wrong.
    if (m_lives->lastLifeRefillTime > GetNow())
        m_lives->lastLifeRefillTime = GetNow() - period - milliseconds(1);
    // After the correction above this is the period plus one millisecond, just past the limit
    // below, so one life comes at once.
    const milliseconds elapsed = GetNow() - m_lives->lastLifeRefillTime;
    // With full lives the time stays as it is and grows old; ConsumeLives starts it again.
    if (m_lives->count >= GetMaxLivesCount() || elapsed <= period)
        return;
    // Whole periods only: with 1800 seconds each, 4000 elapsed seconds give 2 periods. The time
    // moves on by 3600, and 400 seconds count towards the next life.
    const std::int64_t periods = elapsed / period;
    // What has passed of the running period goes on counting.
    m_lives->lastLifeRefillTime += periods * period;
    // After 10 periods a player with 3 of 5 lives gets 2. The limit is applied in 64 bits, before
    // the cast. The refill time has already moved, so a listener that asks for the count does not
    // start another refill.
    AddLives(static_cast<int>(std::min<std::int64_t>(periods, GetMaxLivesCount() - m_lives->count)));
    Dispatch<GameSignals::LivesRefilled>();
}

milliseconds ZarnInventory::GetTimeTillLiveRefill() const
{
    // Counts no lives itself, so it stays negative until UpdateLivesCount runs.
    return m_lives->lastLifeRefillTime + seconds(m_gameConfig->GetLives().refillTimeSeconds) - GetNow();
}

void ZarnInventory::SetTimeTillLiveRefill(int secondsLeft)
{
    // The reverse of GetTimeTillLiveRefill: with a period of 1800 seconds and 600 left, the last
    // refill is put 1200 seconds into the past.
    m_lives->lastLifeRefillTime = GetNow() - seconds(m_gameConfig->GetLives().refillTimeSeconds) + seconds(secondsLeft);
    SetNeedToSave();
}

void ZarnInventory::AddLives(int count) { AddCount(*m_lives, count); }

int ZarnInventory::RefillLives()
{
    // Lives above the maximum are kept: 7 of 5 would give -2, which becomes 0. GetLivesCount may
    // itself add lives that were due, and those are not in the returned number.
    const int missing = std::max(GetMaxLivesCount() - GetLivesCount(), 0);
    AddLives(missing);
    Dispatch<GameSignals::LivesRefilled>();
    return missing;
}

void ZarnInventory::ConsumeLives(int count)
{
    if (IsUnlimitedLivesActive())
        return;
    // From full lives the period starts now. With the old time, perhaps hours ago, the life taken
    // below would come straight back.
    if (GetLivesCount() >= GetMaxLivesCount()) {
        m_lives->lastLifeRefillTime = GetNow();
        SetNeedToSave();
    }
    ConsumeItem(m_lives, count);
}

LivesInventoryItem ZarnInventory::ReduceLive()
{
    LivesInventoryItem before;
    // Lives that are due may not be counted yet, but the old refill time is copied too, so
    // RestoreLivesState can still count them.
    before.CopyFrom(*m_lives);
    ConsumeLives(1);
    return before;
}

void ZarnInventory::RestoreLivesState(const LivesInventoryItem& saved)
{
    // Counts what is due first, so that the copy below includes it.
    UpdateLivesCount();
    LivesInventoryItem meanwhile;
    meanwhile.CopyFrom(*m_lives);
    // Only the count and the refill time go back; the end of unlimited lives is left alone.
    m_lives->count = saved.count;
    m_lives->lastLifeRefillTime = saved.lastLifeRefillTime;
    // Counts again from the saved time. Saved with 3 of 5 lives, 10 minutes into a period of 30,
    // and restored 25 minutes later, the player has 4.
    UpdateLivesCount();
    // What the player was given since then stays.
    if (meanwhile.count > m_lives->count)
        m_lives->CopyFrom(meanwhile);
    SetNeedToSave();
}

void ZarnInventory::AddUnlimitedLivesPeriod(int periodMinutes)
{
    // A running period is extended: 10 minutes left and 30 new ones make 40. One that is over has
    // a negative time, which must not shorten the new one.
    const UtcTime begin = GetNow() + std::max(GetUnlimitedLivesTime(), milliseconds(0));
    RefillLives();
    SetUnlimitedLivesEndTime(begin + minutes(periodMinutes));
}

void ZarnInventory::SetUnlimitedLivesEndTime(UtcTime end)
{
    // Read before the fields change, because it is worked out from them. Adding it to both times
    // keeps them on the clock from before it was set back, and GetUnlimitedLivesTime takes it off
    // again.
    const milliseconds setBack = GetClockSetBack();
    m_lives->unlimitedLivesEndTime = end + setBack;
    m_lives->unlimitedLivesSetTime = GetNow() + setBack;
    m_lives->clockSetBack = setBack;
    SetNeedToSave();
}

// The two come closer again with every minute, so the difference at first sight counts.
milliseconds ZarnInventory::GetClockSetBack() const
{
    // Set at 12:00 with the clock then put back to 11:00, this is 60 minutes. At 11:20 it is only
    // 40, but the remembered 60 counts. From 12:00 on the answer is zero.
    const milliseconds behind = m_lives->unlimitedLivesSetTime - GetNow();
    return behind > milliseconds(0) ? std::max(behind, m_lives->clockSetBack) : milliseconds(0);
}

// Nobody can tell whether a clock that was set back is wrong now or was wrong before. So unlimited lives go on for as long as they would have. If
// the old time returns meanwhile, they end when they would have; otherwise they are over, and do not begin again when it comes by itself.
void ZarnInventory::FollowClock()
{
    const milliseconds setBack = GetClockSetBack();
    if (setBack > milliseconds(0) && !IsUnlimitedLivesActive()) {
        // Has to come before the next call, which asks GetClockSetBack again: with the set time at
        // now the difference is zero, and the end is stored without a shift.
        m_lives->unlimitedLivesSetTime = GetNow();
        SetUnlimitedLivesEndTime(GetNow());
    } else if (setBack != m_lives->clockSetBack) {
        // Remembers the difference when it is first seen, and forgets it once the clock has caught
        // up. Without a change nothing is saved, although this runs in each frame.
        m_lives->clockSetBack = setBack;
        SetNeedToSave();
    }
}

void ZarnInventory::SyncUnlimitedLives(UtcTime serverEnd)
{
    UtcTime end = serverEnd;
    // Each win builds on the end so far, so the order counts. With a server end of 12:00, 30
    // minutes won at 11:50 lead to 12:30, and 15 more won at 12:40 to 12:55. An operation dated in
    // the future counts as if it were from now.
    for (const std::unique_ptr<OperationBase>& operation : GetOperations())
        if (const int won = operation->GetUnlimitedLivesMinutes(); won > 0)
            end = std::max(end, std::min(UtcTime(milliseconds(operation->time)), GetNow())) + minutes(won);
    SetUnlimitedLivesEndTime(end);
}

void ZarnInventory::ExpireUnlimitedLives()
{
    // Leaves a time of exactly zero, which IsUnlimitedLivesActive already takes as over.
    SetUnlimitedLivesEndTime(GetNow());
    RefillLives();
}

// With an end of 13:00 and a clock put back from 12:00 to 11:00, the two hours less the 60 minutes
// leave one hour, as before.
milliseconds ZarnInventory::GetUnlimitedLivesTime() const { return m_lives->unlimitedLivesEndTime - GetNow() - GetClockSetBack(); }

int ZarnInventory::GetCurrency(CurrencyType currency) const
{
    const ItemType type = CurrencyTypeExtensions::ToItemType(currency);
    if (type == ItemType::Unknown)
        throw std::invalid_argument("Unsupported currency type: " + std::string(GetEnumeratorName(currency)));
    return GetCount(type);
}

CharacterInventoryItem* ZarnInventory::GetCharacterItem(std::string_view characterId) const
{
    return GetItem<CharacterInventoryItem>(GetItems(), ItemType::Character, characterId);
}

std::vector<CharacterInventoryItem*> ZarnInventory::GetAllCharacterItems() const
{
    return GetItemsByType<CharacterInventoryItem>(GetItems(), ItemType::Character);
}

std::vector<std::string> ZarnInventory::GetUnlockedCharacterIds() const
{
    std::vector<std::string> ids;
    for (const CharacterInventoryItem* character : GetAllCharacterItems())
        ids.push_back(character->id);
    return ids;
}

bool ZarnInventory::HasEnoughCharacterTokens(std::string_view characterId, int requiredAmount) const
{
    return GetCharacterTokensCount(characterId) >= requiredAmount;
}

bool ZarnInventory::HasCountDefined(ItemType itemType, std::string_view itemId) const
{
    return GetItem<ConsumableInventoryItem>(GetItems(), itemType, itemId) != nullptr;
}

std::vector<CharacterType> ZarnInventory::GetMaxedOutCharacters() const
{
    std::vector<CharacterType> characters;
    // Goes through all characters that the database returns, not only those among the items.
    for (const CharacterConfig* config : m_characterDatabase->GetAllCharacters())
        if (m_characterDatabase->IsCharacterLevelMaxedOut(*config))
            characters.push_back(config->GetCharacter());
    return characters;
}

void ZarnInventory::OnLevelCompleteAddCoins(int coins)
{
    Apply<InventoryDepositOperation>(OPERATION_SOURCE_LEVEL_COMPLETE, ItemType::SoftCurrency, coins);
    m_gainedCoins += coins;
}

// Returns the sum and sets it to zero in one step, so the same coins are not reported twice.
int ZarnInventory::ConsumeGainedCoins() { return std::exchange(m_gainedCoins, 0); }

void ZarnInventory::AddExperience(int xp, const std::string& source)
{
    // Raises no level by itself; that takes a call to LevelUp.
    Apply<InventoryDepositOperation>(source, ItemType::Experience, xp);
    m_gainedExperienceToVisualize += xp;
}

int ZarnInventory::GetAmountOfAvailableLevelUps() const
{
    const PlayerProfileConfig& config = m_gameConfig->GetPlayerProfileConfig();
    const int first = m_gameProgress->GetPlayerLevel();
    int level = first;
    // Spends a copy of the experience: 250 points against costs of 100, 120 and 200 give two
    // levels, with 30 left over.
    for (int xp = GetCount(ItemType::Experience); level < config.GetMaxPlayerLevel(); level++) {
        const int cost = config.GetConfigForNextLevel(level).xpRequired;
        if (xp < cost)
            break;
        xp -= cost;
    }
    return level - first;
}

void ZarnInventory::LevelUpAndDepositRewards()
{
    int levelUps = 0;
    // A level without rewards still counts, since an empty list is not nullopt. The loop ends only
    // if applying a level-up uses up experience or raises the level.
    while (LevelUp())
        levelUps++;
    m_analyticsEvents->ItemGainFromLevelUp(m_gameProgress->GetPlayerLevel(), levelUps);
}

std::optional<ZarnInventory::Gains> ZarnInventory::LevelUp(const GrowthCalls& calls)
{
    if (GetAmountOfAvailableLevelUps() < 1)
        return std::nullopt;
    const int level = m_gameProgress->GetPlayerLevel();
    // A copy: the configuration may be replaced by whoever hears of the rewards.
    const PlayerLevelConfig step = m_gameConfig->GetPlayerProfileConfig().GetConfigForNextLevel(level);
    auto levelUp = std::make_unique<OperationPlayerLevelUp>(step.xpRequired, level + 1);
    levelUp->desc = "LevelUp " + std::to_string(level) + " to " + std::to_string(level + 1);
    // The id becomes the parent of the deposits below, which ties the rewards to this level-up.
    const std::int64_t levelUpId = ApplyOperation(std::move(levelUp));
    m_analyticsEvents->CurrencyUse(ItemType::Experience, "", step.xpRequired, "player_lvl_up");
    Gains gains;
    // Exchanged once, before the first reward is granted, so a character that reaches its last
    // level through one of them still gets its tokens from the rest.
    for (const BundleItem& reward : GetRewardsWithMaxedOutCharactersExchanged(step.rewards)) {
        m_analyticsEvents->GainBundleItem(reward, "reward_player_lvl_up");
        std::ranges::move(Grant({reward}, "LevelUp", levelUpId, calls), std::back_inserter(gains));
    }
    return gains;
}

ZarnInventory::Gains ZarnInventory::Grant(
    const std::vector<BundleItem>& items, const std::string& source, std::int64_t parentOpId, const GrowthCalls& calls)
{
    // Notes all states before the first deposit. Two packs of tokens for one character therefore
    // show the same state before, and the second shows the result of both.
    Gains gains = BeginGains(items);
    for (Gain& gain : gains) {
        const BundleItem& item = gain.item;
        const std::int64_t depositId
            = ApplyOperation(std::make_unique<InventoryDepositOperation>(source, item.type, item.amount, item.id), parentOpId);
        // Only the device counts these; the server follows.
        if (IsUnlimitedLives(item.type, item.id))
            AddUnlimitedLivesPeriod(item.amount);
        // The growth hangs on the deposit, and the deposit on parentOpId, so the chain of causes
        // is kept.
        Grow(gain, depositId, calls);
    }
    return gains;
}

ZarnInventory::Gains ZarnInventory::Claim(const std::string& bundleId)
{
    const ItemBundle* bundle = GetUnclaimedBundle(bundleId);
    if (!bundle)
        return {};
    // A server would refuse the claim, and with it all that the player has won since.
    if (bundle->isLocal)
        return Grant(ClaimBundle(bundleId)->items, "Shop");
    // Copies the items before the claim is applied, after which the bundle may no longer be there.
    Gains gains = BeginGains(bundle->items);
    const std::int64_t claimId = Apply<ClaimBundleOperation>(std::string(bundleId));
    for (Gain& gain : gains)
        Grow(gain, claimId, {});
    return gains;
}

ZarnInventory::Gains ZarnInventory::ClaimGacha(
    std::unique_ptr<ClaimGachaOperation> claim, const std::vector<BundleItem>& items, const GrowthCalls& calls)
{
    Gains gains = BeginGains(items);
    // The items themselves are not deposited here; only the claim is applied. The list has to name
    // what it brings, or a character's growth is missed.
    const std::int64_t claimId = ApplyOperation(std::move(claim));
    for (Gain& gain : gains)
        Grow(gain, claimId, calls);
    return gains;
}

ZarnInventory::Gains ZarnInventory::BeginGains(const std::vector<BundleItem>& items) const
{
    Gains gains;
    for (const BundleItem& item : items)
        gains.push_back({.item = item, .before = item.type == ItemType::CharacterTokens ? m_characterDatabase->GetState(item.id) : CharacterState()});
    return gains;
}

void ZarnInventory::Grow(Gain& gain, std::int64_t parentOpId, const GrowthCalls& calls)
{
    // For other items both states keep their default values.
    if (gain.item.type != ItemType::CharacterTokens)
        return;
    // Works with the tokens that are already there, so the deposit or claim has to be applied
    // first. The state after is read only when the upgrades are done.
    m_characterDatabase->AutoUpgradeCharacter(gain.item.id, parentOpId, calls.onUnlocked, calls.onUpgraded);
    gain.after = m_characterDatabase->GetState(gain.item.id);
}

std::vector<BundleItem> ZarnInventory::GetRewardsWithMaxedOutCharactersExchanged(const std::vector<BundleItem>& rewards) const
{
    const int rate = m_gachaManager->GetConfig().GetData().tokensToGemsExchangeRate;
    // Also keeps the division below from dividing by zero; the rewards then stay as they are.
    if (rate <= 0) {
        LogError("Tokens to gems exchange rate not configured");
        return rewards;
    }
    const std::vector<CharacterType> maxedOut = GetMaxedOutCharacters();
    std::vector<BundleItem> kept;
    int gems = 0;
    int gemsForTokens = 0;
    for (const BundleItem& reward : rewards) {
        // Too few for a gem stay tokens.
        if (reward.type == ItemType::CharacterTokens && reward.amount >= rate
            && std::ranges::count(maxedOut, CharacterTypeMethods::GetCharacterType(reward.id)))
            gemsForTokens += reward.amount / rate;
        else if (reward.type == ItemType::HardCurrency)
            gems += reward.amount;
        else
            kept.push_back(reward);
    }
    // Without an exchange the original list goes back, with its order and its separate gem
    // rewards.
    if (gemsForTokens <= 0)
        return rewards;
    // All gems become one entry at the end. At a rate of 10, 25 tokens give 2 gems, and with a
    // reward of 5 gems the entry holds 7.
    kept.push_back({.type = ItemType::HardCurrency, .amount = gems + gemsForTokens});
    return kept;
}

}
