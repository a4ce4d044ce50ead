#pragma once
#include "engine/core/Name.h"
#include "engine/core/Record.h"

// Configurations name a file of the content with the bundle it comes in: "character_kavu:templates/characters/kavu-level".
namespace zarn::AssetUtility {

// The folder inside a bundle that holds everything.
constexpr std::string_view AssetPathPrefix = "content/";

// "character_kavu". Empty when no bundle is named.
std::string GetBundleName(std::string_view assetPath);
// "content/templates/characters/kavu-level". Empty when no bundle is named.
std::string GetAssetPath(std::string_view assetPath);
std::string MakeBundledPath(std::string_view bundleName, std::string_view fullAssetPath);

// A record from a bundle. Throws when it is missing or makes no sense.
template <class T, class Bundle> T LoadAsset(const Bundle& bundle, std::string_view path)
{
    return engine::Record<T>::ReadText(bundle.Read(path).value_or(""), path);
}

// The template as scenes name it: "characters/kavu-level".
engine::TemplateName GetTemplate(std::string_view assetPath);

}
