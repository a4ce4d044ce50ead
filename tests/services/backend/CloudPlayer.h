/*
 * Builds a player whose services talk to an in-process cloud, a pretended social network and a
 * sound switch instead of the real ones. All that has to survive a restart sits in a Device, which
 * the test owns and hands to one player after another. The base class sets up the services and
 * takes in the backend through a function; after that this class looks up the ones that tests use
 * and records how each login ends.
 */
#pragma once
#include "services/ServiceSignals.h"
#include "services/ads/AdsManager.h"
#include "services/ads/IGameAudio.h"
#include "services/ads/LegalDialogs.h"
#include "services/backend/OrvelAssets.h"
#include "services/bundles/AssetBundleDownloader.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/social/FacebookManager.h"
#include "services/social/ICredentialStore.h"
#include "tests/services/PlayerServices.h"
#include "tools/cloud/LocalCloud.h"

namespace zarn {

// A social network in which this user is logged in, or will be when asked. The token is the user's name.
class TestSocialNetwork : public ISocialNetwork {
public:
    // Empty means that the user turns the login down: LogInWithReadPermissions then leaves
    // isLoggedIn false and answers with an empty token.
    std::string user = {};
    bool isLoggedIn = false;
    std::string friends = R"({"data": []})";

    bool IsInitialized() const override { return true; }
    std::string GetAppId() const override { return "zarn"; }
    // Neither callback is called, since the network says from the start that it is initialized.
    void Initialize(std::function<void()>, std::function<void(bool)>) override { }
    void ActivateApp() override { }
    bool IsLoggedIn() const override { return isLoggedIn; }
    // Answers before it returns, unlike the cloud, whose answers wait for an update.
    void LogInWithReadPermissions(const std::vector<std::string>&, std::function<void(const std::string&)> onResult) override
    {
        isLoggedIn = !user.empty();
        onResult("{\"token\": \"" + user + "\"}");
    }
    void LogOut() override { isLoggedIn = false; }
    AccessToken GetCurrentAccessToken() const override { return isLoggedIn ? AccessToken{user, user} : AccessToken(); }
    // Gives the same friends for every request, whatever its path.
    void Get(const std::string&, std::function<void(const GraphResult&)> onResult) override { onResult({.json = friends}); }
};

class TestGameAudio : public IGameAudio {
public:
    // A plain switch, not a counter: one RestoreGameAudio undoes any number of mutes.
    bool isMuted = false;

    void MuteGameAudio() override { isMuted = true; }
    void RestoreGameAudio() override { isMuted = false; }
};

// A player whose game speaks with the cloud in this process, from one start to its end. What the device keeps outlives it.
class CloudPlayer : public PlayerServices {
public:
    // The player keeps references into it, so it must outlive each player that is built with it.
    // Using the same one again is how a test restarts the game on the same device.
    struct Device {
        LocalCloud cloud = {};
        TestSocialNetwork network = {};
        MemoryCredentialStore credentials = {};
        TestGameAudio audio = {};
        AssetBundleConfigs bundles = {};
    };

    // The backend has to be added while the base class is being built, because the references
    // below are looked up as soon as it is done.
    CloudPlayer(const std::string& folder, Device& device, const std::string& serverAddress = {})
        : PlayerServices(folder, serverAddress, [&device](PlayerServices& player) { AddBackend(player, device); })
        , orvel(services.Get<Orvel>())
        , ads(services.Get<AdsManager>())
        , facebook(services.Get<FacebookManager>())
        , bundles(services.Get<AssetBundleManager>())
        , m_login(runtime.GetSignals().Get<GameSignals::OnOrvelLogin>().Listen(
              [this](Orvel& announced) { logins.push_back(announced.GetUserLoginStatus()); }))
    {
    }

    // Waits for a login announced after this call; earlier ones do not count. It does not look at
    // how the login ended, which is the last entry of logins.
    bool WaitForLogin()
    {
        const std::size_t before = logins.size();
        return StepUntil([this, before] { return logins.size() > before; });
    }

    Orvel& orvel;
    AdsManager& ads;
    FacebookManager& facebook;
    AssetBundleManager& bundles;
    // How each login has ended.
    std::vector<UserLoginStatuses> logins;

private:
    // Static and given the base class, because it runs before the members of CloudPlayer exist.
    static void AddBackend(PlayerServices& player, Device& device)
    {
        engine::Container& services = player.services;
        // The device's objects are offered under the interfaces by which the services ask for
        // them.
        services.Offer<Nimb::NIMBSDK>(device.cloud);
        services.Offer<ISocialNetwork>(device.network);
        services.Offer<ICredentialStore>(device.credentials);
        services.Offer<IGameAudio>(device.audio);
        services.Add<AdsManager>(player.runtime, [] { return 0.5F; });
        services.Add<LegalDialogs>(player.runtime);
        // From the inside out: Orvel comes first, the assets are built on it, and they are then
        // offered as the IAssets of the game.
        services.Offer<IAssets>(services.Add<OrvelAssets>(services.Add<Orvel>(player.runtime)));
        services.Add<AssetBundleDownloader>(player.runtime, device.bundles, CONTENT_FOLDER);
        services.Add<AssetBundleManager>(player.runtime);
        services.Add<FacebookManager>(player.runtime);
    }

    // Declared after logins, to which its listener writes, so it is connected later and
    // disconnected earlier.
    engine::Connection m_login;
};

}
