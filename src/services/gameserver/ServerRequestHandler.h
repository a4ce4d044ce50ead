#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Service.h"
#include "services/gameserver/EventLock.h"
#include "services/gameserver/IRequest.h"
#include <deque>
#include <memory>

namespace engine {
class Container;
class Runtime;
class WebClient;
struct WebReply;
}

namespace zarn {

struct BuildConfig;
class Orvel;

// Sends requests to the game server, one at a time. Before each it sees to it that the player is logged in at the backend.
class ServerRequestHandler : public engine::Service {
public:
    struct Settings {
        bool verboseLogs = true;
        // For one exchange.
        int timeout = 5;
        // Only a refused token is worth another attempt.
        int retryCount = 3;
    };

    explicit ServerRequestHandler(engine::Runtime& runtime);
    ServerRequestHandler(engine::Runtime& runtime, Settings settings);
    void Inject(engine::Container& services);

    void SendAsync(std::shared_ptr<IRequest> request);
    // Ends it as an error in the next frame: nobody is logged in for whom it could be sent.
    void Refuse(std::shared_ptr<IRequest> request);
    // The same for all that wait, and for the one under way. What one player asks must not be sent as another.
    void RefuseAll();
    // Drops everything, also what is under way; nobody hears of it.
    void Reset();

    bool IsOnline() const;
    Orvel& GetOrvel() const { return *m_orvel; }
    std::string GetServerUrl() const { return GetServerUrl(ServerEndPoint::GameServer); }

    // A token was refused. Whoever listens holds the next attempt back until the lock is released.
    engine::Signal<EventLock&> NetworkError;

private:
    enum class State { Uninitialized, Ready, Busy };

    std::string GetServerUrl(ServerEndPoint endPoint) const;
    void ProcessNextRequest();
    engine::Routine CoRun(std::shared_ptr<IRequest> request);
    engine::Routine CoReportLater(std::shared_ptr<IRequest> request);
    engine::Routine CoRunWithOrvelLogin(std::shared_ptr<IRequest> request);
    engine::Routine CoSendRequest(std::shared_ptr<IRequest> request);
    void TakeReply(IRequest& request, const engine::WebReply& reply, const std::string& url);
    void LogVerbose(const std::string& text) const;

    const Settings m_settings;
    Orvel* m_orvel = nullptr;
    engine::WebClient* m_web = nullptr;
    const BuildConfig* m_build = nullptr;
    std::string m_accessToken;
    bool m_forceUpdateAT = false;
    std::deque<std::shared_ptr<IRequest>> m_pendingRequests;
    // The one under way, or the last one.
    std::shared_ptr<IRequest> m_sentRequest;
    engine::RoutineHandle m_running;
    // How often everything was dropped.
    int m_resets = 0;
    State m_state = State::Uninitialized;
};

}
