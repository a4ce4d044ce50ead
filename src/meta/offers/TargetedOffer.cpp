/*
 * Runs the life of one offer on top of values stored for the player under keys made from its
 * identifier. A trigger raises a count, a count that is high enough activates the offer, and an
 * expiry or a purchase ends it; CanTrigger then holds it back until the cooldown is over. Start
 * and end follow the device's clock, while CanTrigger compares them with the server's time
 * converted to that clock. Inject has to come before Initialize, which clears an expired offer
 * before the derived kind starts to count.
 */
#include "meta/offers/TargetedOffer.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "foundation/TimeUtils.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/shop/ShopManager.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/player/GameProgress.h"
#include "services/player/IUserPrefs.h"
#include "services/store/IStore.h"
#include <algorithm>

using namespace engine;
using namespace std::chrono;

namespace zarn {

namespace {

// Points in time are stored in units of 100 nanoseconds since the year 1.
using Ticks = duration<std::int64_t, std::ratio<1, 10'000'000>>;
constexpr milliseconds FIRST_TICK = sys_days(year(1) / January / 1).time_since_epoch();

// Two objects with the same identifier share these values, so only one of them should be counting.
// Stored offers are found by these endings; changing one loses their state.
std::string GetActiveKey(const std::string& offerId) { return offerId + "_offer_active"; }
std::string GetStartKey(const std::string& offerId) { return offerId + "_offer_start_utc"; }
std::string GetLocalStartKey(const std::string& offerId) { return offerId + "_offer_start"; }
std::string GetTriggerCountKey(const std::string& offerId) { return offerId + "_offer_trigger_count"; }

UtcTime ReadStart(const IUserPrefs& prefs, const Clock& clock, const std::string& offerId)
{
    const auto read = [&prefs](const std::string& key) { return FIRST_TICK + floor<milliseconds>(Ticks(prefs.GetLong(key))); };
    // SetOfferStart writes only the UTC key, so a local start is used until the offer is next
    // activated.
    if (prefs.HasString(GetStartKey(offerId)))
        return UtcTime(read(GetStartKey(offerId)));
    // Older versions of the game have stored what the local clock showed.
    return TimeUtils::ToUtc(LocalTime(read(GetLocalStartKey(offerId))), clock);
}

}

std::string TargetedOfferInfo::GetDiscountPercentage() const { return discountPercentage == 0 ? "" : FormatText("-{0:0%}", discountPercentage); }

TargetedOffer::TargetedOffer(Runtime& runtime, TargetedOfferInfo info)
    : m_clock(runtime.GetClock())
    , m_signals(runtime.GetSignals())
    , m_info(std::move(info))
{
}

void TargetedOffer::Inject(Container& services)
{
    services.Get(m_characters, m_userPrefs, m_shopManager, m_store, m_networkManager, m_gameProgress, m_mailbox);
}

void TargetedOffer::Initialize()
{
    // This comes before InitializeOffer because some kinds trigger right there, and CanTrigger
    // refuses while the offer is still marked active.
    if (GetActive() && IsOver()) {
        SetActive(false);
        SetTriggerCount(0);
    }
    Listen<GameSignals::NewPlayerStateReceived>([this](const PlayerStateResponse& state) { PlayerStateReceived(state); });
    InitializeOffer();
}

void TargetedOffer::Dispose()
{
    m_isDisposed = true;
    m_connections.clear();
}

std::shared_ptr<const ShopProduct> TargetedOffer::GetShopProduct() const { return m_shopManager->GetConfig().FindProduct(m_info.iapID); }
std::shared_ptr<const ShopProduct> TargetedOffer::GetReferenceShopProduct() const
{
    return m_shopManager->GetConfig().FindProduct(m_info.referenceIapID);
}

bool TargetedOffer::GetActive() const { return m_userPrefs->GetInt(GetActiveKey(m_info.offerID)) == 1; }
void TargetedOffer::SetActive(bool active) { m_userPrefs->SetInt(GetActiveKey(m_info.offerID), active); }
int TargetedOffer::GetTriggerCount() const { return m_userPrefs->GetInt(GetTriggerCountKey(m_info.offerID)); }
void TargetedOffer::SetTriggerCount(int count) { m_userPrefs->SetInt(GetTriggerCountKey(m_info.offerID), count); }
UtcTime TargetedOffer::GetOfferStart() const { return ReadStart(*m_userPrefs, m_clock, m_info.offerID); }
void TargetedOffer::SetOfferStart(UtcTime start)
{
    // A tick is a ten-thousandth of a millisecond, counted from FIRST_TICK: the start of 1970 is
    // stored as 621355968000000000.
    m_userPrefs->SetLong(GetStartKey(m_info.offerID), Ticks(start.time_since_epoch() - FIRST_TICK).count());
}
UtcTime TargetedOffer::GetOfferEnd() const { return GetOfferStart() + seconds(m_info.duration); }
UtcTime TargetedOffer::GetCooldownEnd() const { return GetOfferEnd() + seconds(m_info.cooldown); }

milliseconds TargetedOffer::GetTimeLeft() const
{
    // With a duration of 3600 seconds, 600 seconds after the start 3000000 milliseconds are left,
    // and after 3700 seconds -100000. An inactive offer, or one whose start lies ahead, has 0.
    const UtcTime now = m_clock.GetUtc();
    return GetActive() && now > GetOfferStart() ? GetOfferEnd() - now : milliseconds(0);
}

bool TargetedOffer::IsForSale() const
{
    const std::shared_ptr<const ShopProduct> product = GetShopProduct();
    // Tokens of a character that the database does not know do not stop the sale.
    return product && m_store->FindItem(m_info.iapID) && std::ranges::none_of(product->bundleItems, [this](const BundleItem& item) {
        const CharacterConfig* character = item.type == ItemType::CharacterTokens ? m_characters->FindById(item.id) : nullptr;
        return character && m_characters->IsCharacterLevelMaxedOut(*character);
    });
}

// A start that lies ahead only waits for the clock, unless that will take days.
bool TargetedOffer::IsValidTime(const IUserPrefs& prefs, const Clock& clock, const TargetedOfferInfo& info)
{
    const UtcTime start = ReadStart(prefs, clock, info.offerID);
    const UtcTime now = clock.GetUtc();
    // With a duration of 3600, a start at 10:00 is valid until just before 11:00. A start 26 hours
    // ahead is not valid, one 20 hours ahead is.
    return start <= now + days(1) && now < start + seconds(info.duration);
}

UtcTime TargetedOffer::GetCurrentServerTime() const
{
    const GameServerConnection& connection = m_networkManager->GetConnection();
    return connection.ToDeviceTime(connection.GetCurrentTimeSec());
}

// The server gives milliseconds, the connection takes seconds. Until a player state names this
// offer the value is 0, so the purchase counts as long past.
UtcTime TargetedOffer::GetLastPurchase() const { return m_networkManager->GetConnection().ToDeviceTime(m_lastPurchaseTime / 1000); }

bool TargetedOffer::CanTrigger() const
{
    const UtcTime now = GetCurrentServerTime();
    // The last start lies a day ahead when the clock ran ahead then, and was set right.
    const bool hasCooledDown = now >= GetCooldownEnd() || GetOfferStart() > now + days(1);
    // The cooldown is measured twice, from the last purchase and from the end of the last offer.
    // With a duration of one day and a cooldown of two, an offer that began on day 0 can count
    // again on day 3, if the last purchase is two days old by then. A minimumLevel of 10 asks for
    // level 11.
    return !GetActive() && now - GetLastPurchase() >= seconds(m_info.cooldown) && hasCooledDown
        && m_info.minimumLevel < m_gameProgress->GetHighestSagaLevelNumberReached();
}

void TargetedOffer::OnTrigger()
{
    // A trigger that finds the offer expired only ends it and is not counted. With a triggerValue
    // of 3, the third counted trigger activates the offer.
    if (CanTrigger()) {
        SetTriggerCount(GetTriggerCount() + 1);
        CheckOffer();
    } else if (GetActive() && IsOver()) {
        SetActive(false);
    }
}

void TargetedOffer::CheckOffer()
{
    if (GetTriggerCount() >= m_info.triggerValue)
        Activate();
}

void TargetedOffer::Activate()
{
    // The state is stored before the signal goes out, so that listeners find an active offer with
    // its new start. The manager copies the definition on that signal, so changes to m_info must
    // be made before this call. The message carries the identifier that OfferMessageHandler
    // compares with the primary offer.
    SetTriggerCount(0);
    SetActive(true);
    SetOfferStart(m_clock.GetUtc());
    m_signals.Get<GameSignals::TargetedOfferActivated>().Dispatch(*this);
    m_mailbox->AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_SPECIAL_OFFER, m_info.offerID, 1, MessageImportance::Important);
}

void TargetedOffer::PlayerStateReceived(const PlayerStateResponse& state)
{
    // A state that does not name this offer leaves the last known purchase time as it is.
    const auto found = std::ranges::find(state.offers, m_info.offerID, &OfferResponse::offerId);
    if (found != state.offers.end())
        OnPurchaseMade(*found);
}

void TargetedOffer::OnPurchaseMade(const OfferResponse& offer) { m_lastPurchaseTime = offer.purchaseTime; }

void TargetedOffer::Purchase(Callback<const ShopProduct&> onSuccess, Callback<> onError)
{
    const std::shared_ptr<const ShopProduct> product = GetShopProduct();
    if (!product)
        return onError();
    // Paying can take longer than this object lasts, and even the player may be another one then.
    const auto onGranted = [self = shared_from_this(), product, userId = m_userPrefs->GetCurrentUserId(), onSuccess] {
        if (self->m_userPrefs->GetCurrentUserId() == userId)
            self->SetActive(false);
        onSuccess(*product);
    };
    m_store->Purchase(m_info.iapID, {*m_shopManager, onGranted}, std::move(onError));
}

}
