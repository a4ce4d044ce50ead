#pragma once
#include "engine/core/Object.h"
#include <memory>
#include <string>

// The maker's cloud services, as far as the game uses them.
//
// Whatever takes a while has its calls for success and error last, and exactly one of them is called, once, in a later Update. When the
// object that was asked is gone by then, it is the error.
namespace Nimb {

class Ads;
class Analytics;
class AppConfiguration;
class Assets;
class ErasureDialog;
class GameLogs;
class Session;
class TosDialog;
struct IdentitySessionParameters;

enum class Reachability { NotReachable = 0, CarrierDataNetwork = 1, LocalAreaNetwork = 2 };

class NIMBSDK : public engine::Object {
public:
    // Comes first.
    virtual void Initialize(const std::string& publisherName, const std::string& productName) = 0;
    virtual std::string GetSdkVersion() const = 0;
    virtual void EnableInternalLogger() = 0;
    virtual Reachability GetInternetReachability() const = 0;

    // Once per frame.
    virtual void Update() = 0;
    virtual void Suspend() = 0;
    virtual void Activate() = 0;

    virtual bool HasRestorableSession() const = 0;
    // From then on no session can be restored.
    virtual void RemoveSessionRefreshToken() = 0;
    virtual std::unique_ptr<Session> MakeSession(const IdentitySessionParameters& parameters) = 0;

    // These belong to a session and go before it.
    virtual std::unique_ptr<Assets> MakeAssets(Session& session, bool enableResume) = 0;
    virtual std::unique_ptr<AppConfiguration> MakeAppConfiguration(Session& session) = 0;
    virtual std::unique_ptr<Analytics> MakeAnalytics(Session& session) = 0;
    virtual std::unique_ptr<GameLogs> MakeGameLogs(Session& session) = 0;
    virtual std::unique_ptr<Ads> MakeAds(Session& session) = 0;
    virtual std::unique_ptr<TosDialog> MakeTosDialog(Session& session) = 0;
    virtual std::unique_ptr<ErasureDialog> MakeErasureDialog(Session& session, const std::string& locale) = 0;

    virtual void OpenPrivacyWeb(Session& session, const std::string& locale) = 0;
    virtual bool IsRatingsPromptSupported() const = 0;
    virtual void RequestRatingsPrompt() = 0;
};

}
