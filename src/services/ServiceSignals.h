#pragma once
#include "engine/core/OrderedMap.h"
#include "engine/core/Signal.h"
#include <chrono>
#include <string>

namespace zarn {

class GameServerConnection;
class ICalendarEventState;
class IChapterDatabase;
class Orvel;
class QuestBase;
class RemoteAppConfig;
class TargetedOffer;
struct PlayerStateResponse;

// What concerns the player, the network and the economy. See puzzle/LevelSignals.h.
namespace GameSignals {

using engine::Signal;

// A login has returned, and is about to be worked on.
struct OnOrvelLoginStart : Signal<Orvel&> { };
// A login is over; ask whether it succeeded.
struct OnOrvelLogin : Signal<Orvel&> { };
// Another player is logged in than before.
struct UserChanged : Signal<> { };
struct OnGameServerLogin : Signal<GameServerConnection&> { };
// Everybody takes their part of the new configuration.
struct RemoteConfigsLoaded : Signal<RemoteAppConfig&> { };
struct AllConfigsReady : Signal<> { };
struct ConfigsLoaded : Signal<RemoteAppConfig&> { };
struct LevelPackLoaded : Signal<IChapterDatabase&> { };
// A new player has come one step further; what statistics are told of it.
struct TutorialStepStarted : Signal<const engine::OrderedMap<std::string, std::string>&> { };
// The server's and our results of this chapter agree.
struct ChapterUpdated : Signal<int> { };
struct AllChaptersUpdated : Signal<> { };
struct NewPlayerStateReceived : Signal<const PlayerStateResponse&> { };
// Paused, or resumed after so much time.
struct OnAppPause : Signal<bool, std::chrono::milliseconds> { };

struct InventoryLoaded : Signal<> { };
// Whoever shows how much there is of something looks again.
struct InventorySync : Signal<> { };
struct LivesRefilled : Signal<> { };
// The free piñata has become ready, or was opened.
struct FreeGachaStateUpdated : Signal<> { };
struct ProfileInfoChanged : Signal<> { };
struct DailyQuestsStarted : Signal<> { };
struct QuestCompleted : Signal<QuestBase&> { };
struct TargetedOfferActivated : Signal<TargetedOffer&> { };
struct EventStateChanged : Signal<ICalendarEventState&> { };
// An event has ended by the device's clock.
struct EventTimeExpiredLocal : Signal<ICalendarEventState&> { };
// An event has ended by the server's clock.
struct EventTimeExpiredServer : Signal<ICalendarEventState&> { };

struct CharacterSelectionStarted : Signal<> { };
// The player went back instead of playing.
struct CharacterSelectionCancelled : Signal<> { };

}

}
