/*
 * Builds the live offer for a definition by looking up its trigger type in a table. Each kind
 * derives from TargetedOffer and differs mainly in the signals that lead to OnTrigger; the base
 * class does the counting and the storing. Create injects the services and then initializes, in
 * that order, because a kind may trigger, and even activate, during Initialize. Such an offer
 * sends its activation signal before the caller has received the object.
 */
#include "meta/offers/TargetedOfferFactory.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "foundation/TimeUtils.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/offers/TargetedOffer.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "services/levels/GameStateObject.h"
#include <algorithm>
#include <limits>

using namespace engine;

namespace zarn {

namespace {

// Counts the starts of the game.
class GameStartTargetedOffer : public TargetedOffer {
    using TargetedOffer::TargetedOffer;
    // It counts whenever the factory builds the offer, so setting up the offers again within one
    // run counts again if CanTrigger allows it.
    void InitializeOffer() override { OnTrigger(); }
};

// Counts the levels that are lost.
class FailAfterLevelTargetedOffer : public TargetedOffer {
    using TargetedOffer::TargetedOffer;
    void InitializeOffer() override
    {
        // The connection belongs to the offer, so the captured pointer is not called once Dispose
        // has cleared it.
        Listen<GameSignals::LevelFailed>([this] { OnTrigger(); });
    }
};

// Counts the levels that are played to their end.
class WinAfterLevelTargetedOffer : public TargetedOffer {
    using TargetedOffer::TargetedOffer;
    void InitializeOffer() override
    {
        Listen<GameSignals::LevelCompleted>([this] { OnTrigger(); });
    }
};

// Waits for the first victory in one certain level.
class CompleteLevelFirstTimeTargetedOffer : public TargetedOffer {
    using TargetedOffer::TargetedOffer;
    void Inject(Container& services) override
    {
        // The base class needs its own services too; without this call its pointers stay null and
        // Initialize fails.
        TargetedOffer::Inject(services);
        services.Get(m_gameState);
    }
    void InitializeOffer() override
    {
        Listen<GameSignals::LevelCompleted>([this](const LevelWinCondition& winCondition) {
            // The signal also comes for levels that were not won. The level must be the one in
            // triggerCondition, and its results must say that the player moved up, which a replay
            // does not.
            if (winCondition.IsGameWon() && m_gameState->levelSequenceNumber == m_info.triggerCondition && m_gameState->results
                && m_gameState->results->didLevelUp)
                OnTrigger();
        });
    }

    const GameStateObject* m_gameState = nullptr;
};

// Belongs to an event, and ends with it. Every level gives it another chance to begin.
class TimedTargetedOffer : public TargetedOffer {
    using TargetedOffer::TargetedOffer;
    void Inject(Container& services) override
    {
        TargetedOffer::Inject(services);
        services.Get(m_calendarEvents);
    }
    // Whoever has taken part in the event has had the offer.
    bool CanTrigger() const override { return TargetedOffer::CanTrigger() && !m_calendarEvents->HasEventProgress(GetOfferID()); }
    void InitializeOffer() override
    {
        // Won or lost, the level gives OnTrigger a chance both to begin the offer and to end one
        // that has expired. The call below covers an event that is already running.
        Listen<GameSignals::LevelCompleted>([this] { OnTrigger(); });
        Listen<GameSignals::LevelFailed>([this] { OnTrigger(); });
        OnTrigger();
    }
    void CheckOffer() override
    {
        // This replaces the base check, so triggerValue plays no part: the first trigger during
        // the event is enough.
        if (!CanActivate())
            return;
        // With 5000 seconds of the event left, the offer lasts 5000. This must precede Activate,
        // since the manager stores the definition then and later judges by this duration whether
        // the offer still runs.
        m_info.duration = GetSecondsToEnd();
        Activate();
    }
    void OnPurchaseMade(const OfferResponse& offer) override
    {
        TargetedOffer::OnPurchaseMade(offer);
        // With 6000 seconds of the event left, 6000 seconds must have passed since the purchase
        // before CanTrigger can agree again.
        m_info.cooldown = GetSecondsToEnd();
    }
    // The event runs now.
    bool CanActivate() const
    {
        const std::int64_t now = TimeUtils::SecondsSinceEpoch(m_clock);
        // Both ends are exclusive, and a startTime of 0 means that the offer does not begin.
        return m_info.startTime > 0 && m_info.startTime < now && now < m_info.endTime;
    }
    // An event without an end has one in the far future.
    int GetSecondsToEnd() const
    {
        // The limit is applied in 64 bits, before the cast, because an end more than about 68
        // years away does not fit into an int. After the event the result is negative.
        return static_cast<int>(std::min<std::int64_t>(m_info.endTime - TimeUtils::SecondsSinceEpoch(m_clock), std::numeric_limits<int>::max()));
    }

    const CalendarEventManager* m_calendarEvents = nullptr;
};

using Make = std::shared_ptr<TargetedOffer> (*)(Runtime&, TargetedOfferInfo);

// Gives the constructors of all kinds one signature, so that the table can hold them as plain
// function pointers.
template <class Offer> std::shared_ptr<TargetedOffer> MakeOffer(Runtime& runtime, TargetedOfferInfo info)
{
    return std::make_shared<Offer>(runtime, std::move(info));
}

// A new trigger type needs a row here, or Create throws for it.
constexpr std::pair<OfferTriggerType, Make> KINDS[] = {
    {OfferTriggerType::GameStart, MakeOffer<GameStartTargetedOffer>},
    {OfferTriggerType::FailAfterLevel, MakeOffer<FailAfterLevelTargetedOffer>},
    {OfferTriggerType::WinAfterLevel, MakeOffer<WinAfterLevelTargetedOffer>},
    {OfferTriggerType::CompleteLevelFirstTime, MakeOffer<CompleteLevelFirstTimeTargetedOffer>},
    {OfferTriggerType::Timed, MakeOffer<TimedTargetedOffer>},
};

}

TargetedOfferFactory::TargetedOfferFactory(Runtime& runtime)
    : m_runtime(runtime)
{
}

// Only the address is kept, so the container must outlive the factory, and this must run before
// Create.
void TargetedOfferFactory::Inject(Container& services) { m_services = &services; }

std::shared_ptr<TargetedOffer> TargetedOfferFactory::Create(TargetedOfferInfo info)
{
    for (const auto& [triggerType, make] : KINDS) {
        if (triggerType != info.triggerType)
            continue;
        // The definition is moved away only on a match, and the loop returns then, so the
        // exception below can still read it.
        const std::shared_ptr<TargetedOffer> offer = make(m_runtime, std::move(info));
        offer->Inject(*m_services);
        offer->Initialize();
        return offer;
    }
    throw std::invalid_argument(FormatText("{0} is missing implementation", static_cast<int>(info.triggerType)));
}

}
