#pragma once
#include "engine/core/Json.h"
#include <string>

namespace zarn {

// A part of an answer that somebody else understands: it stays as it came.
struct JsonText {
    std::string text = "null";
};

engine::json::value ToJson(const JsonText& from);
void FromJson(const engine::json::value& from, JsonText& to, const engine::JsonPlace& place);

}
