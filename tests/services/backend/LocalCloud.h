/*
 * Plays the part of the cloud's SDK with plain fields that a test can read and change. The objects
 * it makes for a session keep little themselves: they hold a reference to the cloud and work on
 * its fields. Most requests are put into a queue and answered from Update, so a caller never gets
 * such an answer inside its own call, and the fields count as they are at that moment. Simple
 * getters and the calls for advertisements act at once.
 */
#pragma once
#include "services/backend/nimb/Ads.h"
#include "services/backend/nimb/AppConfiguration.h"
#include "services/backend/nimb/Assets.h"
#include "services/backend/nimb/GameLogs.h"
#include "services/backend/nimb/LegalDialogs.h"
#include "services/backend/nimb/OfflineSdk.h"
#include "services/backend/nimb/Player.h"
#include <optional>
#include <set>

namespace zarn {

// Cloud services in the test process. They register players, know what each has linked, and serve files. What a test changes here holds
// from the next answer on. The social network's token of a user is the user's name.
class LocalCloud : public Nimb::OfflineSdk {
public:
    // Looked at when a request is answered, not when it is made, so going offline in between makes
    // a waiting request fail. The two dialogs do not look at it.
    bool isOnline = true;
    // As it is kept on the device; empty when there is none.
    std::string restorablePlayer = {};
    // By players.
    std::map<std::string, std::string> facebookUsers = {};
    // A player in here can no longer enter, whether restored or found by a linked user; the
    // session answers ErrorPlayerDeleted.
    std::set<std::string> deletedPlayers = {};
    // Raised before use, so the first player is "player-1".
    int playerCount = 0;
    // Stays true until a session renews its token with UpdateAccessToken.
    bool isTokenExpired = false;

    Nimb::TosDialog::TosState tosState = Nimb::TosDialog::TosState::TosStateAccepted;
    // Set while the terms of service are on the screen.
    std::function<void(Nimb::TosDialog::TosState)> answerTos = {};
    // While this is false, initializing the notice fails with NotScheduledError, which is how the
    // game learns that there is nothing to show.
    bool isErasureDue = false;
    // Set while the notice of it is on the screen.
    std::function<void()> dismissErasure = {};

    // Files and metadata are independent of each other: a file can be loaded without an entry in
    // the metadata, and GetChecksum knows nothing of a file that is only here.
    Nimb::Assets::Files files = {};
    Nimb::Assets::Metadata metadata = {};
    // One entry for each request with the names it asked for, noted when it is made, so requests
    // that fail are here too.
    std::vector<std::vector<std::string>> loads = {};
    // What players have sent to find a fault.
    std::vector<Nimb::GameLogs::Item> logs = {};
    // The rules of the game, and their signature. Without rules the question for them fails.
    std::string configuration = {};
    // Handed out as it is; nothing here compares it with the configuration.
    std::string signature = {};

    // Set while there are advertisements.
    std::function<void(const std::string&, Nimb::Ads::State)> setAdState = {};
    // Like setAdState, this is the game's own handler: calling it runs the game's code at once,
    // without waiting for an update.
    std::function<void(const std::string&, Nimb::Ads::RewardResult)> setRewardResult = {};
    // By placement, and filled just for those added with normalized coordinates.
    std::map<std::string, Nimb::Ads::Box> adBoxes = {};
    // In the order shown, with repetitions.
    std::vector<std::string> shownAds = {};
    std::vector<std::pair<std::string, Nimb::Ads::EventType>> adEvents = {};

    // A new game knows nothing of what the last one has asked.
    void Initialize(const std::string&, const std::string&) override { m_answers = {}; }
    Nimb::Reachability GetInternetReachability() const override
    {
        return isOnline ? Nimb::Reachability::LocalAreaNetwork : Nimb::Reachability::NotReachable;
    }
    void Update() override
    {
        OfflineSdk::Update();
        // Requests made since the last update get their answers here, so a test has to let the
        // game step before it looks at a result.
        m_answers.Deliver();
    }
    bool HasRestorableSession() const override { return !restorablePlayer.empty(); }
    // Forgets the player on the device but not in the cloud: links to users stay, so a login
    // through the social network still finds the player.
    void RemoveSessionRefreshToken() override { restorablePlayer.clear(); }
    // This and the objects made below refer back to the cloud, which must therefore outlive them.
    // The session passed to the others is not used.
    std::unique_ptr<Nimb::Session> MakeSession(const Nimb::IdentitySessionParameters&) override { return std::make_unique<Session>(*this); }
    std::unique_ptr<Nimb::Assets> MakeAssets(Nimb::Session&, bool) override { return std::make_unique<Assets>(*this); }
    std::unique_ptr<Nimb::GameLogs> MakeGameLogs(Nimb::Session&) override { return std::make_unique<GameLogs>(*this); }
    std::unique_ptr<Nimb::AppConfiguration> MakeAppConfiguration(Nimb::Session&) override { return std::make_unique<AppConfiguration>(*this); }
    std::unique_ptr<Nimb::Ads> MakeAds(Nimb::Session&) override { return std::make_unique<Ads>(*this); }
    std::unique_ptr<Nimb::TosDialog> MakeTosDialog(Nimb::Session&) override { return std::make_unique<TosDialog>(*this); }
    std::unique_ptr<Nimb::ErasureDialog> MakeErasureDialog(Nimb::Session&, const std::string&) override
    {
        return std::make_unique<ErasureDialog>(*this);
    }

private:
    // Asks in the next update; the answer is none after a success.
    template <class ErrorCode>
    void Answer(const engine::Object& asked, ErrorCode networkFailure, std::function<std::optional<ErrorCode>()> ask, std::function<void()> onSuccess,
        std::function<void(ErrorCode)> onError)
    {
        // The functions run after this call has returned, so they hold copies of what they were
        // given. Just the cloud itself is reached through its pointer.
        m_answers.Add(
            asked,
            [=, this] {
                // Offline the question is not even asked, so a failed request changes nothing in
                // the cloud. A player who links a user without a network gets ErrorNetworkFailure,
                // and facebookUsers stays as it was.
                const std::optional<ErrorCode> error = isOnline ? ask() : networkFailure;
                error ? onError(*error) : onSuccess();
            },
            [=] { onError(networkFailure); });
    }

    // Keeps just its id and looks up the linked user each time, so a change that a test makes in
    // facebookUsers is seen at once.
    class Player : public Nimb::Player {
    public:
        Player(LocalCloud& cloud, std::string id)
            : m_cloud(cloud)
            , m_id(std::move(id))
        {
        }
        std::string GetPlayerId() const override { return m_id; }
        // The number after the dash follows "1000": "player-7" is customer "10007". In an id
        // without a dash find gives npos, which plus 1 wraps to 0, so the whole id is used.
        std::string GetCustomerId() const override { return "1000" + m_id.substr(m_id.find('-') + 1); }
        std::map<Nimb::NetworkProvider, std::string> GetNetworks() const override
        {
            const auto user = m_cloud.facebookUsers.find(m_id);
            if (user == m_cloud.facebookUsers.end())
                return {};
            return {{Nimb::NetworkProvider::ProviderFacebook, user->second}};
        }
        // A user can be linked once. If anyone has the link already, this player included, the
        // answer is ErrorConflict. Otherwise the new user takes the place of the one this player
        // had. As this is checked on answering, the first of two waiting requests for the same
        // user wins.
        void AddNetwork(Nimb::NetworkCredentials credentials, OnSuccess onSuccess, OnError onError) override
        {
            const auto add = [this, credentials]() -> std::optional<ErrorCode> {
                if (!m_cloud.FindFacebookUser(credentials.accessToken).empty())
                    return ErrorCode::ErrorConflict;
                m_cloud.facebookUsers[m_id] = credentials.accessToken;
                return std::nullopt;
            };
            m_cloud.Answer<ErrorCode>(*this, ErrorCode::ErrorNetworkFailure, add, onSuccess, onError);
        }
        // Whichever provider is named, the one link goes. Removing a link that does not exist is a
        // success.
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

    // Has no player until one of the three ways in succeeds: restoring, registering or logging in.
    // They differ just in how they find the id and share the rest in Enter.
    class Session : public Nimb::Session {
    public:
        explicit Session(LocalCloud& cloud)
            : m_cloud(cloud)
        {
        }
        void Restore(OnSuccess onSuccess, OnError onError) override
        {
            // With nobody to restore the id is empty, which Enter turns into ErrorPlayerNotFound.
            Enter([this] { return m_cloud.restorablePlayer; }, onSuccess, onError);
        }
        void RegisterPlayer(OnSuccess onSuccess, OnError onError) override
        {
            // The number is drawn on answering, so an attempt without a network does not use one
            // up.
            Enter([this] { return "player-" + std::to_string(++m_cloud.playerCount); }, onSuccess, onError);
        }
        void Login(Nimb::NetworkCredentials credentials, OnSuccess onSuccess, OnError onError) override
        {
            // Finds a player to whom the user is linked already. An unknown user gives
            // ErrorPlayerNotFound, and no player is registered for them.
            Enter([this, credentials] { return m_cloud.FindFacebookUser(credentials.accessToken); }, onSuccess, onError);
        }
        Nimb::Player* GetCurrentPlayer() override { return m_player.get(); }
        std::string GetAccountId() const override { return m_player ? m_player->GetPlayerId() : ""; }
        // For "player-1" the text is "token of player-1"; without a player it is empty, though
        // isExpired is still told.
        Nimb::AccessToken GetAccessToken() const override { return {.text = m_player ? "token of " + GetAccountId() : "", .isExpired = m_cloud.isTokenExpired}; }
        void UpdateAccessToken(OnSuccess onSuccess, OnError onError) override
        {
            const auto renew = [this]() -> std::optional<ErrorCode> {
                m_cloud.isTokenExpired = false;
                return std::nullopt;
            };
            m_cloud.Answer<ErrorCode>(*this, ErrorCode::ErrorNetworkFailure, renew, onSuccess, onError);
        }
        std::string GetEncodedAppEnv() const override { return "test"; }

    private:
        // The checks come before any change, so a failed attempt leaves the current player and the
        // restorable one as they were.
        void Enter(std::function<std::string()> findPlayer, OnSuccess onSuccess, OnError onError)
        {
            const auto enter = [this, findPlayer]() -> std::optional<ErrorCode> {
                const std::string id = findPlayer();
                if (id.empty())
                    return ErrorCode::ErrorPlayerNotFound;
                if (m_cloud.deletedPlayers.contains(id))
                    return ErrorCode::ErrorPlayerDeleted;
                // From now on the device can restore this player, also in a later session on the
                // same cloud.
                m_cloud.restorablePlayer = id;
                // Replaces the Player object even if the id is the same, so a pointer from an
                // earlier GetCurrentPlayer is no longer valid.
                m_player = std::make_unique<Player>(m_cloud, id);
                return std::nullopt;
            };
            m_cloud.Answer<ErrorCode>(*this, ErrorCode::ErrorNetworkFailure, enter, onSuccess, onError);
        }

        LocalCloud& m_cloud;
        std::unique_ptr<Player> m_player;
    };

    class Assets : public Nimb::Assets {
    public:
        explicit Assets(LocalCloud& cloud)
            : m_cloud(cloud)
        {
        }
        void LoadMetadata(std::function<void(const Metadata&)> onSuccess, OnError onError) override
        {
            // The metadata is read when the answer is due, so a test may still change it after the
            // request.
            Answer([this, onSuccess] { onSuccess(m_cloud.metadata); }, onError);
        }
        void Load(std::vector<std::string> names, std::function<void(const Files&)> onSuccess, OnError onError, OnProgress) override
        {
            // Noted before the answer, so a test can see what was asked for without an update.
            m_cloud.loads.push_back(names);
            Answer(
                [=, this] {
                    // All or nothing: if "a" exists and "b" does not, the caller gets a failure
                    // with both under asked and "b" under missing, and not the file "a". An empty
                    // list of names succeeds with no files.
                    Files found;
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
            // An unknown name gives an empty checksum, not an error.
            return info == m_cloud.metadata.end() ? "" : info->second.hash;
        }

    private:
        void Answer(std::function<void()> answer, const OnError& onError)
        {
            // Without a network the failure carries just a message; asked and missing stay empty,
            // unlike when a file is not found.
            const auto fail = [onError] { onError({.message = "no network"}); };
            m_cloud.m_answers.Add(
                *this, [=, this] { m_cloud.isOnline ? answer() : fail(); }, fail);
        }

        LocalCloud& m_cloud;
    };

    class GameLogs : public Nimb::GameLogs {
    public:
        explicit GameLogs(LocalCloud& cloud)
            : m_cloud(cloud)
        {
        }
        // Posts are joined into one list in the order of their answers, and the first argument is
        // not kept. Items sent without a network are not added.
        void Post(const std::string&, std::vector<Item> items, std::function<void(std::int64_t)> onSuccess,
            std::function<void(ErrorCode, const std::string&)> onError) override
        {
            const auto fail = [onError] { onError(ErrorCode::NetworkError, "no network"); };
            const auto take = [=, this] {
                m_cloud.logs.insert(m_cloud.logs.end(), items.begin(), items.end());
                // Every post gets the same number, so it cannot tell one from another.
                onSuccess(1);
            };
            m_cloud.m_answers.Add(
                *this, [=, this] { m_cloud.isOnline ? take() : fail(); }, fail);
        }

    private:
        LocalCloud& m_cloud;
    };

    class AppConfiguration : public Nimb::AppConfiguration {
    public:
        explicit AppConfiguration(LocalCloud& cloud)
            : m_cloud(cloud)
        {
        }
        void Fetch(std::function<void(const std::string&)> onSuccess, std::function<void(int, const std::string&)> onError) override
        {
            const auto fail = [onError] { onError(0, "no configuration"); };
            // No network and no rules look the same to the caller: both give error 0 with the same
            // message.
            m_cloud.m_answers.Add(
                *this, [=, this] { m_cloud.isOnline && !m_cloud.configuration.empty() ? onSuccess(m_cloud.configuration) : fail(); }, fail);
        }
        std::string GetSignature() const override { return m_cloud.signature; }

    private:
        LocalCloud& m_cloud;
    };

    class Ads : public Nimb::Ads {
    public:
        explicit Ads(LocalCloud& cloud)
            : m_cloud(cloud)
        {
        }
        ~Ads() override
        {
            // The handlers belong to the game's session and must not be called after it. The old
            // object has to be gone before a new one sets its handlers, or this would clear the
            // new ones.
            m_cloud.setAdState = {};
            m_cloud.setRewardResult = {};
        }
        void StartSession() override { }
        void AddPlacement(const std::string&) override { }
        // Adding a placement again replaces its box.
        void AddPlacementNormalized(const std::string& name, Box box) override { m_cloud.adBoxes[name] = box; }
        void SetStateChangedHandler(std::function<void(const std::string&, State)> handler) override { m_cloud.setAdState = std::move(handler); }
        void SetRewardResultHandler(std::function<void(const std::string&, RewardResult)> handler) override
        {
            m_cloud.setRewardResult = std::move(handler);
        }
        void SetNewContentHandler(std::function<void(const std::string&, int)>) override { }
        // Notes the request and agrees, but changes no state. The advertisement appears, closes or
        // pays out when the test says so through setAdState and setRewardResult.
        bool Show(const std::string& name) override
        {
            m_cloud.shownAds.push_back(name);
            return true;
        }
        void Hide(const std::string&) override { }
        // Kept with repetitions and in order, so a test can compare the whole list.
        void TrackEvent(const std::string& name, EventType type) override { m_cloud.adEvents.emplace_back(name, type); }

    private:
        LocalCloud& m_cloud;
    };

    class TosDialog : public Nimb::TosDialog {
    public:
        explicit TosDialog(LocalCloud& cloud)
            : m_cloud(cloud)
        {
        }
        void Initialize(std::function<void(TosState)> onSuccess, std::function<void(ErrorCode, const std::string&)> onError) override
        {
            // The state on answering counts, and success does not depend on isOnline.
            m_cloud.m_answers.Add(
                *this, [this, onSuccess] { onSuccess(m_cloud.tosState); }, [onError] { onError(ErrorCode::OtherError, "gone"); });
        }
        // Keeps the callback instead of calling it. The game waits until the test gives the user's
        // answer by calling answerTos.
        void Show(std::function<void(TosState)> onDismissed) override { m_cloud.answerTos = std::move(onDismissed); }

    private:
        LocalCloud& m_cloud;
    };

    class ErasureDialog : public Nimb::ErasureDialog {
    public:
        explicit ErasureDialog(LocalCloud& cloud)
            : m_cloud(cloud)
        {
        }
        void Initialize(std::function<void()> onSuccess, std::function<void(ErrorCode, const std::string&)> onError) override
        {
            const auto fail = [onError] { onError(ErrorCode::NotScheduledError, "nothing is due"); };
            // Whether erasure is due is decided in the update, so a test can still set it after
            // the request.
            m_cloud.m_answers.Add(
                *this, [=, this] { m_cloud.isErasureDue ? onSuccess() : fail(); }, fail);
        }
        // The notice counts as closed when the test calls dismissErasure.
        void Show(std::function<void()> onDismissed) override { m_cloud.dismissErasure = std::move(onDismissed); }

    private:
        LocalCloud& m_cloud;
    };

    // The player who has linked this user, or nobody.
    std::string FindFacebookUser(const std::string& user) const
    {
        // The map goes from player to user, so the way back is a search. Should a test link one
        // user to several players, the first by id is found.
        for (const auto& [player, linked] : facebookUsers)
            if (linked == user)
                return player;
        // Callers read the empty id as "nobody": AddNetwork then allows the link, and Enter
        // reports ErrorPlayerNotFound.
        return {};
    }

    // Requests that wait for the next Update. Initialize puts an empty queue in its place, so what
    // a former game asked is not answered into the new one.
    Nimb::Answers m_answers;
};

}
