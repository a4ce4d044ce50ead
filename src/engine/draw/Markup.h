#pragma once
#include "engine/core/Geometry.h"
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One letter of a text, or one icon that stands among the letters, with the look that the tags before it gave it.
struct StyledLetter {
    char32_t letter = 0;
    // Where the icon's name stands in StyledText::icons; none for a letter.
    int icon = NO_ICON;
    float size = 0;
    // Takes the place of the text's own color, if a tag chose one; alpha is multiplied in any case.
    Color color;
    bool colored = false;

    static constexpr int NO_ICON = -1;
    bool IsIcon() const { return icon != NO_ICON; }
    bool operator==(const StyledLetter&) const = default;
};

struct StyledText {
    std::vector<StyledLetter> letters;
    std::vector<std::string> icons;
};

// Reads a text with tags:
//
//     <color=#FFD15C> <color=#FFD15C80> <color=red>   the color from here on
//     <alpha=#80>                                     the opacity from here on
//     <size=40> <size=+5> <size=-5> <size=150%>       in canvas units, or measured by the text's own size
//     <sprite name=trophy>                            an icon, as high as the letters
//     <b> <i>                                         allowed, but our letters have only one look
//     <br>                                            a new line
//
// A closing tag brings back what was before; a tag may stay open to the end. Anything else in angle brackets is text.
void ReadMarkup(std::string_view text, float size, StyledText& result);

// Reads names typed by players and other texts in which a bracket is a bracket.
void ReadPlainText(std::string_view text, float size, StyledText& result);

}
