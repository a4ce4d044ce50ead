/*
 * Asks the store once, on injection, whether it runs on play money, and switches the note
 * accordingly.
 */
#include "screens/shop/PlayMoneyNote.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "services/store/IStore.h"

namespace zarn {

static const engine::ComponentType<PlayMoneyNote> TYPE;

void PlayMoneyNote::Inject(engine::Container& container) { GetObject().SetActive(container.Get<IStore>().IsPlayMoney()); }

}
