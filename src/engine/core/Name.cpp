/*
 * Keeps one shared copy of each text, so that names can be compared by pointer.
 */
#include "engine/core/Name.h"
#include <mutex>
#include <unordered_set>

namespace engine {

namespace {

// Names are also read on worker threads.
struct KnownNames {
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    std::mutex mutex;
    std::unordered_set<std::string, Hash, std::equal_to<>> texts;
};

KnownNames& GetKnownNames()
{
    static KnownNames& names = *new KnownNames;
    return names;
}

}

constinit const std::string Name::EMPTY;

Name::Name(std::string_view text)
{
    // Empty names keep pointing at EMPTY, and so equal a default one.
    if (text.empty())
        return;
    KnownNames& names = GetKnownNames();
    const std::lock_guard lock(names.mutex);
    const auto known = names.texts.find(text);
    // Elements of an unordered_set stay in place when it grows, so the pointer remains good.
    m_text = known != names.texts.end() ? &*known : &*names.texts.emplace(text).first;
}

}
