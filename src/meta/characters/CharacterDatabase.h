#pragma once
#include "engine/scene/Service.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/characters/CharacterState.h"
#include <cstdint>
#include <functional>
#include <optional>
#include <set>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class AnalyticsEvents;
class GameProgress;
class ZarnInventory;

// The characters that there are, and what the player has made of them.
class CharacterDatabase : public engine::Service {
public:
    using CharacterCall = std::function<void(const CharacterConfig&)>;

    CharacterDatabase(engine::Runtime& runtime, Characters characters);
    void Inject(engine::Container& services);
    void Initialize();
    // Gives the player the characters that cost nothing.
    void SyncToInventory();

    const std::vector<const CharacterConfig*>& GetAllCharacters() const { return m_allCharacters; }
    const std::vector<const CharacterConfig*>& GetTirloCharacters() const { return m_tirloCharacters; }
    const std::vector<const CharacterConfig*>& GetGrobCharacters() const { return m_grobCharacters; }
    const CharacterConfig* FindById(std::string_view charId) const;
    const CharacterConfig* FindByType(CharacterType type) const;

    // Who plays next. There is always a shooter; the opponent may be empty.
    std::string GetActiveLeftCharacter();
    void SetActiveLeftCharacter(const std::string& charId);
    std::string GetActiveRightCharacter() const;
    void SetActiveRightCharacter(const std::string& charId);

    bool IsCharacterUnlocked(std::string_view charId) const;
    // 0 for one that the player does not have.
    int GetCharacterLevel(std::string_view charId) const;
    int GetCharacterLevel(CharacterType type) const;
    bool IsCharacterLevelMaxedOut(const CharacterConfig& config) const;
    int GetTokens(std::string_view charId) const;
    CharacterState GetState(std::string_view charId) const { return {IsCharacterUnlocked(charId), GetCharacterLevel(charId), GetTokens(charId)}; }

    // Both pay with the character's tokens. False, and nothing happens, when that is not possible.
    bool UnlockCharacter(const CharacterConfig& config, std::int64_t parentOpId);
    bool UpgradeCharacter(const CharacterConfig& config, std::int64_t parentOpId);
    // New tokens have come: goes as far as they reach.
    void AutoUpgradeCharacter(std::string_view charId, std::int64_t parentOpId, const CharacterCall& onCharacterUnlocked = {},
        const CharacterCall& onCharacterUpgraded = {});
    bool HasUpgradeableCharacters() const;
    // Identifiers of those that have grown by themselves; whoever reports them clears the set.
    std::set<std::string>& GetRecentlyUpgradedCharacters() { return m_recentlyUpgradedCharacters; }

    bool GetCheatAllowAnyCharacter() const { return m_cheatAllowAnyCharacter; }
    void CheatSetAllowAnyCharacter(bool allow) { m_cheatAllowAnyCharacter = allow; }
    void CheatSetCharacterLevel(std::string_view charId, int level);

private:
    // None when the character cannot grow any more.
    std::optional<int> GetNextCost(const CharacterConfig& config) const;

    const Characters m_characters;
    std::vector<const CharacterConfig*> m_allCharacters;
    std::vector<const CharacterConfig*> m_tirloCharacters;
    std::vector<const CharacterConfig*> m_grobCharacters;
    std::set<std::string> m_recentlyUpgradedCharacters;
    bool m_cheatAllowAnyCharacter = false;
    AnalyticsEvents* m_analyticsEvents = nullptr;
    GameProgress* m_gameProgress = nullptr;
    ZarnInventory* m_inventory = nullptr;
};

}
