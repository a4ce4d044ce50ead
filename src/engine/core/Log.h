#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class LogLevel { Debug, Info, Warning, Error };

// One line in the log. Lines go to every sink, in the order in which they were written; any thread may write.
struct LogLine {
    LogLevel level = LogLevel::Info;
    std::string text;
};

void LogDebug(std::string_view text);
void LogInfo(std::string_view text);
void LogWarning(std::string_view text);
void LogError(std::string_view text);
// For a catch block: logs as an error that `where` ended with the exception now being handled.
void LogException(std::string_view where);

// Hears every line as long as it lives. Without any sink, lines go to the standard error stream.
class LogSink {
public:
    explicit LogSink(std::function<void(const LogLine&)> write);
    LogSink(const LogSink&) = delete;
    LogSink& operator=(const LogSink&) = delete;
    ~LogSink();

private:
    std::function<void(const LogLine&)> m_write;
};

// Keeps the lines of a test instead of printing them.
class LogCapture {
public:
    LogCapture();
    const std::vector<LogLine>& GetLines() const { return m_lines; }
    // Whether a line of this level, or of any higher one, contains the text.
    bool Has(LogLevel level, std::string_view text) const;

private:
    std::vector<LogLine> m_lines;
    LogSink m_sink;
};

// Writes a line to the standard error stream, as the log does by itself while nobody else hears it.
void PrintLogLine(const LogLine& line);

}
