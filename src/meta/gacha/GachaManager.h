#pragma once
#include "engine/core/Signal.h"
#include "meta/gacha/GachaConfig.h"

namespace engine {
class Runtime;
}

namespace zarn {

class RemoteAppConfig;
struct RemoteAppConfigData;

// Holds the rules of the piñatas that are in force.
class GachaManager {
public:
    GachaManager(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    void Initialise();

    const GachaConfig& GetGachaConfig() const { return m_gachaConfig; }
    void LoadConfig(const RemoteAppConfig& remoteAppConfig);

private:
    engine::Runtime& m_runtime;
    GachaConfig m_gachaConfig;
    engine::Connection m_loaded;
};

}
