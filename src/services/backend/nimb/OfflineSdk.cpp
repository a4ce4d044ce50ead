/*
 * Hands out services that work without a network: those that report back refuse, the others do
 * nothing. The refusing classes derive from Offline, whose Refuse puts the caller's error call
 * into the Answers of the OfflineSdk that made the service. It runs when Update next delivers
 * them, so nobody is called back from inside their own request. Calls for success and progress are
 * dropped, and plain getters return empty values at once.
 */
#include "services/backend/nimb/OfflineSdk.h"
#include "services/backend/nimb/Ads.h"
#include "services/backend/nimb/Analytics.h"
#include "services/backend/nimb/AppConfiguration.h"
#include "services/backend/nimb/Assets.h"
#include "services/backend/nimb/GameLogs.h"
#include "services/backend/nimb/LegalDialogs.h"
#include "services/backend/nimb/Session.h"

namespace Nimb {

namespace {

const std::string MESSAGE = "there is no network";

// Something that can only refuse.
template <class Service> class Offline : public Service {
public:
    // Keeps a reference, not a copy, so that the services of one OfflineSdk fill the same list,
    // which its Update empties.
    explicit Offline(Answers& answers)
        : m_answers(answers)
    {
    }

protected:
    // Takes everything by value, because the call runs after the request has returned and its
    // arguments are gone. Without reasons, onError is called with no arguments.
    template <class OnError, class... Reasons> void Refuse(OnError onError, Reasons... reasons)
    {
        // Captures nothing of this service, so it can still run when the service has been
        // destroyed. An empty onError is skipped.
        const auto refuse = [onError = std::move(onError), reasons...] {
            if (onError)
                onError(reasons...);
        };
        // The same call goes in twice: Deliver picks the second one when the service is gone by
        // then, and the caller has to hear the error either way, but just once.
        m_answers.Add(*this, refuse, refuse);
    }

private:
    Answers& m_answers;
};

// No request succeeds here, so there is never a current player, and the access token is one that
// AccessToken marks as expired by default.
class OfflineSession : public Offline<Session> {
public:
    using Offline::Offline;

    void Restore(OnSuccess, OnError onError) override { Refuse(std::move(onError), ErrorCode::ErrorNetworkFailure); }
    void RegisterPlayer(OnSuccess, OnError onError) override { Refuse(std::move(onError), ErrorCode::ErrorNetworkFailure); }
    void Login(NetworkCredentials, OnSuccess, OnError onError) override { Refuse(std::move(onError), ErrorCode::ErrorNetworkFailure); }
    Player* GetCurrentPlayer() override { return nullptr; }
    std::string GetAccountId() const override { return {}; }
    AccessToken GetAccessToken() const override { return {}; }
    void UpdateAccessToken(OnSuccess, OnError onError) override { Refuse(std::move(onError), ErrorCode::ErrorNetworkFailure); }
    std::string GetEncodedAppEnv() const override { return {}; }
};

class OfflineAssets : public Offline<Assets> {
public:
    using Offline::Offline;

    // The status stays at the default of Failure, ErrorOther, and no names are listed, since none
    // were asked for.
    void LoadMetadata(std::function<void(const Metadata&)>, OnError onError) override { Refuse(std::move(onError), Failure{.message = MESSAGE}); }
    void Load(std::vector<std::string> names, std::function<void(const Files&)>, OnError onError, OnProgress) override
    {
        // Nothing was loaded, so whatever was asked for is also missing: two names give two in
        // each list.
        Refuse(std::move(onError), Failure{.asked = names, .missing = names, .message = MESSAGE});
    }
    std::string GetChecksum(const std::string&) const override { return {}; }
};

class OfflineAppConfiguration : public Offline<AppConfiguration> {
public:
    using Offline::Offline;

    void Fetch(std::function<void(const std::string&)>, std::function<void(int, const std::string&)> onError) override
    {
        Refuse(std::move(onError), 0, MESSAGE);
    }
    std::string GetSignature() const override { return {}; }
};

// Derives straight from Analytics, because Log has nothing to report back and so needs no Answers.
class OfflineAnalytics : public Analytics {
    void Log(const std::string&, const std::map<std::string, std::string>&) override { }
};

class OfflineGameLogs : public Offline<GameLogs> {
public:
    using Offline::Offline;

    void Post(
        const std::string&, std::vector<Item>, std::function<void(std::int64_t)>, std::function<void(ErrorCode, const std::string&)> onError) override
    {
        Refuse(std::move(onError), ErrorCode::NetworkError, MESSAGE);
    }
};

// The handlers are dropped, so no state, reward or new content is ever reported. Show says false
// at once, and that is all a caller learns.
class OfflineAds : public Ads {
    void StartSession() override { }
    void AddPlacement(const std::string&) override { }
    void AddPlacementNormalized(const std::string&, Box) override { }
    void SetStateChangedHandler(std::function<void(const std::string&, State)>) override { }
    void SetRewardResultHandler(std::function<void(const std::string&, RewardResult)>) override { }
    void SetNewContentHandler(std::function<void(const std::string&, int)>) override { }
    bool Show(const std::string&) override { return false; }
    void Hide(const std::string&) override { }
    void TrackEvent(const std::string&, EventType) override { }
};

class OfflineTosDialog : public Offline<TosDialog> {
public:
    using Offline::Offline;

    void Initialize(std::function<void(TosState)>, std::function<void(ErrorCode, const std::string&)> onError) override
    {
        Refuse(std::move(onError), ErrorCode::NetworkError, MESSAGE);
    }
    // Nothing is shown. Refuse serves as a plain delayed call here: the dismissal comes with the
    // next Update, so whoever waits for it can go on, and the state says neither yes nor no.
    void Show(std::function<void(TosState)> onDismissed) override { Refuse(std::move(onDismissed), TosState::TosStateUnknown); }
};

class OfflineErasureDialog : public Offline<ErasureDialog> {
public:
    using Offline::Offline;

    void Initialize(std::function<void()>, std::function<void(ErrorCode, const std::string&)> onError) override
    {
        Refuse(std::move(onError), ErrorCode::NetworkError, MESSAGE);
    }
    // Passes no reasons, so Refuse calls onDismissed without arguments, and also in the next
    // Update.
    void Show(std::function<void()> onDismissed) override { Refuse(std::move(onDismissed)); }
};

}

// The parameters go unused, as does the Session given to the methods below: the refusing services
// have only m_answers in common.
std::unique_ptr<Session> OfflineSdk::MakeSession(const IdentitySessionParameters&) { return std::make_unique<OfflineSession>(m_answers); }
std::unique_ptr<Assets> OfflineSdk::MakeAssets(Session&, bool) { return std::make_unique<OfflineAssets>(m_answers); }
std::unique_ptr<AppConfiguration> OfflineSdk::MakeAppConfiguration(Session&) { return std::make_unique<OfflineAppConfiguration>(m_answers); }
std::unique_ptr<Analytics> OfflineSdk::MakeAnalytics(Session&) { return std::make_unique<OfflineAnalytics>(); }
std::unique_ptr<GameLogs> OfflineSdk::MakeGameLogs(Session&) { return std::make_unique<OfflineGameLogs>(m_answers); }
std::unique_ptr<Ads> OfflineSdk::MakeAds(Session&) { return std::make_unique<OfflineAds>(); }
std::unique_ptr<TosDialog> OfflineSdk::MakeTosDialog(Session&) { return std::make_unique<OfflineTosDialog>(m_answers); }
std::unique_ptr<ErasureDialog> OfflineSdk::MakeErasureDialog(Session&, const std::string&)
{
    return std::make_unique<OfflineErasureDialog>(m_answers);
}

}
