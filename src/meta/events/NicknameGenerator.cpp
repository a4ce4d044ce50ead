#include "meta/events/NicknameGenerator.h"
#include "engine/core/Runtime.h"
#include "foundation/GameRandom.h"
#include "services/ServiceSignals.h"
#include "services/config/RemoteAppConfig.h"

using namespace std::chrono;

namespace zarn {

NicknameGenerator::NicknameGenerator(engine::Runtime& runtime, const RemoteAppConfigData& shipped)
    : Service(runtime)
    , m_nicknames(shipped.nicknames)
{
}

NicknameGenerator::~NicknameGenerator() = default;

void NicknameGenerator::Initialize()
{
    const auto second = floor<seconds>(GetClock().GetLocal()).time_since_epoch() % minutes(1);
    m_random = std::make_unique<GameRandom>(static_cast<int>(second.count()));
    Listen<GameSignals::RemoteConfigsLoaded>([this](const RemoteAppConfig& config) { LoadConfig(config); });
}

void NicknameGenerator::LoadConfig(const RemoteAppConfig& remoteAppConfig)
{
    if (!remoteAppConfig.GetNicknamesInstance().HasConfigData())
        return;
    engine::LogInfo("Updating NicknamesConfig");
    m_nicknames = remoteAppConfig.GetNicknamesInstance();
}

std::string NicknameGenerator::GenerateName()
{
    const auto pick = [this](const std::vector<std::string>& words) {
        return words.at(static_cast<std::size_t>(m_random->Range(0, static_cast<int>(words.size()))));
    };
    // The noun is drawn first.
    const std::string noun = pick(m_nicknames.GetData().nouns);
    return pick(m_nicknames.GetData().adjectives) + " " + noun;
}

}
