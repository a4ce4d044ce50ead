#pragma once
#include "engine/core/Object.h"
#include "engine/core/Routine.h"

namespace engine {
class Container;
}

namespace zarn {

class AnalyticsEvents;
class BadgeManager;
class CalendarEventManager;
class CharacterDatabase;
class FeatureUnlockConfig;
class GachaManager;
class GameProgress;
class ILocalization;
class IServiceScreens;
class MailboxConsumer;
class PopupMainHub;
class PopupManager;
class ZarnInventory;
struct GameStateObject;

// What greets the player on the map: gifts that wait there, what the last level has brought, and news. Then it leads on, to the next level
// or to where something else is to be done.
class MainHubEntry : public engine::Object {
public:
    explicit MainHubEntry(PopupMainHub& hub)
        : m_hub(hub)
    {
    }
    void Inject(engine::Container& services);

    // The hub steps it while it is open, so another visit goes on where this one ends.
    engine::Routine CoGreet();
    // What the last level has brought has arrived where it belongs.
    bool HasShownGains() const { return m_hasShownGains; }

private:
    // One that fails keeps nobody from the others.
    static engine::Routine CoTry(engine::Routine ceremony);
    engine::Routine CoTellOfFreePinata();
    engine::Routine CoCatchUpWithBadges();
    engine::Routine CoShowGains();
    engine::Routine CoLevelUpBadges();
    engine::Routine CoOfferBasicPinata();
    engine::Routine CoLevelUpPlayer();
    engine::Routine CoShowNews();
    void ReportProgress();
    void GoOn();

    PopupMainHub& m_hub;
    AnalyticsEvents* m_analytics = nullptr;
    BadgeManager* m_badgeManager = nullptr;
    CalendarEventManager* m_calendarEvents = nullptr;
    CharacterDatabase* m_characterDatabase = nullptr;
    const FeatureUnlockConfig* m_featureUnlocks = nullptr;
    const GachaManager* m_gachaManager = nullptr;
    GameProgress* m_gameProgress = nullptr;
    const GameStateObject* m_gameState = nullptr;
    ZarnInventory* m_inventory = nullptr;
    const ILocalization* m_localization = nullptr;
    MailboxConsumer* m_mailboxConsumer = nullptr;
    PopupManager* m_popupManager = nullptr;
    IServiceScreens* m_screens = nullptr;

    bool m_hasShownGains = false;
    // Badges whose experience still flies.
    int m_flyingBadges = 0;
};

}
