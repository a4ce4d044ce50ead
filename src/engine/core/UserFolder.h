#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <thread>
#include <vector>

namespace engine {

// What the game keeps on this device: every file below one folder, which the platform gives to the game. Files are named by their
// path in it, with slashes. Writing returns at once; threads bring the files to the disk, and reading sees what was written last.
class UserFolder {
public:
    explicit UserFolder(std::string folder);
    UserFolder(const UserFolder&) = delete;
    UserFolder& operator=(const UserFolder&) = delete;
    // Waits for what is still to be written.
    ~UserFolder();

    // Reports by false or by an exception that the content makes no sense.
    using Reader = std::function<bool(const std::string& content)>;

    // Hands the newest content to the reader. A file that the reader rejects is set aside, and the last good copy is taken.
    // One that cannot be opened may be whole: it stays, and nothing is written in its place until it could be read.
    // False when there is nothing that can be read.
    bool Read(const std::string& name, const Reader& read);
    std::optional<std::string> Read(const std::string& name);
    void Write(const std::string& name, std::string content);
    void Delete(const std::string& name);
    bool Has(const std::string& name) const;
    // The files that stand in a folder inside this one, sorted; copies and files set aside are not among them.
    std::vector<std::string> List(const std::string& folder) const;
    // The folders that stand in a folder, sorted.
    std::vector<std::string> ListFolders(const std::string& folder) const;
    // The one among them whose file of this name was saved last; empty when none has such a file.
    std::string FindNewestFolder(const std::string& folder, const std::string& fileName) const;

    // Waits until everything is on the disk. What the disk refused before is tried once more; false when it refused again.
    bool Finish();

    // For those who need a real file, such as a log that grows line by line.
    std::string GetPath(const std::string& name) const;

private:
    // None means that the file is to be deleted.
    using Content = std::shared_ptr<const std::optional<std::string>>;

    // What is to become of a file, and what of that the system has, though maybe not the disk.
    struct Change {
        Content newest{};
        Content written{};
    };

    void AddChange(const std::string& name, std::optional<std::string> content);
    void SetLocked(const std::string& name, bool locked);
    void WriteInOrder();
    void FlushInOrder();
    // With the lock of the mutex, which they let go meanwhile.
    void WriteNewest(const std::string& name, std::unique_lock<std::mutex>& lock);
    void FlushWritten(const std::string& name, std::unique_lock<std::mutex>& lock);
    bool Store(const std::string& name, const std::optional<std::string>& content, bool keepsLastGood) const;

    const std::string m_folder;
    mutable std::mutex m_mutex;
    std::condition_variable m_changed;
    // By the names of all files that are not on the disk as they should be.
    std::map<std::string, Change> m_changes;
    std::deque<std::string> m_toWrite;
    std::deque<std::string> m_toFlush;
    // Files that stand there but could not be opened.
    std::set<std::string> m_locked;
    int m_busyThreads = 0;
    bool m_closing = false;
    std::thread m_writer;
    // A disk can take seconds, and what changes meanwhile must not wait for it in the memory of a program that may end.
    std::thread m_flusher;
};

}
