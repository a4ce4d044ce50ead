#pragma once
#include "engine/core/Record.h"
#include <memory>
#include <vector>

namespace zarn {

template <class TBase> class PolymorphicCollection;

// What is wrong with a text, and where.
using JsonException = engine::JsonError;

// How the game writes what it stores and sends, and reads it back: everything that has an engine::Record.
namespace JsonHelper {

template <class T> std::string Serialize(const T& record, engine::JsonLayout layout = engine::JsonLayout::Compact)
{
    return engine::Record<T>::WriteText(record, layout);
}

// The source is the text's name in errors.
template <class T> T Deserialize(std::string_view json, std::string_view source) { return engine::Record<T>::ReadText(json, source); }

// For lists whose items are of several classes, which the collection knows; it also writes them.
template <class TBase>
std::vector<std::unique_ptr<TBase>> DeserializePolymorphicCollection(
    std::string_view json, std::string_view source, const PolymorphicCollection<TBase>& classes)
{
    return classes.Deserialize(json, source);
}

}

}
