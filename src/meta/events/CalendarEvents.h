#pragma once
#include "meta/offers/BundleItem.h"
#include "meta/offers/TargetedOfferInfo.h"
#include <cstdint>
#include <memory>
#include <vector>

namespace engine {
class Clock;
}

namespace zarn {

struct RawCalendarEvent;

enum class CalendarEventType { None = 0, EndOfContent = 1, WinStreak = 2, StarTournament = 3, TimedOffer = 4 };
BOOST_DESCRIBE_ENUM(CalendarEventType, None, EndOfContent, WinStreak, StarTournament, TimedOffer)

// Something that runs for a while, for many players at once.
struct CalendarEventBase {
    CalendarEventBase() = default;
    CalendarEventBase(std::string id, std::int64_t startDateSec, std::int64_t endDateSec)
        : id(std::move(id))
        , startDateSec(startDateSec)
        , endDateSec(endDateSec)
    {
    }
    virtual ~CalendarEventBase() = default;

    std::string id;
    // In seconds since 1970.
    std::int64_t startDateSec = 0;
    std::int64_t endDateSec = 0;
    // What the first place gets, then the second, and so on.
    std::vector<std::vector<BundleItem>> rewards;

    virtual CalendarEventType GetEventType() const = 0;
    // By the device's clock.
    bool IsActiveNow(const engine::Clock& clock) const;
};

// Levels beyond the end of the saga.
struct EndOfContentEvent : CalendarEventBase {
    using CalendarEventBase::CalendarEventBase;
    // Names of levels, or of pools from which one is drawn.
    std::vector<std::string> levels;
    CalendarEventType GetEventType() const override { return CalendarEventType::EndOfContent; }
};

struct WinStreakEvent : CalendarEventBase {
    using CalendarEventBase::CalendarEventBase;
    CalendarEventType GetEventType() const override { return CalendarEventType::WinStreak; }
};

struct StarTournamentEvent : CalendarEventBase {
    using CalendarEventBase::CalendarEventBase;
    CalendarEventType GetEventType() const override { return CalendarEventType::StarTournament; }
};

struct TimedOfferEvent : CalendarEventBase {
    using CalendarEventBase::CalendarEventBase;
    OfferType offerType = OfferType::HardCurrency;
    int minimumLevel = 0;
    std::string iapId;
    std::string refIapId;
    float discountPercentage = 0;
    std::string backgroundId;
    std::string valueTag;
    CalendarEventType GetEventType() const override { return CalendarEventType::TimedOffer; }
    // The offer lasts as long as the event.
    TargetedOfferInfo ToOfferInfo() const;
};

using CalendarEvents = std::vector<std::shared_ptr<const CalendarEventBase>>;

namespace CalendarEventDeserializer {

// None for a template that we do not know, and for settings that make no sense.
std::shared_ptr<const CalendarEventBase> Deserialize(const RawCalendarEvent& rawEvent);

}

}
