/*
 * Fills in the title, the two amounts and the horizontal place of a scrolling row. Each setter
 * returns the view itself, so calls can be chained.
 */
#include "screens/team/CollectionCharacterScrollView.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "ui/widgets/ValuesToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<CollectionCharacterScrollView> TYPE;

CollectionCharacterScrollView& CollectionCharacterScrollView::SetTitle(std::string_view title)
{
    m_titleText->SetText(title);
    return *this;
}

CollectionCharacterScrollView& CollectionCharacterScrollView::SetCollectionAmounts(int current, int maximum)
{
    m_collectedAmount->SetValue1(current);
    m_collectedAmount->SetValue2(maximum);
    return *this;
}

CollectionCharacterScrollView& CollectionCharacterScrollView::SetScroll(float scroll)
{
    // Only x changes. The present y is read back and passed on, so a scroll of 0.5 at y 1 gives
    // {0.5, 1}.
    m_scrollRect->SetNormalizedPosition({scroll, m_scrollRect->GetNormalizedPosition().y});
    return *this;
}

}
