#pragma once
#include "engine/scene/Service.h"
#include "meta/offers/OfferConfig.h"
#include <map>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class IUserPrefs;
class RemoteAppConfig;
class TargetedOffer;
class TargetedOfferFactory;
struct RemoteAppConfigData;

// Holds the offers that may come to the player, and those that have.
class TargetedOfferManager : public engine::Service {
public:
    // The definitions of offers that have begun. They run to their end, even when the configuration does not have them any more.
    struct OffersCache {
        std::vector<TargetedOfferInfo> offers = {};
    };
    using Offer = std::shared_ptr<TargetedOffer>;
    using Offers = std::vector<Offer>;

    TargetedOfferManager(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    void Inject(engine::Container& services);
    void Initialize();
    void LoadConfig(const RemoteAppConfig& remoteAppConfig);

    // Builds the offers anew: after every login, once the configuration and the levels are known.
    void InitializeOffers();
    // An offer that belongs to an event. Nothing changes when it has begun already.
    void AddOffer(TargetedOfferInfo info);

    const Offers& GetAllOffers() const { return m_offers; }
    // Those that the player can take now.
    Offers GetActiveOffers() const;
    // The most important of them, or none.
    Offer GetPrimaryOffer() const;
    // Offers that are at least as important as this one take turns. None when there is no other. One that is over gives way to any.
    Offer GetOfferAfter(const Offer& shown) const;
    // None when there is no such offer.
    Offer GetOfferById(std::string_view id) const;

    OffersCache LoadCache() const;
    void SaveCache(const OffersCache& cache);
    // For development.
    void ClearCache() { SaveCache({}); }

private:
    void OnTargetedOfferActivated(const TargetedOffer& offer);
    void Remember(const TargetedOfferInfo& info);
    void DisposeOffers();

    OfferConfig m_offerConfig;
    IUserPrefs* m_userPrefs = nullptr;
    TargetedOfferFactory* m_factory = nullptr;
    Offers m_offers;
    OffersCache m_cache;
    // By offer, as the server tells it, in milliseconds since 1970.
    std::map<std::string, std::int64_t> m_purchaseTimes;
};
BOOST_DESCRIBE_STRUCT(TargetedOfferManager::OffersCache, (), (offers))

}
