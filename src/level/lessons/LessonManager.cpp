/*
 * Decides which lessons of the current level are due and opens the popups that show them.
 * ShowPreLevelPopupIfNeeded comes before the level and may return a power-up as a gift;
 * CoShowLevelTutorials then takes the opening lessons in a fixed order. During play, signals about
 * shots, charged boosters and opened popups bring further ones, which mostly run as routines of
 * the level. The seen marks and the list of lessons come from the base class, and they are asked
 * before a lesson is opened.
 */
#include "level/lessons/LessonManager.h"
#include "engine/scene/Container.h"
#include "foundation/IntVec2.h"
#include "foundation/definitions/PowerUp.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "gridview/GridView.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/lessons/PopupAimingTutorial.h"
#include "level/lessons/PopupCharacterTutorial.h"
#include "level/lessons/PopupWindowedLevelTutorial.h"
#include "level/lessons/PopupWindowlessTutorial.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/tutorials/TutorialTypeMethods.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/turn/PlayerShot.h"
#include "screens/gifts/PopupPinataOffers.h"
#include "screens/tutorials/PopupPinataTutorialForceCollect.h"
#include "services/levels/GameStateObject.h"
#include "ui/PopupSignals.h"
#include "ui/popups/PopupManager.h"
#include <algorithm>
#include <set>

using namespace engine;

namespace zarn {

namespace {

constexpr double CONDITION_BASED_TUTORIAL_TRIGGER_DELAY = 1;

}

void LessonManager::Inject(Container& services)
{
    TutorialManager::Inject(services);
    // Kept because GetPopupManager asks the container at each call, so the container must outlive
    // this object.
    m_services = &services;
}

void LessonManager::Initialize()
{
    TutorialManager::Initialize();
    Listen<GameSignals::PlayerShotResultCalculated>([this](const PlayerShot& shot) { OnShotResultReceived(shot); });
    Listen<GameSignals::PlayerShotFinished>([this] { OnPlayerShotFinished(); });
    Listen<GameSignals::TargetedCharacterAction>([this](CharacterViewEvent action, int side) { OnCharacterAction(action, side); });
    Listen<GameSignals::PopupOpened>([this](const Popup& popup) { OnPopupOpened(popup); });
}

// It is made after the services.
PopupManager& LessonManager::GetPopupManager() const { return m_services->Get<PopupManager>(); }

// Returns the power-up that belongs to a waiting pre-level lesson, or None. If several wait, the
// last one decides.
PowerUp LessonManager::ShowPreLevelPopupIfNeeded()
{
    PowerUp gift = PowerUp::None;
    if (!AreTutorialsEnabled())
        return gift;
    for (const LevelTutorialConfig& tutorial : GetCurrentLevelTutorials()) {
        if (!TutorialTypeMethods::IsPreLevelTutorial(tutorial.type) || LevelTutorialShown(tutorial))
            continue;
        gift = TutorialTypeMethods::GetEquivalentPowerUp(tutorial.type);
        // Begun without waiting for it, as the gift has to be returned right away. The lesson is
        // not marked as seen here; ActivatePreLevelPowerUpTutorialIfNeeded does that once the
        // level runs.
        BeginRoutine(ShowWindowedPopup(tutorial));
    }
    // One thing at a time.
    if (gift == PowerUp::None && GetFeatureUnlocks().HasUnlockedFeature(UnlockableFeature::FreeCharacterSelection)
        && !IsFreeSelectionTutorialShown()) {
        GetPopupManager().GetPopup<PopupWindowlessTutorial>().Open(
            {.localizationKey = "popup.tutorial.now_free_character_selection", .messageYPos = -400, .showArrow = true, .bottomOverLay = true});
        // Marked on opening, not on closing, so this hint comes once even if the player leaves
        // while it is open.
        SetFreeSelectionTutorialShown(true);
    }
    return gift;
}

Routine LessonManager::CoShowLevelTutorials()
{
    if (!AreTutorialsEnabled())
        co_return;
    Routine windows = ShowSimpleWindowedInLevelPopupIfNeeded();
    // The activation signals and hints below come after the last of these windows has closed. The
    // order of the steps is thus the order in which the player meets them.
    co_await windows;
    ActivatePreLevelPowerUpTutorialIfNeeded();
    Routine characters = ShowCharacterTutorialIfNeeded();
    co_await characters;
    ShowMultiStepTutorialIfNeeded();
    ShowWindowlessPopupIfNeeded(GetGameState().levelManager->GetGridInput());
}

// Returns a list of its own, so callers may mark lessons as seen while they walk through it.
// Lessons that are seen already or wait for another condition are taken out.
std::vector<LevelTutorialConfig> LessonManager::GetWaiting(const std::vector<TutorialShowingCondition>& conditions)
{
    std::vector<LevelTutorialConfig> tutorials = GetCurrentLevelTutorials();
    std::erase_if(tutorials, [&](const LevelTutorialConfig& tutorial) {
        return std::ranges::count(conditions, tutorial.specialShowingCondition) == 0 || LevelTutorialShown(tutorial);
    });
    return tutorials;
}

Routine LessonManager::ShowSimpleWindowedInLevelPopupIfNeeded()
{
    std::set<std::string> shown;
    for (const LevelTutorialConfig& tutorial : GetWaiting({TutorialShowingCondition::None})) {
        if (!TutorialTypeMethods::IsSimpleWindowedType(tutorial.type) || TutorialTypeMethods::IsPreLevelTutorial(tutorial.type))
            continue;
        // Two lessons with the same ID give one window. The second is just marked as seen, without
        // a window or an activation of its own, so it does not wait for the next visit.
        if (!shown.insert(tutorial.tutorialID).second) {
            OnTutorialSeen(tutorial);
            continue;
        }
        Routine window = ShowWindowedPopup(tutorial);
        // One window at a time: the next lesson is looked at when this one has closed.
        co_await window;
    }
}

// Their windows have come before the level. Whoever left again without playing sees them once more.
void LessonManager::ActivatePreLevelPowerUpTutorialIfNeeded()
{
    for (const LevelTutorialConfig& tutorial : GetCurrentLevelTutorials()) {
        if (!TutorialTypeMethods::IsPreLevelTutorial(tutorial.type) || LevelTutorialShown(tutorial))
            continue;
        // ShowWindowedPopup leaves both steps out for pre-level lessons, so they are made up for
        // here.
        ActivateTutorial(tutorial);
        OnTutorialSeen(tutorial);
    }
}

Routine LessonManager::ShowCharacterTutorialIfNeeded()
{
    // Left first, then right, each waiting for the one before. These lessons explain the charging;
    // those about a full charge come through OnCharacterAction.
    for (const CharacterConfig* character : {GetGameState().leftCharacter, GetGameState().rightCharacter}) {
        if (!character || character->GetCharacterID().empty())
            continue;
        Routine lesson = ShowCharacterTutorialIfNeeded(character->GetCharacter(), CharacterTutorial::Charging);
        co_await lesson;
    }
}

void LessonManager::ShowMultiStepTutorialIfNeeded()
{
    for (const LevelTutorialConfig& tutorial : GetWaiting({TutorialShowingCondition::None})) {
        if (!TutorialTypeMethods::IsMultiStepTutorial(tutorial.type))
            continue;
        // There is nothing to read first: the hint says it all.
        OnTutorialSeen(tutorial);
        ActivateTutorial(tutorial);
        GetPopupManager().GetPopup<PopupWindowlessTutorial>().Open({.localizationKey = "popup.tutorial.tap_to_instant_charge", .messageYPos = -560});
    }
}

void LessonManager::ShowWindowlessPopupIfNeeded(GridInput& gridInput)
{
    for (const LevelTutorialConfig& tutorial : GetWaiting({TutorialShowingCondition::None})) {
        if (!TutorialTypeMethods::IsWindowlessType(tutorial.type))
            continue;
        // Marked before the popup opens, so leaving the level in the middle of aiming does not
        // bring the lesson back.
        OnTutorialSeen(tutorial);
        GetPopupManager().GetPopup<PopupAimingTutorial>().Open(gridInput);
        ActivateTutorial(tutorial);
    }
}

// Takes its lesson by value: the routine waits while the window is open, and by then the caller's
// list may be gone.
Routine LessonManager::ShowWindowedPopup(LevelTutorialConfig tutorial)
{
    auto& popup = GetPopupManager().GetPopup<PopupWindowedLevelTutorial>();
    const auto onClosed = [this, tutorial] {
        OnTutorialSeen(tutorial);
        ActivateTutorial(tutorial);
    };
    // Lessons inside a level count as seen, and are activated, when their window closes.
    // Subscribed before opening, so that the closing cannot be missed.
    if (!TutorialTypeMethods::IsPreLevelTutorial(tutorial.type))
        popup.SubscribeOnExitClosing({*this, onClosed});
    popup.SetType(tutorial.type);
    Routine window = popup.CoOpenAndWaitTillClosed();
    co_await window;
}

void LessonManager::ActivateTutorial(const LevelTutorialConfig& tutorial) const
{
    // The arrow moves only for a hammer lesson that names a position. The activation signal goes
    // out for every type, and after the arrow has its place.
    if (tutorial.type == LevelTutorialType::HammerTutorial && tutorial.hintPosition)
        Dispatch<GameSignals::MoveTutorialGridArrow>(IntVec2{tutorial.hintPosition->x, tutorial.hintPosition->y});
    Dispatch<GameSignals::LevelTutorialActivated>(tutorial.type);
}

bool LessonManager::IsCharacterTutorialOpen() const { return GetPopupManager().IsPopupOpen<PopupCharacterTutorial>(); }

Routine LessonManager::ShowCharacterTutorialIfNeeded(CharacterType character, CharacterTutorial tutorial)
{
    // An open lesson must end first, since the steps below would change the type and the closing
    // callback of the same popup. The first allowed level is included: with a limit of 10, level 9
    // is skipped and level 10 is not.
    if (!AreTutorialsEnabled() || IsCharacterTutorialShown(character, tutorial) || IsCharacterTutorialOpen()
        || GetGameState().levelSequenceNumber < GetConfig().GetData().firstLevelAllowingCharacterTutorials)
        co_return;
    auto& popup = GetPopupManager().GetPopup<PopupCharacterTutorial>();
    // What Vorrik can do is learned when the player has chosen a trick.
    if (character != CharacterType::GrobVorrik || tutorial != CharacterTutorial::Charged)
        popup.SubscribeOnExitClosing({*this, [this, character, tutorial] { SetCharacterTutorialShown(character, tutorial); }});
    popup.SetProperties({.character = character, .tutorial = tutorial});
    Routine lesson = popup.CoOpenAndWaitTillClosed();
    co_await lesson;
}

void LessonManager::OnCharacterAction(CharacterViewEvent action, int side)
{
    // Side 0 is the left character and 1 the right one; other sides have no lesson.
    if (action != CharacterViewEvent::BoosterCharged || side < 0 || side > 1)
        return;
    if (const CharacterConfig* character = side == 0 ? GetGameState().leftCharacter : GetGameState().rightCharacter)
        BeginInLevel(ShowCharacterTutorialIfNeeded(character->GetCharacter(), CharacterTutorial::Charged));
}

// Notes which lessons the shot calls for, but shows none yet. OnPlayerShotFinished picks the notes
// up, so the result has to come before the end of the shot.
void LessonManager::OnShotResultReceived(const PlayerShot& shot)
{
    // Notes of an earlier shot must not count for this one.
    m_afterShot.clear();
    // One matched item still counts as no match. A first shot with 0 or 1 items notes both
    // conditions, a later one just the second.
    if (shot.matchedItems > 1)
        return;
    if (shot.shotIndex == 0)
        m_afterShot.push_back(TutorialShowingCondition::NoMatchWithFirstShot);
    m_afterShot.push_back(TutorialShowingCondition::NoMatchWithAnyShot);
}

void LessonManager::OnPlayerShotFinished()
{
    BeginInLevel(CoShowAfterTurn());
    // The exchange empties the notes as it hands them over, so another end of a shot without a new
    // result shows nothing twice.
    if (!m_afterShot.empty())
        BeginInLevel(CoShowAfterShot(std::exchange(m_afterShot, {})));
}

// A lesson would hide what the shot brings about.
Routine LessonManager::CoShowAfterTurn()
{
    // Waits until the grid is idle, however long that takes, whereas CoShowAfterShot waits for a
    // fixed time.
    co_await Until([this] { return GetGameState().levelManager->GetGridInput().GetGridView().IsIdle(); });
    ShowWindowedTutorialIfNeeded({TutorialShowingCondition::AnyShotFired});
}

Routine LessonManager::CoShowAfterShot(std::vector<TutorialShowingCondition> conditions)
{
    co_await Seconds(CONDITION_BASED_TUTORIAL_TRIGGER_DELAY);
    // What is still unseen is asked after the delay, so a lesson marked in the meantime drops out.
    ShowWindowedTutorialIfNeeded(conditions);
}

void LessonManager::ShowWindowedTutorialIfNeeded(const std::vector<TutorialShowingCondition>& conditions)
{
    if (!AreTutorialsEnabled())
        return;
    for (const LevelTutorialConfig& tutorial : GetWaiting(conditions))
        BeginInLevel(ShowWindowedPopup(tutorial));
}

// The level carries the routine instead of this manager, which ties a lesson to the level it
// belongs to. Without a level, outside a real game or while a bot aims, the routine is not handed
// on.
void LessonManager::BeginInLevel(Routine routine) const
{
    LevelManager* level = GetGameState().levelManager.Get();
    if (level && GetGameState().isRealGame && !level->IsBotAiming())
        level->BeginRoutine(std::move(routine));
}

void LessonManager::OnPopupOpened(const Popup& popup)
{
    // The signal comes for every popup, so the cast picks out the one with the offers.
    if (!dynamic_cast<const PopupPinataOffers*>(&popup) || !CanShowPremiumPinataTutorial())
        return;
    // Nothing is forced on the player here. The lesson counts as shown when it closes, so it can
    // come again if that never happened.
    GetPopupManager().GetPopup<PopupPinataTutorialForceCollect>().Open({.pinataCategory = LootTableCategory::Premium,
        .forceSelection = false,
        .forcePurchase = false,
        .onClose = {*this, [this] { SetPremiumPinataTutorialShown(); }}});
}

}
