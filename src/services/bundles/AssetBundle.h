#pragma once
#include "engine/core/Object.h"
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace zarn {

class ZipArchive;

// A named part of the game's content: the scenery of a chapter, or a character. It came with the game, in the content folder, or it was
// downloaded as a zip, whose files have the same paths.
class AssetBundle : public engine::Object {
public:
    // The path leads to the folder or to the zip. Throws when there is none.
    AssetBundle(std::string name, std::string path);
    ~AssetBundle() override;

    const std::string& GetName() const { return m_name; }
    // The path is as in "content/balance/bundleManifest.json". None when there is no such file; throws for a damaged one.
    std::optional<std::string> Read(std::string_view assetPath) const;

private:
    const std::string m_name;
    const std::string m_path;
    // None when it is a folder.
    std::unique_ptr<const ZipArchive> m_archive;
};

}
