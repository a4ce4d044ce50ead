/*
 * Splits and joins asset names at a colon, with the bundle before it and the path inside the
 * content folder after it.
 */
#include "foundation/AssetUtility.h"

namespace zarn {

std::string AssetUtility::GetBundleName(std::string_view assetPath)
{
    const std::size_t colon = assetPath.find(':');
    return colon == std::string_view::npos ? "" : std::string(assetPath.substr(0, colon));
}

std::string AssetUtility::GetAssetPath(std::string_view assetPath)
{
    const std::size_t colon = assetPath.find(':');
    return colon == std::string_view::npos ? "" : std::string(AssetPathPrefix) + std::string(assetPath.substr(colon + 1));
}

std::string AssetUtility::MakeBundledPath(std::string_view bundleName, std::string_view fullAssetPath)
{
    std::string path(fullAssetPath);
    // The prefix is also cut from the middle, not only from the front: content/a/content/b becomes
    // a/b.
    for (std::size_t at = path.find(AssetPathPrefix); at != std::string::npos; at = path.find(AssetPathPrefix, at))
        path.erase(at, AssetPathPrefix.size());
    return std::string(bundleName) + ":" + path;
}

engine::TemplateName AssetUtility::GetTemplate(std::string_view assetPath)
{
    constexpr std::string_view FOLDER = "templates/";
    // Without a colon, npos + 1 wraps to 0 and nothing is removed.
    assetPath.remove_prefix(assetPath.find(':') + 1);
    if (assetPath.starts_with(FOLDER))
        assetPath.remove_prefix(FOLDER.size());
    return engine::TemplateName(assetPath);
}

}
