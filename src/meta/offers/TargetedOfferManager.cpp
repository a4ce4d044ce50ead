/*
 * Keeps the live offers of the current player and decides which of them is shown. InitializeOffers
 * builds them from two sources: the stored cache of offers that had begun, and the configuration.
 * Each activation is signalled back here and written to the cache, so that a running offer
 * survives a restart with the definition it began with. A change of user empties everything until
 * offers are set up again.
 */
#include "meta/offers/TargetedOfferManager.h"
#include "engine/core/RecordCode.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "meta/offers/TargetedOffer.h"
#include "meta/offers/TargetedOfferFactory.h"
#include "services/ServiceSignals.h"
#include "services/config/RemoteAppConfig.h"
#include "services/gameserver/ServerReplies.h"
#include "services/player/StoredRecord.h"
#include <algorithm>

template struct engine::Record<zarn::TargetedOfferManager::OffersCache>;

using namespace engine;

namespace zarn {

namespace {

const std::string KEY_OFFERS_CACHE = "OffersCache";

}

TargetedOfferManager::TargetedOfferManager(Runtime& runtime, const RemoteAppConfigData& shipped)
    : Service(runtime)
    , m_offerConfig(shipped.targetedOfferConfig)
{
}

void TargetedOfferManager::Inject(Container& services) { services.Get(m_userPrefs, m_factory); }

void TargetedOfferManager::Initialize()
{
    LogInfo("Init TargetedOfferManager");
    Listen<GameSignals::RemoteConfigsLoaded>([this](const RemoteAppConfig& config) { LoadConfig(config); });
    Listen<GameSignals::TargetedOfferActivated>([this](const TargetedOffer& offer) { OnTargetedOfferActivated(offer); });
    // The times are kept here as well as in the offers, because AddOffer asks about offers that
    // may have no object yet.
    Listen<GameSignals::NewPlayerStateReceived>([this](const PlayerStateResponse& state) {
        for (const OfferResponse& offer : state.offers)
            m_purchaseTimes[offer.offerId] = offer.purchaseTime;
    });
    Listen<GameSignals::UserChanged>([this] {
        DisposeOffers();
        m_cache = {};
        m_purchaseTimes.clear();
    });
}

// Only the definitions change. Live offers keep their own copy until InitializeOffers builds them
// anew, and without remote data the earlier definitions stay.
void TargetedOfferManager::LoadConfig(const RemoteAppConfig& remoteAppConfig)
{
    if (!remoteAppConfig.GetTargetedOfferConfig().HasConfigData())
        return;
    LogInfo("Updating TargetedOfferManager");
    m_offerConfig = remoteAppConfig.GetTargetedOfferConfig();
}

void TargetedOfferManager::InitializeOffers()
{
    DisposeOffers();
    // Cached offers come first, so a running one keeps its old terms even if the configuration has
    // changed or dropped it. The loop walks over a list of its own, so an activation that saves
    // m_cache meanwhile does not disturb it.
    for (const TargetedOfferInfo& info : LoadCache().offers)
        if (TargetedOffer::IsValidTime(*m_userPrefs, GetClock(), info))
            m_offers.push_back(m_factory->Create(info));
    for (const TargetedOfferInfo& info : m_offerConfig.GetData().targetedOffers)
        if (!GetOfferById(info.offerID))
            m_offers.push_back(m_factory->Create(info));
    // An offer restored as active sends no activation signal. Without this step the save below
    // would drop it from the stored cache.
    for (const Offer& offer : m_offers)
        if (offer->GetActive())
            Remember(offer->GetInfo());
    SaveCache(m_cache);
}

void TargetedOfferManager::AddOffer(TargetedOfferInfo info)
{
    // An offer in the cache has already been active, and a new definition must not replace it.
    if (std::ranges::count(m_cache.offers, info.offerID, &TargetedOfferInfo::offerID))
        return;
    // Whoever has bought it during the event has had it.
    if (const auto bought = m_purchaseTimes.find(info.offerID); bought != m_purchaseTimes.end() && bought->second / 1000 >= info.startTime)
        return;
    if (const Offer replaced = GetOfferById(info.offerID)) {
        // Somebody else may still hold the old offer. If it went on listening, both objects would
        // raise the same stored count.
        replaced->Dispose();
        std::erase(m_offers, replaced);
    }
    m_offers.push_back(m_factory->Create(std::move(info)));
}

void TargetedOfferManager::DisposeOffers()
{
    for (const Offer& offer : m_offers)
        offer->Dispose();
    m_offers.clear();
}

TargetedOfferManager::Offers TargetedOfferManager::GetActiveOffers() const
{
    Offers active;
    std::ranges::copy_if(m_offers, std::back_inserter(active), [](const Offer& offer) { return offer->GetClaimable() && offer->IsForSale(); });
    return active;
}

TargetedOfferManager::Offer TargetedOfferManager::GetPrimaryOffer() const
{
    const Offers active = GetActiveOffers();
    // Among equal priorities the first in the list wins.
    const auto primary = std::ranges::max_element(active, {}, [](const Offer& offer) { return offer->GetInfo().priority; });
    return primary == active.end() ? nullptr : *primary;
}

TargetedOfferManager::Offer TargetedOfferManager::GetOfferAfter(const Offer& shown) const
{
    Offers offers = GetActiveOffers();
    // An offer that has expired or been sold meanwhile has no place in the order, so the round
    // starts again at the primary one.
    if (!std::ranges::count(offers, shown))
        return GetPrimaryOffer();
    // Offers below the shown one are left out, and the rest go round in list order. With
    // priorities A 5, B 3 and C 5, A is followed by C and C by A, while B is followed by C. An
    // offer that is left alone has no successor.
    std::erase_if(offers, [&](const Offer& offer) { return offer->GetInfo().priority < shown->GetInfo().priority; });
    if (offers.size() <= 1)
        return nullptr;
    const auto next = std::ranges::find(offers, shown) + 1;
    return next == offers.end() ? offers.front() : *next;
}

TargetedOfferManager::Offer TargetedOfferManager::GetOfferById(std::string_view id) const
{
    const auto found = std::ranges::find(m_offers, id, [](const Offer& offer) -> const std::string& { return offer->GetOfferID(); });
    return found == m_offers.end() ? nullptr : *found;
}

TargetedOfferManager::OffersCache TargetedOfferManager::LoadCache() const { return ReadStoredRecord<OffersCache>(*m_userPrefs, KEY_OFFERS_CACHE); }
void TargetedOfferManager::SaveCache(const OffersCache& cache) { m_userPrefs->SetString(KEY_OFFERS_CACHE, Record<OffersCache>::WriteText(cache)); }

// During Create the offer is not in m_offers yet, so its definition is taken from the signal and
// not looked up by identifier.
void TargetedOfferManager::OnTargetedOfferActivated(const TargetedOffer& offer)
{
    Remember(offer.GetInfo());
    SaveCache(m_cache);
}

// The first definition remembered for an identifier stays; a later one is ignored until the cache
// is emptied.
void TargetedOfferManager::Remember(const TargetedOfferInfo& info)
{
    if (!std::ranges::count(m_cache.offers, info.offerID, &TargetedOfferInfo::offerID))
        m_cache.offers.push_back(info);
}

}
