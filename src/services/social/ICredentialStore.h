#pragma once
#include <map>
#include <string>

namespace zarn {

// Where the device keeps secrets, encrypted. They go nowhere else, not into the preferences and not into a log.
class ICredentialStore {
public:
    virtual ~ICredentialStore() = default;

    // Empty when there is none.
    virtual std::string Get(const std::string& key) const = 0;
    virtual void Set(const std::string& key, std::string secret) = 0;
    virtual void Delete(const std::string& key) = 0;
};

// For devices that have no such place: secrets are forgotten when the game ends.
class MemoryCredentialStore : public ICredentialStore {
public:
    std::string Get(const std::string& key) const override
    {
        const auto found = m_secrets.find(key);
        return found == m_secrets.end() ? "" : found->second;
    }
    void Set(const std::string& key, std::string secret) override { m_secrets[key] = std::move(secret); }
    void Delete(const std::string& key) override { m_secrets.erase(key); }

private:
    std::map<std::string, std::string> m_secrets;
};

}
