/*
 * Puts a small window of buttons over the scene, each of which dispatches one game signal. While
 * the component is enabled, the debug menu calls Paint, which only remembers the action of a
 * pressed button. OnUpdate carries it out later, so signals are sent from the update and not in
 * the middle of painting.
 */
#include "tools/CharacterTestScene.h"
#include "engine/scene/ComponentType.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "puzzle/LevelSignals.h"
#include "tools/menu/DebugPainter.h"
#include "tools/menu/DebugUI.h"

using namespace engine;

namespace zarn {

static const ComponentType<CharacterTestScene> TYPE;

void CharacterTestScene::Inject(Container& container) { container.Get(m_menu); }

void CharacterTestScene::OnEnabled()
{
    m_menu->SetOverlay([this] { Paint(); });
}

// The overlay holds a pointer to this component, so it must not stay with the menu after
// disabling.
void CharacterTestScene::OnDisabled() { m_menu->SetOverlay(nullptr); }

void CharacterTestScene::OnUpdate()
{
    // The action is taken out before it runs, so one press acts once.
    if (m_pressed)
        std::exchange(m_pressed, nullptr)();
}

void CharacterTestScene::Paint()
{
    constexpr DebugPainter::Area AREA{.x = 0, .y = 30, .width = 120, .height = 250};
    DebugControls title;
    title.Row().Label("Character test");
    DebugControls buttons;
    buttons.Row().SimpleButton("Win anim", [this] { Dispatch<GameSignals::GameVictoryAnimation>(); });
    buttons.Row().SimpleButton("Lose anim", [this] { Dispatch<GameSignals::GameLostAnimation>(); });
    // The first entry is spelled out as a pair to give the list its type; the braces after it rely
    // on that.
    for (const auto& [label, event] : {std::pair("Player idling", CharacterViewEvent::PlayerIdling), {"Good combo", CharacterViewEvent::GoodCombo},
             {"Booster firing", CharacterViewEvent::BoosterFiring}, {"Booster charged", CharacterViewEvent::BoosterCharged}})
        buttons.Row().SimpleButton(label, [this, event = event] { Dispatch<GameSignals::CharacterAction>(event); });
    // An empty result means that no button was pressed, and an action that still waits is then
    // kept.
    if (std::function<void()> pressed = DebugPainter::PaintWindow("Character test", AREA, title, buttons))
        m_pressed = std::move(pressed);
}

}
