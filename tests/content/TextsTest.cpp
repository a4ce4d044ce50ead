#include "engine/core/Files.h"
#include "services/Localization.h"
#include "tests/Folders.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <set>

namespace zarn {
namespace {

class TextKeys {
public:
    // What is written in code or data as a text's key, but has no text.
    std::set<std::string> FindMissing(const std::string& content) const
    {
        std::set<std::string> missing;
        std::string before;
        for (std::size_t quote = content.find('"'); quote != content.npos; quote = content.find('"', quote + 1)) {
            const std::size_t end = content.find_first_not_of(LETTERS, quote + 1);
            if (end == content.npos || content[end] != '"')
                continue;
            const std::string word = content.substr(quote + 1, end - quote - 1);
            const bool isBeginning = content.compare(end + 1, 2, " +") == 0 || content.compare(end + 1, 3, ") +") == 0;
            if ((before == "localizationId" && !word.empty()) || (LooksLikeKey(word) && !OTHERS.contains(word)))
                if (!IsKnown(word, isBeginning))
                    missing.insert(word);
            before = word;
            quote = end;
        }
        return missing;
    }

private:
    // The texts are sorted by what they belong to, and this comes first in each key.
    bool LooksLikeKey(const std::string& word) const
    {
        const std::size_t dot = word.find('.');
        return dot != word.npos && BeginsAny(word.substr(0, dot + 1));
    }
    // Some keys are put together: "popup.outofgems" with ".title", or "badge.tier.{0}.name".
    bool IsKnown(const std::string& word, bool isBeginning) const
    {
        const std::size_t gap = word.find('{');
        if (gap != word.npos || isBeginning || word.ends_with('.'))
            return BeginsAny(word.substr(0, gap));
        return m_texts.contains(word) || BeginsAny(word + ".");
    }
    bool BeginsAny(const std::string& beginning) const
    {
        const auto next = m_keys.lower_bound(beginning);
        return next != m_keys.end() && next->starts_with(beginning);
    }

    static constexpr const char* LETTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_.{}";
    // The first two are reports of the social login, the last one names the program.
    inline static const std::set<std::string> OTHERS{"facebook.connect", "facebook.disconnect", "game.velkor.zarn"};

    const LocalizationTools::Strings m_texts = LocalizationTools(CONTENT_FOLDER + "/strings").GetStrings(Localization::DEFAULT_LOCALE);
    const std::set<std::string> m_keys = [this] {
        std::set<std::string> keys;
        for (const auto& [key, text] : m_texts)
            keys.insert(key);
        return keys;
    }();
};

}

// Whoever misspells a key would show it to the player.
TEST(Content, EveryTextThatCodeOrDataNamesIsThere)
{
    const TextKeys keys;
    for (const char* folder : {"/templates", "/balance", "/../src"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(CONTENT_FOLDER + folder))
            if (file.is_regular_file())
                for (const std::string& key : keys.FindMissing(*engine::ReadFile(file.path())))
                    ADD_FAILURE() << file.path() << " names the text '" << key << "'";
    EXPECT_EQ(keys.FindMissing(R"({"localizationId": "misspelled", "text": "popup.misspelled"})").size(), 2U);
}

}
