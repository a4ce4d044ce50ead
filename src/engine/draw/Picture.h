#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Name.h"
#include <cstdint>
#include <memory>
#include <vector>

namespace engine {

class PictureFile;
class Pictures;

// How much of each side of a picture keeps its size when the picture is stretched, in the picture's own units.
struct Margins {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    bool operator==(const Margins&) const = default;
};
BOOST_DESCRIBE_STRUCT(Margins, (), (left, top, right, bottom))

// Colors of single pixels, row by row from the top: red, green, blue, alpha, not multiplied with alpha.
struct Pixels {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> rgba;
};

// Something that can be painted. Its size is known at once; its pixels come when they are needed, as sharp as the
// screen can show them, and go when others need the room.
class Picture {
public:
    Picture(const Picture&) = delete;
    Picture& operator=(const Picture&) = delete;
    ~Picture();

    // Folder and name below content/art without the ending, as in "tiles/bubble-red"; empty for pixels of the program.
    ImageName GetName() const { return m_name; }
    // The size it was drawn for, in canvas units.
    Vec2 GetSize() const { return m_size; }
    const Margins& GetMargins() const { return m_margins; }
    // Large pictures have hard edges, so that they can be laid side by side.
    bool IsLarge() const { return m_isLarge; }
    // The frame in which it was last painted, as counted by Pictures::GetFrame.
    std::uint64_t GetLastPainted() const { return m_lastPainted; }

private:
    friend class Pictures;
    // Its pixels at one sharpness.
    struct Version;
    Picture(Pictures& owner, ImageName name);

    Pictures& m_owner;
    ImageName m_name;
    Vec2 m_size;
    Margins m_margins;
    bool m_isLarge = false;
    // None for pixels that the program made.
    std::unique_ptr<PictureFile> m_file;

    // What follows changes with what the screen needs, not with what the picture is.
    mutable std::vector<std::unique_ptr<Version>> m_versions;
    mutable std::uint64_t m_lastPainted = 0;
    mutable int m_holders = 0;
    mutable bool m_isBroken = false;
};

}
