#pragma once
#include "engine/scene/Service.h"
#include "tools/captures/LevelSheet.h"
#include <optional>
#include <string>

namespace engine {
class Container;
}

namespace zarn {

class AudioSettings;
class TileObjectView;
struct GameStateObject;

// What is seen and heard of a level while it is photographed or filmed. Without a word everything is.
struct CaptureSettings {
    // Else the next two hold, whatever the player chooses.
    bool useExistingPlayerAudioSettings = true;
    bool music = true;
    bool sounds = true;

    // These show all that belongs to them, whatever is said there.
    bool everythingNormal = false;
    bool visuals = false;
    bool mainHUD = false;
    bool platformAndLauncher = false;
    bool miscEffects = false;
    bool tirlo = false;
    bool grob = false;
    bool popups = false;

    // The main HUD.
    bool goal = true;
    bool score = true;
    bool powerUps = true;
    bool pauseButton = true;
    // Platform and launcher.
    bool platform = true;
    bool launcher = true;
    bool moves = true;
    // Effects.
    bool aimLine = true;
    bool starEffect = true;
    bool goodShotText = true;
    // The character on the left, and the one on the right.
    bool tirloChargingBar = true;
    bool tirloChargingEffect = true;
    bool tirloChargedText = true;
    bool tirloChargedAnimation = true;
    bool tirloConfetti = true;
    bool grobChargingBar = true;
    bool grobChargingEffect = true;
    bool grobChargedText = true;
    bool grobChargedAnimation = true;
    bool grobConfetti = true;
    // The grid.
    bool border = true;
    bool glue = true;
    // Popups.
    bool quests = true;
    bool levelEndPopups = true;

    bool cameraScroll = true;
    bool backgroundScroll = true;
    bool debugUtilities = true;
    // As chapterConfig.json counts them from 0; none for each level's own.
    std::optional<int> backgroundTheme = {};

    // Photographs these levels by itself, and ends the game.
    std::optional<LevelSheet::Plan> sheet = {};
};
BOOST_DESCRIBE_STRUCT(CaptureSettings, (),
    (useExistingPlayerAudioSettings, music, sounds, everythingNormal, visuals, mainHUD, platformAndLauncher, miscEffects, tirlo, grob, popups, goal,
        score, powerUps, pauseButton, platform, launcher, moves, aimLine, starEffect, goodShotText, tirloChargingBar, tirloChargingEffect,
        tirloChargedText, tirloChargedAnimation, tirloConfetti, grobChargingBar, grobChargingEffect, grobChargedText, grobChargedAnimation,
        grobConfetti, border, glue, quests, levelEndPopups, cameraScroll, backgroundScroll, debugUtilities, backgroundTheme, sheet))

// Prepares every level for clean pictures, as long as it lives. Each setter shows something when it is given true; where that does not
// stand at the moment, nothing happens.
class CaptureConfig : public engine::Service {
public:
    CaptureConfig(engine::Container& services, CaptureSettings settings);

    void Init();
    void ApplySettings();
    const CaptureSettings& GetSettings() const { return m_settings; }

    void SetMusic(bool value);
    void SetSounds(bool value);

    void SetGoal(bool value);
    void SetScore(bool value);
    void SetPowerUps(bool value);
    void SetPauseButton(bool value);
    void SetPlatform(bool value);
    void SetLauncher(bool value);
    void SetMoves(bool value);
    void SetAimLine(bool value);
    void SetStarEffect(bool value);
    void SetGoodShotText(bool value);
    void SetTirloChargingBar(bool value);
    void SetTirloChargingEffect(bool value);
    void SetTirloChargedText(bool value);
    void SetTirloChargedAnimation(bool value);
    void SetTirloConfetti(bool value) { SetConfetti(0, value); }
    void SetGrobChargingBar(bool value);
    void SetGrobChargingEffect(bool value);
    void SetGrobChargedText(bool value);
    void SetGrobChargedAnimation(bool value);
    void SetGrobConfetti(bool value) { SetConfetti(1, value); }
    // 0 is the character on the left, 1 the one on the right.
    void SetConfetti(int characterIndex, bool value);
    void SetBorder(bool value);
    void SetGlue(bool value);

    void SetQuests(bool value);
    void SetLevelEndPopups(bool value);
    void SetCameraScroll(bool value);
    void SetBackgroundScroll(bool value);
    void SetDebugUtilities(bool value);
    void SetBackgroundTheme(int theme);

private:
    void OnAudioSettingsChanged();
    void ApplyAudioSettings();
    void ApplyVisualSettings();
    void ApplyPopupSettings();
    void ApplySpecialSettings();
    bool IsVisible(bool element, bool group = false) const;
    static void SetGlue(const TileObjectView& view, bool value);

    // The first one in the level that is played, active or not.
    template <class T> T* Find() const;
    template <class T, class Action> void DoFor(Action action) const;

    engine::Container& m_services;
    AudioSettings& m_audioSettings;
    GameStateObject& m_gameState;
    CaptureSettings m_settings;
};

}
