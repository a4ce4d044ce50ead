#pragma once
#include "services/player/IUserPrefs.h"

namespace engine {
class Preferences;
}

namespace zarn {

// For trying out a service by itself: there is one player, whose values stand among those of the device, as readable text.
class MockUserPrefs : public IUserPrefs {
public:
    explicit MockUserPrefs(engine::Preferences& device);

    std::string GetString(const std::string& key, const std::string& fallback = {}) const override;
    bool HasString(const std::string& key) const override;
    void SetString(const std::string& key, std::string value) override;
    int GetInt(const std::string& key, int fallback = 0) const override;
    void SetInt(const std::string& key, int value) override;
    // The device keeps no long numbers: this one throws, and the other one keeps what fits.
    std::int64_t GetLong(const std::string& key, std::int64_t fallback = 0) const override;
    void SetLong(const std::string& key, std::int64_t value) override;
    void SetFloat(const std::string& key, float value) override;
    float GetFloat(const std::string& key, float fallback = 0) const override;

    // The device saves at the end of the frame.
    void Save() override { }
    void DeleteAll() override;
    void DeleteKey(const std::string& key) override;

    std::string GetUserDataPath() const override { return "users"; }
    const std::string& GetCurrentUserId() const override { return m_userId; }
    std::string GetUserDataPath(const std::string& userId) const override { return userId; }

private:
    engine::Preferences& m_device;
    const std::string m_userId = "mock";
};

}
