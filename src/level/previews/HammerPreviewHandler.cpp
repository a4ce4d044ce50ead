/*
 * Highlights what a hammer blow of damage 1 on the chosen cell would remove, with that cell as the
 * only affected position.
 */
#include "level/previews/HammerPreviewHandler.h"
#include "puzzle/turn/ZarnGameLogic.h"

namespace zarn {

void HammerPreviewHandler::UpdateShotPreview()
{
    HideAllPreviewEffects();
    if (m_hammerHitHex != GridUtils::InvalidPos)
        HighlightItems(GetLogic().GetMatchLogic().PreviewObjectsToRemove(m_hammerHitHex, TileObjectType::BoosterHammer, 1, {&m_hammerHitHex, 1}));
}

}
