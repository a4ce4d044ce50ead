/*
 * Holds changes to files in memory and brings them to the disk in two stages, each on its own
 * thread: the writer stores the newest content, and the flusher then flushes it. Write and Delete
 * only note a Change and queue its name. The entry stays in m_changes until its newest content is
 * flushed or the file is deleted, and Read looks there before it opens a file. One mutex guards
 * the maps and queues and is let go during disk work; one condition variable wakes both threads
 * and Finish.
 */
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

void AddOnce(std::deque<std::string>& names, const std::string& name)
{
    // A name that already waits keeps its place, so many changes in a row can cost one write, of
    // the newest content.
    if (std::ranges::find(names, name) == names.end())
        names.push_back(name);
}

bool IsOwnName(const std::string& name) { return !name.ends_with(".new") && !name.ends_with(SET_ASIDE) && !name.ends_with(GetLastGoodFile("")); }

}

// The threads use the mutex and the queues as soon as they start, so they must stay the last
// members of the class.
UserFolder::UserFolder(std::string folder)
    : m_folder(std::move(folder))
    , m_writer([this] { WriteInOrder(); })
    , m_flusher([this] { FlushInOrder(); })
{
}

UserFolder::~UserFolder()
{
    // Must come before m_closing is set: after that the flusher leaves at an empty queue, and
    // would miss what the writer still hands on.
    Finish();
    {
        const std::lock_guard lock(m_mutex);
        m_closing = true;
    }
    m_changed.notify_all();
    m_writer.join();
    m_flusher.join();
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
        // Only the pointer is taken under the lock. It keeps the content alive while the reader
        // runs without it.
        const std::lock_guard lock(m_mutex);
        if (const auto found = m_changes.find(name); found != m_changes.end())
            unwritten = found->second.newest;
    }
    // A waiting deletion counts as no file, and there is no way back to the last good copy from
    // here.
    if (unwritten)
        return *unwritten && Accepts(read, file, **unwritten);

    // If the file cannot be opened, the name is locked again below, and stays so even when the
    // copy is then read.
    SetLocked(name, false);
    for (const std::string& candidate : {file, GetLastGoodFile(file)}) {
        std::error_code error;
        const fs::file_type type = fs::status(candidate, error).type();
        if (type == fs::file_type::not_found || type == fs::file_type::directory)
            continue;
        const std::optional<std::string> content = ReadFile(candidate);
        // A power cut can leave an empty file where a new one was not flushed yet.
        if (content && content->empty() && candidate == file && fs::exists(GetLastGoodFile(file), error)) {
            fs::remove(file, error);
            continue;
        }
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

void UserFolder::Write(const std::string& name, std::string content) { AddChange(name, std::move(content)); }

void UserFolder::Delete(const std::string& name) { AddChange(name, std::nullopt); }

void UserFolder::AddChange(const std::string& name, std::optional<std::string> content)
{
    // Called for its check alone: a bad name throws here, at the caller, and not on the writer's
    // thread.
    GetPath(name);
    {
        const std::lock_guard lock(m_mutex);
        // A new pointer each time, even for equal text: the threads compare pointers, not
        // contents, to see whether something newer has come.
        m_changes[name].newest = std::make_shared<const std::optional<std::string>>(std::move(content));
        AddOnce(m_toWrite, name);
    }
    m_changed.notify_all();
}

bool UserFolder::Has(const std::string& name) const
{
    const std::string file = GetPath(name);
    {
        const std::lock_guard lock(m_mutex);
        if (const auto found = m_changes.find(name); found != m_changes.end())
            return found->second.newest->has_value();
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
    for (const auto& [name, change] : m_changes) {
        const fs::path path(name);
        if (path.parent_path() != fs::path(folder))
            continue;
        if (*change.newest)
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
    // For "saves", a waiting "saves/a/state" adds "a". A file deeper down or directly in the
    // folder adds nothing.
    for (const auto& [name, change] : m_changes)
        if (const fs::path parent = fs::path(name).parent_path(); *change.newest && parent.parent_path() == fs::path(folder))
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
    // A failed name is in no queue any more, so each entry is queued again: for flushing if its
    // newest content is written, else for writing.
    for (const auto& [name, change] : m_changes)
        AddOnce(change.newest == change.written ? m_toFlush : m_toWrite, name);
    m_changed.notify_all();
    // The count covers names taken from a queue but still worked on. The writer lowers it and
    // queues the flush under one lock, so no gap between the two looks finished.
    m_changed.wait(lock, [this] { return m_toWrite.empty() && m_toFlush.empty() && m_busyThreads == 0; });
    return m_changes.empty();
}

void UserFolder::WriteInOrder()
{
    std::unique_lock lock(m_mutex);
    while (true) {
        m_changed.wait(lock, [this] { return m_closing || !m_toWrite.empty(); });
        if (m_toWrite.empty())
            return;
        const std::string name = std::move(m_toWrite.front());
        m_toWrite.pop_front();
        WriteNewest(name, lock);
        m_changed.notify_all();
    }
}

void UserFolder::WriteNewest(const std::string& name, std::unique_lock<std::mutex>& lock)
{
    const auto found = m_changes.find(name);
    // It can have been queued once more while it was on its way.
    if (found == m_changes.end() || found->second.newest == found->second.written)
        return;
    // Stays valid without the lock: map entries do not move, and the flusher erases only when
    // newest equals written, which cannot happen before written is set below.
    Change& change = found->second;
    const Content content = change.newest;
    // True when no earlier write still waits for its flush; only then is Store told to keep the
    // last good copy.
    const bool wasFlushed = !change.written;
    m_busyThreads++;
    // Store locks the same mutex, so it has to be free here, and not only because the disk is
    // slow.
    lock.unlock();
    const bool isStored = Store(name, *content, wasFlushed);
    lock.lock();
    m_busyThreads--;
    // After a failure the entry stays but is not queued; the next change to the name or Finish
    // tries again.
    if (isStored) {
        // A deletion needs no flush. If newer content came meanwhile, the entry stays for it.
        change.written = *content ? content : nullptr;
        if (*content)
            AddOnce(m_toFlush, name);
        else if (change.newest == content)
            m_changes.erase(found);
    }
}

void UserFolder::FlushInOrder()
{
    std::unique_lock lock(m_mutex);
    while (true) {
        m_changed.wait(lock, [this] { return m_closing || !m_toFlush.empty(); });
        if (m_toFlush.empty())
            return;
        const std::string name = std::move(m_toFlush.front());
        m_toFlush.pop_front();
        FlushWritten(name, lock);
        m_changed.notify_all();
    }
}

void UserFolder::FlushWritten(const std::string& name, std::unique_lock<std::mutex>& lock)
{
    const auto found = m_changes.find(name);
    if (found == m_changes.end() || !found->second.written)
        return;
    const Content content = found->second.written;
    m_busyThreads++;
    lock.unlock();
    const bool isFlushed = FlushFile(GetPath(name));
    lock.lock();
    m_busyThreads--;
    // Newer content may have come meanwhile, and follows. Or the file has gone.
    if (const auto now = m_changes.find(name); now != m_changes.end() && isFlushed && now->second.written == content) {
        // If A was flushed while B waits to be written, written is cleared but the entry stays for
        // B.
        now->second.written.reset();
        if (now->second.newest == content)
            m_changes.erase(now);
    }
}

bool UserFolder::Store(const std::string& name, const std::optional<std::string>& content, bool keepsLastGood) const
{
    const std::string file = GetPath(name);
    {
        const std::lock_guard lock(m_mutex);
        if (m_locked.contains(name))
            return false;
    }
    if (content)
        return ReplaceFile(file, *content, keepsLastGood);
    // The copy first: otherwise it would come back as the newest content after a crash.
    std::error_code error;
    // Files that are missing count as removed. After the first error the rest are left.
    for (const std::string& each : {GetLastGoodFile(file), file + SET_ASIDE, file})
        if (!error)
            fs::remove(each, error);
    return !error;
}

}
