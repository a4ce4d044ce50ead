/*
 * Reads a bundle's files from a folder or from a zip held in memory; the constructor finds out
 * which it is, and Read goes by whether m_archive is set.
 */
#include "services/bundles/AssetBundle.h"
#include "engine/core/Files.h"
#include "foundation/AssetUtility.h"
#include "services/ZipArchive.h"
#include <filesystem>
#include <stdexcept>

namespace zarn {

AssetBundle::AssetBundle(std::string name, std::string path)
    : m_name(std::move(name))
    , m_path(std::move(path))
{
    if (std::filesystem::is_directory(m_path))
        return;
    std::optional<std::string> bytes = engine::ReadFile(m_path);
    if (!bytes)
        throw std::invalid_argument("there is no bundle " + m_name + " at '" + m_path + "'");
    m_archive = std::make_unique<const ZipArchive>(std::move(*bytes));
}

// Defined here, where ZipArchive is a complete type, which unique_ptr needs to delete it.
AssetBundle::~AssetBundle() = default;

std::optional<std::string> AssetBundle::Read(std::string_view assetPath) const
{
    if (m_archive)
        return m_archive->Read(assetPath);
    // Files in the folder lie without the prefix, so it is cut off below; a path that lacks it
    // finds nothing.
    if (!assetPath.starts_with(AssetUtility::AssetPathPrefix))
        return std::nullopt;
    return engine::ReadFile(m_path + "/" + std::string(assetPath.substr(AssetUtility::AssetPathPrefix.size())));
}

}
