#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Signal.h"
#include "engine/core/Workshop.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Picture.h"
#include <memory>
#include <unordered_map>

namespace engine {

class Pictures;

// A letter, or the soft edge beneath it, ready to be painted.
struct LetterPicture {
    // None while it is being drawn.
    std::unique_ptr<Picture> picture{};
    // In shares of the letter's size, seen from the left end of its foot.
    Rect area{};
};

// Letters as white pictures, each in the sizes in which texts have shown it. They are drawn on threads: a screen full of new ones, above all
// of Chinese, would take longer than many frames.
class LetterPictures {
public:
    LetterPictures(Pictures& pictures, const Fonts& fonts);
    ~LetterPictures();

    // None until it is drawn, which begins when somebody asks.
    const LetterPicture* GetLetter(char32_t letter, int pixels) { return Get(letter, pixels, 0); }
    // The edge reaches so many shares of the letter's size.
    const LetterPicture* GetEdge(char32_t letter, int pixels, float reach);
    // Icons that stand in texts are drawings of the interface. None, and a warning, if there is no such icon.
    const Picture* GetIcon(const std::string& name);

    // Call it once per frame. Letters that were drawn meanwhile arrive. Those that were not painted for the longest time are dropped, once
    // there are many. Pictures from before are then void, which a changed count tells.
    void Tick();
    int GetDropCount() const { return m_dropCount; }

private:
    using Key = std::uint64_t;
    struct Job {
        Key key = 0;
        Fonts::Glyph glyph = 0;
        int pixels = 0;
        // In steps; 0 for the letter itself.
        int reach = 0;
        Urgency urgency = Urgency::Missing;
        // What comes of it.
        Pixels white{};
        Vec2 foot{};
    };

    const LetterPicture* Get(char32_t letter, int pixels, int reach);
    void Draw(Job& job) const;
    void Accept(const Job& job);
    void DropAll();
    void DropOld();

    Pictures& m_pictures;
    const Fonts& m_fonts;
    std::unordered_map<Key, LetterPicture> m_letters;
    int m_dropCount = 0;
    Connection m_losses;
    Workshop<Job> m_workshop;
};

}
