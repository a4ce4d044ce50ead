#pragma once
#include "engine/core/Clock.h"
#include "engine/scene/Service.h"
#include <string>
#include <vector>

namespace engine {
class Container;
}

namespace zarn {

class GameConfig;
class IUserPrefs;
class Mailbox;
struct BuildConfig;
struct GameStateObject;

// Decides when the player is asked to rate the game, and remembers the answers.
class RatingPrompt : public engine::Service {
public:
    struct Info {
        // The last time, the player went on to rate the game.
        bool shown = false;
        engine::UtcTime time = {};
        std::string version = {};
        // Players have it stored under this name.
        int attemps = 0;
    };

    using Service::Service;
    void Inject(engine::Container& services);
    void Initialize();

    const Info& GetInfo() const { return m_info; }
    // The player has been asked.
    void SetRatingPromptShown(bool isShown);

private:
    void Load();
    void OnLevelCompleted();

    IUserPrefs* m_userPrefs = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    Mailbox* m_mailbox = nullptr;
    const BuildConfig* m_buildConfig = nullptr;
    Info m_info;
};

}
