#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Clock.h"
#include "engine/scene/Service.h"
#include "meta/events/CalendarEvents.h"
#include "meta/profile/PlayerProfile.h"
#include "services/gameserver/ServerRequests.h"
#include <memory>
#include <vector>

namespace engine {
class Runtime;
}

namespace zarn {

class GameProgress;
class RemoteAppConfig;
class ServerRequestHandler;
class ZarnInventory;

// Keeps the player's progress and inventory in step with the game server. Every call reports once; offline, it reports at once, and the
// game plays on with what it has.
class GameServerConnection : public engine::Service {
public:
    using Done = engine::Callback<>;

    GameServerConnection(engine::Runtime& runtime, ServerRequestHandler& requestHandler, ZarnInventory& inventory, GameProgress& gameProgress,
        RemoteAppConfig& remoteAppConfig);

    // Sends all that the server does not know yet. Whoever asks meanwhile begins it anew; all hear of its end.
    void Login(Done onDone = {});
    void Logout();
    void SendOperationQueueToServer(Done onDone = {});
    // For a screen that goes on in any case, because all is booked already: this call comes by itself when nobody makes it soon.
    Done WaitBriefly(Done onDone);
    // Takes what was bought, and the present for connecting the social network.
    void ClaimAllBundles(Done onDone = {});

    void ConnectFacebook(const std::string& facebookId, Done onSuccess, Done onFailure);
    void DisconnectFacebook(Done onSuccess, Done onFailure);
    // Neither is called with an empty list.
    void RequestLiveCalendar(engine::Callback<CalendarEvents> onActiveEvents, engine::Callback<CalendarEvents> onUpcomingEvents);
    void Achievements(engine::Callback<const std::vector<AchievementState>&> onSuccess);
    void Leaderboard(const std::string& eventId, engine::Callback<const EventRankingInfo&> onSuccess);
    // What the player chooses is kept here at once, and sent until the server has taken it. If the server refuses it, the one before returns.
    void ChangeName(const std::string& nickname, Done onSuccess, Done onFail);
    void ChangeAvatar(const std::string& avatar);
    void SendResetAchievementsRequest();

    void SetLocalNickname(const std::string& nickname);
    void SetLocalAvatar(const std::string& avatar);
    PlayerProfile& GetProfile() { return m_playerProfile; }

    bool IsLoggedIn() const { return m_isLoggedIn; }
    bool IsLoginInProgress() const { return m_isLoginInProgress; }
    bool IsSyncingChapters() const { return m_isSyncingChapters; }
    bool IsSyncingEvents() const { return m_isSyncingEvents; }
    bool IsSyncingAchievements() const { return m_isSyncingAchievements; }
    bool IsChapterOutdated(int chapter) const;

    // By the server's clock; these make sense only after a login.
    std::int64_t GetCurrentTimeSec() const;
    // When it will be that late by the device's clock.
    engine::UtcTime ToDeviceTime(std::int64_t timestampSec) const;
    engine::LocalTime ToLocalTime(std::int64_t timestampSec) const;

private:
    // The log as it is sent, and the number of its last operation.
    struct SentLog {
        std::vector<JsonText> operations;
        std::int64_t lastOpId = 0;
    };

    void InitLocalPlayerProfile();
    SentLog PrepareOperations();
    // One log at a time: a refusal gives the numbers of its operations to others, so what was written down before it would no longer be true.
    void Upload();
    bool IsOnline() const;
    // Whether somebody is logged in now decides about the requests that have waited for it.
    void EndLogin();
    void SendRequestWhenLoggedIn(std::shared_ptr<IRequest> request);
    template <class Request> void SendLinkRequest(std::shared_ptr<Request> request, Done onSuccess, Done onFailure);

    bool IsOutdated(const PlayerStateResponse& playerState, std::int64_t sentOpId) const;
    void ProcessPlayerStateResponse(const PlayerStateResponse& playerState, std::int64_t sentOpId, Done onDone);
    void UpdatePlayerProgress(const PlayerStateResponse& playerState);
    void HandlePlayerState(const PlayerStateResponse& playerState, std::int64_t sentOpId);
    void SyncPlayerProfile(const PlayerStateResponse& playerState);
    void SyncInventory(const PlayerStateResponse& playerState, std::int64_t sentOpId);
    void SyncChapters(const PlayerStateResponse& playerState);
    void UpdateChapter(int chapter);
    void TakeCalendar(const CalendarResponse& calendar, const engine::Callback<CalendarEvents>& onActiveEvents,
        const engine::Callback<CalendarEvents>& onUpcomingEvents) const;

    ServerRequestHandler& m_requestHandler;
    ZarnInventory& m_inventory;
    GameProgress& m_gameProgress;
    RemoteAppConfig& m_remoteAppConfig;
    // The last operation that the server has confirmed.
    std::int64_t m_syncedOpId = 0;
    int m_loginCounter = 0;
    // What follows the next login, even if it was begun for something else.
    std::vector<std::shared_ptr<IRequest>> m_waitingForLogin;
    std::vector<Done> m_loginCallers;
    // They wait for the next upload.
    std::vector<Done> m_uploadCallers;
    std::vector<int> m_outdatedChapters;
    std::int64_t m_serverTime = 0;
    engine::UtcTime m_serverSyncTime;
    PlayerProfile m_playerProfile;
    // Requests that the server has not answered yet.
    int m_namesUnderWay = 0;
    int m_avatarsUnderWay = 0;
    bool m_isLoggedIn = false;
    bool m_isLoginInProgress = false;
    bool m_isUploading = false;
    bool m_isSyncingChapters = false;
    bool m_isSyncingEvents = false;
    bool m_isSyncingAchievements = false;
};

}
