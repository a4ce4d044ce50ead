#pragma once
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include <string>

namespace zarn {

// Whom the last login has found.
enum class UserLoginStatuses { Unknown = 0, SameUser = 1, NewUser = 2, SwitchedUser = 3, UpgradedUser = 4 };

// The player's session with the backend. This one has no backend, so it is never online and every login fails; the game plays on.
class Orvel : public engine::Object {
public:
    virtual bool IsOnline() const { return false; }
    virtual bool IsLoggedIn() const { return false; }
    virtual bool IsLoginInProgress() const { return false; }
    virtual UserLoginStatuses GetUserLoginStatus() const { return UserLoginStatuses::Unknown; }
    virtual void RetryLogin() { }

    // Names this application to the backend.
    virtual std::string GetOrvelAppID() const { return {}; }
    // The account, and the name by which support knows it. Empty without a session.
    virtual std::string GetAccountId() const { return {}; }
    virtual std::string GetCustomerId() const { return {}; }

    // What the game server asks for. The token is renewed when it has run out, or when somebody insists.
    virtual std::string GetAccessToken() const { return {}; }
    virtual std::string GetAppEnv() const { return {}; }
    virtual engine::Routine UpdateAccessToken(bool force);
};

}
