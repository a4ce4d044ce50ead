#include "engine/core/UserFolder.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include <algorithm>
#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

namespace engine {

namespace {

const std::string SET_ASIDE = ".unreadable";

bool Accepts(const UserFolder::Reader& read, const std::string& file, const std::string& content)
{
    try {
        if (read(content))
            return true;
        LogError(file + ": makes no sense");
    } catch (const std::exception& error) {
        LogError(file + ": " + error.what());
    }
    return false;
}

bool IsOwnName(const std::string& name) { return !name.ends_with(".new") && !name.ends_with(SET_ASIDE) && !name.ends_with(GetLastGoodFile("")); }

}

UserFolder::UserFolder(std::string folder)
    : m_folder(std::move(folder))
    , m_writer([this] { WriteInOrder(); })
{
}

UserFolder::~UserFolder()
{
    Finish();
    {
        const std::lock_guard lock(m_mutex);
        m_closing = true;
    }
    m_changed.notify_all();
    m_writer.join();
}

std::string UserFolder::GetPath(const std::string& name) const
{
    // Names may hold what a server sent, such as the player's identifier.
    const fs::path path(name);
    if (name.empty() || path.is_absolute() || std::ranges::find(path, fs::path("..")) != path.end())
        throw std::invalid_argument("not a name in the user folder: " + name);
    return (fs::path(m_folder) / path).string();
}

bool UserFolder::Read(const std::string& name, const Reader& read)
{
    const std::string file = GetPath(name);
    Content unwritten;
    {
        const std::lock_guard lock(m_mutex);
        if (const auto found = m_unwritten.find(name); found != m_unwritten.end())
            unwritten = found->second;
    }
    if (unwritten)
        return *unwritten && Accepts(read, file, **unwritten);

    SetLocked(name, false);
    for (const std::string& candidate : {file, GetLastGoodFile(file)}) {
        std::error_code error;
        const fs::file_type type = fs::status(candidate, error).type();
        if (type == fs::file_type::not_found || type == fs::file_type::directory)
            continue;
        const std::optional<std::string> content = ReadFile(candidate);
        if (!content) {
            LogError(candidate + ": cannot be opened, so nothing is saved over it");
            SetLocked(name, true);
            continue;
        }
        if (Accepts(read, candidate, *content))
            return true;
        if (candidate == file)
            fs::rename(file, file + SET_ASIDE, error);
    }
    return false;
}

void UserFolder::SetLocked(const std::string& name, bool locked)
{
    const std::lock_guard lock(m_mutex);
    if (locked)
        m_locked.insert(name);
    else
        m_locked.erase(name);
}

std::optional<std::string> UserFolder::Read(const std::string& name)
{
    std::optional<std::string> result;
    Read(name, [&](const std::string& content) {
        result = content;
        return true;
    });
    return result;
}

void UserFolder::Write(const std::string& name, std::string content) { Change(name, std::move(content)); }

void UserFolder::Delete(const std::string& name) { Change(name, std::nullopt); }

void UserFolder::Change(const std::string& name, std::optional<std::string> content)
{
    GetPath(name);
    {
        const std::lock_guard lock(m_mutex);
        m_unwritten[name] = std::make_shared<const std::optional<std::string>>(std::move(content));
        if (std::ranges::find(m_queue, name) == m_queue.end())
            m_queue.push_back(name);
    }
    m_changed.notify_all();
}

bool UserFolder::Has(const std::string& name) const
{
    const std::string file = GetPath(name);
    {
        const std::lock_guard lock(m_mutex);
        if (const auto found = m_unwritten.find(name); found != m_unwritten.end())
            return found->second->has_value();
    }
    std::error_code error;
    return fs::exists(file, error) || fs::exists(GetLastGoodFile(file), error);
}

std::vector<std::string> UserFolder::List(const std::string& folder) const
{
    std::set<std::string> names;
    for (const std::string& name : ListFiles(GetPath(folder)))
        if (IsOwnName(name))
            names.insert(name);
    const std::lock_guard lock(m_mutex);
    for (const auto& [name, content] : m_unwritten) {
        const fs::path path(name);
        if (path.parent_path() != fs::path(folder))
            continue;
        if (*content)
            names.insert(path.filename().string());
        else
            names.erase(path.filename().string());
    }
    return {names.begin(), names.end()};
}

std::vector<std::string> UserFolder::ListFolders(const std::string& folder) const
{
    std::set<std::string> names;
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(GetPath(folder), error))
        if (entry.is_directory(error))
            names.insert(entry.path().filename().string());
    const std::lock_guard lock(m_mutex);
    for (const auto& [name, content] : m_unwritten)
        if (const fs::path parent = fs::path(name).parent_path(); *content && parent.parent_path() == fs::path(folder))
            names.insert(parent.filename().string());
    return {names.begin(), names.end()};
}

std::string UserFolder::FindNewestFolder(const std::string& folder, const std::string& fileName) const
{
    std::string newest;
    fs::file_time_type newestTime = fs::file_time_type::min();
    for (const std::string& name : ListFolders(folder)) {
        const std::string file = GetPath(folder + "/" + name + "/" + fileName);
        for (const std::string& candidate : {file, GetLastGoodFile(file)}) {
            std::error_code error;
            const fs::file_time_type time = fs::last_write_time(candidate, error);
            if (error || time <= newestTime)
                continue;
            newest = name;
            newestTime = time;
        }
    }
    return newest;
}

bool UserFolder::Finish()
{
    std::unique_lock lock(m_mutex);
    for (const auto& [name, content] : m_unwritten)
        if (std::ranges::find(m_queue, name) == m_queue.end())
            m_queue.push_back(name);
    m_changed.notify_all();
    m_changed.wait(lock, [this] { return m_queue.empty() && !m_writing; });
    return m_unwritten.empty();
}

void UserFolder::WriteInOrder()
{
    std::unique_lock lock(m_mutex);
    while (true) {
        m_changed.wait(lock, [this] { return m_closing || !m_queue.empty(); });
        if (m_queue.empty())
            return;
        const std::string name = std::move(m_queue.front());
        m_queue.pop_front();
        const Content content = m_unwritten.at(name);
        m_writing = true;
        lock.unlock();
        const bool stored = Store(name, *content);
        lock.lock();
        m_writing = false;
        // Newer content may have come meanwhile, and waits in the queue already.
        if (stored && m_unwritten.at(name) == content) {
            m_unwritten.erase(name);
            // Finish may have queued it once more while it was on its way.
            std::erase(m_queue, name);
        }
        m_changed.notify_all();
    }
}

bool UserFolder::Store(const std::string& name, const std::optional<std::string>& content) const
{
    const std::string file = GetPath(name);
    {
        const std::lock_guard lock(m_mutex);
        if (m_locked.contains(name))
            return false;
    }
    if (content)
        return WriteFileSafely(file, *content);
    // The copy first: otherwise it would come back as the newest content after a crash.
    std::error_code error;
    for (const std::string& each : {GetLastGoodFile(file), file + SET_ASIDE, file})
        if (!error)
            fs::remove(each, error);
    return !error;
}

}
