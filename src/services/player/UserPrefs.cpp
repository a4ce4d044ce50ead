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
#include <array>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <zlib.h>

using namespace engine;

namespace zarn {

namespace {

const std::string USERS_FOLDER = "users";
const std::string PREFS_FILE_NAME = "prefs.json";
const std::string KEY_LAST_USER_ID = "LastUserId";
const std::string KEY_LAST_CUSTOMER_ID = "LastCustomerId";
const std::string KEY_PREVIOUS_CUSTOMER_ID = "PreviousCustomerId";
const std::string LOCAL_PREFIX = "Local-";
// Whose things an account got at its first login.
const std::string KEY_HANDED_OVER_FROM = "HandedOverFrom";
// Damage can leave text that still reads as an object. So the first entry of a file covers all of it, with zeros in its own place.
const std::string KEY_CHECKSUM = "Checksum";
const std::string NO_CHECKSUM = "00000000";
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

std::string MakeChecksum(const std::string& text)
{
    std::array<char, 9> digits{};
    std::snprintf(digits.data(), digits.size(), "%08lx", crc32(0, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size())));
    return digits.data();
}

// Files from before there were checksums have none, and neither have those that were written by hand.
void CheckWhole(const json::object& values, std::string text, const std::string& file)
{
    const json::value* stored = values.if_contains(KEY_CHECKSUM);
    if (!stored)
        return;
    const std::string checksum = stored->is_string() ? std::string(stored->get_string()) : "";
    if (checksum.size() == NO_CHECKSUM.size())
        text.replace(text.find(checksum), checksum.size(), NO_CHECKSUM);
    if (MakeChecksum(text) != checksum)
        throw JsonError(file + ": the checksum is wrong, so it is damaged");
}

template <class Values> bool HasThingsOf(const Values& account, const std::string& localId)
{
    const auto from = account.find(KEY_HANDED_OVER_FROM);
    return from != account.end() && from->second == typename Values::mapped_type(localId);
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
    FindUser();
}

UserPrefs::~UserPrefs() = default;

void UserPrefs::Initialize()
{
    Listen<GameSignals::OnOrvelLogin>([this](Orvel& orvel) { OnLogin(orvel); });
}

// The device's own preferences may have been lost, or be older than the player's files. Then they name nobody who is here, or a player who has
// moved to an account, and has played on there.
void UserPrefs::FindUser()
{
    const bool isLocal = m_currentUserId.starts_with(LOCAL_PREFIX);
    const bool isHere = IsPlainName(m_currentUserId) && HasFile(m_currentUserId);
    if (isHere && !isLocal)
        return;
    const std::string newest = m_folder.FindNewestFolder(USERS_FOLDER, PREFS_FILE_NAME);
    if (isHere && (newest == m_currentUserId || !IsPlainName(newest) || !HasThingsOf(GetValues(newest), m_currentUserId)))
        return;
    if (IsPlainName(newest)) {
        LogWarning("The device does not know who played last, so the player with the newest file goes on");
        m_currentUserId = newest;
        m_device.SetString(KEY_LAST_USER_ID, newest);
    } else if (!IsPlainName(m_currentUserId)) {
        BeginLocalUser();
    }
}

void UserPrefs::BeginLocalUser()
{
    m_currentUserId = LOCAL_PREFIX + StringUtils::MakeGuid();
    m_usersData[m_currentUserId] = {};
    m_changedUserIds.insert(m_currentUserId);
    m_device.SetString(KEY_LAST_USER_ID, m_currentUserId);
}

std::string UserPrefs::GetUserDataPath(const std::string& userId) const { return USERS_FOLDER + "/" + userId; }

bool UserPrefs::HasFile(const std::string& userId) const { return m_folder.Has(GetUserDataPath(userId) + "/" + PREFS_FILE_NAME); }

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
        const std::string text = Decrypt(content, GetCipher(userId));
        const json::value root = ParseJson(text, file);
        const json::object& stored = detail::GetObject(root, JsonPlace(file));
        CheckWhole(stored, text, file);
        for (const auto& [key, value] : stored) {
            if (key == KEY_CHECKSUM)
                continue;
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
    json::object values{{KEY_CHECKSUM, NO_CHECKSUM}};
    for (const auto& [key, value] : GetValues(userId))
        values[key] = std::visit([](const auto& plain) { return WriteValue(plain); }, value);
    std::string text = FormatJson(values, JsonLayout::Indented);
    text.replace(text.find(NO_CHECKSUM), NO_CHECKSUM.size(), MakeChecksum(text));
    m_folder.Write(GetUserDataPath(userId) + "/" + PREFS_FILE_NAME, Encrypt(text, GetCipher(userId)));
    LogDebug(FormatText("UserPrefs saved at {0:HH:mm:ss.fff}", GetClock().GetLocal()));
}

void UserPrefs::DeleteAll()
{
    for (const std::string& userId : m_folder.ListFolders(USERS_FOLDER)) {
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

    bool isSamePlayer = accountId == m_currentUserId;
    if (CanBeHandedOverTo(accountId)) {
        isSamePlayer = true;
        if (HandOver(accountId))
            m_currentUserId = accountId;
    } else {
        m_currentUserId = accountId;
    }

    const std::string lastCustomerId = m_device.GetString(KEY_LAST_CUSTOMER_ID);
    const std::string customerId = orvel.GetCustomerId();
    if (!lastCustomerId.empty() && lastCustomerId != customerId)
        m_device.SetString(KEY_PREVIOUS_CUSTOMER_ID, lastCustomerId);
    m_device.SetString(KEY_LAST_USER_ID, m_currentUserId);
    m_device.SetString(KEY_LAST_CUSTOMER_ID, customerId);
    SetInt(KEY_ORVEL_SESSION_COUNT, GetInt(KEY_ORVEL_SESSION_COUNT) + 1);
    if (!isSamePlayer)
        Dispatch<GameSignals::UserChanged>();
}

// Also when this has begun before, and the game ended before the device knew the new name. What the player did since then is in the old files.
bool UserPrefs::CanBeHandedOverTo(const std::string& accountId) const
{
    if (!m_currentUserId.starts_with(LOCAL_PREFIX))
        return false;
    if (!HasFile(accountId))
        return true;
    return HasThingsOf(GetValues(accountId), m_currentUserId);
}

// The player stays the same and only gets a name. Until the device knows that name, both sets of files stand there. When the disk refuses
// the new one, the player goes on under the old name, and the next login tries again.
bool UserPrefs::HandOver(const std::string& accountId)
{
    const std::string oldFolder = GetUserDataPath() + "/";
    const std::string newFolder = GetUserDataPath(accountId) + "/";
    const std::vector<std::string> files = m_folder.List(GetUserDataPath());
    Values& values = m_usersData[accountId] = GetValues(m_currentUserId);
    values[KEY_HANDED_OVER_FROM] = m_currentUserId;
    Write(accountId);
    for (const std::string& file : files)
        if (file != PREFS_FILE_NAME)
            if (const std::optional<std::string> content = m_folder.Read(oldFolder + file))
                m_folder.Write(newFolder + file, *content);
    if (!m_folder.Finish()) {
        LogError("The disk has no place for the files of the account '" + accountId + "'");
        m_usersData.erase(accountId);
        // Otherwise it could reach the disk later than what the player does next, and pass for newer.
        m_folder.Delete(newFolder + PREFS_FILE_NAME);
        return false;
    }
    for (const std::string& file : files)
        m_leftFiles.insert(oldFolder + file);
    m_usersData.erase(m_currentUserId);
    m_changedUserIds.erase(m_currentUserId);
    return true;
}

}
