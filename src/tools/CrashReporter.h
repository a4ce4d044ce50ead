#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <map>
#include <string>

namespace zarn {

// Whoever collects reports about crashes. Its object stands in the scene as long as the game runs.
class ICrashReports {
public:
    using Properties = std::map<std::string, std::string>;
    using Measurements = std::map<std::string, double>;

    virtual ~ICrashReports() = default;
    virtual void TrackEvent(const std::string& eventName, const Properties& properties, const Measurements& measurements) = 0;
};

// There is no such service here, so events go into the log, which developers get with the next upload.
class CrashLog : public engine::Component, public ICrashReports {
public:
    void TrackEvent(const std::string& eventName, const Properties& properties, const Measurements& measurements) override;

private:
    BOOST_DESCRIBE_CLASS(CrashLog, (Component), (), (), ())
};

// Brings the collector of crash reports into the game, in every build, and passes the game's own events on to it.
class CrashReporter : public engine::Component {
public:
    void TrackEvent(
        const std::string& eventName, const ICrashReports::Properties& properties = {}, const ICrashReports::Measurements& measurements = {}) const;

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;

    // Without it the game runs on, and nobody hears of its crashes.
    engine::TemplateName m_androidSdkTemplate;
    BOOST_DESCRIBE_CLASS(CrashReporter, (Component), (), (), (m_androidSdkTemplate))

    engine::Container* m_services = nullptr;
    engine::Ref<engine::SceneObject> m_sdk;
};

}
