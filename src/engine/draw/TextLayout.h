#pragma once
#include "engine/core/Geometry.h"
#include "engine/draw/Markup.h"
#include <vector>

namespace engine {

// What arranging a text needs to know about letters. All widths are shares of the letter's size.
class ILetterWidths {
public:
    virtual ~ILetterWidths() = default;
    virtual float GetWidth(char32_t letter) const = 0;
    // How much closer, or farther if positive, the right one stands to the left one.
    virtual float GetKerning(char32_t left, char32_t right) const = 0;
};

enum class TextAlignment { Left, Center, Right };
BOOST_DESCRIBE_ENUM(TextAlignment, Left, Center, Right)

enum class TextStand { Top, Middle, Bottom };
BOOST_DESCRIBE_ENUM(TextStand, Top, Middle, Bottom)

struct TextFormat {
    // The room for the text in canvas units; 0 is without bounds.
    Vec2 room{};
    TextAlignment alignment = TextAlignment::Center;
    TextStand stand = TextStand::Middle;
    bool wrap = true;
    // The text may shrink down to this share of its size until it fits.
    float smallest = 1;
    // What does not fit even then ends in an ellipsis.
    bool shorten = false;
    // From line to line, in shares of the letters' size.
    float lineStep = 1.2F;
    // Digits get equal widths, so that a running countdown does not tremble.
    bool evenDigits = false;

    bool operator==(const TextFormat&) const = default;
};

// A text's letters, each in its place. A line is as high as its letters' size, with the middle of the digits in its middle.
class TextLayout {
public:
    struct Place {
        // The left end of the letter's foot, seen from the middle of the room.
        Vec2 position;
        float size = 0;
        float width = 0;
    };

    // The height of digits and capitals, in shares of the letters' size.
    static constexpr float DIGIT_HEIGHT = 0.7F;
    // Icons are square and reach a little beyond the letters.
    static constexpr float ICON_SIZE = 1.15F;

    // Takes letters off the end of a text that must be shortened.
    void Arrange(StyledText& text, const TextFormat& format, const ILetterWidths& widths);

    // One for each letter of the text, in its order.
    const std::vector<Place>& GetPlaces() const { return m_places; }
    // What the text takes up.
    Vec2 GetSize() const { return m_size; }
    int GetLineCount() const { return static_cast<int>(m_lines.size()); }
    // The share of its own size in which the text is shown.
    float GetScale() const { return m_scale; }

private:
    struct Letter {
        float width = 0;
        float kerning = 0;
        // From the letter's place to where it is drawn, if it is given more room than it needs.
        float inset = 0;
        bool isBlank = false;
        bool endsLine = false;
        bool mayBreakAfter = false;
    };
    struct Line {
        std::size_t begin = 0;
        std::size_t end = 0;
        // Without blanks at its end.
        float width = 0;
        float size = 0;
    };

    void Measure(const StyledText& text, const TextFormat& format, const ILetterWidths& widths);
    // Returns whether every line fits without cutting a word.
    bool BreakLines(const StyledText& text, float room);
    std::size_t AddLine(const StyledText& text, std::size_t begin, float room);
    // Breaks lines for the text at this share of its size, and returns whether it fits.
    bool Fits(const StyledText& text, const TextFormat& format, float scale);
    bool Shrink(const StyledText& text, const TextFormat& format);
    // Makes lines about equally long, so that no word is left alone on the last one.
    void Balance(const StyledText& text, float room);
    void Shorten(StyledText& text, const TextFormat& format, const ILetterWidths& widths);
    Vec2 MeasureLines(const TextFormat& format, std::size_t count) const;
    void PlaceLetters(const StyledText& text, const TextFormat& format);

    std::vector<Letter> m_letters;
    std::vector<Line> m_lines;
    std::vector<Place> m_places;
    Vec2 m_size;
    float m_scale = 1;
};

}
