#pragma once
#include "engine/scene/Service.h"
#include "meta/events/Nicknames.h"

namespace engine {
class Runtime;
}

namespace zarn {

class IGameRandom;
class RemoteAppConfig;
struct RemoteAppConfigData;

// Proposes names like "Brave Fox" to players who want to be seen in a ranking.
class NicknameGenerator : public engine::Service {
public:
    NicknameGenerator(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    ~NicknameGenerator();
    void Initialize();
    void LoadConfig(const RemoteAppConfig& remoteAppConfig);

    std::string GenerateName();

private:
    Nicknames m_nicknames;
    std::unique_ptr<IGameRandom> m_random;
};

}
