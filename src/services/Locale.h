#pragma once
#include <string>

namespace zarn {

// A language as it is spoken in one country.
struct Locale {
    std::string languageCode = "en";
    std::string localeCode = "US";

    std::string ToString() const { return languageCode + "-" + localeCode; }
};

}
