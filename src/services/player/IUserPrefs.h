#pragma once
#include <cstdint>
#include <string>

namespace zarn {

// What belongs to the current player rather than to the device: small values by key. A value that is missing, or that cannot be read as
// what is asked for, gives the fallback.
class IUserPrefs {
public:
    virtual ~IUserPrefs() = default;

    virtual std::string GetString(const std::string& key, const std::string& fallback = {}) const = 0;
    // Whether there is any value for the key.
    virtual bool HasString(const std::string& key) const = 0;
    virtual void SetString(const std::string& key, std::string value) = 0;
    virtual int GetInt(const std::string& key, int fallback = 0) const = 0;
    virtual void SetInt(const std::string& key, int value) = 0;
    virtual std::int64_t GetLong(const std::string& key, std::int64_t fallback = 0) const = 0;
    virtual void SetLong(const std::string& key, std::int64_t value) = 0;
    virtual void SetFloat(const std::string& key, float value) = 0;
    virtual float GetFloat(const std::string& key, float fallback = 0) const = 0;

    // Values are saved at the end of each frame anyway; this begins it at once.
    virtual void Save() = 0;
    // Forgets everything about every player, and begins as a new one.
    virtual void DeleteAll() = 0;
    virtual void DeleteKey(const std::string& key) = 0;

    // The player's folder within the user folder.
    virtual std::string GetUserDataPath() const = 0;
    virtual const std::string& GetCurrentUserId() const = 0;
    virtual std::string GetUserDataPath(const std::string& userId) const = 0;
};

}
