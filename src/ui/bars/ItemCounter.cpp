/*
 * Copies the inventory's count of one configured item into the ValueToText on the same object,
 * once per call, without listening for changes.
 */
#include "ui/bars/ItemCounter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "meta/inventory/ZarnInventory.h"
#include "ui/widgets/ValueToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<ItemCounter> TYPE;

void ItemCounter::Inject(Container& container) { container.Get(m_inventory); }

void ItemCounter::SyncToInventory() { GetObject().Get<ValueToText>()->SetValue(m_inventory->GetCount(m_item)); }

}
