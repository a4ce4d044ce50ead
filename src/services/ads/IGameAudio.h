#pragma once

namespace zarn {

// The game falls silent as long as something else is to be heard. What the player has set stays.
class IGameAudio {
public:
    virtual ~IGameAudio() = default;

    virtual void MuteGameAudio() = 0;
    virtual void RestoreGameAudio() = 0;
};

}
