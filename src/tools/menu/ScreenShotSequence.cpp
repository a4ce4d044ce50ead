#include "tools/menu/ScreenShotSequence.h"
#include "engine/core/Enumeration.h"
#include "engine/core/TextFormatter.h"
#include "engine/core/UserFolder.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneObject.h"
#include "puzzle/LevelSignals.h"
#include "services/levels/GameStateObject.h"
#include "tools/menu/DebugUI.h"

using namespace engine;

namespace zarn {

namespace {

constexpr float SPEED = 4;
// In the game's time: until the level's top is seen, and until its bottom was.
constexpr double TOP_SHOT_DELAY = 1.8;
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
    Listen<GameSignals::GridInputAllowed>([this] { OnGridInputAllowed(); });
}

bool ScreenShotSequence::IsActive() const { return m_gameState->screenShotSequenceActive; }

void ScreenShotSequence::Draw(DebugControls& controls)
{
    controls.SimpleButton(IsActive() ? "Stop screen shot sequence" : "Start screenshot sequence", [this] { SetActive(!IsActive()); });
    controls.SimpleButton(std::string(GetEnumeratorName(m_screenShotMode)), [this] {
        m_screenShotMode
            = m_screenShotMode == ScreenShotMode::NoShots ? ScreenShotMode::Full : ScreenShotMode(static_cast<int>(m_screenShotMode) + 1);
    });
}

void ScreenShotSequence::SetActive(bool isActive)
{
    m_gameState->screenShotSequenceActive = isActive;
    GetRuntime().GetClock().SetScale(isActive ? SPEED : 1);
    if (isActive)
        GetObject().Get<DebugUI>()->GotoLevel(m_gameState->levelSequenceNumber);
}

void ScreenShotSequence::OnNewLevelStarted()
{
    if (IsActive() && (m_screenShotMode == ScreenShotMode::Full || m_screenShotMode == ScreenShotMode::TopOnly))
        After(TOP_SHOT_DELAY, [this] { TakeShot("_top.png"); });
}

void ScreenShotSequence::OnGridInputAllowed()
{
    if (!IsActive())
        return;
    if (m_screenShotMode == ScreenShotMode::Full || m_screenShotMode == ScreenShotMode::BottomOnly)
        TakeShot("_bottom.png");
    After(NEXT_LEVEL_DELAY, [this] {
        if (IsActive())
            GetObject().Get<DebugUI>()->GotoLevel(m_gameState->levelSequenceNumber + 1);
    });
}

void ScreenShotSequence::TakeShot(const std::string& postfix) const
{
    const std::string name = FormatText("Level_{0}_{1}{2}", m_gameState->levelSequenceNumber, m_gameState->levelSequenceName, postfix);
    m_services->Get<Painter>().SavePng(m_services->Get<UserFolder>().GetPath(name));
}

}
