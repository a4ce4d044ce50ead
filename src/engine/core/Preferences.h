#pragma once
#include "engine/core/Runtime.h"
#include <map>
#include <string>
#include <variant>

namespace engine {

class UserFolder;

// Small settings of this device, whoever plays on it: volumes, the language, consents. Changes count at once, and are saved at the end of
// the frame.
class Preferences {
public:
    Preferences(Runtime& runtime, UserFolder& folder);

    // A value that is missing, or of a kind that cannot be read as the one asked for, gives the fallback.
    int GetInt(const std::string& key, int fallback = 0) const;
    float GetFloat(const std::string& key, float fallback = 0) const;
    bool GetBool(const std::string& key, bool fallback = false) const;
    std::string GetString(const std::string& key, const std::string& fallback = {}) const;

    void SetInt(const std::string& key, int value) { Set(key, value); }
    void SetFloat(const std::string& key, float value) { Set(key, value); }
    void SetBool(const std::string& key, bool value) { Set(key, value); }
    void SetString(const std::string& key, std::string value) { Set(key, std::move(value)); }

    bool Has(const std::string& key) const { return m_values.contains(key); }
    void Delete(const std::string& key);
    void DeleteAll();

private:
    using Value = std::variant<bool, int, float, std::string>;

    template <class T> const T* Find(const std::string& key) const;
    void Set(const std::string& key, Value value);
    void Save();

    UserFolder& m_folder;
    std::map<std::string, Value> m_values;
    bool m_changed = false;
    Connection m_saving;
};

}
