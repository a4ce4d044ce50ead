/*
 * Keeps the player's piñata state and applies the rules in force to it. The shipped configuration
 * serves until a loaded one replaces it. Inject has to come before Initialize, which reads the
 * stored record and then listens for new configurations and for a change of user. Changes to the
 * free piñata's time or to a table's progress are saved at once, and Tick announces the moment
 * when the free piñata becomes ready. The star piñata's state lives in the game progress and is
 * changed through inventory operations.
 */
#include "meta/gacha/GachaManager.h"
#include "engine/core/RecordCode.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "foundation/TimeUtils.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/ServiceSignals.h"
#include "services/config/RemoteAppConfig.h"
#include "services/player/GameProgress.h"
#include "services/player/StoredRecord.h"
#include <algorithm>

template struct engine::Record<zarn::GachaManager::Data>;

using namespace engine;
using namespace std::chrono;

namespace zarn {

namespace {

const std::string KEY_GACHA_DATA = "GachaData";

}

GachaManager::GachaManager(Runtime& runtime, const RemoteAppConfigData& shipped)
    : Service(runtime)
    , m_random(runtime.GetRandom())
    , m_gachaConfig(shipped.gachaConfig)
{
}

void GachaManager::Inject(Container& services) { services.Get(m_userPrefs, m_featureUnlocks, m_gameProgress, m_inventory); }

void GachaManager::Initialize()
{
    // The record is read before the listeners are set up, and read again for another user, so that
    // no time or progress of the previous one stays behind.
    LogInfo("Init GachaManager");
    ReadPlayer();
    Listen<GameSignals::RemoteConfigsLoaded>([this](const RemoteAppConfig& config) { LoadConfig(config); });
    Listen<GameSignals::UserChanged>([this] {
        ReadPlayer();
        Dispatch<GameSignals::FreeGachaStateUpdated>();
    });
}

void GachaManager::ReadPlayer()
{
    m_data = ReadStoredRecord<Data>(*m_userPrefs, KEY_GACHA_DATA);
    // A new player's first free piñata comes with the next morning.
    if (m_data.freeGachaTime == UtcTime()) {
        // The default time stands for a record that has none yet. Saving at once keeps the wait
        // from being worked out anew at the next start.
        m_data.freeGachaTime = GetNextFreeGachaTime();
        Save();
    }
    // A free piñata that is ready already is not waited for, so Tick does not announce it.
    m_isWaiting = !HasFreeGacha();
    LogInfo(FormatText("Free gacha time: {0}", m_data.freeGachaTime));
}

void GachaManager::Save() { m_userPrefs->SetString(KEY_GACHA_DATA, Record<Data>::WriteText(m_data)); }

void GachaManager::Tick()
{
    if (!m_isWaiting || !HasFreeGacha())
        return;
    // Cleared before the signal goes out, so that each wait is announced once.
    m_isWaiting = false;
    Dispatch<GameSignals::FreeGachaStateUpdated>();
}

void GachaManager::LoadConfig(const RemoteAppConfig& remoteAppConfig)
{
    // A configuration without gacha data leaves the rules in force as they are. A new one does not
    // move the free piñata's time that is already stored.
    if (!remoteAppConfig.GetGachaConfigInstance().HasConfigData())
        return;
    LogInfo("Updating GachaConfig");
    m_gachaConfig = remoteAppConfig.GetGachaConfigInstance();
}

std::shared_ptr<const GachaLootTable> GachaManager::GetLootTable(LootTableCategory category) const
{
    return m_gachaConfig.GetLootTable(category, m_featureUnlocks->GetCurrentSagaLevel());
}

int GachaManager::GetLootTableProgress(const std::string& tableName) const
{
    const auto found = m_data.gachaProgress.find(tableName);
    // A table without an entry begins with its first set of fixed order.
    return found == m_data.gachaProgress.end() ? 0 : found->second;
}

void GachaManager::SaveLootTableProgress(const std::string& tableName, int progress)
{
    m_data.gachaProgress[tableName] = progress;
    Save();
}

bool GachaManager::HasFreeGacha() const
{
    // Not even the longest day of the year keeps the player waiting for longer: a clock that ran ahead was set right.
    constexpr hours LONGEST_WAIT(25);
    // One hour left means waiting, and a time that has passed means ready. A stored time 30 hours
    // ahead also counts as ready.
    const milliseconds wait = m_data.freeGachaTime - GetClock().GetUtc();
    return wait < milliseconds(0) || wait > LONGEST_WAIT;
}

UtcTime GachaManager::GetNextFreeGachaTime() const
{
    const Clock& clock = GetClock();
    const LocalTime now = clock.GetLocal();
    // The hour is set on the local calendar and only then turned into UTC. With 6 as the hour,
    // 05:00 gives 06:00 today and 07:00 gives 06:00 tomorrow.
    const LocalTime today = floor<days>(now) + hours(m_gachaConfig.GetData().freeGachaRegenerateTime);
    return TimeUtils::ToUtc(today < now ? today + days(1) : today, clock);
}

void GachaManager::ConsumeFreeGacha() { SetFreeGachaTime(GetNextFreeGachaTime()); }
// Negative seconds make the piñata ready at once, and so does anything above 90000, which is more
// than the 25 hours that HasFreeGacha accepts as a wait.
void GachaManager::CheatSetFreeGachaTimer(int secondsLeft) { SetFreeGachaTime(GetClock().GetUtc() + seconds(secondsLeft)); }

void GachaManager::SetFreeGachaTime(UtcTime time)
{
    m_data.freeGachaTime = time;
    // Tick has to watch again for the new time. The signal comes last, so that listeners who ask
    // find the new time in place.
    m_isWaiting = true;
    Save();
    Dispatch<GameSignals::FreeGachaStateUpdated>();
}

const PinataOffer* GachaManager::GetBasicPinataOffer() const
{
    const std::vector<PinataOffer>& offers = m_gachaConfig.GetData().pinataMenuOffers;
    // The first basic offer in the menu counts. The pointer leads into the configuration in force,
    // so do not keep it across LoadConfig.
    const auto found = std::ranges::find(offers, LootTableCategory::Basic, [](const PinataOffer& offer) { return offer.pinata.category; });
    return found == offers.end() ? nullptr : &*found;
}

bool GachaManager::HasEnoughTokensForBasicGacha() const
{
    const PinataOffer* offer = GetBasicPinataOffer();
    return offer && m_inventory->HasEnoughCurrency(offer->currency, offer->cost);
}

bool GachaManager::GetFeatureUnlocked() const { return m_featureUnlocks->HasUnlockedFeature(UnlockableFeature::Pinata); }

bool GachaManager::GetPremiumPinataUnlocked(int& unlockLevel) const
{
    const std::optional<int> level = m_featureUnlocks->FindUnlockLevelForFeature(UnlockableFeature::Pinata_Premium);
    unlockLevel = level.value_or(0);
    // IsOpen also lets through what the table does not name, so the level has to be there as well.
    return level && m_featureUnlocks->IsOpen(UnlockableFeature::Pinata_Premium);
}

void GachaManager::EnsureStarPinataInitialState()
{
    // This is a copy; a change only takes hold through the operation below. A requirement above 0
    // means the goal is set, so calling this again does not reset the player.
    StarPinataState state = m_gameProgress->GetCurrentStarPinataState();
    if (state.currentStarPinataRequirement > 0)
        return;
    state.Initialize(m_gachaConfig.GetData());
    m_inventory->Apply<ClaimStarGachaOperation>(state);
}

void GachaManager::ClaimStarPinata()
{
    StarPinataState state = m_gameProgress->GetCurrentStarPinataState();
    // The next goal follows the configuration in force now. The signal is sent after the
    // operation, so that listeners find the new state.
    state.MarkCurrentTargetReached(m_gachaConfig.GetData());
    m_inventory->Apply<ClaimStarGachaOperation>(state);
    Dispatch<GameSignals::InventorySync>();
}

GachaLootTable::RewardTypes GachaManager::GetRewardTypesToFilterOut(LootTableCategory category) const
{
    // Stays empty for categories handled in another way; nothing is then kept out of the draw.
    GachaLootTable::RewardTypes types;
    if (GachaExtensionMethods::GetUnAllowedRewardHandlingMode(category) == UnallowedRewardTypeHandlingMode::ExclusionFromLootTable)
        for (const CharacterType character : m_inventory->GetMaxedOutCharacters())
            types.push_back(GachaExtensionMethods::ToRewardType(character));
    return types;
}

std::vector<GachaItem> GachaManager::ExchangeMaxedOutCharacterTokens(std::vector<GachaItem> basket) const
{
    const int rate = m_gachaConfig.GetData().tokensToGemsExchangeRate;
    const std::vector<CharacterType> maxedOut = m_inventory->GetMaxedOutCharacters();
    for (GachaItem& item : basket) {
        if (!GachaExtensionMethods::IsCharacterTokens(item.rewardType)
            || !std::ranges::count(maxedOut, GachaExtensionMethods::ToCharacterType(item.rewardType)))
            continue;
        if (rate == 0)
            LogError("Tokens to gems exchange rate not configured");
        // At a rate of 10, 25 tokens become 2 gems and the remaining 5 are dropped, while 9 tokens
        // stay tokens.
        if (rate == 0 || item.amount < rate)
            continue;
        // Logged before the change, while the item still holds its tokens and their amount. Its
        // label stays the same afterwards.
        LogInfo(FormatText("Exchanged {0} {1} tokens to {2} gems", item.amount, item.ToInventoryItem().id, item.amount / rate));
        item.rewardType = GachaRewardType::HardCurrency;
        item.amount /= rate;
    }
    return basket;
}

}
