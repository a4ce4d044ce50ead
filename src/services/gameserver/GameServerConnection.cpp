/*
 * Keeps the player on this device and on the game server in step. Logged inventory operations go
 * up with a login or an upload, and the player state that comes back is spread over profile,
 * inventory, chapters and unlimited lives. A login counter marks answers that belong to an earlier
 * login, while the last confirmed operation and the last server time tell late answers from new
 * ones. Requests made too early wait for the login, and callers who come during an upload share
 * the next one. Claiming bundles after an answer adds operations, and so may start another upload.
 */
#include "services/gameserver/GameServerConnection.h"
#include "engine/core/Runtime.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/inventory/InventorySerializer.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/config/RemoteAppConfig.h"
#include "services/gameserver/ServerRequestHandler.h"
#include "services/player/GameProgress.h"
#include <algorithm>

using namespace engine;
using namespace std::chrono;

namespace zarn {

namespace {

// After these seconds a player would think that the game stands still.
constexpr double BRIEFLY = 2;

}

GameServerConnection::GameServerConnection(
    Runtime& runtime, ServerRequestHandler& requestHandler, ZarnInventory& inventory, GameProgress& gameProgress, RemoteAppConfig& remoteAppConfig)
    : Service(runtime)
    , m_requestHandler(requestHandler)
    , m_inventory(inventory)
    , m_gameProgress(gameProgress)
    , m_remoteAppConfig(remoteAppConfig)
{
}

void GameServerConnection::InitLocalPlayerProfile()
{
    // Taken from the saved progress, so that choices made without a network are in the profile
    // before a server's answer is compared with it.
    m_playerProfile = {.nickname = m_gameProgress.GetPlayerNickname(),
        .avatar = m_gameProgress.GetPlayerAvatar(),
        .flags = m_gameProgress.GetPlayerFlags(),
        .level = m_gameProgress.GetPlayerLevel()};
}

bool GameServerConnection::IsOnline() const { return m_requestHandler.IsOnline(); }

// Returns the written operations with the id of the last one, by which the answer is judged later.
// With 41 to 43 in the log that is 43. An empty log gives the last confirmed id, so an answer that
// confirms just this much is no refusal.
GameServerConnection::SentLog GameServerConnection::PrepareOperations()
{
    const InventoryBase::OperationLog& log = m_inventory.GetOperations();
    if (log.empty())
        return {{}, m_syncedOpId};
    LogInfo("Sync operation range: from " + std::to_string(log.front()->id) + " to " + std::to_string(log.back()->id));
    m_inventory.MarkOperationsSent();
    return {WriteOperations(log), log.back()->id};
}

// Ends at once when the player is logged in and the login is complete. Otherwise the caller joins
// the list that EndLogin works off, whether the login succeeds or not, so onDone is no proof of
// success.
void GameServerConnection::Login(Done onDone)
{
    LogInfo("Login to GameServer");
    if (m_isLoggedIn && !m_isLoginInProgress)
        return onDone();
    m_loginCallers.push_back(std::move(onDone));
    // The answer has come but is still being worked in, so the caller needs no new request. If no
    // answer has come yet, another one is sent: it makes the former answer void and serves all who
    // wait.
    if (m_isLoggedIn)
        return;
    m_isLoginInProgress = true;
    // Must be set before PrepareOperations, which returns it when the log is empty. If the first
    // id is 41, then 40 counts as confirmed.
    m_syncedOpId = m_inventory.GetFirstOpId() - 1;
    const int login = ++m_loginCounter;
    SentLog sent = PrepareOperations();
    const auto request = std::make_shared<LoginRequest>(std::move(sent.operations), m_remoteAppConfig.GetConfigSignature());
    request->RegisterHandler([this, login, sentOpId = sent.lastOpId](const PlayerStateResponse& reply) {
        if (login != m_loginCounter)
            return;
        LogInfo("Login to GameServer success");
        // Before the answer is worked in, because SyncPlayerProfile looks in this profile for
        // names chosen offline.
        InitLocalPlayerProfile();
        // Set already here, since fetching chapters and uploading claims need it. The login stays
        // in progress until the end below, so new callers of Login still wait for the claims.
        m_isLoggedIn = true;
        // Can run up to BRIEFLY later, when bundles are being claimed. The player may have logged
        // out by then, so the counter is compared once more.
        const auto end = [this, login] {
            if (login != m_loginCounter)
                return;
            EndLogin();
            Dispatch<GameSignals::OnGameServerLogin>(*this);
        };
        ProcessPlayerStateResponse(reply, sentOpId, {*this, end});
    });
    request->RegisterErrorHandler([this, login](GameRequestError) {
        if (login != m_loginCounter)
            return;
        LogInfo("Login to GameServer failure");
        m_isLoggedIn = false;
        EndLogin();
    });
    m_requestHandler.SendAsync(request);
}

// Sends the waiting requests after a success and refuses them after a failure, then calls those
// who waited. Both lists are taken out first, because a handler may add to them while they are
// being worked off.
void GameServerConnection::EndLogin()
{
    m_isLoginInProgress = false;
    for (const std::shared_ptr<IRequest>& request : std::exchange(m_waitingForLogin, {}))
        m_isLoggedIn ? m_requestHandler.SendAsync(request) : m_requestHandler.Refuse(request);
    for (const Done& onDone : std::exchange(m_loginCallers, {}))
        onDone();
}

void GameServerConnection::Logout()
{
    // Answers that are still on their way belong to nobody any more.
    m_loginCounter++;
    // Must be false before EndLogin, which would otherwise send the waiting requests for a player
    // who has left.
    m_isLoggedIn = false;
    // Nobody goes on before all have heard of the new player.
    GetRuntime().GetTweens().AfterReal(*this, 0, [callers = std::exchange(m_loginCallers, {})] {
        for (const Done& onDone : callers)
            onDone();
    });
    // The login callers were taken out above, so that they are not called at once here; what is
    // left are the waiting requests, which are refused.
    EndLogin();
    m_isSyncingChapters = false;
    m_outdatedChapters.clear();
    m_syncedOpId = 0;
    InitLocalPlayerProfile();
}

// Calls onDone when the upload is over, not only when it has succeeded. Offline that is at once,
// with the operations left in the log. Without a login no upload of its own is needed, as Login
// sends the same log.
void GameServerConnection::SendOperationQueueToServer(Done onDone)
{
    if (!IsOnline())
        return onDone();
    if (!m_isLoggedIn)
        return Login(std::move(onDone));
    m_uploadCallers.push_back(std::move(onDone));
    if (!m_isUploading)
        Upload();
}

// Sends the log for all callers gathered so far. If B and C come while the upload for A is under
// way, its end calls A and then starts one upload for both of them.
void GameServerConnection::Upload()
{
    LogInfo("Sending operations to GameServer");
    m_isUploading = true;
    // Asked before the answer can change the log, since it is about the operations that go up now.
    const bool hasClaims = std::ranges::any_of(
        m_inventory.GetOperations(), [](const auto& operation) { return dynamic_cast<const ClaimBundleOperation*>(operation.get()) != nullptr; });
    SentLog sent = PrepareOperations();
    const auto request = std::make_shared<OperationRequest>(std::move(sent.operations), m_remoteAppConfig.GetConfigSignature());
    // The callers move into the lambda, which leaves the member empty for those who come later.
    const auto end = [this, callers = std::exchange(m_uploadCallers, {})] {
        // Before the callers are told, as one of them may start the next upload. The test below
        // then leaves those who wait to that one.
        m_isUploading = false;
        for (const Done& onDone : callers)
            onDone();
        if (m_isUploading || m_uploadCallers.empty())
            return;
        // Those who came meanwhile share the next one.
        if (m_isLoggedIn && IsOnline())
            return Upload();
        // Without a login or a network each goes through the full choice again, and so gets a
        // login or an immediate end.
        for (Done& onDone : std::exchange(m_uploadCallers, {}))
            SendOperationQueueToServer(std::move(onDone));
    };
    request->RegisterHandler([this, login = m_loginCounter, sentOpId = sent.lastOpId, hasClaims, end](const PlayerStateResponse& reply) {
        // Must be asked before HandlePlayerState, which replaces the server time and the confirmed
        // id that this compares with.
        const bool isCurrent = login == m_loginCounter && !IsOutdated(reply, sentOpId);
        if (isCurrent)
            HandlePlayerState(reply, sentOpId);
        // Also for an answer that is not used: otherwise m_isUploading would stay set, and the
        // callers would wait forever. They may log out in here, which is why the login is compared
        // again below.
        end();
        // What was bought can come later than the answer that should have brought it. Whoever has just bought something claims it with the next
        // answer, and what this upload has claimed in vain would only be claimed in vain again.
        if (isCurrent && login == m_loginCounter && !m_isUploading && !hasClaims)
            ClaimAllBundles();
    });
    // An error says nothing about what the server took, so no operation is discarded.
    request->RegisterErrorHandler([end](GameRequestError) { end(); });
    m_requestHandler.SendAsync(request);
}

// Gives back a Done that calls onDone when it is called itself or after BRIEFLY, whichever comes
// first. An answer after half a second goes on at once and the timer then does nothing; one after
// five seconds finds that it all went on after two.
GameServerConnection::Done GameServerConnection::WaitBriefly(Done onDone)
{
    // The flag is shared because the lambda is copied, once for the timer and once for the caller;
    // a flag in each copy would let onDone run twice.
    const auto end = [isOver = std::make_shared<bool>(false), onDone] {
        if (!std::exchange(*isOver, true))
            onDone();
    };
    GetRuntime().GetTweens().AfterReal(*this, BRIEFLY, end);
    return {*this, end};
}

void GameServerConnection::SendRequestWhenLoggedIn(std::shared_ptr<IRequest> request)
{
    if (m_isLoggedIn)
        return m_requestHandler.SendAsync(std::move(request));
    // Put in the list before Login, so that it is there however soon the login ends.
    m_waitingForLogin.push_back(std::move(request));
    Login();
}

// Within one login the server takes back nothing that it has confirmed. Other answers were held up on their way, or come a second time; taken
// for the newest, they would refuse what the player has won since. So a refusal must also be newer than the last answer.
bool GameServerConnection::IsOutdated(const PlayerStateResponse& playerState, std::int64_t sentOpId) const
{
    // Beside a wrong time far ahead, all true ones would look old.
    const bool isComparable = UtcTime(milliseconds(m_serverTime)) < m_serverSyncTime + days(1);
    // An equal time is a repeated answer, even when the times are not comparable. A smaller one
    // counts as older only if the last server time was less than a day ahead of this device when
    // it arrived.
    const bool isOlder = playerState.serverTime == m_serverTime || (isComparable && playerState.serverTime < m_serverTime);
    const bool isRefusal = playerState.lastOperationId < sentOpId;
    // With 40 confirmed and 43 sent, an answer with 39 is outdated in any case. One with 42
    // refuses an operation and is believed only if it is newer. One with 43 is taken whatever its
    // time.
    const bool isOutdated = playerState.lastOperationId < m_syncedOpId || (isRefusal && isOlder);
    if (isOutdated)
        LogError("The game server's answer is older than the last one");
    return isOutdated;
}

// Progress comes first, so that those who hear of the new state in HandlePlayerState already find
// the new chapter and level. Claims come last, as that call brings the bundles. onDone waits for
// them, but only briefly.
void GameServerConnection::ProcessPlayerStateResponse(const PlayerStateResponse& playerState, std::int64_t sentOpId, Done onDone)
{
    UpdatePlayerProgress(playerState);
    HandlePlayerState(playerState, sentOpId);
    ClaimAllBundles(std::move(onDone));
}

void GameServerConnection::UpdatePlayerProgress(const PlayerStateResponse& playerState)
{
    LogInfo("PlayerState: chapter=" + std::to_string(playerState.curChapter) + " level=" + std::to_string(playerState.lastLevel));
    LogInfo("Local state: CurrentChapter=" + std::to_string(m_gameProgress.GetCurrentChapter())
        + " CurrentLevel=" + std::to_string(m_gameProgress.GetLastLevel()));
    // The server's place is taken only if it has not been played here, so an answer from before
    // the latest wins does not set the player back.
    if (!m_gameProgress.LevelPlayedBefore(playerState.curChapter, playerState.lastLevel)) {
        m_gameProgress.SetCurrentChapter(playerState.curChapter);
        m_gameProgress.SetLastLevel(playerState.lastLevel);
        LogInfo("Local state after sync: CurrentChapter=" + std::to_string(playerState.curChapter)
            + " CurrentLevel=" + std::to_string(playerState.lastLevel));
    }
    if (!playerState.starGacha)
        return;
    const StarGachaResponse& stars = *playerState.starGacha;
    const StarPinataState synced{stars.prevStarRequirement, stars.curStarRequirement, stars.starGachasClaimed};
    // A reference into the progress, so the assignment below changes the state itself and only the
    // saving remains to be done. Equal states return early and save nothing.
    StarPinataState& local = m_gameProgress.GetCurrentStarPinataState();
    if (local == synced)
        return;
    LogInfo("Local pinata state: " + local.ToString());
    local = synced;
    m_gameProgress.SaveLocalStarPinataState();
    LogInfo("Local state after sync: " + local.ToString());
}

// Works an accepted answer in; whether it is outdated must have been settled before. The answer
// needs a profile and an inventory, as both are used without asking.
void GameServerConnection::HandlePlayerState(const PlayerStateResponse& playerState, std::int64_t sentOpId)
{
    LogInfo("Received player " + playerState.profile->id + " state");
    // These two belong together: the server's time in milliseconds, and the device's time when it
    // was heard. All conversions between the two clocks start from this pair, so they must be set
    // as one.
    m_serverTime = playerState.serverTime;
    m_serverSyncTime = GetClock().GetUtc();
    SyncPlayerProfile(playerState);
    SyncInventory(playerState, sentOpId);
    SyncChapters(playerState);
    // The server's clock may differ from ours, so only the time that is left counts.
    constexpr std::int64_t MOST_MILLISECONDS = milliseconds(years(10)).count();
    // If the server says 1000000 and the end is 1600000, then 600000 are left, which is ten
    // minutes from now on this device. An end in the past gives 0, and more than ten years are
    // cut.
    const std::int64_t left = std::clamp<std::int64_t>(playerState.unlimitedLivesEnd - playerState.serverTime, 0, MOST_MILLISECONDS);
    m_inventory.SyncUnlimitedLives(GetClock().GetUtc() + milliseconds(left));
    // Sent last, so that listeners find profile, inventory and chapters already in step.
    Dispatch<GameSignals::NewPlayerStateReceived>(playerState);
}

void GameServerConnection::SyncPlayerProfile(const PlayerStateResponse& playerState)
{
    const PlayerProfileResponse& said = *playerState.profile;
    m_playerProfile.level = said.level;
    m_gameProgress.SetPlayerLevel(said.level);
    m_playerProfile.flags = playerState.flags;
    m_gameProgress.SetPlayerFlags(playerState.flags);
    // What was chosen without a network is news to the server, unless another device has chosen since.
    const auto isNews = [](const std::string& chosen, const std::string& now, const std::string& before) {
        // If the player chose Bo while the server had Al before and still has Al, Bo is news. If
        // the server now has Cy, another device has chosen and Cy wins. An empty name on the
        // server never wins over a chosen one.
        return !chosen.empty() && chosen != now && (now == before || now.empty());
    };
    // Both must be found out before the next lines overwrite the server's former name and avatar,
    // with which they compare.
    const bool isNameNews = isNews(m_playerProfile.nickname, said.nickname, m_gameProgress.GetServerNickname());
    const bool isAvatarNews = isNews(m_playerProfile.avatar, said.avatar, m_gameProgress.GetServerAvatar());
    m_gameProgress.SetServerNickname(said.nickname);
    m_gameProgress.SetServerAvatar(said.avatar);
    // What is on its way to the server is newer than its answer.
    if (m_namesUnderWay == 0)
        isNameNews ? ChangeName(m_playerProfile.nickname, {}, {}) : SetLocalNickname(said.nickname);
    // ChangeAvatar raises this count as it sends, and either of its handlers lowers it. So another
    // player state that comes in between does not send the same choice again; the name works
    // alike.
    if (m_avatarsUnderWay == 0)
        isAvatarNews ? ChangeAvatar(m_playerProfile.avatar) : SetLocalAvatar(said.avatar);
}

void GameServerConnection::SyncInventory(const PlayerStateResponse& playerState, std::int64_t sentOpId)
{
    const std::int64_t confirmed = playerState.lastOperationId;
    // With 43 sent and 40 confirmed, three operations were refused. They must leave the log before
    // UpdateFromData below, which would otherwise repeat them on top of the server's items.
    if (confirmed < sentOpId) {
        LogError("Server discarded " + std::to_string(sentOpId - confirmed) + " operations");
        m_inventory.DiscardOperations(sentOpId);
    }
    m_syncedOpId = confirmed;
    InventoryBase::Items items;
    for (const RawInventoryItem& raw : playerState.inventory->items) {
        try {
            // One item that cannot be read is left out with a warning or, when null comes back,
            // without one. The rest of the inventory is still taken.
            if (std::unique_ptr<InventoryItemBase> item = InventorySerializer::DeserializeRawItem(raw))
                items.push_back(std::move(item));
        } catch (const InventoryDataException& error) {
            LogWarning(error.what());
        }
    }
    // Claims that the server does not know yet are repeated, and need their bundles.
    m_inventory.SetUnclaimedBundles(playerState.inventory->itemBundles);
    m_inventory.UpdateFromData(std::move(items), confirmed);
}

void GameServerConnection::SyncChapters(const PlayerStateResponse& playerState)
{
    // Comes first, so that chapters which arrived with this answer are not found outdated below
    // and fetched again.
    if (!playerState.chaptersUpdated.empty())
        m_gameProgress.SyncScores(playerState.chaptersUpdated);
    m_outdatedChapters.clear();
    // Chapters count from 1 and the list from 0: the time of chapter 3 stands at index 2. Any
    // difference makes a chapter outdated, not only a later time.
    for (int chapter = 1; chapter <= static_cast<int>(playerState.chapters.size()); chapter++)
        if (m_gameProgress.GetChapterUpdateTimestamp(chapter) != playerState.chapters[static_cast<std::size_t>(chapter - 1)])
            m_outdatedChapters.push_back(chapter);
    // Without a login or a network the chapters stay listed as outdated, but nothing is being
    // fetched.
    m_isSyncingChapters = !m_outdatedChapters.empty() && m_isLoggedIn && IsOnline();
    // With nothing to fetch the signal goes out now; otherwise the last answer in UpdateChapter
    // sends it. The loop runs over a copy, because those answers erase from the list.
    if (m_outdatedChapters.empty())
        Dispatch<GameSignals::AllChaptersUpdated>();
    else if (m_isSyncingChapters)
        for (const int chapter : std::vector(m_outdatedChapters))
            UpdateChapter(chapter);
}

void GameServerConnection::UpdateChapter(int chapter)
{
    LogInfo("Sending chapter " + std::to_string(chapter) + " request to GameServer");
    const auto request = std::make_shared<ChapterRequest>(chapter);
    request->RegisterHandler([this, chapter, login = m_loginCounter](const ChapterResponse& reply) {
        if (login != m_loginCounter)
            return;
        // An answer about another chapter would leave this one outdated forever.
        ChapterUpdated updated = reply;
        updated.chapter = chapter;
        m_gameProgress.SyncScores({updated});
        // Each answer takes its own chapter off the list, so the order of arrival does not matter:
        // whichever empties it reports that all are done.
        std::erase(m_outdatedChapters, chapter);
        Dispatch<GameSignals::ChapterUpdated>(chapter);
        if (!m_outdatedChapters.empty())
            return;
        m_isSyncingChapters = false;
        Dispatch<GameSignals::AllChaptersUpdated>();
    });
    // The chapter stays on the list and so still counts as outdated. SyncChapters makes a new list
    // with the next player state and asks for it again.
    request->RegisterErrorHandler([this](GameRequestError) { m_isSyncingChapters = false; });
    m_requestHandler.SendAsync(request);
}

bool GameServerConnection::IsChapterOutdated(int chapter) const { return std::ranges::count(m_outdatedChapters, chapter) > 0; }

// Claims what needs no screen and uploads the claims. Without any, onDone comes at once and
// InventorySync is not sent.
void GameServerConnection::ClaimAllBundles(Done onDone)
{
    bool hasClaimed = false;
    for (const std::string& id : m_inventory.GetUnclaimedBundleIds()) {
        // Looked up anew for each id, since the ids were gathered before the first claim and a
        // bundle may be gone.
        const ItemBundle* bundle = m_inventory.GetUnclaimedBundle(id);
        // The others have a screen that hands them over.
        if (!bundle || (bundle->source != ItemBundleSource::IAP && bundle->source != ItemBundleSource::FacebookConnect))
            continue;
        hasClaimed = true;
        m_inventory.Claim(id);
    }
    if (!hasClaimed)
        return onDone();
    const auto report = [this, onDone] {
        onDone();
        Dispatch<GameSignals::InventorySync>();
    };
    // The wait keeps a slow network from holding up whoever waits, such as a login. The upload
    // goes on even when the time is over.
    SendOperationQueueToServer(WaitBriefly({*this, report}));
}

void GameServerConnection::ConnectFacebook(const std::string& facebookId, Done onSuccess, Done onFailure)
{
    SendLinkRequest(
        std::make_shared<ConnectFacebookRequest>(facebookId, m_remoteAppConfig.GetConfigSignature()), std::move(onSuccess), std::move(onFailure));
}

void GameServerConnection::DisconnectFacebook(Done onSuccess, Done onFailure)
{
    SendLinkRequest(std::make_shared<DisconnectFacebookRequest>(), std::move(onSuccess), std::move(onFailure));
}

// Both Facebook requests go this way. Offline it fails at once instead of waiting, whereas online
// without a login the request waits for one.
template <class Request> void GameServerConnection::SendLinkRequest(std::shared_ptr<Request> request, Done onSuccess, Done onFailure)
{
    if (!IsOnline()) {
        LogWarning("Not online");
        return onFailure();
    }
    // It carries no operations, so its answer cannot have discarded any.
    request->RegisterHandler([this, onSuccess](const PlayerStateResponse& reply) {
        // The link was made even if the state in the answer is too old to use, so this still
        // counts as a success.
        if (IsOutdated(reply, 0))
            return onSuccess();
        // The answer may bring the bundle for connecting, which is claimed in here; onSuccess
        // comes after that, or after two seconds.
        ProcessPlayerStateResponse(reply, 0, onSuccess);
    });
    request->RegisterErrorHandler([onFailure](GameRequestError) { onFailure(); });
    SendRequestWhenLoggedIn(std::move(request));
}

// The new name is shown before the server has agreed. Offline it stays and onFail is called; the
// next player state then finds it to be news and sends it.
void GameServerConnection::ChangeName(const std::string& nickname, Done onSuccess, Done onFail)
{
    SetLocalNickname(nickname);
    if (!IsOnline())
        return onFail();
    m_namesUnderWay++;
    const auto request = std::make_shared<ChangeNameRequest>(nickname);
    request->RegisterHandler([this, nickname, onSuccess](const PlayerProfileResponse&) {
        m_namesUnderWay--;
        // Remembered as the name on the server, so that SyncPlayerProfile can later tell a change
        // by another device from one made here.
        m_gameProgress.SetServerNickname(nickname);
        onSuccess();
    });
    request->RegisterErrorHandler([this, nickname, onFail](GameRequestError error) {
        m_namesUnderWay--;
        // Only ConfigError takes the name back; after other errors it stays and can be sent again.
        // If the player has chosen another one meanwhile, that newer choice is left alone.
        if (error == GameRequestError::ConfigError && nickname == m_playerProfile.nickname) {
            SetLocalNickname(m_gameProgress.GetServerNickname());
            Dispatch<GameSignals::ProfileInfoChanged>();
        }
        onFail();
    });
    SendRequestWhenLoggedIn(request);
}

void GameServerConnection::ChangeAvatar(const std::string& avatar)
{
    SetLocalAvatar(avatar);
    // Nobody is told, but the avatar is kept and goes up with the next player state, unless
    // another device has changed it.
    if (!IsOnline())
        return;
    m_avatarsUnderWay++;
    const auto request = std::make_shared<ChangeAvatarRequest>(avatar);
    request->RegisterHandler([this, avatar](const PlayerProfileResponse&) {
        m_avatarsUnderWay--;
        m_gameProgress.SetServerAvatar(avatar);
    });
    request->RegisterErrorHandler([this, avatar](GameRequestError error) {
        m_avatarsUnderWay--;
        // Without one before, the player would get another at random.
        const std::string before = m_gameProgress.GetServerAvatar();
        // As with names, only the avatar that was refused is taken back, not one chosen after it.
        if (error == GameRequestError::ConfigError && avatar == m_playerProfile.avatar && !before.empty()) {
            SetLocalAvatar(before);
            Dispatch<GameSignals::ProfileInfoChanged>();
        }
    });
    SendRequestWhenLoggedIn(request);
}

void GameServerConnection::Achievements(Callback<const std::vector<AchievementState>&> onSuccess)
{
    // Offline onSuccess is never called, and neither is it after an error, so callers must not
    // wait for it alone.
    if (!IsOnline())
        return;
    LogInfo("Requesting Achievements data");
    m_isSyncingAchievements = true;
    const auto request = std::make_shared<AchievementsRequest>();
    request->RegisterHandler([this, onSuccess](const AchievementsResponse& reply) {
        m_isSyncingAchievements = false;
        onSuccess(reply.achievements);
    });
    request->RegisterErrorHandler([this](GameRequestError) { m_isSyncingAchievements = false; });
    SendRequestWhenLoggedIn(request);
}

void GameServerConnection::Leaderboard(const std::string& eventId, Callback<const EventRankingInfo&> onSuccess)
{
    // Unlike the achievements, this does not start a login; without one the request is dropped and
    // onSuccess stays silent.
    if (!m_isLoggedIn || !IsOnline())
        return;
    const auto request = std::make_shared<LeaderboardRequest>(eventId);
    request->RegisterHandler([this, login = m_loginCounter, onSuccess](const EventRankingInfo& reply) {
        if (login == m_loginCounter)
            onSuccess(reply);
    });
    // Kept apart because it may have to wait for an upload. The login can be lost during that
    // time, hence the way through SendRequestWhenLoggedIn.
    const auto send = [this, request] {
        LogInfo("Requesting Leaderboard");
        SendRequestWhenLoggedIn(request);
    };
    // The player's own place depends on what the server does not know yet.
    if (m_inventory.GetOperationHistorySize() > 0)
        SendOperationQueueToServer({*this, send});
    else
        send();
}

void GameServerConnection::SendResetAchievementsRequest()
{
#ifndef NDEBUG
    // Exists only in builds without NDEBUG; in others the whole method does nothing.
    if (m_isLoggedIn && IsOnline())
        m_requestHandler.SendAsync(std::make_shared<ResetAchievementsRequest>());
#endif
}

void GameServerConnection::RequestLiveCalendar(Callback<CalendarEvents> onActiveEvents, Callback<CalendarEvents> onUpcomingEvents)
{
    if (!m_isLoggedIn || !IsOnline())
        return;
    LogInfo("Requesting LiveOps calendar data");
    m_isSyncingEvents = true;
    const Orvel& orvel = m_requestHandler.GetOrvel();
    const auto request = std::make_shared<CalendarRequest>();
    // The path names the player's account, which is one reason why a login is asked for above.
    request->SetUrl("eventcalendar/1/apps/" + orvel.GetOrvelAppID() + "/players/" + orvel.GetAccountId() + "/events");
    request->RegisterHandler([this, login = m_loginCounter, onActiveEvents, onUpcomingEvents](const CalendarResponse& reply) {
        // Cleared before the login is compared, or an answer for an earlier player would leave it
        // set.
        m_isSyncingEvents = false;
        if (login == m_loginCounter)
            TakeCalendar(reply, onActiveEvents, onUpcomingEvents);
    });
    request->RegisterErrorHandler([this](GameRequestError) { m_isSyncingEvents = false; });
    m_requestHandler.SendAsync(request);
}

void GameServerConnection::TakeCalendar(
    const CalendarResponse& calendar, const Callback<CalendarEvents>& onActiveEvents, const Callback<CalendarEvents>& onUpcomingEvents) const
{
    const std::int64_t now = GetCurrentTimeSec();
    CalendarEvents active;
    CalendarEvents upcoming;
    for (const RawCalendarEvent& raw : calendar.events) {
        // Both ends are excluded. An event from 100 to 200 is active at 150, but not at 100 or at
        // 200.
        const bool isActive = raw.startDateSec < now && now < raw.endDateSec;
        // The start is not asked for, so a WinStreak event that is already running goes into both
        // lists.
        const bool isUpcoming = now < raw.endDateSec && raw.templateTypeName == "WinStreak";
        if (!isActive && !isUpcoming)
            continue;
        // Made once and shared by both lists. An event that cannot be read is skipped, and the
        // others still count.
        const std::shared_ptr<const CalendarEventBase> event = CalendarEventDeserializer::Deserialize(raw);
        if (!event) {
            LogWarning("Could not deserialize event with template '" + raw.templateTypeName + "'");
            continue;
        }
        if (isActive)
            active.push_back(event);
        if (isUpcoming)
            upcoming.push_back(event);
    }
    // Each callback is called only with something in its list, so an empty calendar is not
    // reported.
    if (!active.empty())
        onActiveEvents(std::move(active));
    if (!upcoming.empty())
        onUpcomingEvents(std::move(upcoming));
}

// Written to the profile in memory and to the progress, from which InitLocalPlayerProfile reads it
// back at a login or logout.
void GameServerConnection::SetLocalNickname(const std::string& nickname)
{
    m_playerProfile.nickname = nickname;
    m_gameProgress.SetPlayerNickname(nickname);
}

void GameServerConnection::SetLocalAvatar(const std::string& avatar)
{
    m_playerProfile.avatar = avatar;
    m_gameProgress.SetPlayerAvatar(avatar);
}

std::int64_t GameServerConnection::GetCurrentTimeSec() const
{
    // The server's last time plus what has passed on this device since. With 5000900 milliseconds
    // and 30 seconds gone, that is 5000 + 30 = 5030.
    return m_serverTime / 1000 + duration_cast<seconds>(GetClock().GetUtc() - m_serverSyncTime).count();
}

// The way back: if the last server time was 5000900 milliseconds, the timestamp 5060 lies 60
// seconds after the moment when that answer came. Only the distance counts, so a device clock that
// is wrong by a fixed amount still shows the right time left.
UtcTime GameServerConnection::ToDeviceTime(std::int64_t timestampSec) const { return m_serverSyncTime + seconds(timestampSec - m_serverTime / 1000); }

LocalTime GameServerConnection::ToLocalTime(std::int64_t timestampSec) const { return GetClock().ToLocal(ToDeviceTime(timestampSec)); }

}
