/*
 * Log lines come in through a sink, wait in m_logsToSave and move to m_importantLogs once they are
 * written to the file of this run. Errors are written at once, other lines in small batches. The
 * debug menu reads both lists, while a full export reads the files. One recursive mutex guards the
 * lists, since taking in a message can flush while it holds the lock.
 */
#include "services/LogCollector.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Files.h"
#include "engine/core/TextFormatter.h"
#include "services/Orvel.h"
#include <algorithm>
#include <exception>
#include <filesystem>
#include <fstream>
#include <unistd.h>

using namespace engine;

namespace zarn {

namespace {

const std::string PREFIX = "zarn-";
const std::string ENDING = ".log";
const std::string NO_DESCRIPTION = "No description";

// Info and Debug both become Log, the one type that RemoveExtraLogs may forget.
LogCollector::LogType GetLogType(LogLevel level)
{
    switch (level) {
    case LogLevel::Error:
        return LogCollector::LogType::Error;
    case LogLevel::Warning:
        return LogCollector::LogType::Warning;
    case LogLevel::Info:
    case LogLevel::Debug:
        break;
    }
    return LogCollector::LogType::Log;
}

std::string FormatLogEntry(const LogCollector::LogEntry& entry)
{
    return FormatText(
        "{0:yyyy.MM.dd HH:mm:ss.fff} | {1} | {2}\n{3}\n", entry.timestamp, GetEnumeratorName(entry.type), entry.message, entry.stackTrace);
}

// The moment at which the run began is the last part of the name.
std::string GetStartTime(const std::string& fileName) { return fileName.substr(fileName.rfind('_') + 1); }

}

LogCollector* LogCollector::s_active = nullptr;

// The start time is fixed here because the file name is built from it anew at each use, and must
// stay the same for the whole run.
LogCollector::LogCollector(const Clock& clock, std::string folder)
    : m_clock(clock)
    , m_folder(std::move(folder))
    , m_sessionStartTime(clock.GetUtc())
{
}

LogCollector::~LogCollector()
{
    // The sink's callback holds this, so it goes before anything else is taken down.
    m_sink.reset();
    if (s_active == this)
        s_active = nullptr;
    // Up to eight entries may still wait, and would be lost without this.
    FlushToFile();
}

void LogCollector::StartCollector([[maybe_unused]] bool cheatsEnabled)
{
#ifdef NDEBUG
    if (!cheatsEnabled)
        return;
#endif
    Activate();
    DeleteOldLogFiles(MaxFilesCount);
}

void LogCollector::Activate()
{
    m_sink = std::make_unique<LogSink>([this](const LogLine& line) {
        PrintLogLine(line);
        OnLogMessage(line.text, "", GetLogType(line.level));
    });
    s_active = this;
    // Being static, it is set only once. A second Activate would otherwise get our own handler
    // back as the earlier one, and END would call itself without end.
    static const std::terminate_handler END = std::get_terminate();
    std::set_terminate([] {
        if (s_active)
            s_active->OnUnhandledException();
        END();
    });
}

// Throws the current exception again just to read its text. "unknown" remains when there is none,
// or when it does not derive from std::exception.
void LogCollector::OnUnhandledException()
{
    std::string message = "unknown";
    try {
        if (const std::exception_ptr exception = std::current_exception())
            std::rethrow_exception(exception);
    } catch (const std::exception& exception) {
        message = exception.what();
    } catch (...) {
    }
    // The type is critical, so the entry reaches FlushToFile before the program ends.
    OnLogMessage(message, "", LogType::Exception);
}

void LogCollector::OnLogMessage(std::string message, std::string stackTrace, LogType type)
{
    const std::lock_guard lock(m_mutex);
    m_logsToSave.push_back({.timestamp = m_clock.GetLocal(), .type = type, .message = std::move(message), .stackTrace = std::move(stackTrace)});
    const bool isCritical = m_logsToSave.back().IsCritical();
    if (isCritical)
        m_hasUnreportedException = true;
    // The count covers waiting and written entries alike, so it goes up here and not in
    // FlushToFile.
    if (type == LogType::Log) {
        m_debugLogsCount++;
        RemoveExtraLogs();
    }
    // The ninth waiting entry causes a write, and a critical one does so by itself.
    if (isCritical || m_logsToSave.size() > FlushToFileThreshold)
        FlushToFile();
}

// Forgets the oldest Log entries beyond 16, but only among those already written: waiting ones
// must still reach the file. Warnings and errors stay, however many there are.
void LogCollector::RemoveExtraLogs()
{
    for (auto entry = m_importantLogs.begin(); entry != m_importantLogs.end() && m_debugLogsCount > MaxDebugLogsCount;) {
        if (entry->type != LogType::Log) {
            entry++;
            continue;
        }
        entry = m_importantLogs.erase(entry);
        m_debugLogsCount--;
    }
}

void LogCollector::FlushToFile()
{
    const std::lock_guard lock(m_mutex);
    if (m_logsToSave.empty())
        return;
    std::string text;
    for (LogEntry& entry : m_logsToSave) {
        text += FormatLogEntry(entry);
        // Moved only after formatting, as the move takes the texts out of the entry.
        m_importantLogs.push_back(std::move(entry));
    }
    m_logsToSave.clear();
    // The game goes on when the disk is full, and saying so would only make another line.
    std::ofstream(m_folder + "/" + GetCurrentSessionFileName(), std::ios::app | std::ios::binary) << text;
}

// ListLogFiles must recognise this name by its prefix and ending. The time stands last, after the
// '_', with the largest unit first, so that sorting it as text sorts by time.
std::string LogCollector::GetCurrentSessionFileName() const
{
    return FormatText("zarn-{0}_{1:yyyy-MM-dd-HH-mm-ss}.log", static_cast<std::int64_t>(getpid()), m_sessionStartTime);
}

std::vector<std::string> LogCollector::ListLogFiles() const
{
    std::vector<std::string> files = ListFiles(m_folder);
    std::erase_if(files, [](const std::string& name) { return !name.starts_with(PREFIX) || !name.ends_with(ENDING); });
    // Sorted by the time alone, because the process number at the front of the name says nothing
    // about age.
    std::ranges::sort(files, std::greater(), GetStartTime);
    return files;
}

void LogCollector::DeleteOldLogFiles(std::size_t maxFilesCount) const
{
    const std::vector<std::string> files = ListLogFiles();
    // The list is newest first: with a limit of 4 and six files, the last two go. The file of this
    // run stays even at a limit of 0.
    for (std::size_t i = maxFilesCount; i < files.size(); i++) {
        std::error_code ignored;
        if (files[i] != GetCurrentSessionFileName())
            std::filesystem::remove(m_folder + "/" + files[i], ignored);
    }
}

// Looking at the written entries is enough, since OnLogMessage flushes critical ones at once. A
// limit cuts off the end, and so keeps the oldest errors.
std::string LogCollector::GetErrorLog(std::size_t maxSymbols) const
{
    const std::lock_guard lock(m_mutex);
    std::string text;
    for (const LogEntry& entry : m_importantLogs)
        if (entry.IsCritical())
            text += entry.message + "\n" + entry.stackTrace + "\n\n";
    return maxSymbols > 0 ? text.substr(0, maxSymbols) : text;
}

std::vector<LogCollector::LogEntry> LogCollector::GetImportantLogs() const
{
    const std::lock_guard lock(m_mutex);
    // Waiting entries are newer than all written ones, so they come first, and each list is read
    // backwards.
    std::vector<LogEntry> logs(m_logsToSave.rbegin(), m_logsToSave.rend());
    logs.insert(logs.end(), m_importantLogs.rbegin(), m_importantLogs.rend());
    return logs;
}

std::vector<Nimb::GameLogs::Item> LogCollector::ExportAll()
{
    // Brings the file of this run up to date before it is read.
    FlushToFile();
    std::vector<Nimb::GameLogs::Item> items;
    // A file that is empty or cannot be read is left out.
    for (const std::string& name : ListLogFiles())
        if (std::string text = ReadFile(m_folder + "/" + name).value_or(""); !text.empty())
            items.push_back({.description = NO_DESCRIPTION, .fileName = name, .contentType = "text/plain", .content = std::move(text)});
    return items;
}

std::vector<Nimb::GameLogs::Item> LogCollector::ExportImportant() const
{
    std::string text;
    for (const LogEntry& entry : GetImportantLogs())
        text += FormatLogEntry(entry);
    return {
        {.description = NO_DESCRIPTION, .fileName = "short_" + GetCurrentSessionFileName(), .contentType = "text/plain", .content = std::move(text)}};
}

void LogCollector::PostToOrvel(Orvel& orvel, bool postAll, Callback<std::int64_t> onSuccess, Callback<const std::string&> onError)
{
    Nimb::GameLogs* service = orvel.GetGameLogs();
    if (!service)
        return onError("nobody has logged in yet");
    service->Post(
        NO_DESCRIPTION, postAll ? ExportAll() : ExportImportant(),
        [this, onSuccess = std::move(onSuccess)](std::int64_t uploadId) {
            // Leaves only the file of this run, which is still being written.
            DeleteOldLogFiles(0);
            onSuccess(uploadId);
        },
        [onError = std::move(onError)](Nimb::GameLogs::ErrorCode, const std::string& message) { onError(message); });
}

}
