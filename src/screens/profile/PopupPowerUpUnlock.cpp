/*
 * Shows which power-up was unlocked: the content is chosen from a small table by power-up, then
 * the popup is opened.
 */
#include "screens/profile/PopupPowerUpUnlock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupPowerUpUnlock> TYPE;

void PopupPowerUpUnlock::Open(PowerUp powerUp)
{
    Initialize(powerUp);
    Open();
}

void PopupPowerUpUnlock::Initialize(PowerUp powerUp)
{
    struct Notice {
        PowerUp powerUp;
        ImageName picture;
        const char* key;
    };
    // The text is cleared first, so a power-up that is not in the table opens with no message,
    // while the picture stays whatever it was before.
    m_message->SetText("");
    for (const Notice& notice :
        {Notice{PowerUp::Hammer, m_hammerSprite, "powerup.hammer"}, Notice{PowerUp::Rainbow, m_rainbowBubbleSprite, "powerup.rainbowbubble"},
            Notice{PowerUp::SuperSwap, m_superswapSprite, "powerup.superswap"}}) {
        if (notice.powerUp != powerUp)
            continue;
        m_image->SetPicture(notice.picture);
        m_message->SetText(m_localization->GetString(notice.key));
    }
}

}
