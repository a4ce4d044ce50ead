/*
 * Answers the social network's interface with no network behind it. It keeps no state: it calls
 * itself initialized, knows no user, and ends a login with an empty text. A query comes back with
 * an error text, so it cannot pass for an empty success.
 */
#pragma once
#include "services/social/ISocialNetwork.h"

namespace zarn {

// For devices without the network: nobody is ever logged in.
class NoSocialNetwork : public ISocialNetwork {
public:
    bool IsInitialized() const override { return true; }
    std::string GetAppId() const override { return {}; }
    // The second callback is dropped, since nothing here ever covers the game.
    void Initialize(std::function<void()> onInitialized, std::function<void(bool)>) override { onInitialized(); }
    void ActivateApp() override { }
    bool IsLoggedIn() const override { return false; }
    void LogInWithReadPermissions(const std::vector<std::string>&, std::function<void(const std::string&)> onResult) override { onResult({}); }
    void LogOut() override { }
    AccessToken GetCurrentAccessToken() const override { return {}; }
    void Get(const std::string&, std::function<void(const GraphResult&)> onResult) override { onResult({.error = "there is no social network"}); }
};

}
