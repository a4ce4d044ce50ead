/*
 * Finds a reply's header whatever its case; the first match wins, and the view holds only while
 * the reply's headers stay unchanged.
 */
#include "engine/net/WebRequest.h"
#include <algorithm>
#include <strings.h>

namespace engine {

std::string_view WebReply::GetHeader(std::string_view name) const
{
    const auto found = std::ranges::find_if(headers,
        [&](const auto& header) { return header.first.size() == name.size() && strncasecmp(header.first.data(), name.data(), name.size()) == 0; });
    return found == headers.end() ? std::string_view() : found->second;
}

}
