/*
 * Brings charged boosters from the game logic to the screen, and from there into play.
 * CoChargeBoosters lets the right character's charging sequence end before the left one's begins,
 * since both wait for the same completion check. The left booster becomes a special bubble on the
 * carousel; the right one waits for its button, with m_grobBoosterReady set when its sequence is
 * over and cleared in LaunchAutoBooster. Navra and Vorrik use the boosters of others, so a choice
 * comes first, and the chosen booster takes the level of the one who borrows it.
 */
#include "level/BoosterLoader.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "foundation/ListExtensions.h"
#include "gridview/GridView.h"
#include "level/BoosterConfigs.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/carousel/CarouselLogic.h"
#include "level/effects/GameViewEffects.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/tutorials/TutorialManager.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/config/GameData.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/level/PopupInLevelPowerSelector.h"
#include "services/levels/GameManager.h"
#include "ui/popups/PopupManager.h"
#include <map>

using namespace engine;

namespace zarn {

namespace {

// The sides as StartCharacterChargingSequence takes them: Tirlo boosters on the left, Grob
// boosters on the right.
constexpr int LEFT = 0;
constexpr int RIGHT = 1;

}

// Navra has an entry of her own for when no shots are set for her to choose from; it is the same
// shot as Kavu's. A character without an entry is logged as an error and gives Empty.
TileObjectType BoosterLoader::GetBoosterShot(CharacterType shooter)
{
    static const std::map<CharacterType, TileObjectType> SHOTS{
        {CharacterType::TirloKavu, TileObjectType::BoosterShot1},
        {CharacterType::TirloDris, TileObjectType::BoosterShot2},
        {CharacterType::TirloUmbek, TileObjectType::BoosterShot3},
        {CharacterType::TirloQuenna, TileObjectType::BoosterShot4},
        {CharacterType::TirloTriska, TileObjectType::BoosterShot5},
        {CharacterType::TirloPirra, TileObjectType::BoosterShot6},
        {CharacterType::TirloBorum, TileObjectType::BoosterShot7},
        {CharacterType::TirloNavra, TileObjectType::BoosterShot1},
    };
    if (const auto shot = SHOTS.find(shooter); shot != SHOTS.end())
        return shot->second;
    LogError("No Booster shot to select!");
    return TileObjectType::Empty;
}

void BoosterLoader::Inject(Container& container)
{
    // Kept because the popups, the databases and the game data are only looked up when they are
    // needed.
    m_services = &container;
    container.Get(m_levelManager, m_gameViewEffects, m_gameStateObject, m_tutorialManager);
}

void BoosterLoader::ChargeGrobBooster()
{
    // Vorrik stays charged while the player chooses whom he asks.
    const bool isNewlyCharged = m_input.GetLogic().GetGrobBooster().IsReady() && !m_grobBoosterReady && m_vorrikSkills.empty();
    // The ready flag is set only at the end of the routine. Without the look at the running one, a
    // second call in the meantime would start the sequence again and count the charge twice.
    if (isNewlyCharged && !m_grobCharging.IsRunning())
        m_grobCharging = m_input.BeginRoutine(CoChargeGrobBooster());
}

Routine BoosterLoader::CoChargeGrobBooster()
{
    m_input.GetLogic().GetWinCondition().GetStatistics().grobBoosterChargeCount++;
    m_gameViewEffects->StartCharacterChargingSequence(RIGHT);
    co_await Until([this] { return m_gameViewEffects->GetCharacterChargingCompleted(); });
    if (const CharacterConfig* grob = m_gameStateObject->rightCharacter; grob && grob->GetCharacter() == CharacterType::GrobKaldo)
        m_input.Dispatch<GameSignals::ChangeKaldoGrobFuelAmount>(grob->GetLevelConfig(m_gameStateObject->rightCharacterLevel).ShotCount);
    // Set before the signal, so that the button already works for whoever hears it.
    m_grobBoosterReady = true;
    m_input.Dispatch<GameSignals::GrobChargingSequenceReady>();
}

Routine BoosterLoader::CoChargeBoosters()
{
    ChargeGrobBooster();
    // Waits even if the call above started nothing, since a sequence begun earlier may still be
    // running.
    co_await Until([this] { return !m_grobCharging.IsRunning(); });
    // Only a booster that is loaded but not yet on the carousel goes on from here. Then the
    // continue event is not answered in this routine, but when the bubble is ready.
    if (!m_input.GetLogic().GetTirloBooster().IsLoaded() || m_input.GetCarouselLogic().IsBoosterVisualLoaded()) {
        m_input.Answer(GridInput::FSM_EVENT_CONTINUE);
        co_return;
    }
    m_gameViewEffects->StartCharacterChargingSequence(LEFT);
    co_await Until([this] { return m_gameViewEffects->GetCharacterChargingCompleted(); });
    LoadTirloBooster();
}

void BoosterLoader::LoadTirloBooster()
{
    // Set before the shot is chosen, so that another pass through CoChargeBoosters does not load
    // the same booster twice while the popup is open.
    m_input.GetCarouselLogic().SetBoosterVisualLoaded(true);
    const CharacterConfig* shooter = m_gameStateObject->leftCharacter;
    const CharacterType type = shooter ? shooter->GetCharacter() : CharacterType::None;
    if (type == CharacterType::TirloNavra && !m_services->Get<GameData>().engineConfig.navraBoosterShotTypes.empty())
        m_input.BeginRoutine(CoChooseNavraBooster());
    else
        LoadBoosterShot(type);
}

// She shoots what another Tirlo shoots, as strong as she is herself.
Routine BoosterLoader::CoChooseNavraBooster()
{
    // Has to be read before the wait, after which the tutorial is closed; it decides whether the
    // popup shows its arrow.
    const bool isFirstTime = m_tutorialManager->IsCharacterTutorialOpen();
    co_await Until([this] { return !m_tutorialManager->IsCharacterTutorialOpen(); });
    // Joins the chosen character's settings with the level of the character on the left: if she is
    // at level 4, the shot gets the chosen one's stats for level 4. The stats are set before the
    // bubble is made ready.
    const auto choose = [this](CharacterType type) {
        const CharacterConfig& chosen = *m_services->Get<CharacterDatabase>().FindByType(type);
        m_input.GetLogic().GetTirloBooster().SetBoosterStatsFromConfig(
            BoosterConfigs::Get(chosen, m_gameStateObject->leftCharacterLevel), m_input.GetLogic());
        LoadBoosterShot(type);
    };
    const std::vector<CharacterType>& offered = m_services->Get<GameData>().engineConfig.navraBoosterShotTypes;
    // The bot answers no screens.
    if (m_levelManager->IsBotAiming())
        co_return choose(PickRandom(offered, m_input.GetLogic().GetRandomGenerator()));
    // It cannot be closed without a choice, because the continue event comes only after a shot has
    // been loaded.
    m_services->Get<PopupManager>().GetPopup<PopupInLevelPowerSelector>().Open(
        {.selectees = offered, .allowClosing = false, .showTutorialArrow = isFirstTime, .onClosed = {m_input, choose}});
}

void BoosterLoader::LoadBoosterShot(CharacterType shooter)
{
    m_input.GetCarouselLogic().ReadySpecialBubble(GetBoosterShot(shooter), [this] { m_input.Answer(GridInput::FSM_EVENT_CONTINUE); });
}

// The positions are flags, so one call can charge both sides. Only the left side adds a turn and
// answers an event of its own; the right side goes through the usual charging sequence.
void BoosterLoader::InstantFullBoosterCharge(CharacterPosition positions)
{
    LevelWinCondition& winCondition = m_input.GetLogic().GetWinCondition();
    if (HasAny(positions, CharacterPosition::Left)) {
        m_input.GetLogic().GetTirloBooster().SetChargeFull();
        m_input.GetLogic().GetTirloBooster().Load();
        winCondition.AddExtraTurns(1);
        // Comes after the extra turn, so that the count shown includes it.
        m_levelManager->UpdateMovesCount();
        winCondition.GetStatistics().tirloBoosterChargeCount++;
        winCondition.GetStatistics().tirloInstantChargeCount++;
        m_input.Answer(GridInput::FSM_EVENT_INIT_INSTANT_BOOSTER);
    }
    if (HasAny(positions, CharacterPosition::Right)) {
        m_input.GetLogic().GetGrobBooster().Load();
        winCondition.GetStatistics().grobInstantChargeCount++;
        m_input.GetLogic().GetGrobBooster().SetChargeFull();
        // Has to come last, since it starts the sequence only if the logic already calls the
        // booster ready.
        ChargeGrobBooster();
    }
}

// Fills the charge only: unlike InstantFullBoosterCharge, it adds no turn, counts no instant
// charge and answers no event. The last call does nothing unless the right booster is ready.
void BoosterLoader::CheatFullBoosterCharge(CharacterPosition positions)
{
    if (HasAny(positions, CharacterPosition::Left))
        m_input.GetLogic().GetTirloBooster().SetChargeFull();
    if (HasAny(positions, CharacterPosition::Right))
        m_input.GetLogic().GetGrobBooster().SetChargeFull();
    ChargeGrobBooster();
}

void BoosterLoader::OnGrobBoosterButtonPressed()
{
    // The logic may call the booster ready earlier, but a press counts only after the charging
    // sequence has been shown.
    if (!m_grobBoosterReady)
        return;
    // A refusal leaves the ready flag as it is, so the player can press again later.
    if (m_input.GetLogic().GetGrobBooster().CanShoot(m_input.GetLogic()))
        m_input.Answer(GridInput::FSM_EVENT_LAUNCH_AUTO_BOOSTER);
    else
        m_input.Dispatch<GameSignals::GrobBoosterActivationDenied>();
}

void BoosterLoader::LaunchAutoBooster()
{
    // While the grid still moves, the booster stays ready.
    if (m_input.GetGridView().IsIdle()) {
        m_grobBoosterReady = false;
        m_input.GetLogic().LaunchGrobBooster();
    }
    // Triggered whether or not the booster was launched, so that the input goes on in both cases.
    m_input.TriggerContinueEvent();
}

void BoosterLoader::SelectGrobBooster(const std::function<void(CharacterType)>& onSelected)
{
    // Drawn once and kept until a choice is made. Whoever closes the popup and opens it again
    // finds the same characters, not a new draw.
    if (m_vorrikSkills.empty())
        m_vorrikSkills = GetGrobSelectees();
    m_services->Get<PopupManager>().GetPopup<PopupInLevelPowerSelector>().Open({.selectees = m_vorrikSkills,
        .showTutorialArrow = !m_tutorialManager->IsCharacterTutorialShown(CharacterType::GrobVorrik, CharacterTutorial::Charged),
        .onClosed = {m_input, [this, onSelected](CharacterType type) { OnGrobBoosterSelected(type, onSelected); }}});
}

// Two that suit the level, and one by chance.
std::vector<CharacterType> BoosterLoader::GetGrobSelectees() const
{
    constexpr std::size_t FROM_LEVEL = 2;
    std::vector<CharacterType> offered;
    const auto isNew
        = [&offered](CharacterType type) { return type != CharacterType::GrobVorrik && std::ranges::find(offered, type) == offered.end(); };
    // Takes the first two different ones in the level's order and leaves out Vorrik: a list of
    // Vorrik, Kaldo, Kaldo, Tolk gives Kaldo and Tolk. Without data for the level, only the one by
    // chance is offered.
    if (const LevelInfoConfig::LevelMetaData* level = m_services->Get<GameManager>().GetCurrentLevelMetaData())
        for (const CharacterType type : level->grobs)
            if (offered.size() < FROM_LEVEL && isNew(type))
                offered.push_back(type);
    std::vector<CharacterType> others;
    for (const CharacterConfig* grob : m_services->Get<CharacterDatabase>().GetGrobCharacters())
        if (isNew(grob->GetCharacter()))
            others.push_back(grob->GetCharacter());
    // Drawn from those not offered yet, so nobody appears twice; if none are left, the list stays
    // shorter.
    if (!others.empty())
        offered.push_back(PickRandom(others, m_input.GetLogic().GetRandomGenerator()));
    return offered;
}

void BoosterLoader::OnGrobBoosterSelected(CharacterType type, const std::function<void(CharacterType)>& onSelected)
{
    // Closed without a choice. The booster is ready again, the offered characters are kept, and
    // onSelected is not called.
    if (type == CharacterType::None) {
        m_grobBoosterReady = true;
        return;
    }
    m_tutorialManager->SetCharacterTutorialShown(CharacterType::GrobVorrik, CharacterTutorial::Charged);
    const CharacterConfig& chosen = *m_services->Get<CharacterDatabase>().FindByType(type);
    // The borrowed booster is as strong as Vorrik's level makes it, whatever level the chosen
    // character has.
    m_input.GetLogic().SetGrobBooster(type, BoosterConfigs::Get(chosen, m_gameStateObject->rightCharacterLevel));
    BoosterShotValues& values = m_input.GetLogic().GetBoosterShotValues();
    if (type == CharacterType::GrobKaldo)
        values.booster2KaldoGrobExplosionStyle = values.booster2ExplosionStyle;
    // While this list holds anything, ChargeGrobBooster takes no charge for a new one; emptied, it
    // lets the next charge begin.
    m_vorrikSkills.clear();
    onSelected(type);
}

void BoosterLoader::OnVorrikGrobBoosterActivated()
{
    // The borrowed booster has to be launched before Vorrik's own is put back below, or his own
    // would be launched in its place.
    m_input.GetLogic().LaunchGrobBooster();
    m_levelManager->OnPlayerInputDone();
    m_input.Answer(GridInput::FSM_EVENT_BORROWED_BOOSTER_FIRED);
    // He is himself again, and begins to charge anew.
    const LevelCharacters::Character vorrik = m_input.GetLogic().GetCharacters().right;
    m_input.GetLogic().SetGrobBooster(vorrik.type, vorrik.boosterConfig);
    // Asked only after the change, so the percentage is that of Vorrik's own booster and not of
    // the borrowed one.
    m_input.Dispatch<GameSignals::GrobChargeSurplus>(m_input.GetLogic().GetGrobBooster().GetChargePercentage());
}

}
