/*
 * Hands log lines to the registered sinks, or to the standard error stream while there are none.
 * The Log functions go through Write, which holds one mutex while it calls the sinks, so lines
 * from several threads arrive one after another. LogSink registers in its constructor and leaves
 * in its destructor under the same mutex.
 */
#include "engine/core/Log.h"
#include <algorithm>
#include <cstdio>
#include <mutex>

namespace engine {

namespace {

struct Sinks {
    // A sink may itself write to the log.
    std::recursive_mutex mutex;
    std::vector<const std::function<void(const LogLine&)>*> writers;
};

Sinks& GetSinks()
{
    // Not deleted, so that objects destroyed at the end of the program can still log.
    static Sinks& sinks = *new Sinks;
    return sinks;
}

void Write(LogLevel level, std::string_view text)
{
    const LogLine line{level, std::string(text)};
    Sinks& sinks = GetSinks();
    const std::lock_guard lock(sinks.mutex);
    if (sinks.writers.empty())
        PrintLogLine(line);
    // Goes by index, because a sink that adds another one may make the vector move its elements.
    for (std::size_t i = 0; i < sinks.writers.size(); i++)
        (*sinks.writers[i])(line);
}

}

void PrintLogLine(const LogLine& line)
{
    static constexpr const char* NAMES[] = {"debug", "info", "warning", "error"};
    std::fprintf(stderr, "%s: %s\n", NAMES[static_cast<int>(line.level)], line.text.c_str());
}

void LogDebug(std::string_view text) { Write(LogLevel::Debug, text); }
void LogInfo(std::string_view text) { Write(LogLevel::Info, text); }
void LogWarning(std::string_view text) { Write(LogLevel::Warning, text); }
void LogError(std::string_view text) { Write(LogLevel::Error, text); }

void LogException(std::string_view where)
{
    // Throws the current exception again to learn its type; with none being handled, this would
    // end the program.
    try {
        throw;
    } catch (const std::exception& error) {
        LogError(std::string(where) + " failed: " + error.what());
    } catch (...) {
        LogError(std::string(where) + " failed with an unknown exception");
    }
}

LogSink::LogSink(std::function<void(const LogLine&)> write)
    : m_write(std::move(write))
{
    const std::lock_guard lock(GetSinks().mutex);
    GetSinks().writers.push_back(&m_write);
}

LogSink::~LogSink()
{
    const std::lock_guard lock(GetSinks().mutex);
    std::erase(GetSinks().writers, &m_write);
}

// m_lines is declared before m_sink, so it exists before a line can arrive and outlives the
// registration.
LogCapture::LogCapture()
    : m_sink([this](const LogLine& line) { m_lines.push_back(line); })
{
}

bool LogCapture::Has(LogLevel level, std::string_view text) const
{
    return std::ranges::any_of(m_lines, [&](const LogLine& line) { return line.level >= level && line.text.find(text) != std::string::npos; });
}

}
