/*
 * Fills one row that tells of a character's ability: each value goes straight into its text or
 * picture, and the bubble count is written as a plain number.
 */
#include "screens/team/CharacterAbilityElement.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace zarn {

static const ComponentType<CharacterAbilityElement> TYPE;

void CharacterAbilityElement::Initialize(
    std::string_view abilityName, ImageName bubbleIcon, ImageName abilityIcon, int bubbleCount, ImageName arrow)
{
    m_abilityName->SetText(abilityName);
    m_bubble->SetPicture(bubbleIcon);
    m_ability->SetPicture(abilityIcon);
    m_bubbleCount->SetText(std::to_string(bubbleCount));
    m_arrow->SetPicture(arrow);
}

}
