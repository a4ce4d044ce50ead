#pragma once
#include "engine/scene/Component.h"
#include "foundation/definitions/ItemType.h"

namespace zarn {

class ValueToText;
class ZarnInventory;

// Shows in the ValueToText beside it how much the player has of something.
class ItemCounter : public engine::Component {
public:
    void SyncToInventory();

private:
    void Inject(engine::Container& container) override;

    ItemType m_item = ItemType::Unknown;
    BOOST_DESCRIBE_CLASS(ItemCounter, (Component), (), (), (m_item))

    const ZarnInventory* m_inventory = nullptr;
};

}
