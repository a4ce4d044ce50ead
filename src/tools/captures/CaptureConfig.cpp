/*
 * Puts the capture switches into effect on the audio settings, the views of the running level, the
 * quest manager and the debug tools. Init subscribes to signals and applies all settings once;
 * each new level applies them again, because the view setters reach only what exists at the moment
 * of the call. The Apply methods combine an element's own switch with the wider ones and pass the
 * result to a setter, which finds its view through the level manager in the shared game state.
 * Only the audio values are written back to m_settings, so any other setter called directly holds
 * until the settings are next applied.
 */
#include "tools/captures/CaptureConfig.h"
#include "audio/AudioSettings.h"
#include "engine/core/Log.h"
#include "engine/core/RecordCode.h"
#include "engine/draw/ILayered.h"
#include "engine/scene/Container.h"
#include "gridview/GridView.h"
#include "gridview/GridViewSignals.h"
#include "gridview/TileObjectView.h"
#include "gridview/decorators/GlueDecorator.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/carousel/BubbleCarousel.h"
#include "level/carousel/BubbleCarouselCircleVisualization.h"
#include "level/effects/CharacterChargingSequence.h"
#include "level/hud/BoosterChargeBar.h"
#include "level/hud/GameHud.h"
#include "level/hud/LevelStarBar.h"
#include "level/previews/AimLinePreviewHandler.h"
#include "meta/quests/QuestManager.h"
#include "presentation/crew/CatapultView.h"
#include "presentation/crew/CharacterView.h"
#include "presentation/crew/MovesCounter.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "services/levels/GameStateObject.h"
#include "tools/DebugHud.h"
#include "tools/menu/DebugUI.h"
#include "tools/menu/ScreenShotSequence.h"
#include "ui/effects/CounterValueAnimator.h"

// An explicit instantiation must stand in a namespace that encloses the template's own, so it
// comes before zarn is opened.
template struct engine::Record<zarn::CaptureSettings>;

using namespace engine;

namespace zarn {

namespace {

// What moves or can be touched there stays as it is.
void SetGraphics(const SceneObject& root, bool visible)
{
    // The cast gives null for a component that is not ILayered, and that one is passed over. The
    // objects themselves stay active, and no earlier state is kept: true enables each layered
    // component that is found.
    for (Component* component : root.GetAllInChildren<Component>())
        if (dynamic_cast<const ILayered*>(component))
            component->SetEnabled(visible);
}

// Searches the whole tree below the object, but does not test the object itself. The name only has
// to contain the word, in this spelling: "ConfettiLeft" matches, "confetti" does not.
void SetConfettiBelow(const SceneObject& object, bool visible)
{
    for (const std::unique_ptr<SceneObject>& child : object.GetChildren()) {
        if (child->GetName().find("Confetti") != std::string::npos)
            child->SetActive(visible);
        // The search goes on below a match too. Each nested match has its own active flag, and
        // would stay hidden under a shown parent if it were left out.
        SetConfettiBelow(*child, visible);
    }
}

}

// Keeps references to the services, which must outlive this object. Nothing is applied before
// Init.
CaptureConfig::CaptureConfig(Container& services, CaptureSettings settings)
    : Service(services.Get<Runtime>())
    , m_services(services)
    , m_audioSettings(services.Get<AudioSettings>())
    , m_gameState(services.Get<GameStateObject>())
    , m_settings(std::move(settings))
{
}

void CaptureConfig::Init()
{
    // SetGlue for the grid reaches only the views that are there when it runs. A glue tile created
    // later is handled here, with the settings as they stand at that time.
    Listen<GameSignals::TileObjectViewCreated>([this](const TileObjectView& view) {
        if (IsGlueType(view.GetTileObject()->GetTileObjectType()))
            SetGlue(view, IsVisible(m_settings.glue));
    });
    // A new level brings views that have not been told anything yet.
    Listen<GameSignals::NewLevelStarted>([this](const LevelMeta&) { ApplySettings(); });
    // The lines are there only now.
    Listen<GameSignals::TransitionToGameFinished>([this] { SetAimLine(IsVisible(m_settings.aimLine)); });
    Listen<GameSignals::AudioSettingsChanged>([this] { OnAudioSettingsChanged(); });
    // What needs no level, such as audio, quests and the debug tools, takes effect at once. The
    // setters for views do nothing if no level is running.
    ApplySettings();
    // Comes last, so that the settings have been applied before the sheet is started.
    if (m_settings.sheet)
        m_services.Get<DebugUI>().GetObject().Get<ScreenShotSequence>()->MakeSheet(*m_settings.sheet);
}

// May be repeated at will, since the setters are given a state to reach and do not toggle.
void CaptureConfig::ApplySettings()
{
    ApplyAudioSettings();
    ApplyVisualSettings();
    ApplyPopupSettings();
    ApplySpecialSettings();
}

// Works in one of two directions. If the capture decides, its own values are put back: with music
// false, a player who turns music on has it turned off again. Otherwise the player's choice is
// copied to m_settings, so that GetSettings tells what is really heard.
void CaptureConfig::OnAudioSettingsChanged()
{
    if (!m_settings.useExistingPlayerAudioSettings)
        return ApplyAudioSettings();
    m_settings.music = m_audioSettings.IsMusicEnabled();
    m_settings.sounds = m_audioSettings.IsSoundsEnabled();
}

void CaptureConfig::ApplyAudioSettings()
{
    if (m_settings.useExistingPlayerAudioSettings)
        return;
    SetMusic(m_settings.music);
    SetSounds(m_settings.sounds);
}

// One yes is enough, so a group can show its elements but never hide them. With goal false and
// mainHUD true the goal is shown; it is hidden only if goal, mainHUD, visuals and everythingNormal
// are all false. Hiding a whole group therefore means setting each of its elements to false.
bool CaptureConfig::IsVisible(bool element, bool group) const { return m_settings.everythingNormal || m_settings.visuals || group || element; }

void CaptureConfig::ApplyVisualSettings()
{
    const CaptureSettings& s = m_settings;
    SetGoal(IsVisible(s.goal, s.mainHUD));
    SetScore(IsVisible(s.score, s.mainHUD));
    SetPowerUps(IsVisible(s.powerUps, s.mainHUD));
    SetPauseButton(IsVisible(s.pauseButton, s.mainHUD));
    SetPlatform(IsVisible(s.platform, s.platformAndLauncher));
    SetLauncher(IsVisible(s.launcher, s.platformAndLauncher));
    SetMoves(IsVisible(s.moves, s.platformAndLauncher));
    SetAimLine(IsVisible(s.aimLine, s.miscEffects));
    SetStarEffect(IsVisible(s.starEffect, s.miscEffects));
    SetGoodShotText(IsVisible(s.goodShotText, s.miscEffects));
    SetTirloChargingBar(IsVisible(s.tirloChargingBar, s.tirlo));
    SetTirloChargingEffect(IsVisible(s.tirloChargingEffect, s.tirlo));
    SetTirloChargedText(IsVisible(s.tirloChargedText, s.tirlo));
    SetTirloChargedAnimation(IsVisible(s.tirloChargedAnimation, s.tirlo));
    SetTirloConfetti(IsVisible(s.tirloConfetti, s.tirlo));
    SetGrobChargingBar(IsVisible(s.grobChargingBar, s.grob));
    SetGrobChargingEffect(IsVisible(s.grobChargingEffect, s.grob));
    SetGrobChargedText(IsVisible(s.grobChargedText, s.grob));
    SetGrobChargedAnimation(IsVisible(s.grobChargedAnimation, s.grob));
    SetGrobConfetti(IsVisible(s.grobConfetti, s.grob));
    // Border and glue belong to no group. The second argument stays false, and only visuals or
    // everythingNormal can overrule their own switches.
    SetBorder(IsVisible(s.border));
    SetGlue(IsVisible(s.glue));
}

// Does not use IsVisible, because visuals has no say over popups: with visuals true and quests
// false, quest notifications stay off.
void CaptureConfig::ApplyPopupSettings()
{
    const bool all = m_settings.everythingNormal || m_settings.popups;
    SetQuests(all || m_settings.quests);
    SetLevelEndPopups(all || m_settings.levelEndPopups);
}

// Only everythingNormal overrules these switches.
void CaptureConfig::ApplySpecialSettings()
{
    const bool all = m_settings.everythingNormal;
    SetDebugUtilities(all || m_settings.debugUtilities);
    SetCameraScroll(all || m_settings.cameraScroll);
    SetBackgroundScroll(all || m_settings.backgroundScroll);
    // Tests whether a theme was given, not its number, so theme 0 is applied as well. With
    // everythingNormal the level keeps its own.
    if (!all && m_settings.backgroundTheme)
        SetBackgroundTheme(*m_settings.backgroundTheme);
}

// The search starts at the parent of the level manager's object, so it also covers what stands
// beside the manager; that object must have a parent. The manager is read anew at each call, which
// lets the setters follow a change of level.
template <class T> T* CaptureConfig::Find() const
{
    const Ref<LevelManager>& level = m_gameState.levelManager;
    return level ? level->GetObject().GetParent()->GetInChildren<T>() : nullptr;
}

// The action runs before this returns, if it runs at all, so the setters may capture their
// argument by reference.
template <class T, class Action> void CaptureConfig::DoFor(Action action) const
{
    if (T* found = Find<T>())
        action(*found);
}

void CaptureConfig::SetMusic(bool value)
{
    // Stored before the audio settings are touched. If the change is signalled at once,
    // OnAudioSettingsChanged applies m_settings again, and an old value there would undo the
    // change. The comparison below then ends the circle, because the value is already in place.
    m_settings.music = value;
    if (m_audioSettings.IsMusicEnabled() != value)
        m_audioSettings.SetMusic(value);
}

void CaptureConfig::SetSounds(bool value)
{
    // The same order and the same comparison as in SetMusic, for the same reasons.
    m_settings.sounds = value;
    if (m_audioSettings.IsSoundsEnabled() != value)
        m_audioSettings.SetSounds(value);
}

void CaptureConfig::SetGoal(bool value)
{
    DoFor<GameHud>([&](const GameHud& hud) { SetGraphics(hud.GetGoalBar(), value); });
}

// Star bar and counter lose only their graphics, while the shade is switched as a whole object. A
// HUD without a shade is accepted.
void CaptureConfig::SetScore(bool value)
{
    DoFor<GameHud>([&](const GameHud& hud) {
        SetGraphics(hud.GetStarBar().GetObject(), value);
        SetGraphics(hud.GetScoreCounter().GetObject(), value);
        // It only makes them easier to read.
        if (SceneObject* shade = hud.GetObject().Find("Top/Shade"))
            shade->SetActive(value);
    });
}

void CaptureConfig::SetPowerUps(bool value)
{
    DoFor<GameHud>([&](const GameHud& hud) { SetGraphics(hud.GetPowerUpContainer(), value); });
}

void CaptureConfig::SetPauseButton(bool value)
{
    DoFor<GameHud>([&](const GameHud& hud) { SetGraphics(hud.GetPauseButton(), value); });
}

void CaptureConfig::SetPlatform(bool value)
{
    DoFor<CatapultView>([&](const CatapultView& catapult) { SetGraphics(catapult.GetPlatform(), value); });
}

// Unlike the platform, the circle is switched as a whole object, with all that stands below it.
void CaptureConfig::SetLauncher(bool value)
{
    DoFor<BubbleCarousel>([&](const BubbleCarousel& carousel) { carousel.GetCarouselCircle().GetObject().SetActive(value); });
}

void CaptureConfig::SetMoves(bool value)
{
    DoFor<CatapultView>([&](const CatapultView& catapult) { SetGraphics(catapult.GetMovesCounter().GetObject(), value); });
}

void CaptureConfig::SetAimLine(bool value)
{
    DoFor<GridInput>([&](GridInput& input) {
        // The handler is asked for only once the input is initialized. A call before that leaves
        // nothing behind, which is why Init repeats it when the transition to the game has
        // finished.
        if (input.IsInitialized())
            input.GetPreviews().GetPreviewHandler<AimLinePreviewHandler>()->SetVisible(value);
    });
}

// The view takes a flag for "disabled", so the value is turned round: true, for shown, is passed
// on as false. The other setters that call a Disabled method do the same.
void CaptureConfig::SetStarEffect(bool value)
{
    DoFor<GameHud>([&](const GameHud& hud) { hud.GetStarBar().SetStarStreamDisabled(!value); });
}

void CaptureConfig::SetGoodShotText(bool value)
{
    DoFor<GameHud>([&](GameHud& hud) { hud.SetComboFeedBackDisabled(!value); });
}

// The left bar belongs to character 0, the right one to character 1, as in SetConfetti.
void CaptureConfig::SetTirloChargingBar(bool value)
{
    DoFor<GameHud>([&](const GameHud& hud) { SetGraphics(hud.GetLeftChargeBar().GetObject(), value); });
}

void CaptureConfig::SetGrobChargingBar(bool value)
{
    DoFor<GameHud>([&](const GameHud& hud) { SetGraphics(hud.GetRightChargeBar().GetObject(), value); });
}

void CaptureConfig::SetTirloChargingEffect(bool value)
{
    DoFor<GridView>([&](GridView& grid) { grid.SetTirloChargingEffectDisabled(!value); });
}

void CaptureConfig::SetGrobChargingEffect(bool value)
{
    DoFor<GridView>([&](GridView& grid) { grid.SetGrobChargingEffectDisabled(!value); });
}

void CaptureConfig::SetTirloChargedText(bool value)
{
    DoFor<CharacterChargingSequence>([&](CharacterChargingSequence& sequence) { sequence.SetTextDisabled(0, !value); });
}

void CaptureConfig::SetGrobChargedText(bool value)
{
    DoFor<CharacterChargingSequence>([&](CharacterChargingSequence& sequence) { sequence.SetTextDisabled(1, !value); });
}

void CaptureConfig::SetTirloChargedAnimation(bool value)
{
    DoFor<CharacterChargingSequence>([&](CharacterChargingSequence& sequence) { sequence.SetAnimationDisabled(0, !value); });
}

void CaptureConfig::SetGrobChargedAnimation(bool value)
{
    DoFor<CharacterChargingSequence>([&](CharacterChargingSequence& sequence) { sequence.SetAnimationDisabled(1, !value); });
}

// Each character view below the catapult is compared by its index, so the confetti of the other
// character is not touched.
void CaptureConfig::SetConfetti(int characterIndex, bool value)
{
    DoFor<CatapultView>([&](const CatapultView& catapult) {
        for (const CharacterView* character : catapult.GetObject().GetAllInChildren<CharacterView>())
            if (character->GetCharacterIndex() == characterIndex)
                SetConfettiBelow(character->GetObject(), value);
    });
}

void CaptureConfig::SetBorder(bool value)
{
    DoFor<GridView>([&](const GridView& grid) {
        // A grid may have no border, and then there is nothing to switch.
        if (grid.GetBorder())
            SetGraphics(*grid.GetBorder(), value);
    });
}

void CaptureConfig::SetGlue(bool value)
{
    LogInfo(std::string("SetGlue: ") + (value ? "True" : "False"));
    DoFor<GridView>([&](const GridView& grid) {
        // Places in the list may be empty, so each view is tested before its tile is asked for its
        // type.
        for (const Ref<TileObjectView>& view : grid.GetTileObjectViews())
            if (view && IsGlueType(view->GetTileObject()->GetTileObjectType()))
                SetGlue(*view, value);
    });
}

// Serves both the loop over the grid and the listener for new tiles. A view without a
// GlueDecorator is left as it is.
void CaptureConfig::SetGlue(const TileObjectView& view, bool value)
{
    for (const GlueDecorator* decorator : view.GetObject().GetAllInChildren<GlueDecorator>())
        for (SceneObject* piece : decorator->GetGlueDecorations())
            piece->SetActive(value);
}

// Needs no running level, since the quest manager comes from the services.
void CaptureConfig::SetQuests(bool value)
{
    LogInfo(std::string("SetQuests: ") + (value ? "True" : "False"));
    m_services.Get<QuestManager>().SetNotificationsDisabled(!value);
}

// Sets a flag in the shared game state and calls no view, so it can be set before a level exists.
void CaptureConfig::SetLevelEndPopups(bool value) { m_gameState.skipLevelEndPopups = !value; }

void CaptureConfig::SetCameraScroll(bool value)
{
    DoFor<GridView>([&](GridView& grid) { grid.SetCameraScrollDisabled(!value); });
}

void CaptureConfig::SetBackgroundScroll(bool value)
{
    DoFor<GridView>([&](GridView& grid) { grid.SetBackgroundScrollDisabled(!value); });
}

void CaptureConfig::SetDebugUtilities(bool value)
{
    m_services.Get<DebugHud>().GetObject().SetActive(value);
    // Only the menu itself: beside it stands what takes the photographs.
    m_services.Get<DebugUI>().SetEnabled(value);
}

// Reaches only the running level and is not noted in m_settings; the next level is given the theme
// that stands there, if any.
void CaptureConfig::SetBackgroundTheme(int theme)
{
    DoFor<LevelManager>([&](LevelManager& level) { level.SetBackgroundTheme(theme); });
}

}
