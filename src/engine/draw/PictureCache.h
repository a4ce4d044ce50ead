#pragma once
#include "engine/core/Name.h"
#include "engine/draw/Bitmap.h"
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Keeps drawn pictures on the disk, because drawing them takes far longer than reading them. A file that is missing,
// broken or made from another drawing only costs time. Reading and writing may happen on any thread.
class PictureCache {
public:
    // Without a folder nothing is kept.
    explicit PictureCache(std::string folder);

    // The source is the content of the picture's file.
    bool Has(ImageName name, float sharpness, std::string_view source) const;
    std::optional<Bitmap> Read(ImageName name, float sharpness, std::string_view source) const;
    void Write(ImageName name, float sharpness, std::string_view source, const Bitmap& bitmap) const;

private:
    std::string GetFile(ImageName name, float sharpness) const;
    void DropOldest() const;

    std::string m_folder;
};

}
