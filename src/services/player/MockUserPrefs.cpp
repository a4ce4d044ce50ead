/*
 * Passes each value on to the device's preferences under the same key, with nothing that separates
 * players. Long numbers are the exception, as they can be written but not read back.
 */
#include "services/player/MockUserPrefs.h"
#include "engine/core/Preferences.h"
#include <stdexcept>

namespace zarn {

MockUserPrefs::MockUserPrefs(engine::Preferences& device)
    : m_device(device)
{
}

std::string MockUserPrefs::GetString(const std::string& key, const std::string& fallback) const { return m_device.GetString(key, fallback); }
bool MockUserPrefs::HasString(const std::string& key) const { return m_device.Has(key); }
void MockUserPrefs::SetString(const std::string& key, std::string value) { m_device.SetString(key, std::move(value)); }
int MockUserPrefs::GetInt(const std::string& key, int fallback) const { return m_device.GetInt(key, fallback); }
void MockUserPrefs::SetInt(const std::string& key, int value) { m_device.SetInt(key, value); }
// Throws whether or not the key has a value, so GameProgress can't read player flags or event
// dates through this class.
std::int64_t MockUserPrefs::GetLong(const std::string&, std::int64_t) const { throw std::logic_error("the device keeps no long numbers"); }
// The cast keeps the low bits: with an int of 32 bits, 4294967301 is stored as 5.
void MockUserPrefs::SetLong(const std::string& key, std::int64_t value) { m_device.SetInt(key, static_cast<int>(value)); }
void MockUserPrefs::SetFloat(const std::string& key, float value) { m_device.SetFloat(key, value); }
float MockUserPrefs::GetFloat(const std::string& key, float fallback) const { return m_device.GetFloat(key, fallback); }
void MockUserPrefs::DeleteAll() { m_device.DeleteAll(); }
void MockUserPrefs::DeleteKey(const std::string& key) { m_device.Delete(key); }

}
