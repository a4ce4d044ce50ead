/*
 * Steps through levels and takes pictures, driven by the signals of the game. SetActive opens a
 * level; the end of the transition gives the top shot, the first allowed input gives the bottom
 * shot, and GoOn then opens the next level, which sends the same signals again. The active flag
 * lies in the shared GameStateObject, and the handlers do nothing without it. If there is a sheet,
 * it decides the levels and collects the pictures; otherwise each picture becomes a file.
 */
#include "tools/menu/ScreenShotSequence.h"
#include "engine/core/Enumeration.h"
#include "engine/core/TextFormatter.h"
#include "engine/core/UserFolder.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneObject.h"
#include "level/LevelManager.h"
#include "puzzle/LevelSignals.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/IChapterDatabase.h"
#include "tools/menu/DebugUI.h"
#include <stdexcept>

using namespace engine;

namespace zarn {

namespace {

// The scale of the clock during a sequence. At 4, the delay below of 0.1 lasts 0.025 real seconds.
constexpr float SPEED = 4;
// In the game's time, once the bottom was seen.
constexpr double NEXT_LEVEL_DELAY = 0.1;

}

void ScreenShotSequence::Inject(Container& container)
{
    m_services = &container;
    container.Get(m_gameState);
}

void ScreenShotSequence::OnCreated()
{
    Listen<GameSignals::NewLevelStarted>([this](const LevelMeta&) { OnNewLevelStarted(); });
    Listen<GameSignals::TransitionToGameFinished>([this] { OnTransitionToGameFinished(); });
    Listen<GameSignals::GridInputAllowed>([this] { OnGridInputAllowed(); });
}

bool ScreenShotSequence::IsActive() const { return m_gameState->screenShotSequenceActive; }

void ScreenShotSequence::Draw(DebugControls& controls)
{
    controls.SimpleButton(IsActive() ? "Stop screen shot sequence" : "Start screenshot sequence", [this] { SetActive(!IsActive()); });
    controls.SimpleButton(std::string(GetEnumeratorName(m_screenShotMode)), [this] {
        // Steps through the enumerators by number, so NoShots has to stay the last and Full the
        // first.
        m_screenShotMode
            = m_screenShotMode == ScreenShotMode::NoShots ? ScreenShotMode::Full : ScreenShotMode(static_cast<int>(m_screenShotMode) + 1);
    });
}

void ScreenShotSequence::MakeSheet(LevelSheet::Plan plan)
{
    const IChapterDatabase& chapters = m_services->Get<IChapterDatabase>();
    // All levels are checked before anything is changed, so a wrong number throws and leaves a
    // running sequence as it was.
    for (const int level : plan.levels)
        if (!chapters.GetLevelNumber(level))
            throw std::invalid_argument(FormatText("there is no level {0} to photograph", level));
    // The sheet must exist before SetActive, which asks it for the first level. It takes both top
    // and bottom, hence the Full mode.
    m_sheet.emplace(std::move(plan));
    m_screenShotMode = ScreenShotMode::Full;
    SetActive(true);
}

// Starting opens the sheet's level, or the current one again if there is no sheet. Stopping sets
// the clock back to 1 and drops a sheet that was not saved.
void ScreenShotSequence::SetActive(bool isActive)
{
    m_gameState->screenShotSequenceActive = isActive;
    GetRuntime().GetClock().SetScale(isActive ? SPEED : 1);
    if (isActive)
        GetObject().Get<DebugUI>()->GotoLevel(m_sheet ? m_sheet->GetLevel() : m_gameState->levelSequenceNumber);
    else
        m_sheet.reset();
}

void ScreenShotSequence::OnNewLevelStarted()
{
    if (IsActive() && m_sheet)
        m_gameState->levelManager->SetBackgroundTheme(m_sheet->GetTheme());
}

void ScreenShotSequence::OnTransitionToGameFinished()
{
    if (!IsActive() || (m_screenShotMode != ScreenShotMode::Full && m_screenShotMode != ScreenShotMode::TopOnly))
        return;
    // The first frame without the curtain is finished by then, and the level has not begun to scroll down.
    After(0, [this] { TakeShot(true); });
}

// Goes on to the next level in each mode, even when no picture is taken.
void ScreenShotSequence::OnGridInputAllowed()
{
    if (!IsActive())
        return;
    if (m_screenShotMode == ScreenShotMode::Full || m_screenShotMode == ScreenShotMode::BottomOnly)
        TakeShot(false);
    After(NEXT_LEVEL_DELAY, [this] {
        // Somebody may have stopped the sequence during the delay.
        if (IsActive())
            GoOn();
    });
}

void ScreenShotSequence::GoOn()
{
    if (!m_sheet)
        return GetObject().Get<DebugUI>()->GotoLevel(m_gameState->levelSequenceNumber + 1);
    m_sheet->GoOn();
    if (!m_sheet->IsComplete())
        return GetObject().Get<DebugUI>()->GotoLevel(m_sheet->GetLevel());
    // Save has to come before SetActive(false), which destroys the sheet.
    m_sheet->Save();
    SetActive(false);
    GetRuntime().Quit();
}

void ScreenShotSequence::TakeShot(bool isTop)
{
    Painter& painter = m_services->Get<Painter>();
    if (m_sheet)
        return isTop ? m_sheet->AddTop(painter.Photograph()) : m_sheet->AddBottom(painter.Photograph());
    const char* place = isTop ? "top" : "bottom";
    // Level 12 gives a name that begins with "Level_12_" and ends with "_top.png" or
    // "_bottom.png".
    const std::string name = FormatText("Level_{0}_{1}_{2}.png", m_gameState->levelSequenceNumber, m_gameState->levelSequenceName, place);
    painter.SavePng(m_services->Get<UserFolder>().GetPath(name));
}

}
