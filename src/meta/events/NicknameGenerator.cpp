/*
 * Proposes a nickname by drawing one noun and one adjective and joining them with a localized
 * pattern. Words from a loaded remote config come first, then the localized lists, then the words
 * shipped with the game. Inject and Initialize must run before GenerateName, which needs the
 * localization and the random generator.
 */
#include "meta/events/NicknameGenerator.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "foundation/GameRandom.h"
#include "services/ILocalization.h"
#include "services/ServiceSignals.h"
#include "services/config/RemoteAppConfig.h"

using namespace std::chrono;

namespace zarn {

namespace {

// All texts whose keys end in 01, 02 and so on.
std::vector<std::string> ReadTexts(const ILocalization& localization, const std::string& key)
{
    std::vector<std::string> texts;
    for (int number = 1;; number++) {
        const std::string next = engine::FormatText("{0}.{1:D2}", key, number);
        std::string text = localization.GetString(next);
        // A text equal to its own key means that there is none, which ends the list. Numbers must
        // therefore have no gap: with 01, 02 and 04, the last is not read.
        if (text == next)
            return texts;
        texts.push_back(std::move(text));
    }
}

}

NicknameGenerator::NicknameGenerator(engine::Runtime& runtime, const RemoteAppConfigData& shipped)
    : Service(runtime)
    , m_nicknames(shipped.nicknames)
    , m_shipped(shipped.nicknames)
{
}

NicknameGenerator::~NicknameGenerator() = default;

void NicknameGenerator::Inject(engine::Container& services) { services.Get(m_localization); }

void NicknameGenerator::Initialize()
{
    const auto second = floor<seconds>(GetClock().GetLocal()).time_since_epoch() % minutes(1);
    // The seed is the second within the current local minute, from 0 to 59.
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

NicknamesData NicknameGenerator::GetWords() const
{
    // Compares addresses, not words: as long as both point to the same object, no remote config
    // has replaced the shipped one.
    if (&m_nicknames.GetData() != m_shipped.get())
        return m_nicknames.GetData();
    NicknamesData words{.nouns = ReadTexts(*m_localization, "nickname.second"), .adjectives = ReadTexts(*m_localization, "nickname.first")};
    // If either localized list is empty, both shipped lists are used, so a name never mixes the
    // two sources.
    return words.nouns.empty() || words.adjectives.empty() ? m_nicknames.GetData() : words;
}

std::string NicknameGenerator::GenerateName()
{
    const auto pick = [this](const std::vector<std::string>& words) {
        return words.at(static_cast<std::size_t>(m_random->Range(0, static_cast<int>(words.size()))));
    };
    // The noun is drawn first.
    const NicknamesData words = GetWords();
    // Drawn in a statement of its own, because C++ does not fix the order in which function
    // arguments are evaluated.
    const std::string noun = pick(words.nouns);
    return engine::FormatText(m_localization->GetString("nickname.name"), pick(words.adjectives), noun);
}

}
