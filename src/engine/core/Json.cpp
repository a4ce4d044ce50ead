/*
 * Turns text into JSON values and back, and words the errors met on the way. ReadJsonFile loads a
 * file and hands it to ParseJson, which throws a JsonError with source and line. Code that walks a
 * value can carry a JsonPlace downwards, whose Fail methods throw the same error type with a path
 * instead of a line.
 */
#include "engine/core/Json.h"
#include "engine/core/Files.h"
#include <algorithm>
#include <boost/json/src.hpp>
#include <optional>

namespace engine {

namespace {

// Far deeper than any screen's tree of objects, and far from the end of the stack.
constexpr std::size_t MAX_DEPTH = 256;

void Indent(std::string& text, int depth) { text.append(1, '\n').append(static_cast<std::size_t>(depth) * 2, ' '); }

// Goes one depth further for a nested container. Empty objects and arrays fall to the last branch
// and so print as {} and [] on one line.
void FormatIndented(const json::value& value, std::string& text, int depth)
{
    if (value.is_object() && !value.get_object().empty()) {
        char separator = '{';
        for (const auto& [key, member] : value.get_object()) {
            // The first round yields the opening bracket and leaves a comma for the later ones.
            text += std::exchange(separator, ',');
            Indent(text, depth + 1);
            text += json::serialize(json::string_view(key)) + ": ";
            FormatIndented(member, text, depth + 1);
        }
        Indent(text, depth);
        text += '}';
    } else if (value.is_array() && !value.get_array().empty()) {
        char separator = '[';
        for (const json::value& item : value.get_array()) {
            text += std::exchange(separator, ',');
            Indent(text, depth + 1);
            FormatIndented(item, text, depth + 1);
        }
        Indent(text, depth);
        text += ']';
    } else {
        text += json::serialize(value);
    }
}

}

std::string JsonPlace::ToText() const
{
    if (!m_around)
        return std::string(m_key);
    // An index step is made with a key that has no data, so the null pointer tells it from a named
    // key. The step right below the file is set off with a comma, deeper ones with a slash.
    return m_around->ToText() + (m_around->m_around ? "/" : ", ") + (m_key.data() ? std::string(m_key) : std::to_string(m_index));
}

void JsonPlace::Fail(std::string_view what) const { throw JsonError(ToText() + ": " + std::string(what)); }

void JsonPlace::FailExpecting(std::string_view what, const json::value& found) const
{
    constexpr std::size_t SHOWN = 60;
    std::string text = json::serialize(found);
    if (text.size() > SHOWN)
        text = text.substr(0, SHOWN) + "...";
    Fail(std::string(what) + " expected, found " + text);
}

json::value ParseJson(std::string_view text, std::string_view source)
{
    // Some editors put this mark before everything.
    constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
    if (text.starts_with(BYTE_ORDER_MARK))
        text.remove_prefix(BYTE_ORDER_MARK.size());
    json::parse_options options;
    options.allow_comments = true;
    options.allow_trailing_commas = true;
    // A name that somebody cut in the middle of a letter must not cost the player the whole file.
    options.allow_invalid_utf8 = true;
    options.max_depth = MAX_DEPTH;
    json::stream_parser parser({}, options);
    boost::system::error_code error;
    const std::size_t read = parser.write_some(text.data(), text.size(), error);
    // write_some stops without an error after one whole value, so text such as "{} {}" has to be
    // refused here.
    if (!error && read < text.size())
        error = json::error::extra_data;
    // Text that ends too early, such as "[1,", becomes an error when the parser is told that
    // nothing follows.
    if (!error)
        parser.finish(error);
    if (!error)
        return parser.release();
    const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(std::min(read, text.size())), '\n');
    throw JsonError(std::string(source) + ", line " + std::to_string(line) + ": " + error.message());
}

json::value ReadJsonFile(const std::string& file)
{
    const std::optional<std::string> text = ReadFile(file);
    if (!text)
        throw JsonError(file + ": cannot be read");
    return ParseJson(*text, file);
}

std::string FormatJson(const json::value& value, JsonLayout layout)
{
    if (layout == JsonLayout::Compact)
        return json::serialize(value);
    std::string text;
    FormatIndented(value, text, 0);
    return text + '\n';
}

}
