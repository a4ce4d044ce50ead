/*
 * Stands in for the Nimb services, with the public fields of LocalCloud as the state they share.
 * The Make methods hand out small objects that keep a reference to the cloud and work on those
 * fields, so the cloud must outlive them. Questions with callbacks wait in m_answers until Update
 * delivers them, and most of what they depend on is read then, not when they are asked.
 * Advertisements and dialogs on the screen work the other way round: their handlers are stored in
 * the cloud for its owner to call.
 */
#include "tools/cloud/LocalCloud.h"
#include "services/backend/nimb/AppConfiguration.h"
#include "services/backend/nimb/Player.h"
#include <algorithm>

namespace zarn {

template <class ErrorCode>
void LocalCloud::Answer(const engine::Object& asked, ErrorCode networkFailure, std::function<std::optional<ErrorCode>()> ask,
    std::function<void()> onSuccess, std::function<void(ErrorCode)> onError)
{
    // The callbacks are captured by copy because they run after this method has returned.
    m_answers.Add(
        asked,
        [=, this] {
            // The network counts at delivery: a question asked online and delivered offline fails.
            // In that case ask does not run, so the cloud stays as it was.
            const std::optional<ErrorCode> error = isOnline ? ask() : networkFailure;
            error ? onError(*error) : onSuccess();
        },
        [=] { onError(networkFailure); });
}

// Keeps only an id. The links are in the cloud's facebookUsers, so a later Player with the same id
// finds them again.
class LocalCloud::Player : public Nimb::Player {
public:
    Player(LocalCloud& cloud, std::string id)
        : m_cloud(cloud)
        , m_id(std::move(id))
    {
    }
    std::string GetPlayerId() const override { return m_id; }
    // Takes what follows the first dash: "player-7" becomes "10007". Without a dash, find gives
    // npos, adding 1 wraps it to 0, and the whole id is appended.
    std::string GetCustomerId() const override { return "1000" + m_id.substr(m_id.find('-') + 1); }
    std::map<Nimb::NetworkProvider, std::string> GetNetworks() const override
    {
        const auto user = m_cloud.facebookUsers.find(m_id);
        if (user == m_cloud.facebookUsers.end())
            return {};
        return {{Nimb::NetworkProvider::ProviderFacebook, user->second}};
    }
    void AddNetwork(Nimb::NetworkCredentials credentials, OnSuccess onSuccess, OnError onError) override
    {
        const auto add = [this, credentials]() -> std::optional<ErrorCode> {
            // A user can be linked once among all players, this one included, so linking the same
            // user again is a conflict too. Another user simply replaces the player's old link.
            if (!m_cloud.FindFacebookUser(credentials.accessToken).empty())
                return ErrorCode::ErrorConflict;
            m_cloud.facebookUsers[m_id] = credentials.accessToken;
            return std::nullopt;
        };
        m_cloud.Answer<ErrorCode>(*this, ErrorCode::ErrorNetworkFailure, add, onSuccess, onError);
    }
    // The provider is ignored, as Facebook is the one network kept here. Removing a link that does
    // not exist succeeds.
    void RemoveNetwork(Nimb::NetworkProvider, OnSuccess onSuccess, OnError onError) override
    {
        const auto remove = [this]() -> std::optional<ErrorCode> {
            m_cloud.facebookUsers.erase(m_id);
            return std::nullopt;
        };
        m_cloud.Answer<ErrorCode>(*this, ErrorCode::ErrorNetworkFailure, remove, onSuccess, onError);
    }

private:
    LocalCloud& m_cloud;
    std::string m_id;
};

// Restoring, registering and logging in differ only in how they find the player's id. Enter does
// the rest for all three.
class LocalCloud::Session : public Nimb::Session {
public:
    explicit Session(LocalCloud& cloud)
        : m_cloud(cloud)
    {
    }
    void Restore(OnSuccess onSuccess, OnError onError) override
    {
        // With nothing to restore the id is empty, which Enter reports as ErrorPlayerNotFound.
        Enter([this] { return m_cloud.restorablePlayer; }, onSuccess, onError);
    }
    void RegisterPlayer(OnSuccess onSuccess, OnError onError) override
    {
        // The number is raised at delivery, so a registration that fails for want of a network
        // uses up none. From a count of 0 the first player is "player-1".
        Enter([this] { return "player-" + std::to_string(++m_cloud.playerCount); }, onSuccess, onError);
    }
    void Login(Nimb::NetworkCredentials credentials, OnSuccess onSuccess, OnError onError) override
    {
        // A user whom nobody has linked gets ErrorPlayerNotFound; no player is registered for
        // them.
        Enter([this, credentials] { return m_cloud.FindFacebookUser(credentials.accessToken); }, onSuccess, onError);
    }
    Nimb::Player* GetCurrentPlayer() override { return m_player.get(); }
    std::string GetAccountId() const override { return m_player ? m_player->GetPlayerId() : ""; }
    Nimb::AccessToken GetAccessToken() const override
    {
        // The expiry is one flag for the whole cloud, so it holds for all sessions, even for one
        // without a player, whose text is empty.
        return {.text = m_player ? "token of " + GetAccountId() : "", .isExpired = m_cloud.isTokenExpired};
    }
    void UpdateAccessToken(OnSuccess onSuccess, OnError onError) override
    {
        const auto renew = [this]() -> std::optional<ErrorCode> {
            // Only the flag changes. The text of the token depends on the player alone and stays
            // the same.
            m_cloud.isTokenExpired = false;
            return std::nullopt;
        };
        m_cloud.Answer<ErrorCode>(*this, ErrorCode::ErrorNetworkFailure, renew, onSuccess, onError);
    }
    std::string GetEncodedAppEnv() const override { return "test"; }

private:
    // Both checks come before the first change, so a failed entry keeps the current player and the
    // restorable one.
    void Enter(std::function<std::string()> findPlayer, OnSuccess onSuccess, OnError onError)
    {
        const auto enter = [this, findPlayer]() -> std::optional<ErrorCode> {
            const std::string id = findPlayer();
            if (id.empty())
                return ErrorCode::ErrorPlayerNotFound;
            if (m_cloud.deletedPlayers.contains(id))
                return ErrorCode::ErrorPlayerDeleted;
            // Remembered in the cloud, so a later session can restore this player.
            m_cloud.restorablePlayer = id;
            // The former Player is destroyed here, so a pointer from an earlier GetCurrentPlayer
            // must not be used after a new entry.
            m_player = std::make_unique<Player>(m_cloud, id);
            return std::nullopt;
        };
        m_cloud.Answer<ErrorCode>(*this, ErrorCode::ErrorNetworkFailure, enter, onSuccess, onError);
    }

    LocalCloud& m_cloud;
    std::unique_ptr<Player> m_player;
};

class LocalCloud::Assets : public Nimb::Assets {
public:
    explicit Assets(LocalCloud& cloud)
        : m_cloud(cloud)
    {
    }
    void LoadMetadata(std::function<void(const Metadata&)> onSuccess, OnError onError) override
    {
        Answer([this, onSuccess] { onSuccess(m_cloud.metadata); }, onError);
    }
    void Load(std::vector<std::string> names, std::function<void(const Files&)> onSuccess, OnError onError, OnProgress onProgress) override
    {
        // Noted when asked, before it is known whether the files or the network are there.
        m_cloud.loads.push_back(names);
        Answer(
            [=, this] {
                // While the late file is among the names, the question neither succeeds nor fails;
                // it reports progress and is asked again. Each round goes through Load and so adds
                // another entry to loads. With lateBytes at 1 and nothing arrived before, the
                // first rounds report 1, 2 and 3 of 1,000,000. The sum does not end the wait, only
                // a change of lateFile does.
                if (std::ranges::count(names, m_cloud.lateFile)) {
                    if (onProgress)
                        onProgress({.total = 1'000'000, .done = m_cloud.m_arrivedBytes += m_cloud.lateBytes});
                    return Load(names, onSuccess, onError, onProgress);
                }
                Files found;
                // It is all or nothing. When "a" is there and "b" is not, onError gets "b" as
                // missing, and the file that was found is not handed over. An empty list of names
                // succeeds with no files.
                Failure failure{.asked = names, .status = ErrorCode::ErrorAssetNotFound, .message = "no such file"};
                for (const std::string& name : names)
                    if (const auto file = m_cloud.files.find(name); file != m_cloud.files.end())
                        found.insert(*file);
                    else
                        failure.missing.push_back(name);
                failure.missing.empty() ? onSuccess(found) : onError(failure);
            },
            onError);
    }
    std::string GetChecksum(const std::string& name) const override
    {
        const auto info = m_cloud.metadata.find(name);
        // A name without metadata has an empty checksum.
        return info == m_cloud.metadata.end() ? "" : info->second.hash;
    }

private:
    void Answer(std::function<void()> answer, const OnError& onError)
    {
        // Unlike a missing file, a missing network names no files in the failure.
        const auto fail = [onError] { onError({.message = "no network"}); };
        m_cloud.m_answers.Add(
            *this, [=, this] { m_cloud.isOnline ? answer() : fail(); }, fail);
    }

    LocalCloud& m_cloud;
};

class LocalCloud::GameLogs : public Nimb::GameLogs {
public:
    explicit GameLogs(LocalCloud& cloud)
        : m_cloud(cloud)
    {
    }
    void Post(const std::string&, std::vector<Item> items, std::function<void(std::int64_t)> onSuccess,
        std::function<void(ErrorCode, const std::string&)> onError) override
    {
        const auto fail = [onError] { onError(ErrorCode::NetworkError, "no network"); };
        // Offline the items are dropped and not kept for later; the sender learns of it through
        // onError. A success reports the number 1 however many items came.
        const auto take = [=, this] {
            m_cloud.logs.insert(m_cloud.logs.end(), items.begin(), items.end());
            onSuccess(1);
        };
        m_cloud.m_answers.Add(
            *this, [=, this] { m_cloud.isOnline ? take() : fail(); }, fail);
    }

private:
    LocalCloud& m_cloud;
};

class LocalCloud::AppConfiguration : public Nimb::AppConfiguration {
public:
    explicit AppConfiguration(LocalCloud& cloud)
        : m_cloud(cloud)
    {
    }
    void Fetch(std::function<void(const std::string&)> onSuccess, std::function<void(int, const std::string&)> onError) override
    {
        const auto fail = [onError] { onError(0, "no configuration"); };
        const auto answer = [=, this] {
            // Late rules are asked for again before the network is looked at, so even offline
            // there is no failure until lateFile changes.
            if (m_cloud.lateFile == RULES)
                return Fetch(onSuccess, onError);
            // Empty rules and a missing network end in the same error, so the game cannot tell
            // them apart.
            m_cloud.isOnline && !m_cloud.configuration.empty() ? onSuccess(m_cloud.configuration) : fail();
        };
        m_cloud.m_answers.Add(*this, answer, fail);
    }
    std::string GetSignature() const override { return m_cloud.signature; }

private:
    LocalCloud& m_cloud;
};

// Nothing here goes through m_answers. The game's handlers lie in the cloud, and whoever holds it
// plays the advertiser by calling them.
class LocalCloud::Ads : public Nimb::Ads {
public:
    explicit Ads(LocalCloud& cloud)
        : m_cloud(cloud)
    {
    }
    ~Ads() override
    {
        // The handlers belong to the game that set them and may reach into it, so they must not
        // stay callable after its advertisements are gone.
        m_cloud.setAdState = {};
        m_cloud.setRewardResult = {};
    }
    void StartSession() override { }
    void AddPlacement(const std::string&) override { }
    void AddPlacementNormalized(const std::string& name, Box box) override { m_cloud.adBoxes[name] = box; }
    void SetStateChangedHandler(std::function<void(const std::string&, State)> handler) override { m_cloud.setAdState = std::move(handler); }
    void SetRewardResultHandler(std::function<void(const std::string&, RewardResult)> handler) override
    {
        m_cloud.setRewardResult = std::move(handler);
    }
    void SetNewContentHandler(std::function<void(const std::string&, int)>) override { }
    bool Show(const std::string& name) override
    {
        // Showing only notes the name and claims success, even offline. The game hears of a new
        // state when somebody calls setAdState.
        m_cloud.shownAds.push_back(name);
        return true;
    }
    void Hide(const std::string&) override { }
    void TrackEvent(const std::string& name, EventType type) override { m_cloud.adEvents.emplace_back(name, type); }

private:
    LocalCloud& m_cloud;
};

class LocalCloud::TosDialog : public Nimb::TosDialog {
public:
    explicit TosDialog(LocalCloud& cloud)
        : m_cloud(cloud)
    {
    }
    void Initialize(std::function<void(TosState)> onSuccess, std::function<void(ErrorCode, const std::string&)> onError) override
    {
        // The state is given without a look at isOnline, so this works offline too.
        m_cloud.m_answers.Add(
            *this, [this, onSuccess] { onSuccess(m_cloud.tosState); }, [onError] { onError(ErrorCode::OtherError, "gone"); });
    }
    // The dialog stays open until somebody calls answerTos. That call leaves tosState as it is, so
    // the field must be set as well if the next Initialize is to report the answer.
    void Show(std::function<void(TosState)> onDismissed) override { m_cloud.answerTos = std::move(onDismissed); }

private:
    LocalCloud& m_cloud;
};

class LocalCloud::ErasureDialog : public Nimb::ErasureDialog {
public:
    explicit ErasureDialog(LocalCloud& cloud)
        : m_cloud(cloud)
    {
    }
    void Initialize(std::function<void()> onSuccess, std::function<void(ErrorCode, const std::string&)> onError) override
    {
        // Having nothing due is reported as an error, and the network plays no part in it.
        const auto fail = [onError] { onError(ErrorCode::NotScheduledError, "nothing is due"); };
        m_cloud.m_answers.Add(
            *this, [=, this] { m_cloud.isErasureDue ? onSuccess() : fail(); }, fail);
    }
    void Show(std::function<void()> onDismissed) override { m_cloud.dismissErasure = std::move(onDismissed); }

private:
    LocalCloud& m_cloud;
};

Nimb::Reachability LocalCloud::GetInternetReachability() const
{
    return isOnline ? Nimb::Reachability::LocalAreaNetwork : Nimb::Reachability::NotReachable;
}

void LocalCloud::Update()
{
    OfflineSdk::Update();
    // While the cloud is silent the questions stay in the queue, and they are delivered after
    // isSilent is cleared.
    if (!isSilent)
        m_answers.Deliver();
}

// The arguments of all these methods are ignored. What they make shares this one cloud, so a
// second session sees the players and files of the first.
std::unique_ptr<Nimb::Session> LocalCloud::MakeSession(const Nimb::IdentitySessionParameters&) { return std::make_unique<Session>(*this); }
std::unique_ptr<Nimb::Assets> LocalCloud::MakeAssets(Nimb::Session&, bool) { return std::make_unique<Assets>(*this); }
std::unique_ptr<Nimb::GameLogs> LocalCloud::MakeGameLogs(Nimb::Session&) { return std::make_unique<GameLogs>(*this); }
std::unique_ptr<Nimb::AppConfiguration> LocalCloud::MakeAppConfiguration(Nimb::Session&) { return std::make_unique<AppConfiguration>(*this); }
std::unique_ptr<Nimb::Ads> LocalCloud::MakeAds(Nimb::Session&) { return std::make_unique<Ads>(*this); }
std::unique_ptr<Nimb::TosDialog> LocalCloud::MakeTosDialog(Nimb::Session&) { return std::make_unique<TosDialog>(*this); }
std::unique_ptr<Nimb::ErasureDialog> LocalCloud::MakeErasureDialog(Nimb::Session&, const std::string&)
{
    return std::make_unique<ErasureDialog>(*this);
}

std::string LocalCloud::FindFacebookUser(const std::string& user) const
{
    // The map leads from player to user, so this searches it the other way. AddNetwork keeps users
    // unique, but the field is public: if two players hold the same user, the first by id wins.
    for (const auto& [player, linked] : facebookUsers)
        if (linked == user)
            return player;
    return {};
}

}
