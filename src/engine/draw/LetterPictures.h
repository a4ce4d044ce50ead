#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Signal.h"
#include "engine/draw/Fonts.h"
#include <memory>
#include <unordered_map>

namespace engine {

class Picture;
class Pictures;

// A letter, or the soft edge beneath it, ready to be painted.
struct LetterPicture {
    std::unique_ptr<Picture> picture;
    // In shares of the letter's size, seen from the left end of its foot.
    Rect area{};
};

// Letters as white pictures, each in the sizes in which texts have shown it.
class LetterPictures {
public:
    LetterPictures(Pictures& pictures, const Fonts& fonts);
    ~LetterPictures();

    const LetterPicture& GetLetter(char32_t letter, int pixels);
    // The edge reaches so many shares of the letter's size.
    const LetterPicture& GetEdge(char32_t letter, int pixels, float reach);
    // Icons that stand in texts are drawings of the interface. None, and a warning, if there is no such icon.
    const Picture* GetIcon(const std::string& name);

    // Drops letters that were not painted for a while, once there are many. Pictures from before are then void,
    // which a changed count tells.
    void Tick();
    int GetDropCount() const { return m_dropCount; }

private:
    using Key = std::uint64_t;
    static Key MakeKey(Fonts::Glyph glyph, int pixels, int reach);
    void DropAll();
    LetterPicture Make(const LetterMask& mask, int pixels);

    Pictures& m_pictures;
    const Fonts& m_fonts;
    std::unordered_map<Key, LetterPicture> m_letters;
    int m_dropCount = 0;
    Connection m_losses;
};

}
