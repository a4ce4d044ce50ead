/*
 * Writes the level and the gained experience into their texts, so that level 3 reads "Lvl 3" and a
 * gain of 20 reads "+20XP".
 */
#include "screens/team/CharacterDetails.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "screens/team/CharacterUpgradeProgressBar.h"

using namespace engine;

namespace zarn {

static const ComponentType<CharacterDetails> TYPE;

void CharacterDetails::SetLevel(int level) { m_level->SetText(FormatText("Lvl {0}", level)); }

void CharacterDetails::SetGainedXP(int gainedXP) { m_gainedXP->SetText(FormatText("+{0}XP", gainedXP)); }

}
