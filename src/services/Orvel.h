#pragma once
#include "engine/scene/Service.h"
#include "services/ServiceSignals.h"
#include "services/backend/AssetLoadQueue.h"
#include "services/backend/LoginFlow.h"
#include "services/backend/UserLoginStatuses.h"

namespace zarn {

class ILocalization;
struct BuildConfig;

// The game's way to the backend: who plays, and what the backend offers them. Without a backend every login fails, and the game plays on.
// Whoever needs it listens to GameSignals::OnOrvelLogin and asks whether somebody is logged in.
class Orvel : public engine::Service {
public:
    // Whoever was away for longer logs in again, and sees new advertisements.
    static constexpr std::chrono::minutes RELOGIN_TIME{2};
    static constexpr std::chrono::minutes ADS_SESSION_TIME{5};

    explicit Orvel(engine::Runtime& runtime);
    ~Orvel() override;
    void Inject(engine::Container& services);
    void Initialize();
    void Tick();
    void Dispose();

    // Whether this device has a network, as far as it knows.
    virtual bool IsOnline() const { return m_internetReachability != Nimb::Reachability::NotReachable; }
    Nimb::Reachability GetInternetReachability() const { return m_internetReachability; }
    virtual bool IsLoggedIn() const { return m_login.IsLoggedIn(); }
    virtual bool IsLoginInProgress() const { return m_login.IsInProgress(); }
    virtual UserLoginStatuses GetUserLoginStatus() const;

    void ReLogin() { m_login.ReLogin(); }
    // Does nothing while somebody is logged in, or about to be.
    virtual void RetryLogin() { m_login.RetryLogin(); }
    // For whoever cannot wait any longer: the game goes on with what the login has reached by now. Its own end is announced all the same.
    void AnnounceLogin() { m_login.OnLogin(); }

    // The account, and the name by which support knows it. Empty without a session.
    virtual std::string GetAccountId() const;
    virtual std::string GetCustomerId() const;
    // As players read it: 1 234 567.
    std::string GetFormattedCustomerId() const;
    virtual int GetSessionCount() const;

    // What the game server asks for. The token is renewed when it has run out, or when somebody insists.
    virtual std::string GetAccessToken() const;
    virtual std::string GetAppEnv() const;
    virtual engine::Routine UpdateAccessToken(bool force);
    // Names this application to the backend.
    virtual std::string GetOrvelAppID() const;

    // These end with the session: nobody keeps them beyond a frame. None before the first login.
    Nimb::Session* GetSession() const;
    Nimb::Assets* GetAssets() const;
    virtual Nimb::Analytics* GetAnalytics() const;
    Nimb::AppConfiguration* GetAppConfig() const;
    Nimb::GameLogs* GetGameLogs() const;
    // Fetches one list after the other, also across a login.
    void LoadAssets(std::vector<std::string> assetList, AssetLoadQueue::OnSuccess onSuccess, Nimb::Assets::OnError onError);
    // Shows what the maker does with the player's data.
    void OpenPrivacyWeb();

    // The player's account in the social network.
    Nimb::NetworkProvider GetNetworkProvider() const { return Nimb::NetworkProvider::ProviderFacebook; }
    bool IsFBConnected() const { return m_login.IsFBConnected(); }
    const std::string& GetFBUserId() const { return m_login.GetFBUserId(); }
    std::string GetLastFBUserId() const;
    bool HasSavedFBAccessToken() const { return m_login.HasSavedFBAccessToken(); }
    // Logs in once more, and may ask the player for the account.
    void ConnectFB() { m_login.DoLogin(true); }
    void DisconnectFB(std::function<void(bool)> onRemoved) { m_login.DisconnectFB(std::move(onRemoved)); }
    void RemoveFB() { m_login.RemoveFB(); }

    Nimb::IdentitySessionParameters GetSessionParameters() const;

    // After everybody has heard of a login.
    engine::Signal<> OnAfterLogin;

private:
    engine::Routine CoPollReachability();
    void OnPaused();
    void OnResumed();

    Nimb::NIMBSDK* m_library = nullptr;
    const BuildConfig* m_build = nullptr;
    engine::Preferences* m_device = nullptr;
    IUserPrefs* m_userPrefs = nullptr;
    AdsManager* m_ads = nullptr;
    LegalDialogs* m_legalDialogs = nullptr;
    const ILocalization* m_localization = nullptr;

    Nimb::Reachability m_internetReachability = Nimb::Reachability::NotReachable;
    engine::UtcTime m_pausedTime;
    bool m_hasStarted = false;
    LoginFlow m_login;
    AssetLoadQueue m_assetQueue;
};

}
