/*
 * Reads and writes the keys and calls of clips as short JSON arrays. GetKey checks the length
 * first, so the readers can take the first two entries without a check of their own, and each
 * entry is read with its index added to the place.
 */
#include "engine/scene/Clip.h"
#include "engine/core/RecordCode.h"

namespace engine {

namespace {

const json::array& GetKey(const json::value& from, std::size_t most, std::string_view form, const JsonPlace& place)
{
    if (!from.is_array() || from.get_array().size() < 2 || from.get_array().size() > most)
        place.FailExpecting(form, from);
    return from.get_array();
}

}

template <class Value> void FromJson(const json::value& from, ClipKey<Value>& to, const JsonPlace& place)
{
    const json::array& key = GetKey(from, 3, "[time, value, easing]", place);
    ReadValue(key[0], to.time, place / 0);
    ReadValue(key[1], to.value, place / 1);
    // With two entries the easing stays as it was, which is InOutQuad in a fresh key.
    if (key.size() == 3)
        ReadValue(key[2], to.easing, place / 2);
}

// Whoever lists clips among its fields reads their keys.
template void FromJson(const json::value&, ClipKey<bool>&, const JsonPlace&);
// Each type of value in ClipTracks needs such a line, as the template's body is visible only here.
template void FromJson(const json::value&, ClipKey<float>&, const JsonPlace&);
template void FromJson(const json::value&, ClipKey<Vec2>&, const JsonPlace&);
template void FromJson(const json::value&, ClipKey<Color>&, const JsonPlace&);

template <class Value> json::value ToJson(const ClipKey<Value>& key)
{
    return json::array{WriteValue(key.time), WriteValue(key.value), WriteValue(key.easing)};
}

void FromJson(const json::value& from, ClipCall& to, const JsonPlace& place)
{
    const json::array& key = GetKey(from, 2, "[time, call]", place);
    ReadValue(key[0], to.time, place / 0);
    ReadValue(key[1], to.call, place / 1);
}

json::value ToJson(const ClipCall& call) { return {call.time, ToJson(call.call)}; }

}

template struct engine::Record<engine::Clip>;
