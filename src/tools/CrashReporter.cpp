/*
 * Creates the object that collects reports from a template, and forwards the game's events to it.
 * CrashReporter knows the collector only through ICrashReports; CrashLog is one that writes each
 * event as a line of the log. Until OnCreated has made the object, or when its template is
 * missing, events are dropped silently.
 */
#include "tools/CrashReporter.h"
#include "engine/core/Log.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"

using namespace engine;

namespace zarn {

static const ComponentType<CrashLog> LOG_TYPE;
static const ComponentType<CrashReporter> TYPE;

void CrashLog::TrackEvent(const std::string& eventName, const Properties& properties, const Measurements& measurements)
{
    // An event "Start" with the property mode = easy and the measurement time 2.5 becomes
    // "[CrashLog] Start, mode: easy, time: 2.500000".
    std::string line = "[CrashLog] " + eventName;
    for (const auto& [name, value] : properties)
        line += ", " + name + ": " + value;
    for (const auto& [name, value] : measurements)
        line += ", " + name + ": " + std::to_string(value);
    LogInfo(line);
}

void CrashReporter::Inject(Container& container) { m_services = &container; }

void CrashReporter::OnCreated()
{
    // Leaves m_sdk empty, which TrackEvent checks for, so the missing template costs one error and
    // not a crash.
    if (m_androidSdkTemplate.IsEmpty())
        return LogError("[CrashReporter] The SDK object for Android is missing");
    m_sdk = &m_services->Get<Templates>().Create(m_androidSdkTemplate, GetObject());
    LogInfo("[CrashReporter] The SDK object for Android was instantiated");
}

void CrashReporter::TrackEvent(
    const std::string& eventName, const ICrashReports::Properties& properties, const ICrashReports::Measurements& measurements) const
{
    if (ICrashReports* reports = m_sdk ? m_sdk->Get<ICrashReports>() : nullptr)
        reports->TrackEvent(eventName, properties, measurements);
}

}
