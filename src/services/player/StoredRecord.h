#pragma once
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "foundation/PolymorphicCollection.h"
#include "services/player/IUserPrefs.h"

namespace zarn {

// A record that stands as text among the player's values. One that is missing or broken reads as a new one.
template <class T> T ReadStoredRecord(const IUserPrefs& prefs, const std::string& key)
{
    try {
        return engine::Record<T>::ReadText(prefs.GetString(key, "{}"), "the player's " + key);
    } catch (const engine::JsonError& error) {
        engine::LogError(error.what());
        return T{};
    }
}

// A list whose items are of several classes. One that is missing or broken reads as empty.
template <class TBase>
std::vector<std::unique_ptr<TBase>> ReadStoredList(const IUserPrefs& prefs, const std::string& key, const PolymorphicCollection<TBase>& classes)
{
    try {
        return classes.Deserialize(prefs.GetString(key, "[]"), "the player's " + key);
    } catch (const engine::JsonError& error) {
        engine::LogError(error.what());
        return {};
    }
}

}
