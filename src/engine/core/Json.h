#pragma once
#include <boost/json/fwd.hpp>
#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

namespace json = boost::json;

// Says what was being read, where in it, and what was wrong.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// What happens to a key that nothing reads. In our own content it is a spelling mistake; downloads may know more than we do.
enum class UnknownKeys { Refused, Reported, Ignored };

// What a value can only learn from whoever reads the file that it stands in.
class JsonContext {
public:
    virtual ~JsonContext() = default;
    // The file of a record that a std::shared_ptr<const T> refers to by name.
    virtual std::string GetRecordFile(std::string_view record) const = 0;
};

// Where a value stands in its file. A place refers to the one around it, so it is only ever handed downwards.
class JsonPlace {
public:
    explicit JsonPlace(std::string_view file, UnknownKeys unknownKeys = UnknownKeys::Reported, const JsonContext* context = nullptr)
        : m_key(file)
        , m_unknownKeys(unknownKeys)
        , m_context(context)
    {
    }
    JsonPlace(const JsonPlace&) = delete;
    JsonPlace& operator=(const JsonPlace&) = delete;

    JsonPlace operator/(std::string_view key) const { return JsonPlace(*this, key, 0); }
    JsonPlace operator/(std::size_t index) const { return JsonPlace(*this, {}, index); }

    UnknownKeys GetUnknownKeys() const { return m_unknownKeys; }
    const JsonContext* GetContext() const { return m_context; }
    // "content/shop.json, products/3/price"
    std::string ToText() const;
    [[noreturn]] void Fail(std::string_view what) const;
    // Fails with what was expected and what stands there instead.
    [[noreturn]] void FailExpecting(std::string_view what, const json::value& found) const;

private:
    JsonPlace(const JsonPlace& around, std::string_view key, std::size_t index)
        : m_around(&around)
        , m_key(key)
        , m_index(index)
        , m_unknownKeys(around.m_unknownKeys)
        , m_context(around.m_context)
    {
    }

    const JsonPlace* m_around = nullptr;
    std::string_view m_key;
    std::size_t m_index = 0;
    UnknownKeys m_unknownKeys;
    const JsonContext* m_context;
};

// Comments and trailing commas are welcome. The source is the name that errors give to the text.
json::value ParseJson(std::string_view text, std::string_view source);
json::value ReadJsonFile(const std::string& file);

enum class JsonLayout { Compact, Indented };
std::string FormatJson(const json::value& value, JsonLayout layout = JsonLayout::Compact);

}
