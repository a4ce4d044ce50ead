#pragma once
#include "engine/ui/ScrollView.h"

namespace engine {
class Text;
}

namespace zarn {

class ValuesToText;

// A row of cards to scroll through, under a title that also says how many of them the player has.
class CollectionCharacterScrollView : public engine::Component {
public:
    engine::ScrollView& GetScrollRect() const { return *m_scrollRect; }
    engine::Element& GetScrollContent() const { return m_scrollRect->GetContent(); }

    CollectionCharacterScrollView& SetTitle(std::string_view title);
    CollectionCharacterScrollView& SetCollectionAmounts(int current, int maximum);
    // From 0, the first card, to 1, the last one.
    CollectionCharacterScrollView& SetScroll(float scroll);

private:
    engine::Ref<engine::ScrollView> m_scrollRect;
    engine::Ref<ValuesToText> m_collectedAmount;
    engine::Ref<engine::Text> m_titleText;
    BOOST_DESCRIBE_CLASS(CollectionCharacterScrollView, (Component), (), (), (m_scrollRect, m_collectedAmount, m_titleText))
};

}
