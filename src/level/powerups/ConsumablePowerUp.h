#pragma once
#include "engine/core/Runtime.h"
#include "foundation/definitions/PowerUp.h"
#include <memory>

namespace zarn {

class InLevelPowerUpButton;
class PowerUpHandler;
enum class LevelTutorialType;

// What the player can do with one kind of power-up in a level. Its button owns it, and passes on the player's taps.
class ConsumablePowerUp {
public:
    // Throws std::out_of_range for a power-up that is not used in levels.
    static std::unique_ptr<ConsumablePowerUp> Get(InLevelPowerUpButton& button, PowerUp powerUp);

    ConsumablePowerUp(const ConsumablePowerUp&) = delete;
    ConsumablePowerUp& operator=(const ConsumablePowerUp&) = delete;
    virtual ~ConsumablePowerUp() = default;

    // It waits for its target, or for its shot.
    bool IsActivated() const { return m_activated; }
    PowerUp GetPowerUpType() const;
    bool BelongsToTutorial(LevelTutorialType type) const;

    virtual void TryToActivate() = 0;
    virtual bool CanDeactivate() const { return true; }
    void DeactivateIfPossible();
    // The player wants something else.
    void CancelBooster();
    // Once in a frame.
    virtual void Refresh() { }

protected:
    explicit ConsumablePowerUp(InLevelPowerUpButton& button);

    void OnActivated();
    // It has done its work and is paid for, whatever the player does meanwhile.
    void OnConsumed();
    void BeginUsingSequence();
    void OnBoosterUsingSequenceEnded();
    void ShowTutorialArrow();

    InLevelPowerUpButton& GetHostButton() const { return m_hostButton; }
    template <class SignalType, class Call> void Listen(Call call)
    {
        m_connections.push_back(GetSignals().Get<SignalType>().Listen(std::move(call)));
    }
    template <class SignalType, class... Args> void Dispatch(Args... args) const { GetSignals().Get<SignalType>().Dispatch(args...); }

private:
    engine::SignalHub& GetSignals() const;

    InLevelPowerUpButton& m_hostButton;
    bool m_activated = false;
    std::vector<engine::Connection> m_connections;
};

}
