#pragma once
#include "engine/core/Signal.h"
#include "meta/events/Nicknames.h"

namespace engine {
class Runtime;
}

namespace zarn {

class IGameRandom;
class RemoteAppConfig;
struct RemoteAppConfigData;

// Proposes names like "Brave Fox" to players who want to be seen in a ranking.
class NicknameGenerator {
public:
    NicknameGenerator(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    ~NicknameGenerator();
    void Initialize();
    void LoadConfig(const RemoteAppConfig& remoteAppConfig);

    std::string GenerateName();

private:
    engine::Runtime& m_runtime;
    Nicknames m_nicknames;
    std::unique_ptr<IGameRandom> m_random;
    engine::Connection m_loaded;
};

}
