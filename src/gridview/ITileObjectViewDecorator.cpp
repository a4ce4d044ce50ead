#include "gridview/ITileObjectViewDecorator.h"
#include "gridview/GridObjectAction.h"

namespace zarn {

// Answers null by default, here where GridObjectAction is complete for its unique_ptr.
std::unique_ptr<GridObjectAction> ITileObjectViewDecorator::CreateRelocationAction(TileObjectView&, IntVec2, IntVec2) { return nullptr; }

}
