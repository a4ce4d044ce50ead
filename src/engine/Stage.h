#pragma once
#include "engine/audio/Mixer.h"
#include "engine/draw/Figures.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/LetterPictures.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneLoader.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Input.h"
#include "engine/ui/WindowEvents.h"
#include <algorithm>

namespace engine {

// The engine put together: a window, the scene that it shows, and the content from which scenes are made. Tests use it as the game does,
// only headless and frame by frame.
class Stage {
public:
    // In seconds.
    static constexpr double FRAME = 1.0 / 60;

    // Drawings are taken from the content folder too, unless the options name another one.
    Stage(ScreenOptions options, const std::string& contentFolder);
    ~Stage();

    Runtime& GetRuntime() { return m_runtime; }
    SceneTree& GetTree() { return m_tree; }
    // A scene that it loads wakes when its pictures are there.
    SceneLoader& GetScenes() { return m_scenes; }
    Screen& GetScreen() { return m_screen; }
    Mixer& GetMixer() { return *m_mixer; }
    Input& GetInput() { return m_input; }
    WindowEvents& GetEvents() { return m_events; }
    Templates& GetTemplates() { return m_templates; }
    // Everything in the scene can ask for the parts of the stage. The game's services stand on these, and tick once per frame.
    Container& GetServices() { return m_services; }

    // One frame, from the player's touches to the picture.
    void Step(double seconds);
    // Frame after frame, until the game quits.
    void Run();
    // How many frames a second Run shows, for developers who try the game on slower devices.
    int GetTargetFrameRate() const { return m_targetFrameRate; }
    void SetTargetFrameRate(int framesPerSecond) { m_targetFrameRate = std::max(framesPerSecond, 1); }
    // The last frame, as a picture in a file.
    void SavePng(const std::string& file);

private:
    void Draw();

    const std::string m_contentFolder;
    Screen m_screen;
    Runtime m_runtime;
    std::unique_ptr<Mixer> m_mixer;
    Fonts m_fonts;
    LetterPictures m_letters;
    Figures m_figures;
    Container m_services;
    SceneTree m_tree;
    SceneLoader m_scenes;
    Templates m_templates;
    Input m_input;
    WindowEvents m_events;
    int m_targetFrameRate = 60;
};

}
