#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Clock.h"
#include "engine/core/SignalHub.h"
#include "meta/offers/TargetedOfferInfo.h"
#include <memory>
#include <vector>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class CharacterDatabase;
class GameProgress;
class IStore;
class IUserPrefs;
class Mailbox;
class NetworkManager;
class ShopManager;
struct OfferResponse;
struct PlayerStateResponse;
struct ShopProduct;

// A product that is offered to the player for a while, after something has happened often enough. Each kind of offer counts something of
// its own. An offer is counting, then active, and then rests; where it stands is kept among the player's values, so it outlives this object.
class TargetedOffer : public std::enable_shared_from_this<TargetedOffer> {
public:
    TargetedOffer(engine::Runtime& runtime, TargetedOfferInfo info);
    virtual ~TargetedOffer() = default;
    virtual void Inject(engine::Container& services);
    void Initialize();
    // Another object has taken its place: it neither counts nor hears of anything any more.
    void Dispose();
    bool IsDisposed() const { return m_isDisposed; }

    const TargetedOfferInfo& GetInfo() const { return m_info; }
    const std::string& GetOfferID() const { return m_info.offerID; }
    const std::string& GetIapID() const { return m_info.iapID; }
    const std::string& GetReferenceIapID() const { return m_info.referenceIapID; }
    const std::string& GetValueTag() const { return m_info.valueTag; }
    const std::string& GetBackgroundID() const { return m_info.backgroundId; }
    std::string GetDiscountPercentage() const { return m_info.GetDiscountPercentage(); }
    // None when the shop does not know the product.
    std::shared_ptr<const ShopProduct> GetShopProduct() const;
    std::shared_ptr<const ShopProduct> GetReferenceShopProduct() const;

    bool GetActive() const;
    void SetActive(bool active);
    // When it last became active, by the device's clock.
    engine::UtcTime GetOfferStart() const;
    void SetOfferStart(engine::UtcTime start);
    engine::UtcTime GetOfferEnd() const;
    engine::UtcTime GetCooldownEnd() const;
    int GetTriggerCount() const;
    void SetTriggerCount(int count);
    // Negative once it is over, until somebody notices.
    std::chrono::milliseconds GetTimeLeft() const;
    bool GetClaimable() const { return GetTimeLeft() > std::chrono::milliseconds(0); }
    // The store sells it, and it brings no tokens of a friend who is fully grown.
    bool IsForSale() const;
    static bool IsValidTime(const IUserPrefs& prefs, const engine::Clock& clock, const TargetedOfferInfo& info);

    // Both by the game server's clock, which the player cannot turn, as the device's would show them.
    engine::UtcTime GetCurrentServerTime() const;
    engine::UtcTime GetLastPurchase() const;

    // Whether what happens now counts.
    virtual bool CanTrigger() const;
    // What this offer waits for has happened once.
    void OnTrigger();

    // Always ends with one of the two. The offer is over once its product has been granted.
    void Purchase(engine::Callback<const ShopProduct&> onSuccess, engine::Callback<> onError);

protected:
    virtual void InitializeOffer() { }
    virtual void CheckOffer();
    virtual void OnPurchaseMade(const OfferResponse& offer);
    // From now on the player can take it.
    void Activate();

    // Ends when the offer is disposed.
    template <class SignalType, class Call> void Listen(Call call) { m_connections.push_back(m_signals.Get<SignalType>().Listen(std::move(call))); }

    const engine::Clock& m_clock;
    engine::SignalHub& m_signals;
    TargetedOfferInfo m_info;

private:
    bool IsOver() const { return !IsValidTime(*m_userPrefs, m_clock, m_info); }
    void PlayerStateReceived(const PlayerStateResponse& state);

    const CharacterDatabase* m_characters = nullptr;
    IUserPrefs* m_userPrefs = nullptr;
    ShopManager* m_shopManager = nullptr;
    IStore* m_store = nullptr;
    NetworkManager* m_networkManager = nullptr;
    GameProgress* m_gameProgress = nullptr;
    Mailbox* m_mailbox = nullptr;
    // As the server tells it, in milliseconds since 1970.
    std::int64_t m_lastPurchaseTime = 0;
    bool m_isDisposed = false;
    std::vector<engine::Connection> m_connections;
};

}
