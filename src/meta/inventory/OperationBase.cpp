/*
 * Names an operation by its actual class, which typeid finds at run time.
 */
#include "meta/inventory/OperationBase.h"
#include "engine/core/TypeName.h"

namespace zarn {

std::string OperationBase::ToString() const { return engine::GetTypeName(typeid(*this)); }

}
