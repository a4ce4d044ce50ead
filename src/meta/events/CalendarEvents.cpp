/*
 * Builds a typed, read-only event from a raw calendar record. Deserialize parses the record's JSON
 * config into EventSettings, checks the dates and the offer's product, and passes both to
 * MakeEvent, which picks the event type by template name and moves in the settings that this type
 * uses. Callers get null instead of an exception when a JsonError occurs, so they must check the
 * result.
 */
#include "meta/events/CalendarEvents.h"
#include "engine/core/RecordCode.h"
#include "foundation/TimeUtils.h"
#include "services/gameserver/ServerReplies.h"

namespace zarn {

bool CalendarEventBase::IsActiveNow(const engine::Clock& clock) const
{
    const std::int64_t now = TimeUtils::SecondsSinceEpoch(clock);
    // Both ends are exclusive: an event from 100 to 200 is active from 101 to 199. A start of 0
    // counts as not set, so such an event is never active.
    return startDateSec > 0 && startDateSec < now && now < endDateSec;
}

TargetedOfferInfo TimedOfferEvent::ToOfferInfo() const
{
    return {.offerType = offerType,
        .offerID = id,
        .triggerType = OfferTriggerType::Timed,
        .triggerValue = 1,
        .minimumLevel = minimumLevel,
        .iapID = iapId,
        .referenceIapID = refIapId,
        .discountPercentage = discountPercentage,
        .valueTag = valueTag,
        .backgroundId = backgroundId,
        .startTime = startDateSec,
        .endTime = endDateSec};
}

namespace {

// What the templates can be told; each uses some of it.
struct EventSettings {
    std::vector<std::vector<BundleItem>> rewards = {};
    std::vector<std::string> levels = {};
    OfferType offerType = OfferType::HardCurrency;
    int minimumLevel = 0;
    std::string iapId = {};
    std::string referenceIapId = {};
    float discountPercentage = 0;
    std::string backgroundId = {};
    std::string valueTag = {};
};
BOOST_DESCRIBE_STRUCT(
    EventSettings, (), (rewards, levels, offerType, minimumLevel, iapId, referenceIapId, discountPercentage, backgroundId, valueTag))

template <class Event> std::shared_ptr<Event> Make(const RawCalendarEvent& raw, EventSettings& settings)
{
    // Takes the rewards out of the settings; the other fields stay there for the caller to move
    // into the event.
    auto event = std::make_shared<Event>(raw.id, raw.startDateSec, raw.endDateSec);
    event->rewards = std::move(settings.rewards);
    return event;
}

// Later times cannot be counted in the milliseconds of our clocks.
bool IsDate(std::int64_t seconds)
{
    using namespace std::chrono;
    // The limit is the first second of the year 10000, which itself is refused. Zero passes.
    return seconds >= 0 && seconds < sys_seconds(sys_days(year(10000) / January / 1)).time_since_epoch().count();
}

std::shared_ptr<const CalendarEventBase> MakeEvent(const RawCalendarEvent& raw, EventSettings settings)
{
    if (raw.templateTypeName == "WinStreak")
        return Make<WinStreakEvent>(raw, settings);
    if (raw.templateTypeName == "StarTournament")
        return Make<StarTournamentEvent>(raw, settings);
    if (raw.templateTypeName == "SpaceRace") {
        const auto event = Make<EndOfContentEvent>(raw, settings);
        event->levels = std::move(settings.levels);
        return event;
    }
    if (raw.templateTypeName == "TimedOffer") {
        const auto event = Make<TimedOfferEvent>(raw, settings);
        event->offerType = settings.offerType;
        event->minimumLevel = settings.minimumLevel;
        event->iapId = std::move(settings.iapId);
        event->refIapId = std::move(settings.referenceIapId);
        event->discountPercentage = settings.discountPercentage;
        event->backgroundId = std::move(settings.backgroundId);
        event->valueTag = std::move(settings.valueTag);
        return event;
    }
    // An unknown template gives null without a warning, unlike a broken config.
    return nullptr;
}

}

std::shared_ptr<const CalendarEventBase> CalendarEventDeserializer::Deserialize(const RawCalendarEvent& rawEvent)
{
    try {
        EventSettings settings;
        const std::string name = "the event " + rawEvent.id;
        const engine::JsonPlace place(name, engine::UnknownKeys::Ignored);
        // The config is read before the template name is looked at, so malformed JSON is reported
        // even for an unknown template.
        engine::ReadValue(engine::ParseJson(rawEvent.config.text, name), settings, place);
        if (!IsDate(rawEvent.startDateSec) || !IsDate(rawEvent.endDateSec))
            place.Fail("its time is no date");
        // The other templates sell nothing and may leave the product out.
        if (rawEvent.templateTypeName == "TimedOffer" && settings.iapId.empty())
            place.Fail("its config names no product");
        return MakeEvent(rawEvent, std::move(settings));
    } catch (const engine::JsonError& error) {
        engine::LogWarning(error.what());
        return nullptr;
    }
}

}
