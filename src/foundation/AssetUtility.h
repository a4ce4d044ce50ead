#pragma once
#include "engine/core/Name.h"

namespace zarn::AssetUtility {

// Configurations name a template with the bundle it came in: "character_kavu:templates/characters/kavu-level".
inline engine::TemplateName GetTemplate(std::string_view path)
{
    constexpr std::string_view FOLDER = "templates/";
    path.remove_prefix(path.find(':') + 1);
    if (path.starts_with(FOLDER))
        path.remove_prefix(FOLDER.size());
    return engine::TemplateName(path);
}

}
