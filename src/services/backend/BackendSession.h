#pragma once
#include "services/backend/UserLoginStatuses.h"
#include "services/backend/nimb/Analytics.h"
#include "services/backend/nimb/AppConfiguration.h"
#include "services/backend/nimb/Assets.h"
#include "services/backend/nimb/GameLogs.h"
#include "services/backend/nimb/NIMBSDK.h"
#include "services/backend/nimb/Session.h"

namespace zarn {

// A player's identity at the backend, and the services that stand on it. Every login that begins anew has its own.
struct BackendSession {
    BackendSession(Nimb::NIMBSDK& library, const Nimb::IdentitySessionParameters& parameters);

    // First, since the others go before it.
    std::unique_ptr<Nimb::Session> session;
    std::unique_ptr<Nimb::Assets> assets;
    std::unique_ptr<Nimb::Analytics> analytics;
    std::unique_ptr<Nimb::AppConfiguration> appConfig;
    std::unique_ptr<Nimb::GameLogs> gameLogs;

    bool isLoggedIn = false;
    // The player has linked an account of the social network.
    bool isFBConnected = false;
    UserLoginStatuses userLoginStatus = UserLoginStatuses::Unknown;
};

}
