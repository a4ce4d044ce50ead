#pragma once
#include "engine/scene/Service.h"
#include "foundation/definitions/PowerUp.h"
#include <string_view>
#include <vector>

namespace engine {
class Container;
}

namespace zarn {

class GridInput;
class IAudioWrapper;
class LevelManager;
class ZarnInventory;
struct GameStateObject;

// Takes power-ups out of the inventory once nothing can call them back: one that is canceled costs nothing. A service of the level's scene.
class PowerUpHandler : public engine::Service {
public:
    using Service::Service;
    void Inject(engine::Container& services);
    void Initialize();

    // The one that waits for its target or for its shot.
    PowerUp GetActivePowerUp() const { return m_activePowerUp; }
    // One is on its way to the catapult; meanwhile its buttons do nothing.
    bool IsUsingSequenceActive() const { return m_isUsingSequenceActive; }
    void SetUsingSequenceActive(bool active) { m_isUsingSequenceActive = active; }

private:
    void Consume(PowerUp powerUp);
    void Withdraw(PowerUp powerUp);
    void SetActiveBoosterToNone();

    GameStateObject* m_gameStateObject = nullptr;
    GridInput* m_gridInput = nullptr;
    IAudioWrapper* m_audio = nullptr;
    LevelManager* m_levelManager = nullptr;
    ZarnInventory* m_inventory = nullptr;
    PowerUp m_activePowerUp = PowerUp::None;
    bool m_isUsingSequenceActive = false;
};

}
