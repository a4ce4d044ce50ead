#pragma once
#include "engine/core/Geometry.h"
#include "engine/draw/Bitmap.h"
#include <optional>
#include <string>

namespace engine {

struct Pixels;

// Throws std::runtime_error when the file cannot be written.
void SavePng(const Pixels& pixels, const std::string& file);

// A drawing (SVG), which can be made at any sharpness, or pixels (PNG). Everything here may run on any thread.
class PictureFile {
public:
    // Looks for the name with either ending.
    static std::optional<PictureFile> Find(const std::string& nameWithoutEnding);

    const std::string& GetPath() const { return m_path; }
    // The size it was drawn for; read from the file's first lines.
    Vec2 GetSize() const { return m_size; }
    // Pixels have one sharpness, whatever is asked for.
    bool IsDrawing() const { return m_isDrawing; }

    // Backgrounds and the like, which are seldom painted more than once.
    bool IsLarge() const;

    // So many pixels for each unit of its size. The last row and column may be covered in part, but not those of large
    // pictures: they are laid side by side, and nothing may shine through between them.
    Bitmap Draw(const std::string& content, float sharpness) const;

private:
    void ReadDrawingSize(const std::string& head);
    void ReadPixelSize(const std::string& head);

    std::string m_path;
    Vec2 m_size;
    bool m_isDrawing = false;
};

}
