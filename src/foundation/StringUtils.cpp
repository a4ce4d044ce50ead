#include "foundation/StringUtils.h"
#include "engine/core/TextFormatter.h"

namespace zarn::StringUtils {

std::string BytesToMegaBytes(std::int64_t bytes) { return engine::FormatText("{0:F1}", static_cast<double>(bytes) / 1024 / 1024); }

std::string ToLowerSnakeCase(std::string_view name)
{
    std::string text;
    for (const char letter : name) {
        const bool isCapital = letter >= 'A' && letter <= 'Z';
        if (isCapital && !text.empty())
            text += '_';
        text += isCapital ? static_cast<char>(letter - 'A' + 'a') : letter;
    }
    return text;
}

}
