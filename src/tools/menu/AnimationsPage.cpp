/*
 * Builds a table with one row for each character event except None, where the column decides who
 * is addressed. The outer buttons send the event with a character index, 0 for left and 1 for
 * right, and the middle one sends it without an index.
 */
#include "tools/menu/AnimationsPage.h"
#include "engine/core/Enumeration.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "puzzle/LevelSignals.h"
#include "tools/menu/DebugControls.h"

using namespace engine;

namespace zarn {

void AnimationsPage::Draw(DebugControls& controls)
{
    controls.TableRow().Label("Left character").Label("Both characters").Label("Right character");
    for (const auto& [event, name] : GetEnumerators<CharacterViewEvent>()) {
        if (event == CharacterViewEvent::None)
            continue;
        const std::string label(name);
        controls.TableRow()
            .SimpleButton(label, [this, event = event] { Dispatch<GameSignals::TargetedCharacterAction>(event, 0); })
            .SimpleButton(label, [this, event = event] { Dispatch<GameSignals::CharacterAction>(event); })
            .SimpleButton(label, [this, event = event] { Dispatch<GameSignals::TargetedCharacterAction>(event, 1); });
    }
}

}
