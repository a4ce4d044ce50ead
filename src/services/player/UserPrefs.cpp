#include "services/player/UserPrefs.h"
#include "engine/core/Preferences.h"
#include "engine/core/RecordCode.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "engine/core/UserFolder.h"
#include "foundation/CryptoUtility.h"
#include "foundation/StringUtils.h"
#include "services/BuildConfig.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include <cctype>
#include <cmath>

using namespace engine;

namespace zarn {

namespace {

const std::string PREFS_FILE_NAME = "prefs.json";
const std::string KEY_LAST_USER_ID = "LastUserId";
const std::string KEY_LAST_CUSTOMER_ID = "LastCustomerId";
const std::string KEY_PREVIOUS_CUSTOMER_ID = "PreviousCustomerId";
const std::string KEY_ORVEL_SESSION_COUNT = "OrvelSessionCount";
const std::string LOCAL_PREFIX = "Local-";
// Files begin with it unless somebody has written them by hand.
constexpr std::string_view ENCRYPTED = "EN";

// The backend chooses the name, and a folder gets it.
bool IsPlainName(const std::string& userId)
{
    constexpr std::size_t LONGEST = 128;
    return !userId.empty() && userId.size() <= LONGEST && userId.front() != '.'
        && std::ranges::all_of(userId, [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_' || c == '.'; });
}

std::string Decrypt(const std::string& content, const CryptoUtility& cipher)
{
    if (!content.starts_with(ENCRYPTED))
        return content;
    const auto* bytes = reinterpret_cast<const std::uint8_t*>(content.data());
    const CryptoUtility::Bytes clear = cipher.Decrypt({bytes, content.size()}, ENCRYPTED.size());
    return {clear.begin(), clear.end()};
}

std::string Encrypt(const std::string& text, const CryptoUtility& cipher)
{
    const CryptoUtility::Bytes encrypted = cipher.Encrypt({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    return std::string(ENCRYPTED) + std::string(encrypted.begin(), encrypted.end());
}

}

UserPrefs::UserPrefs(Runtime& runtime, UserFolder& folder, Preferences& device, const BuildConfig& build)
    : Service(runtime)
    , m_folder(folder)
    , m_device(device)
    , m_build(build)
    , m_currentUserId(device.GetString(KEY_LAST_USER_ID))
    // After the device's own preferences, which know whose file it is, and after all that other services change in the frame.
    , m_saving(runtime.Listen(Phase::Save, [this] { Save(); }))
{
    if (!IsPlainName(m_currentUserId))
        BeginLocalUser();
}

UserPrefs::~UserPrefs() = default;

void UserPrefs::Initialize()
{
    Listen<GameSignals::OnOrvelLogin>([this](Orvel& orvel) { OnLogin(orvel); });
}

void UserPrefs::BeginLocalUser()
{
    m_currentUserId = LOCAL_PREFIX + StringUtils::MakeGuid();
    m_usersData[m_currentUserId] = {};
    m_changedUserIds.insert(m_currentUserId);
    m_device.SetString(KEY_LAST_USER_ID, m_currentUserId);
}

std::string UserPrefs::GetUserDataPath(const std::string& userId) const { return "users/" + userId; }

const CryptoUtility& UserPrefs::GetCipher(const std::string& userId) const
{
    const auto found = m_ciphers.find(userId);
    return found != m_ciphers.end() ? found->second
                                    : m_ciphers.try_emplace(userId, userId + m_build.playerFileKey, m_build.playerFileSalt).first->second;
}

UserPrefs::Values UserPrefs::Load(const std::string& userId) const
{
    Values values;
    const std::string file = GetUserDataPath(userId) + "/" + PREFS_FILE_NAME;
    m_folder.Read(file, [&](const std::string& content) {
        Values read;
        const json::value root = ParseJson(Decrypt(content, GetCipher(userId)), file);
        for (const auto& [key, value] : detail::GetObject(root, JsonPlace(file))) {
            if (value.is_string())
                read[std::string(key)] = std::string(value.get_string());
            else if (value.is_int64())
                read[std::string(key)] = value.get_int64();
            else if (value.is_double())
                read[std::string(key)] = static_cast<float>(value.get_double());
        }
        values = std::move(read);
        return true;
    });
    return values;
}

UserPrefs::Values& UserPrefs::GetValues(const std::string& userId) const
{
    const auto found = m_usersData.find(userId);
    return found != m_usersData.end() ? found->second : m_usersData[userId] = Load(userId);
}

const UserPrefs::Value* UserPrefs::Find(const std::string& key) const
{
    const Values& values = GetValues(m_currentUserId);
    const auto found = values.find(key);
    return found == values.end() ? nullptr : &found->second;
}

void UserPrefs::Set(const std::string& key, Value value)
{
    Values& values = GetValues(m_currentUserId);
    if (const auto found = values.find(key); found != values.end() && found->second == value)
        return;
    values.insert_or_assign(key, std::move(value));
    m_changedUserIds.insert(m_currentUserId);
}

std::string UserPrefs::GetString(const std::string& key, const std::string& fallback) const
{
    const Value* value = Find(key);
    const auto* text = value ? std::get_if<std::string>(value) : nullptr;
    return text ? *text : fallback;
}

std::int64_t UserPrefs::GetLong(const std::string& key, std::int64_t fallback) const
{
    const Value* value = Find(key);
    const auto* number = value ? std::get_if<std::int64_t>(value) : nullptr;
    return number ? *number : fallback;
}

int UserPrefs::GetInt(const std::string& key, int fallback) const
{
    const Value* value = Find(key);
    const auto* fraction = value ? std::get_if<float>(value) : nullptr;
    const std::int64_t number = fraction ? std::llrint(*fraction) : GetLong(key, fallback);
    return std::in_range<int>(number) ? static_cast<int>(number) : fallback;
}

float UserPrefs::GetFloat(const std::string& key, float fallback) const
{
    const Value* value = Find(key);
    if (const auto* number = value ? std::get_if<float>(value) : nullptr)
        return *number;
    // A float without a fraction may have been written as a whole number.
    const auto* whole = value ? std::get_if<std::int64_t>(value) : nullptr;
    return whole ? static_cast<float>(*whole) : fallback;
}

bool UserPrefs::HasString(const std::string& key) const { return Find(key) != nullptr; }

void UserPrefs::SetString(const std::string& key, std::string value) { Set(key, std::move(value)); }
void UserPrefs::SetInt(const std::string& key, int value) { Set(key, std::int64_t(value)); }
void UserPrefs::SetLong(const std::string& key, std::int64_t value) { Set(key, value); }
void UserPrefs::SetFloat(const std::string& key, float value) { Set(key, value); }

void UserPrefs::DeleteKey(const std::string& key)
{
    if (GetValues(m_currentUserId).erase(key))
        m_changedUserIds.insert(m_currentUserId);
}

void UserPrefs::Save()
{
    for (const std::string& userId : std::exchange(m_changedUserIds, {}))
        Write(userId);
    // A player's old files go only when the device surely knows the new ones.
    if (!m_leftFiles.empty() && m_folder.Finish())
        for (const std::string& file : std::exchange(m_leftFiles, {}))
            m_folder.Delete(file);
}

void UserPrefs::Write(const std::string& userId)
{
    json::object values;
    for (const auto& [key, value] : GetValues(userId))
        values[key] = std::visit([](const auto& plain) { return WriteValue(plain); }, value);
    m_folder.Write(GetUserDataPath(userId) + "/" + PREFS_FILE_NAME, Encrypt(FormatJson(values, JsonLayout::Indented), GetCipher(userId)));
    LogDebug(FormatText("UserPrefs saved at {0:HH:mm:ss.fff}", GetClock().GetLocal()));
}

void UserPrefs::DeleteAll()
{
    for (const std::string& userId : m_folder.ListFolders("users")) {
        // Even if only its copy is left, which no list shows.
        m_folder.Delete(GetUserDataPath(userId) + "/" + PREFS_FILE_NAME);
        for (const std::string& file : m_folder.List(GetUserDataPath(userId)))
            m_folder.Delete(GetUserDataPath(userId) + "/" + file);
    }
    m_usersData.clear();
    m_changedUserIds.clear();
    m_leftFiles.clear();
    BeginLocalUser();
    Dispatch<GameSignals::UserChanged>();
}

void UserPrefs::OnLogin(Orvel& orvel)
{
    if (!orvel.IsLoggedIn())
        return;
    const std::string accountId = orvel.GetAccountId();
    if (accountId.empty())
        return LogError("Invalid state: Orvel logged in but account Id is empty!");
    if (!IsPlainName(accountId))
        return LogError("The account '" + accountId + "' cannot have files on this device");

    const bool isOther = accountId != m_currentUserId;
    const bool isHandedOver = m_currentUserId.starts_with(LOCAL_PREFIX) && !m_folder.Has(GetUserDataPath(accountId) + "/" + PREFS_FILE_NAME);
    if (isHandedOver)
        HandOver(accountId);
    m_currentUserId = accountId;

    const std::string lastCustomerId = m_device.GetString(KEY_LAST_CUSTOMER_ID);
    const std::string customerId = orvel.GetCustomerId();
    if (!lastCustomerId.empty() && lastCustomerId != customerId)
        m_device.SetString(KEY_PREVIOUS_CUSTOMER_ID, lastCustomerId);
    m_device.SetString(KEY_LAST_USER_ID, accountId);
    m_device.SetString(KEY_LAST_CUSTOMER_ID, customerId);
    SetInt(KEY_ORVEL_SESSION_COUNT, GetInt(KEY_ORVEL_SESSION_COUNT) + 1);
    if (isOther && !isHandedOver)
        Dispatch<GameSignals::UserChanged>();
}

// The player stays the same and only gets a name. Until the device knows that name, both sets of files stand there.
void UserPrefs::HandOver(const std::string& accountId)
{
    const std::string oldFolder = GetUserDataPath() + "/";
    const std::string newFolder = GetUserDataPath(accountId) + "/";
    m_usersData[accountId] = std::move(GetValues(m_currentUserId));
    m_usersData.erase(m_currentUserId);
    m_changedUserIds.erase(m_currentUserId);
    Write(accountId);
    for (const std::string& file : m_folder.List(GetUserDataPath())) {
        m_leftFiles.insert(oldFolder + file);
        if (file != PREFS_FILE_NAME)
            if (const std::optional<std::string> content = m_folder.Read(oldFolder + file))
                m_folder.Write(newFolder + file, *content);
    }
    m_folder.Finish();
}

}
