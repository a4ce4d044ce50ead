#pragma once
#include <string>
#include <string_view>

namespace zarn {

// Every text that a player reads, in the player's language.
class ILocalization {
public:
    virtual ~ILocalization() = default;

    // The key itself when there is no such text, so that a missing one is seen but does no harm.
    virtual std::string GetString(std::string_view key) const = 0;
    // As in "en-US".
    virtual const std::string& GetCurrentLocale() const = 0;
};

}
