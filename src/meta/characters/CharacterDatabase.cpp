/*
 * Keeps the list of configured characters and moves the player's copies of them through unlocking
 * and upgrading. Configurations are sorted into lists once, in the constructor; ownership, levels
 * and tokens are read from the inventory on each call, so nothing about them is cached here.
 * Unlocking and upgrading check everything first, then apply a withdrawal and a character
 * operation, report the spending and dispatch InventorySync. AutoUpgradeCharacter chains both and
 * records the identifiers it has touched until the inventory is loaded again or a caller clears
 * them.
 */
#include "meta/characters/CharacterDatabase.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/player/GameProgress.h"
#include <algorithm>

using namespace engine;

namespace zarn {

CharacterDatabase::CharacterDatabase(Runtime& runtime, Characters characters)
    : Service(runtime)
    , m_characters(std::move(characters))
{
    // The lists hold pointers into m_characters. That member is const and is never resized, so the
    // pointers stay valid as long as this object lives. Looping over the parameter instead would
    // leave them dangling, and it has been moved from already.
    for (const CharacterConfig& config : m_characters.characters) {
        m_allCharacters.push_back(&config);
        (CharacterTypeMethods::IsTirlo(config.GetCharacter()) ? m_tirloCharacters : m_grobCharacters).push_back(&config);
    }
}

void CharacterDatabase::Inject(Container& services) { services.Get(m_analyticsEvents, m_gameProgress, m_inventory); }

void CharacterDatabase::Initialize()
{
    Listen<GameSignals::InventoryLoaded>([this] {
        m_recentlyUpgradedCharacters.clear();
        SyncToInventory();
    });
}

void CharacterDatabase::SyncToInventory()
{
    // Read once before the loop. Characters with a price and those already owned are skipped, so
    // running this after each load adds nothing twice.
    bool needsShooter = m_gameProgress->GetActiveTirloCharacter().empty();
    for (const CharacterConfig* config : m_allCharacters) {
        const std::string id = config->GetCharacterID();
        if (config->GetUnlockPrice() != 0 || m_inventory->GetCharacterItem(id))
            continue;
        LogInfo(id + " added to inventory");
        m_inventory->Apply<OperationAddCharacter>(id, 1);
        // std::exchange clears the flag on first use, so only the first character added in this
        // pass becomes active, and later ones do not replace it.
        if (std::exchange(needsShooter, false))
            m_gameProgress->SetActiveTirloCharacter(id);
    }
}

const CharacterConfig* CharacterDatabase::FindById(std::string_view charId) const
{
    const auto found = std::ranges::find(m_allCharacters, charId, &CharacterConfig::GetCharacterID);
    return found == m_allCharacters.end() ? nullptr : *found;
}

const CharacterConfig* CharacterDatabase::FindByType(CharacterType type) const
{
    const auto found = std::ranges::find(m_allCharacters, type, &CharacterConfig::GetCharacter);
    return found == m_allCharacters.end() ? nullptr : *found;
}

std::string CharacterDatabase::GetActiveLeftCharacter()
{
    // An empty choice is filled in and stored here, which is why this getter is not const while
    // its right-hand counterpart is.
    if (m_gameProgress->GetActiveTirloCharacter().empty())
        m_gameProgress->SetActiveTirloCharacter(CharacterTypeMethods::GetId(CharacterType::TirloKavu));
    return m_gameProgress->GetActiveTirloCharacter();
}

void CharacterDatabase::SetActiveLeftCharacter(const std::string& charId) { m_gameProgress->SetActiveTirloCharacter(charId); }
std::string CharacterDatabase::GetActiveRightCharacter() const { return m_gameProgress->GetActiveGrobCharacter(); }
void CharacterDatabase::SetActiveRightCharacter(const std::string& charId) { m_gameProgress->SetActiveGrobCharacter(charId); }

bool CharacterDatabase::IsCharacterUnlocked(std::string_view charId) const
{
    // Owning the item is not enough: a token count must be defined for the character too.
    // TirloKavu is the exception and needs only the item.
    return m_inventory->GetCharacterItem(charId)
        && (charId == CharacterTypeMethods::GetId(CharacterType::TirloKavu) || m_inventory->HasCountDefined(ItemType::CharacterTokens, charId));
}

int CharacterDatabase::GetCharacterLevel(std::string_view charId) const
{
    const CharacterInventoryItem* character = m_inventory->GetCharacterItem(charId);
    return character ? character->level : 0;
}

int CharacterDatabase::GetCharacterLevel(CharacterType type) const { return GetCharacterLevel(CharacterTypeMethods::GetId(type)); }

bool CharacterDatabase::IsCharacterLevelMaxedOut(const CharacterConfig& config) const
{
    const CharacterInventoryItem* character = m_inventory->GetCharacterItem(config.GetCharacterID());
    // False for a character that the player does not own. A level above the maximum also counts as
    // maxed out, which keeps UpgradeCharacter from going further.
    return character && character->level >= config.GetMaxLevel();
}

int CharacterDatabase::GetTokens(std::string_view charId) const { return m_inventory->GetCharacterTokensCount(charId); }

bool CharacterDatabase::UnlockCharacter(const CharacterConfig& config, std::int64_t parentOpId)
{
    const std::string id = config.GetCharacterID();
    const int price = config.GetUnlockPrice();
    // One that the player has is not paid for again, even if it waits for its first token.
    if (m_inventory->GetCharacterItem(id) || GetTokens(id) < price)
        return false;
    // Both operations carry the same parentOpId. With a price of 10 and 12 tokens, this withdraws
    // 10 and the next line adds the character at level 1; with 9 tokens the check above has
    // already returned.
    m_inventory->ApplyOperation(std::make_unique<InventoryWithdrawOperation>("CharUnlock", ItemType::CharacterTokens, price, id), parentOpId);
    m_inventory->ApplyOperation(std::make_unique<OperationAddCharacter>(id, 1), parentOpId);
    m_analyticsEvents->CurrencyUse(ItemType::CharacterTokens, id, price, "unlock", "", id + "_unlock");
    if (CharacterTypeMethods::IsTirlo(config.GetCharacter()))
        SetActiveLeftCharacter(id);
    else
        SetActiveRightCharacter(id);
    // Sent last, so listeners find the character in the inventory and already chosen as the active
    // one of its side.
    Dispatch<GameSignals::InventorySync>();
    return true;
}

bool CharacterDatabase::UpgradeCharacter(const CharacterConfig& config, std::int64_t parentOpId)
{
    const std::string id = config.GetCharacterID();
    const int level = GetCharacterLevel(id);
    // Level 0 means not owned. Both cases must be ruled out before GetLevelConfig is asked for a
    // level.
    if (level == 0 || IsCharacterLevelMaxedOut(config))
        return false;
    // The price of a step is stored with the level it starts from: going from 3 to 4 costs the
    // UpgradeCost of level 3.
    const int cost = config.GetLevelConfig(level).UpgradeCost;
    if (GetTokens(id) < cost)
        return false;
    m_inventory->ApplyOperation(std::make_unique<InventoryWithdrawOperation>("CharUpgrade", ItemType::CharacterTokens, cost, id), parentOpId);
    m_inventory->ApplyOperation(std::make_unique<OperationUpgradeCharacter>(id, level + 1), parentOpId);
    m_analyticsEvents->CurrencyUse(
        ItemType::CharacterTokens, id, cost, "lvl_up", "", std::string(GetEnumeratorName(config.GetCharacter())) + "_lvl_up");
    Dispatch<GameSignals::InventorySync>();
    return true;
}

void CharacterDatabase::AutoUpgradeCharacter(
    std::string_view charId, std::int64_t parentOpId, const CharacterCall& onCharacterUnlocked, const CharacterCall& onCharacterUpgraded)
{
    const CharacterConfig* config = FindById(charId);
    if (!config)
        return LogError("Invalid character id: " + std::string(charId));
    const std::string id = config->GetCharacterID();
    // Must come before the loop, because UpgradeCharacter refuses a character at level 0. A false
    // result is no reason to stop: the character may be owned already and still be upgradeable.
    if (UnlockCharacter(*config, parentOpId)) {
        LogInfo("Character " + id + " automatically unlocked");
        m_recentlyUpgradedCharacters.insert(id);
        if (onCharacterUnlocked)
            onCharacterUnlocked(*config);
    }
    // Each pass pays for one level, until the tokens run short or the maximum is reached. With 25
    // tokens and costs of 10, 12 and 20 from level 1 on, it pays 10 and 12, reaches level 3 and
    // stops with 3 left. The callback runs after every step, so it sees each level in turn.
    while (UpgradeCharacter(*config, parentOpId)) {
        LogInfo("Character " + id + " automatically upgraded to level " + std::to_string(GetCharacterLevel(id)));
        m_recentlyUpgradedCharacters.insert(id);
        if (onCharacterUpgraded)
            onCharacterUpgraded(*config);
    }
}

bool CharacterDatabase::HasUpgradeableCharacters() const
{
    return std::ranges::any_of(m_allCharacters, [this](const CharacterConfig* config) {
        // An affordable unlock counts here as well as an affordable upgrade, since GetNextCost
        // returns either price.
        const std::optional<int> cost = GetNextCost(*config);
        return cost && GetTokens(config->GetCharacterID()) >= *cost;
    });
}

std::optional<int> CharacterDatabase::GetNextCost(const CharacterConfig& config) const
{
    const std::string id = config.GetCharacterID();
    // Asked first, so that a character the player does not own never reaches GetLevelConfig with
    // level 0.
    if (!IsCharacterUnlocked(id))
        return config.GetUnlockPrice();
    if (IsCharacterLevelMaxedOut(config))
        return std::nullopt;
    return config.GetLevelConfig(GetCharacterLevel(id)).UpgradeCost;
}

void CharacterDatabase::CheatSetCharacterLevel(std::string_view charId, int level)
{
    // Writes the level straight into the inventory item, with no operation, no limit check and no
    // InventorySync. An unknown or unowned character is left alone.
    if (CharacterInventoryItem* character = FindById(charId) ? m_inventory->GetCharacterItem(charId) : nullptr)
        character->level = level;
}

}
