/*
 * Implements the cloud interface without any connection. The services it makes leave their
 * refusals in m_answers, and Update delivers them; if nobody calls Update, nobody hears of an
 * error. The rest does nothing or gives a fixed answer.
 */
#pragma once
#include "services/backend/nimb/Answers.h"
#include "services/backend/nimb/NIMBSDK.h"

namespace Nimb {

// Cloud services for a game that has none: there is never a network, and whoever asks for something hears of an error a frame later.
class OfflineSdk : public NIMBSDK {
public:
    void Initialize(const std::string&, const std::string&) override { }
    std::string GetSdkVersion() const override { return "none"; }
    void EnableInternalLogger() override { }
    Reachability GetInternetReachability() const override { return Reachability::NotReachable; }

    // Requests made while this runs wait for the next Update, because Deliver takes the whole list
    // out before it calls anybody.
    void Update() override { m_answers.Deliver(); }
    void Suspend() override { }
    void Activate() override { }

    bool HasRestorableSession() const override { return false; }
    void RemoveSessionRefreshToken() override { }
    std::unique_ptr<Session> MakeSession(const IdentitySessionParameters& parameters) override;

    std::unique_ptr<Assets> MakeAssets(Session& session, bool enableResume) override;
    std::unique_ptr<AppConfiguration> MakeAppConfiguration(Session& session) override;
    std::unique_ptr<Analytics> MakeAnalytics(Session& session) override;
    std::unique_ptr<GameLogs> MakeGameLogs(Session& session) override;
    std::unique_ptr<Ads> MakeAds(Session& session) override;
    std::unique_ptr<TosDialog> MakeTosDialog(Session& session) override;
    std::unique_ptr<ErasureDialog> MakeErasureDialog(Session& session, const std::string& locale) override;

    void OpenPrivacyWeb(Session&, const std::string&) override { }
    bool IsRatingsPromptSupported() const override { return false; }
    void RequestRatingsPrompt() override { }

private:
    // The refusing services refer to this member, so they have to be gone before this object is.
    Answers m_answers;
};

}
