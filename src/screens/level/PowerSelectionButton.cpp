#include "screens/level/PowerSelectionButton.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "foundation/definitions/CharacterConfig.h"
#include "services/ILocalization.h"

namespace zarn {

static const engine::ComponentType<PowerSelectionButton> TYPE;

void PowerSelectionButton::Initialize(const CharacterConfig& config, const ILocalization& localization, engine::Callback<> onSelected)
{
    m_powerIcon->SetPicture(config.GetAbilityImageAlternative());
    m_characterImage->SetPicture(config.GetCollectionImage());
    m_powerText->SetText(localization.GetString(config.GetCollectionAbilityNameKey()));
    m_onPressed = std::move(onSelected);
}

}
