/*
 * Swaps everything under the card for one visual, made from the template at the tier's index.
 * Other children would go with it, and at() throws for an index outside the array.
 */
#include "ui/widgets/CardRarityDecorator.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "foundation/definitions/GachaTier.h"
#include "ui/scene/TransformExtensions.h"

using namespace engine;

namespace zarn {

static const ComponentType<CardRarityDecorator> TYPE;

void CardRarityDecorator::Inject(Container& container) { container.Get(m_templates); }

void CardRarityDecorator::ApplyTier(GachaTier tier)
{
    TransformExtensions::DestroyAllChildren(GetObject());
    m_templates->Create(m_rarityVisuals.at(static_cast<std::size_t>(tier)), GetObject());
}

}
