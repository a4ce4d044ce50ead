/*
 * Reads, replaces and lists files so that a broken write does not cost the old content. New
 * content goes into a file beside the old one and takes its place by a rename, while the old one
 * may stay as the last good file. WriteFileSafely also forces everything to the disk; ReplaceFile
 * leaves that to a later FlushFile. Failures come back as false or nothing, and refused writes are
 * logged.
 */
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sys/file.h>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;

namespace engine {

namespace {

bool Refuse(const std::string& file)
{
    // The reason is taken from errno, so this has to be called before anything else can change it.
    LogError(file + ": cannot be written: " + std::strerror(errno));
    return false;
}

bool WriteAll(const std::string& file, std::string_view content)
{
    const int handle = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (handle < 0)
        return false;
    while (!content.empty()) {
        // A write may take only a part, or be interrupted by a signal; the loop goes on with the
        // rest.
        const ssize_t written = write(handle, content.data(), content.size());
        if (written < 0 && errno == EINTR)
            continue;
        if (written <= 0)
            break;
        content.remove_prefix(static_cast<std::size_t>(written));
    }
    // Closing comes first so that it happens in any case, and it can itself report a write that
    // failed late.
    return close(handle) == 0 && content.empty();
}

bool Flush(const std::string& file, int flags)
{
    // The file is opened anew by its name, and fsync covers what was written through earlier
    // handles too. A folder can only be opened for reading, hence the flags.
    const int handle = open(file.c_str(), flags | O_CLOEXEC);
    if (handle < 0)
        return false;
    const bool isFlushed = fsync(handle) == 0;
    return close(handle) == 0 && isFlushed;
}

// No file can be put in the place of a folder, so one that stands there steps aside, with all that is in it.
void MoveFolderAside(const std::string& place)
{
    std::error_code error;
    if (!fs::is_directory(place, error))
        return;
    // The empty name forces a first round. For "save" it tries "save.folder1", then
    // "save.folder2", until one is free.
    std::string aside;
    for (int i = 1; aside.empty() || fs::exists(aside, error); i++)
        aside = place + ".folder" + std::to_string(i);
    fs::rename(place, aside, error);
}

// It lies in the same folder, because a rename cannot cross from one file system to another.
std::string GetFileBeside(const std::string& file) { return file + ".new"; }

bool WriteBeside(const std::string& file, std::string_view content)
{
    std::error_code error;
    if (const fs::path folder = fs::path(file).parent_path(); !folder.empty())
        fs::create_directories(folder, error);
    const std::string beside = GetFileBeside(file);
    // All three names are written or renamed to later, and a folder at one of them would block
    // that.
    for (const std::string& place : {file, beside, GetLastGoodFile(file)})
        MoveFolderAside(place);
    if (WriteAll(beside, content))
        return true;
    // The log comes before the removal, which could change errno.
    Refuse(file);
    fs::remove(beside, error);
    return false;
}

// Between the two renames only the last good file stands there, and readers take that one.
bool TakePlace(const std::string& file, bool keepsLastGood)
{
    std::error_code error;
    // A first write has nothing to keep. Later ones overwrite the last good file with the one
    // before this.
    if (keepsLastGood && fs::exists(file, error) && std::rename(file.c_str(), GetLastGoodFile(file).c_str()) != 0)
        return Refuse(file);
    return std::rename(GetFileBeside(file).c_str(), file.c_str()) == 0 || Refuse(file);
}

// Without this a rename may be lost when the power goes.
void FlushFolder(const std::string& file)
{
    const fs::path folder = fs::path(file).parent_path();
    Flush(folder.empty() ? "." : folder.string(), O_RDONLY | O_DIRECTORY);
}

}

std::optional<std::string> ReadFile(const std::string& file)
{
    std::error_code error;
    // Folders are turned away here. An empty file is no failure and gives an empty string.
    if (!fs::is_regular_file(file, error))
        return std::nullopt;
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    if (!in)
        return std::nullopt;
    // The stream was opened at its end, so its position is the size.
    std::string content(static_cast<std::size_t>(in.tellg()), '\0');
    in.seekg(0).read(content.data(), static_cast<std::streamsize>(content.size()));
    // A file that has become shorter since then fails here, and no half content is returned.
    if (!in)
        return std::nullopt;
    return content;
}

std::string GetLastGoodFile(const std::string& file) { return file + ".last"; }

bool WriteFileSafely(const std::string& file, std::string_view content)
{
    if (!WriteBeside(file, content))
        return false;
    // The content must be on the disk before the rename. Otherwise a power cut could leave the new
    // name with incomplete content.
    if (!Flush(GetFileBeside(file), O_WRONLY)) {
        Refuse(file);
        std::error_code ignored;
        fs::remove(GetFileBeside(file), ignored);
        return false;
    }
    if (!TakePlace(file, true))
        return false;
    FlushFolder(file);
    return true;
}

bool ReplaceFile(const std::string& file, std::string_view content, bool keepsLastGood)
{
    // Without a flush this outlives a crash of the program, but perhaps not a power cut.
    return WriteBeside(file, content) && TakePlace(file, keepsLastGood);
}

bool FlushFile(const std::string& file)
{
    // Whoever deletes it meanwhile needs it no more.
    if (!Flush(file, O_WRONLY) && errno != ENOENT)
        return Refuse(file);
    FlushFolder(file);
    return true;
}

bool ReserveFolder(const std::string& folder, std::chrono::milliseconds patience)
{
    constexpr std::chrono::milliseconds PAUSE{50};
    std::error_code error;
    fs::create_directories(folder, error);
    // It stays open, because the lock goes with it. Some disks know no locks.
    const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    while (handle >= 0 && flock(handle, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        // With a patience of 120 milliseconds it tries three times, at 120, 70 and 20 left, and
        // then gives up. Errors other than a lock held elsewhere end the loop and count as
        // success.
        if (patience <= PAUSE)
            return false;
        patience -= PAUSE;
        std::this_thread::sleep_for(PAUSE);
    }
    return true;
}

std::vector<std::string> ListFiles(const std::string& folder)
{
    std::vector<std::string> names;
    std::error_code error;
    // A folder that does not exist gives an empty list. Folders inside are left out and not
    // entered.
    for (const fs::directory_entry& entry : fs::directory_iterator(folder, error))
        if (entry.is_regular_file(error))
            names.push_back(entry.path().filename().string());
    // The system lists entries in no fixed order.
    std::ranges::sort(names);
    return names;
}

}
