#pragma once
#include "engine/scene/Service.h"
#include "meta/events/Nicknames.h"
#include <memory>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class IGameRandom;
class ILocalization;
class RemoteAppConfig;
struct RemoteAppConfigData;

// Proposes names like "Brave Fox" to players who want to be seen in a ranking, in their language.
class NicknameGenerator : public engine::Service {
public:
    NicknameGenerator(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    ~NicknameGenerator();
    void Inject(engine::Container& services);
    void Initialize();
    void LoadConfig(const RemoteAppConfig& remoteAppConfig);

    std::string GenerateName();

private:
    // The words of a server, if it has sent any, take the place of those that came with the game.
    NicknamesData GetWords() const;

    const ILocalization* m_localization = nullptr;
    Nicknames m_nicknames;
    std::shared_ptr<const NicknamesData> m_shipped;
    std::unique_ptr<IGameRandom> m_random;
};

}
