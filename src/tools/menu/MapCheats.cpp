/*
 * Builds the rows of the map's cheat page and carries out what their buttons ask of the services.
 * Draw reads the services for what the rows show, while the choices still being made (a place in
 * the saga, a range of levels, a character) stay in members from one draw to the next. The place
 * in the saga and the range of scores change only these members until "Apply" or "APPLY" is
 * pressed; the buttons for tokens and characters act at once. Places are numbered from 1 and are
 * bounded to the chapters that exist before they are used. Several of the changes end by loading
 * the start scene.
 */
#include "tools/menu/MapCheats.h"
#include "engine/core/TextFormatter.h"
#include "meta/badges/BadgeManager.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/offers/TargetedOfferManager.h"
#include "screens/Scenes.h"
#include "services/ILocalization.h"
#include "services/NetworkManager.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "tools/WinLevels.h"
#include "tools/menu/DebugUI.h"
#include <algorithm>
#include <array>

using namespace engine;

namespace zarn {

namespace {

constexpr std::array SCORES{20000, 30000, 40000, 50000};
// Given as the source of each inventory operation on this page, deposits and withdrawals alike.
constexpr const char* SOURCE = "Cheat";

// Numbers from 1 on, with the last followed by the first.
int Wrap(int number, int count) { return number < 1 ? count : number > count ? 1 : number; }

}

void MapCheats::Draw(DebugControls& controls)
{
    DrawPinataTimer(controls);
    DrawTokens(controls);
    DrawSagaProgression(controls);
    DrawScores(controls);
    DrawActiveCharacters(controls);
    CharacterDatabase& characters = m_services->Get<CharacterDatabase>();
    // Read once for both the caption and the callback, so a click sets the opposite of what the
    // button showed.
    const bool isAnyAllowed = characters.GetCheatAllowAnyCharacter();
    controls.Row().Label("Selectable characters").SimpleButton(isAnyAllowed ? "Any character" : "Default", [&characters, isAnyAllowed] {
        characters.CheatSetAllowAnyCharacter(!isAnyAllowed);
    });
    controls.Row().SimpleButton("Clear offers cache", [this] {
        m_services->Get<TargetedOfferManager>().ClearCache();
        GetRuntime().Quit();
    });
}

// Drops a choice that was not applied and starts again from the player's stored place. Nothing is
// bounded here, as DrawSagaProgression does that before it shows the numbers.
void MapCheats::Refresh()
{
    const GameProgress& progress = m_services->Get<GameProgress>();
    m_current = {progress.GetCurrentChapter(), progress.GetLastLevel()};
}

const IChapterDatabase& MapCheats::GetChapters() const { return m_services->Get<IChapterDatabase>(); }

void MapCheats::GoToStartScreen() { m_menu->LoadScene(Scenes::START); }

void MapCheats::DrawPinataTimer(DebugControls& controls)
{
    GachaManager& pinatas = m_services->Get<GachaManager>();
    controls.Row()
        .Label("Free Pinata countdown")
        .SimpleButton("set to 0", [&pinatas] { pinatas.CheatSetFreeGachaTimer(0); })
        .SimpleButton("set to 10 sec", [&pinatas] { pinatas.CheatSetFreeGachaTimer(10); });
}

void MapCheats::DrawTokens(DebugControls& controls)
{
    ZarnInventory& inventory = m_services->Get<ZarnInventory>();
    CharacterDatabase& database = m_services->Get<CharacterDatabase>();
    const std::vector<const CharacterConfig*>& characters = database.GetAllCharacters();
    // The index is checked by at(), which throws if the list is empty or has become shorter than
    // the index. The two arrow buttons keep the index inside the list.
    const CharacterConfig& character = *characters.at(m_currentCharacterForTokens);
    const std::string id = character.GetCharacterID();
    // Makes a callback for a given amount, so that "+" and "++" share one body. The id is held by
    // value, because a callback may run after this method has returned.
    const auto deposit = [&inventory, id](int amount) {
        return [&inventory, id, amount] { inventory.Apply<InventoryDepositOperation>(SOURCE, ItemType::CharacterTokens, amount, id); };
    };
    // The arrows add or subtract the result of a comparison, which is 0 or 1, so they stop at the
    // ends. With 3 characters, index 2 stays at 2, since 2 + 1 < 3 is false, and index 0 is never
    // lowered, which would make the unsigned value wrap to a huge one.
    controls.Row()
        .SimpleButton("<", [this] { m_currentCharacterForTokens -= m_currentCharacterForTokens > 0; })
        .Label(m_services->Get<ILocalization>().GetString(character.GetDisplayNameKey()))
        .SimpleButton(">", [this, &characters] { m_currentCharacterForTokens += m_currentCharacterForTokens + 1 < characters.size(); })
        .Label(FormatText("{0} tokens", inventory.GetCharacterTokensCount(id)))
        .SimpleButton("-", [&inventory, id] { inventory.Apply<InventoryWithdrawOperation>(SOURCE, ItemType::CharacterTokens, 10, id); })
        .SimpleButton("+", deposit(10))
        .SimpleButton("++", deposit(200))
        .SimpleButton("Update", [this, &database, id] {
            database.AutoUpgradeCharacter(id, OperationBase::NO_PARENT_ID);
            GoToStartScreen();
        });
    controls.Row().Label("Tokens for all!");
    // These buttons join the row that was begun for the label, as no new Row is asked for.
    for (const int amount : {5, 50, 500})
        controls.SimpleButton(std::to_string(amount), [this, amount] { GiveTokensToAllCharacters(amount); });
}

// Deposits the same amount for each character and asks for the upgrade right after it, so that the
// upgrade comes after its tokens. In contrast to "Update", it does not load the start scene.
void MapCheats::GiveTokensToAllCharacters(int amount)
{
    CharacterDatabase& database = m_services->Get<CharacterDatabase>();
    for (const CharacterConfig* character : database.GetAllCharacters()) {
        const std::string id = character->GetCharacterID();
        m_services->Get<ZarnInventory>().Apply<InventoryDepositOperation>(SOURCE, ItemType::CharacterTokens, amount, id);
        database.AutoUpgradeCharacter(id, OperationBase::NO_PARENT_ID);
    }
}

void MapCheats::BoundSagaProgression(LevelPlace& place) const
{
    // The chapter must be bounded first, because the number of levels is looked up by it. Taking
    // the maximum with 1 last means that even a count of 0 gives 1. With 10 chapters and 30 levels
    // in the last, chapter 12 level 40 becomes chapter 10 level 30.
    place.chapter = std::max(std::min(place.chapter, GetChapters().GetChapterCount()), 1);
    place.level = std::max(std::min(place.level, GetChapters().GetLevelCountInChapter(place.chapter)), 1);
}

void MapCheats::DrawSagaProgression(DebugControls& controls)
{
    // A step to another chapter leaves the level as it was, so it may be too high by now. Level 30
    // becomes 20 here if the new chapter has 20 levels.
    BoundSagaProgression(m_current);
    // The inner callback does the sum when it is clicked, not when the row is drawn. With 10
    // chapters, "+" leads from 10 to 1, and "-" leads from 1 to 10.
    const auto addChapters
        = [this](int step) { return [this, step] { m_current.chapter = Wrap(m_current.chapter + step, GetChapters().GetChapterCount()); }; };
    const auto addLevels = [this](int step) {
        return [this, step] { m_current.level = Wrap(m_current.level + step, GetChapters().GetLevelCountInChapter(m_current.chapter)); };
    };
    controls.Row()
        .Label("Chapter:")
        .SimpleButton("-", addChapters(-1))
        .Label(std::to_string(m_current.chapter))
        .SimpleButton("+", addChapters(1))
        .Label("Lvl:")
        .SimpleButton("-", addLevels(-1))
        .Label(std::to_string(m_current.level))
        .SimpleButton("+", addLevels(1))
        .SimpleButton("Apply", [this] { CheatSetPlayerLevelTo(m_current.chapter, m_current.level); });
}

void MapCheats::CheatSetPlayerLevelTo(int chapter, int level)
{
    // Works on a bounded copy, so callers may pass any numbers.
    LevelPlace place{chapter, level};
    BoundSagaProgression(place);
    GameProgress& progress = m_services->Get<GameProgress>();
    progress.SetCurrentChapter(place.chapter);
    progress.SetLastLevel(place.level);
    // Feature and badge unlocks are looked up by the number counted through the whole saga, not by
    // chapter and level.
    const int sagaLevel = GetChapters().GetSagaLevelNumber(place.chapter, place.level);
    const GameStateObject::LevelResults results{
        .featuresUnlockedAfterLevel = m_services->Get<FeatureUnlockConfig>().GetFeatureUnlocksForSagaLevel(sagaLevel),
        .badgeTypesUnlockedAfterLevel = m_services->Get<BadgeManager>().GetBadgeUnlocksForLevel(sagaLevel),
        .didLevelUp = true};
    // Features alone decide whether there is news. A level that opens only badges announces
    // nothing and leaves the stored results as they were.
    if (!results.featuresUnlockedAfterLevel.empty()) {
        m_services->Get<GameStateObject>().results = results;
        m_services->Get<GameManager>().AnnounceNews(results);
    }
    GoToStartScreen();
    m_menu->SetOpen(false);
}

void MapCheats::DrawScores(DebugControls& controls)
{
    // Filled on the first draw only, so later progress does not move it. If the highest level has
    // no place in the chapters, a default place is taken. It is never emptied again, which keeps
    // the references that the buttons hold to it valid.
    if (!m_to)
        m_to = GetChapters().GetLevelNumber(m_services->Get<GameProgress>().GetHighestSagaLevelNumberReached()).value_or(LevelPlace());
    const int score = SCORES[m_curScoreCheatAlternative];
    controls.Row().Label("Set scores ").SimpleButton(std::to_string(score), [this] {
        // Goes round the list: from index 3 it leads to (3 + 1) % 4 = 0, so 50000 is followed by
        // 20000.
        m_curScoreCheatAlternative = (m_curScoreCheatAlternative + 1) % SCORES.size();
    });
    DrawScoresEnd(controls, "From", m_from, *m_to, true);
    DrawScoresEnd(controls, "To", *m_to, m_from, false);
    controls.SimpleButton("APPLY", [this, score] { CheatScores(m_from, *m_to, score); });
}

// The other end of the range goes along where this one passes it.
void MapCheats::DrawScoresEnd(DebugControls& controls, const char* label, LevelPlace& place, LevelPlace& other, bool isStart)
{
    // Chapters are compared first, and levels only once both ends are in the same chapter. If the
    // range is 3-5 to 3-7 and the start moves to chapter 4, the end becomes 4-7. If the start were
    // at 3-7 and moved to level 8, the end would follow to 3-8. For the end of the range the
    // comparisons are turned round, and the start is lowered.
    const auto keepOrder = [&place, &other, isStart] {
        if (isStart ? other.chapter < place.chapter : other.chapter > place.chapter)
            other.chapter = place.chapter;
        if (other.chapter == place.chapter && (isStart ? other.level < place.level : other.level > place.level))
            other.level = place.level;
    };
    controls.Label(label)
        .SimpleButton(std::to_string(place.chapter),
            [this, &place, keepOrder] {
                // The level is not bounded here, so it can exceed the new chapter's count until
                // CheatScores bounds it. A click on such a level wraps it to 1.
                place.chapter = Wrap(place.chapter + 1, GetChapters().GetChapterCount());
                keepOrder();
            })
        .SimpleButton(std::to_string(place.level), [this, &place, keepOrder] {
            place.level = Wrap(place.level + 1, GetChapters().GetLevelCountInChapter(place.chapter));
            keepOrder();
        });
}

// Both places are copies, so bounding them does not change what the page shows. The queued
// operations are sent to the server before the start scene is loaded.
void MapCheats::CheatScores(LevelPlace from, LevelPlace to, int score)
{
    // A chapter may have fewer levels than the one that was chosen before.
    BoundSagaProgression(from);
    BoundSagaProgression(to);
    WinLevels(*m_services, from, to, score);
    m_services->Get<NetworkManager>().GetConnection().SendOperationQueueToServer();
    GoToStartScreen();
}

void MapCheats::DrawActiveCharacters(DebugControls& controls)
{
    CharacterDatabase& database = m_services->Get<CharacterDatabase>();
    DrawSide(controls, {"Selected tirlo", database.GetTirloCharacters(), database.GetActiveLeftCharacter(), &MapCheats::ChooseLeft});
    DrawSide(controls, {"Selected grob", database.GetGrobCharacters(), database.GetActiveRightCharacter(), &MapCheats::ChooseRight});
}

void MapCheats::ChooseLeft(const std::string& charId) { m_services->Get<CharacterDatabase>().SetActiveLeftCharacter(charId); }
void MapCheats::ChooseRight(const std::string& charId) { m_services->Get<CharacterDatabase>().SetActiveRightCharacter(charId); }

// Draws nothing if the active id has no character. The Side is a temporary of
// DrawActiveCharacters, so the callbacks copy the id and the method pointer from it and do not
// refer to it.
void MapCheats::DrawSide(DebugControls& controls, const Side& side)
{
    CharacterDatabase& database = m_services->Get<CharacterDatabase>();
    const CharacterConfig* character = database.FindById(side.active);
    if (!character)
        return;
    const auto here = std::ranges::find(side.characters, character);
    // The name button moves on to the next character. The last one leads to the first, and so does
    // an active character that is not in this side's list.
    const auto next = here == side.characters.end() || here + 1 == side.characters.end() ? side.characters.begin() : here + 1;
    const int level = database.GetCharacterLevel(side.active);
    const auto setLevel
        = [&database, id = side.active](int newLevel) { return [&database, id, newLevel] { database.CheatSetCharacterLevel(id, newLevel); }; };
    // "-" stops at level 1, and "+" has no upper bound here. At level 0 both buttons are disabled,
    // so these cannot raise such a character.
    controls.Row()
        .Label(side.label)
        .SimpleButton(m_services->Get<ILocalization>().GetString(character->GetDisplayNameKey()),
            [this, choose = side.choose, id = (*next)->GetCharacterID()] { (this->*choose)(id); })
        .Label("lvl")
        .SimpleButton("-", setLevel(std::max(1, level - 1)))
        .Disable(level == 0)
        .Label(std::to_string(level))
        .SimpleButton("+", setLevel(level + 1))
        .Disable(level == 0);
}

}
