#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Service.h"
#include "services/ServiceSignals.h"
#include "services/backend/BackendSession.h"
#include <functional>

namespace engine {
class Container;
class Preferences;
class Runtime;
}

namespace zarn {

class AdsManager;
class FacebookManager;
class ICredentialStore;
class IUserPrefs;
class LegalDialogs;
class Orvel;

// Finds out who plays: the player who was here last, a new one, or the one whose social network account was used. Each attempt ends with
// GameSignals::OnOrvelLogin, a failed one too. A new attempt takes the place of one that still runs.
class LoginFlow : public engine::Service {
public:
    // Who was here last: of the social network on this device, and of the backend for this player.
    static constexpr const char* KEY_LAST_FB_USER_ID = "LastFBUserId";
    static constexpr const char* KEY_LAST_ORVEL_ACCOUNT = "LastOrvelAccount";

    LoginFlow(engine::Runtime& runtime, Orvel& orvel);
    ~LoginFlow() override;
    void Inject(engine::Container& services);

    // Logs in now, and whenever there is a network again.
    void Start();
    // For automated runs: the game goes on without a backend.
    void StartWithoutBackend();
    // While the services that it uses still stand.
    void Close();

    // Only when forced may it ask the player for an account.
    void DoLogin(bool forceFBLogin);
    // With a new session, even when logged in.
    void ReLogin();
    void RetryLogin();
    // All hear how far the player has got in. A login that is not over goes on, and is announced once more at its end.
    void OnLogin();

    // Reports whether the link is gone.
    void DisconnectFB(std::function<void(bool)> onRemoved);
    // Does not wait for it.
    void RemoveFB();

    bool IsInProgress() const { return m_isInProgress; }
    bool IsLoggedIn() const { return m_session && m_session->isLoggedIn; }
    bool IsFBConnected() const { return m_session && m_session->isFBConnected; }
    const std::string& GetFBUserId() const { return m_fbUserId; }
    bool HasSavedFBAccessToken() const;
    // None before the first attempt.
    BackendSession* GetSession() const { return m_session.get(); }

private:
    engine::Routine CoLogin(bool forceFBLogin);
    engine::Routine CoLoginWhenOnline();
    engine::Routine CoEnter();
    engine::Routine CoRegisterPlayer();
    engine::Routine CoLoginFB(bool force);
    engine::Routine CoLinkFB();
    engine::Routine CoTryAddFacebookToCurrentOrvelAccountOrSwitchToDifferentOrvelAccount(Nimb::NetworkCredentials credentials);
    engine::Routine CoSwitchToDifferentOrNewOrvelAccountWithCurrentFacebookToken(Nimb::NetworkCredentials credentials);
    engine::Routine CoRemoveFB(std::function<void(bool)> onRemoved);

    void BeginSession();
    void EndSession();
    void EnterAs(UserLoginStatuses status);
    void RemoveDeletedAccount();
    void SaveFBSessionData();
    void ResetLastFBSessionData();
    void OnFBRemoved();
    // Empty without a player, or when the player has none.
    std::string GetLinkedFBUserId() const;

    Orvel& m_orvel;
    Nimb::NIMBSDK* m_library = nullptr;
    engine::Preferences* m_device = nullptr;
    IUserPrefs* m_userPrefs = nullptr;
    ICredentialStore* m_credentials = nullptr;
    FacebookManager* m_facebookManager = nullptr;
    LegalDialogs* m_legalDialogs = nullptr;
    AdsManager* m_ads = nullptr;

    std::unique_ptr<BackendSession> m_session;
    engine::RoutineHandle m_login;
    bool m_isInProgress = false;
    bool m_hasEndedBefore = false;
    bool m_isFBUserLoggedIn = false;
    std::string m_fbUserId;
    // A secret: it goes to the credential store and nowhere else.
    std::string m_fbAT;
};

}
