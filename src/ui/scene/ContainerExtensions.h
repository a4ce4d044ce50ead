#pragma once
#include "engine/scene/Container.h"

namespace zarn::ContainerExtensions {

// Makes an object that is no service itself, but takes services like one.
template <class T, class... Arguments> std::unique_ptr<T> Instantiate(engine::Container& container, Arguments&&... extraArgs)
{
    auto object = std::make_unique<T>(std::forward<Arguments>(extraArgs)...);
    object->Inject(container);
    return object;
}

}
