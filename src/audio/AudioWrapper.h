#pragma once
#include "audio/IAudioWrapper.h"

namespace zarn {

// The game's sound for those who have no container at hand. Before it begins, and after its end, a silent one stands here.
class AudioWrapper {
public:
    static IAudioWrapper& GetInstance() { return *s_instance; }
    static void SetInstance(IAudioWrapper& instance) { s_instance = &instance; }
    // Does nothing if another one has taken its place since.
    static void Forget(const IAudioWrapper& instance);

private:
    static IAudioWrapper* s_instance;
};

}
