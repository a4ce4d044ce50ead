#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "services/backend/nimb/GameLogs.h"
#include <cstddef>
#include <list>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

namespace zarn {

class Orvel;

// Keeps the log in files, one for each run, and remembers what matters of it for the debug menu. Players have none of it: see
// StartCollector.
class LogCollector {
public:
    static constexpr std::size_t MaxFilesCount = 4;
    static constexpr std::size_t FlushToFileThreshold = 8;
    static constexpr int MaxDebugLogsCount = 16;

    enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };
    BOOST_DESCRIBE_NESTED_ENUM(LogType, Error, Assert, Warning, Log, Exception)
    struct LogEntry {
        engine::LocalTime timestamp;
        LogType type = LogType::Log;
        std::string message = {};
        std::string stackTrace = {};

        bool IsCritical() const { return type == LogType::Error || type == LogType::Assert || type == LogType::Exception; }
    };

    // The folder exists, and holds the files of earlier runs.
    LogCollector(const engine::Clock& clock, std::string folder);
    LogCollector(const LogCollector&) = delete;
    LogCollector& operator=(const LogCollector&) = delete;
    ~LogCollector();

    // In a debug build, and wherever there are cheats, hears the log from now on, and removes all but the newest files.
    void StartCollector(bool cheatsEnabled);
    void Activate();

    void OnLogMessage(std::string message, std::string stackTrace, LogType type);
    void FlushToFile();
    void DeleteOldLogFiles(std::size_t maxFilesCount) const;

    // An error that nobody has looked at yet.
    bool HasUnreportedException() const { return m_hasUnreportedException; }
    void SetHasUnreportedException(bool has) { m_hasUnreportedException = has; }
    // All errors, oldest first. 0 is no limit.
    std::string GetErrorLog(std::size_t maxSymbols) const;
    // Newest first.
    std::vector<LogEntry> GetImportantLogs() const;

    // Every file of the game's logs, newest first, or only what is remembered of this run.
    std::vector<Nimb::GameLogs::Item> ExportAll();
    std::vector<Nimb::GameLogs::Item> ExportImportant() const;
    // Sends them to the makers of the game, who find them by their number. Then the files of earlier runs go.
    void PostToOrvel(Orvel& orvel, bool postAll, engine::Callback<std::int64_t> onSuccess, engine::Callback<const std::string&> onError);

private:
    void OnUnhandledException();
    std::string GetCurrentSessionFileName() const;
    // The names of all log files of the game, newest first.
    std::vector<std::string> ListLogFiles() const;
    void RemoveExtraLogs();

    // The one that hears of an exception that ends the program.
    static LogCollector* s_active;

    const engine::Clock& m_clock;
    const std::string m_folder;
    const engine::UtcTime m_sessionStartTime;
    // Any thread may write to the log.
    mutable std::recursive_mutex m_mutex;
    // Not in the file yet, oldest first.
    std::vector<LogEntry> m_logsToSave;
    std::list<LogEntry> m_importantLogs;
    int m_debugLogsCount = 0;
    bool m_hasUnreportedException = false;
    std::unique_ptr<engine::LogSink> m_sink;
};

}
