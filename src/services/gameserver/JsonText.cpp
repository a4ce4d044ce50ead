/*
 * Carries a piece of JSON through a record as text: parsed when written, formatted when read.
 */
#include "services/gameserver/JsonText.h"
#include <boost/json.hpp>

namespace zarn {

engine::json::value ToJson(const JsonText& from) { return engine::ParseJson(from.text, "a part of an answer"); }

void FromJson(const engine::json::value& from, JsonText& to, const engine::JsonPlace&) { to.text = engine::FormatJson(from); }

}
