/*
 * Passes the character's sprite on to the image that the card holds.
 */
#include "screens/shop/CardOffer.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

namespace zarn {

static const engine::ComponentType<CardOffer> TYPE;

void CardOffer::SetCharacterSprite(engine::ImageName sprite) { m_character->SetPicture(sprite); }

}
