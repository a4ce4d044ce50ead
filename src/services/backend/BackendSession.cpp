/*
 * Makes the session first and then the services that take it by reference, which relies on session
 * being declared first.
 */
#include "services/backend/BackendSession.h"

namespace zarn {

BackendSession::BackendSession(Nimb::NIMBSDK& library, const Nimb::IdentitySessionParameters& parameters)
    : session(library.MakeSession(parameters))
    , assets(library.MakeAssets(*session, true))
    , analytics(library.MakeAnalytics(*session))
    , appConfig(library.MakeAppConfiguration(*session))
    , gameLogs(library.MakeGameLogs(*session))
{
}

}
