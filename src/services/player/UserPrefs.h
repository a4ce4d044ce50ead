#pragma once
#include "engine/scene/Service.h"
#include "services/player/IUserPrefs.h"
#include <map>
#include <set>
#include <string_view>
#include <variant>

namespace engine {
class Container;
class Preferences;
class Runtime;
class UserFolder;
}

namespace zarn {

struct BuildConfig;
class CryptoUtility;
class Orvel;

// Keeps one encrypted file for each player who has used this device. Before the first login a player has a name that only this device
// knows; the login gives everything they have to their account.
class UserPrefs : public engine::Service, public IUserPrefs {
public:
    // How often this player has logged in.
    static constexpr const char* KEY_ORVEL_SESSION_COUNT = "OrvelSessionCount";

    UserPrefs(engine::Runtime& runtime, engine::UserFolder& folder, engine::Preferences& device, const BuildConfig& build);
    ~UserPrefs() override;
    void Initialize();

    std::string GetString(const std::string& key, const std::string& fallback = {}) const override;
    bool HasString(const std::string& key) const override;
    void SetString(const std::string& key, std::string value) override;
    int GetInt(const std::string& key, int fallback = 0) const override;
    void SetInt(const std::string& key, int value) override;
    std::int64_t GetLong(const std::string& key, std::int64_t fallback = 0) const override;
    void SetLong(const std::string& key, std::int64_t value) override;
    void SetFloat(const std::string& key, float value) override;
    float GetFloat(const std::string& key, float fallback = 0) const override;

    void Save() override;
    void DeleteAll() override;
    void DeleteKey(const std::string& key) override;

    std::string GetUserDataPath() const override { return GetUserDataPath(m_currentUserId); }
    const std::string& GetCurrentUserId() const override { return m_currentUserId; }
    std::string GetUserDataPath(const std::string& userId) const override;

private:
    using Value = std::variant<std::string, std::int64_t, float>;
    using Values = std::map<std::string, Value>;

    Values& GetValues(const std::string& userId) const;
    const Value* Find(const std::string& key) const;
    void Set(const std::string& key, Value value);
    Values Load(const std::string& userId) const;
    const CryptoUtility& GetCipher(const std::string& userId) const;
    void Write(const std::string& userId);
    bool HasFile(const std::string& userId) const;
    void FindUser();
    void BeginLocalUser();

    void OnLogin(Orvel& orvel);
    bool CanBeHandedOverTo(const std::string& accountId) const;
    bool HandOver(const std::string& accountId);

    engine::UserFolder& m_folder;
    engine::Preferences& m_device;
    const BuildConfig& m_build;
    std::string m_currentUserId;
    mutable std::map<std::string, Values> m_usersData;
    std::set<std::string> m_changedUserIds;
    // Each player's file has a key of its own, which takes a while to make.
    mutable std::map<std::string, CryptoUtility> m_ciphers;
    // Files of players who have moved to an account. They go once the device knows the new name.
    std::set<std::string> m_leftFiles;
    engine::Connection m_saving;
};

}
