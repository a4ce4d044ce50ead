#pragma once
#include "services/backend/nimb/Ads.h"
#include "services/backend/nimb/Assets.h"
#include "services/backend/nimb/GameLogs.h"
#include "services/backend/nimb/LegalDialogs.h"
#include "services/backend/nimb/OfflineSdk.h"
#include <optional>
#include <set>

namespace zarn {

// Cloud services inside this process. They register players, know what each has linked, and serve files. What somebody changes here
// holds from the next answer on. The social network's token of a user is the user's name.
class LocalCloud : public Nimb::OfflineSdk {
public:
    bool isOnline = true;
    // It takes every question, and answers none.
    bool isSilent = false;
    // As it is kept on the device; empty when there is none.
    std::string restorablePlayer = {};
    // By players.
    std::map<std::string, std::string> facebookUsers = {};
    std::set<std::string> deletedPlayers = {};
    int playerCount = 0;
    bool isTokenExpired = false;

    Nimb::TosDialog::TosState tosState = Nimb::TosDialog::TosState::TosStateAccepted;
    // Set while the terms of service are on the screen.
    std::function<void(Nimb::TosDialog::TosState)> answerTos = {};
    bool isErasureDue = false;
    // Set while the notice of it is on the screen.
    std::function<void()> dismissErasure = {};

    Nimb::Assets::Files files = {};
    Nimb::Assets::Metadata metadata = {};
    // It is on its way for as long as it stands here. That can be the rules of the game, too.
    std::string lateFile = {};
    static constexpr const char* RULES = "rules.json";
    // How much of it comes with each update.
    double lateBytes = 1;
    std::vector<std::vector<std::string>> loads = {};
    // What players have sent to find a fault.
    std::vector<Nimb::GameLogs::Item> logs = {};
    // The rules of the game, and their signature. Without rules the question for them fails.
    std::string configuration = {};
    std::string signature = {};

    // Set while there are advertisements.
    std::function<void(const std::string&, Nimb::Ads::State)> setAdState = {};
    std::function<void(const std::string&, Nimb::Ads::RewardResult)> setRewardResult = {};
    std::map<std::string, Nimb::Ads::Box> adBoxes = {};
    std::vector<std::string> shownAds = {};
    std::vector<std::pair<std::string, Nimb::Ads::EventType>> adEvents = {};

    // A new game knows nothing of what the last one has asked.
    void Initialize(const std::string&, const std::string&) override { m_answers = {}; }
    Nimb::Reachability GetInternetReachability() const override;
    void Update() override;
    bool HasRestorableSession() const override { return !restorablePlayer.empty(); }
    void RemoveSessionRefreshToken() override { restorablePlayer.clear(); }
    std::unique_ptr<Nimb::Session> MakeSession(const Nimb::IdentitySessionParameters&) override;
    std::unique_ptr<Nimb::Assets> MakeAssets(Nimb::Session&, bool) override;
    std::unique_ptr<Nimb::GameLogs> MakeGameLogs(Nimb::Session&) override;
    std::unique_ptr<Nimb::AppConfiguration> MakeAppConfiguration(Nimb::Session&) override;
    std::unique_ptr<Nimb::Ads> MakeAds(Nimb::Session&) override;
    std::unique_ptr<Nimb::TosDialog> MakeTosDialog(Nimb::Session&) override;
    std::unique_ptr<Nimb::ErasureDialog> MakeErasureDialog(Nimb::Session&, const std::string&) override;

private:
    class Player;
    class Session;
    class Assets;
    class GameLogs;
    class AppConfiguration;
    class Ads;
    class TosDialog;
    class ErasureDialog;

    // Asks in the next update; the answer is none after a success.
    template <class ErrorCode>
    void Answer(const engine::Object& asked, ErrorCode networkFailure, std::function<std::optional<ErrorCode>()> ask, std::function<void()> onSuccess,
        std::function<void(ErrorCode)> onError);
    // The player who has linked this user, or nobody.
    std::string FindFacebookUser(const std::string& user) const;

    Nimb::Answers m_answers;
    double m_arrivedBytes = 0;
};

}
