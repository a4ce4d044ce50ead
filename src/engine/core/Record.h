#pragma once
#include "engine/core/Json.h"

namespace engine {

// Reads and writes records as JSON. A record lists its members once, and its .cpp makes the code for them:
//
//     struct Prize { std::string item; int count = 1; };       // every member has a default
//     BOOST_DESCRIBE_STRUCT(Prize, (), (item, count))          // engine/core/Describe.h is enough for the header
//
//     #include "engine/core/RecordCode.h"                      // in the .cpp, and outside of any namespace:
//     template struct engine::Record<zarn::Prize>;
//
//     const Prize prize = Record<Prize>::ReadFile("content/prize.json");
//
// What a record may contain, and how a type of its own is read, stands in RecordCode.h. Everything that is wrong ends in a JsonError
// that names the file and the place in it.
template <class T> struct Record {
    // For our own content: keys that the record does not know are reported in the log.
    static T ReadFile(const std::string& file);
    // For what a server or the player's files say: unknown keys are passed over. The source is the text's name in errors.
    static T ReadText(std::string_view text, std::string_view source);
    // For a part of something larger. Members that are missing keep the value they have.
    static void Read(const json::value& from, T& to, const JsonPlace& place);

    static std::string WriteText(const T& record, JsonLayout layout = JsonLayout::Compact);
    static json::value Write(const T& record);
};

}
