/*
 * Holds settings in memory by key and keeps them in one JSON file in the user folder. The
 * constructor reads that file and listens to Phase::Save, while getters and setters work on
 * m_values alone. m_changed links the two sides: Set and the Delete methods raise it, and Save
 * takes it down and writes the whole file if it was up.
 */
#include "engine/core/Preferences.h"
#include "engine/core/Log.h"
#include "engine/core/RecordCode.h"
#include "engine/core/UserFolder.h"

namespace engine {

namespace {

const std::string FILE_NAME = "preferences.json";

std::variant<bool, int, float, std::string> ReadPreference(const json::value& from, const JsonPlace& place)
{
    if (from.is_bool())
        return from.get_bool();
    if (from.is_string())
        return std::string(from.get_string());
    // 2.0 becomes a float here, while 2 goes on to be read as an int.
    if (from.is_double())
        return static_cast<float>(from.get_double());
    int number = 0;
    ReadValue(from, number, place);
    return number;
}

}

Preferences::Preferences(Runtime& runtime, UserFolder& folder)
    : m_folder(folder)
    , m_saving(runtime.Listen(Phase::Save, [this] { Save(); }))
{
    folder.Read(FILE_NAME, [this](const std::string& text) {
        const JsonPlace place(FILE_NAME);
        std::map<std::string, Value> values;
        const json::value from = ParseJson(text, FILE_NAME);
        for (const auto& [key, value] : detail::GetObject(from, place)) {
            // An entry that cannot be read is logged and left out; the others still load.
            try {
                values[std::string(key)] = ReadPreference(value, place / std::string_view(key));
            } catch (const std::exception& error) {
                LogError(error.what());
            }
        }
        // The values are gathered apart, so text that fails to parse leaves m_values as it was.
        m_values = std::move(values);
        return true;
    });
}

template <class T> const T* Preferences::Find(const std::string& key) const
{
    const auto found = m_values.find(key);
    // get_if gives null for another kind, so a value of the wrong kind looks like a missing one.
    return found == m_values.end() ? nullptr : std::get_if<T>(&found->second);
}

int Preferences::GetInt(const std::string& key, int fallback) const
{
    const int* value = Find<int>(key);
    return value ? *value : fallback;
}

float Preferences::GetFloat(const std::string& key, float fallback) const
{
    // A whole number also serves as a float, so 3 reads as 3.0. GetInt does not take a float in
    // return.
    if (const int* whole = Find<int>(key))
        return static_cast<float>(*whole);
    const float* value = Find<float>(key);
    return value ? *value : fallback;
}

bool Preferences::GetBool(const std::string& key, bool fallback) const
{
    const bool* value = Find<bool>(key);
    return value ? *value : fallback;
}

std::string Preferences::GetString(const std::string& key, const std::string& fallback) const
{
    const std::string* value = Find<std::string>(key);
    return value ? *value : fallback;
}

void Preferences::Set(const std::string& key, Value value)
{
    // Variants of different kinds are unequal, so putting float 1.0 in place of int 1 counts as a
    // change.
    if (const auto found = m_values.find(key); found != m_values.end() && found->second == value)
        return;
    m_values.insert_or_assign(key, std::move(value));
    m_changed = true;
}

// The |= keeps an earlier change that is not saved yet.
void Preferences::Delete(const std::string& key) { m_changed |= m_values.erase(key) > 0; }

void Preferences::DeleteAll()
{
    m_changed |= !m_values.empty();
    m_values.clear();
}

void Preferences::Save()
{
    if (!std::exchange(m_changed, false))
        return;
    json::object values;
    // The map is walked in the order of its keys, so the file comes out sorted by key.
    for (const auto& [key, value] : m_values)
        values[key] = std::visit([](const auto& plain) { return WriteValue(plain); }, value);
    m_folder.Write(FILE_NAME, FormatJson(values, JsonLayout::Indented));
}

}
