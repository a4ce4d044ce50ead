/*
 * Puts a picture, an icon and a text on a reward card, and passes the rarity on to a decorator
 * among its children.
 */
#include "screens/gifts/PinataRewardView.h"
#include "engine/core/Log.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/widgets/CardRarityDecorator.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PinataRewardView> TYPE;

void PinataRewardView::SetBackground(ImageName picture) { m_bg->SetPicture(picture); }
void PinataRewardView::SetIcon(ImageName picture) { m_icon->SetPicture(picture); }
void PinataRewardView::SetInfo(std::string_view text) { m_info->SetText(text); }

void PinataRewardView::SetRarity(GachaTier tier)
{
    const std::vector<CardRarityDecorator*> decorators = GetObject().GetAllInChildren<CardRarityDecorator>();
    // The children may hold several decorators, and the first active one gets the tier. If none is
    // active, a warning is logged and the card stays as it is.
    const auto active = std::ranges::find_if(decorators, [](const CardRarityDecorator* decorator) { return decorator->GetObject().IsActive(); });
    if (active == decorators.end())
        return LogWarning("CardRarityDecorator not found");
    (*active)->ApplyTier(tier);
}

}
