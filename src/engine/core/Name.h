#pragma once
#include <compare>
#include <concepts>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

// A name from the content: one word to copy and to compare. Every text is kept once, until the process ends.
class Name {
public:
    Name() = default;
    explicit Name(std::string_view text);

    bool IsEmpty() const { return m_text->empty(); }
    const std::string& GetText() const { return *m_text; }

    bool operator==(const Name& other) const { return m_text == other.m_text; }
    // By text, so that nothing depends on addresses.
    std::strong_ordering operator<=>(const Name& other) const { return *m_text <=> *other.m_text; }
    std::size_t GetHash() const { return std::hash<const void*>()(m_text); }

private:
    static constinit const std::string EMPTY;

    const std::string* m_text = &EMPTY;
};

// What lower layers name but cannot see. Each kind is a type of its own, so that none is taken for another.
struct ImageName : Name {
    using Name::Name;
};
struct TemplateName : Name {
    using Name::Name;
};
struct ClipName : Name {
    using Name::Name;
};

const std::string& ToText(const std::derived_from<Name> auto& name) { return name.GetText(); }
bool FromText(std::string_view text, std::derived_from<Name> auto& name)
{
    name = std::remove_cvref_t<decltype(name)>(text);
    return true;
}

}

template <std::derived_from<engine::Name> T> struct std::hash<T> {
    std::size_t operator()(const T& name) const { return name.GetHash(); }
};
