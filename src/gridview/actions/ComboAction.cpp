/*
 * Turns a combo's settings into signals and sounds, then completes at once without waiting for
 * what they set off. It has no view of its own.
 */
#include "gridview/actions/ComboAction.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "gridview/GridView.h"
#include "gridview/GridViewSignals.h"
#include "gridview/TileObjectView.h"
#include "puzzle/LevelSignals.h"

namespace zarn {

ComboAction::ComboAction(const Combo& combo)
    : GridObjectAction(nullptr)
    , m_combo(combo)
{
}

void ComboAction::OnStart()
{
    if (m_combo.characterAnimation == ComboCharacterAnimation::GreatCombo) {
        GetGridView().Dispatch<GameSignals::CharacterAction>(CharacterViewEvent::GreatCombo);
        GetGridView().PostAudioEvent("sfx/gameplay/combo_great");
    }
    if (m_combo.characterAnimation == ComboCharacterAnimation::GoodCombo) {
        GetGridView().Dispatch<GameSignals::CharacterAction>(CharacterViewEvent::GoodCombo);
        GetGridView().PostAudioEvent("sfx/gameplay/combo_good");
    }
    // The text does not depend on the character animation: a combo may have either one, both or
    // neither, in which case the action just completes.
    if (m_combo.textEffectTier != ComboTextEffectTier::None)
        GetGridView().Dispatch<GameSignals::ComboTextEffect>(m_combo.textEffectTier);
    Complete();
}

}
