#pragma once
#include "engine/draw/ILayered.h"
#include "engine/draw/Painter.h"
#include "engine/draw/TextLayout.h"
#include "engine/scene/ITinted.h"
#include "engine/ui/Element.h"
#include <span>

namespace engine {

class Fonts;
class LetterPictures;

// The soft dark shade that lets letters be read on any ground. Lengths are shares of the letters' size.
struct TextEdge {
    Color color{0.227F, 0.180F, 0.224F, 1};
    // How far it reaches beyond the letters; 0 is no edge.
    float reach = 0.1F;
    // How much lower than the letters it lies.
    float drop = 0.035F;

    bool operator==(const TextEdge&) const = default;
};
BOOST_DESCRIBE_STRUCT(TextEdge, (), (color, reach, drop))

// What sets one letter apart from the others while a word comes in or goes out letter by letter.
struct LetterLook {
    Vec2 offset{};
    // Around the letter's middle.
    float scale = 1;
    float alpha = 1;
};

// Shows a text, with tags as ReadMarkup knows them. All lengths are in the units of its object. A text without a room begins, ends
// or is centered where its object stands; one in a room, such as an element of the interface, keeps within it. In a
// template:
//
//     "Text": {"text": "PLAY <color=#FFD15C>28</color>", "size": 60, "smallestSize": 30, "color": "#FFF6E0", "edge": {"color": "#1D6337"}}
// Sizes are in the object's own units: 60 suits a canvas, and would be four screens high in the bare world.
class Text : public Component, public ITinted, public ILayered, public IElementContent {
public:
    const std::string& GetText() const { return m_text; }
    void SetText(std::string_view text);
    // Names typed by players are shown as they are, without markup.
    void SetMarkup(bool markup);

    const Color& GetColor() const { return m_color; }
    void SetColor(const Color& color) override { m_color = color; }
    float GetAlpha() const override { return m_color.a; }
    void SetAlpha(float alpha) override { m_color.a = alpha; }
    int GetLayer() const override { return m_layer; }
    void SetLayer(int layer) override { m_layer = layer; }
    void SetOrder(int order) override { m_order = order; }
    const TextEdge& GetEdge() const { return m_edge; }
    void SetEdge(const TextEdge& edge);

    float GetSize() const { return m_size; }
    void SetSize(float size);
    const Rect& GetRoom() const { return m_room; }
    void SetRoom(const Rect& room) override;
    void SetAlignment(TextAlignment alignment, TextStand stand = TextStand::Middle);

    // What the text takes up, and what it would take up within other bounds; 0 is without bounds.
    Vec2 GetMeasuredSize() const;
    Vec2 Measure(Vec2 bounds) const override;

    // Lasts until the text changes. Letters count without tags, but with blanks.
    int GetLetterCount() const;
    void SetLetterLook(int letter, const LetterLook& look);

protected:
    void Inject(Container& container) override;
    void OnDraw(Painter& painter) override;

private:
    // A letter, its edge or an icon, ready to be painted.
    struct Stamp {
        const Picture* picture = nullptr;
        Rect area{};
        Color color{};
        // Multiplied with the text's own color, not only with its alpha.
        bool isTinted = false;
        // What a letter's own look is about: its number and its middle.
        std::size_t letter = 0;
        Vec2 middle{};
    };

    void Change();
    void Arrange(StyledText& text, TextLayout& layout, Vec2 bounds) const;
    const TextLayout& GetLayout() const;
    // Sees to it that the pictures suit the size in which the text appears on the screen.
    void Prepare(float pixelsPerUnit);
    // Edges lie below all letters, or they would cover a part of their neighbors.
    struct Stamps {
        std::vector<Stamp> edges{};
        std::vector<Stamp> letters{};
        // None of the letters is still being drawn.
        bool areComplete = true;
    };
    Stamps MakeStamps() const;
    void AddIcon(Stamps& stamps, Stamp stamp, float size) const;
    void AddLetter(Stamps& stamps, Stamp stamp, Vec2 foot, float size) const;
    void DrawStamps(Painter& painter, std::span<const Stamp> stamps) const;

    std::string m_text;
    float m_size = 40;
    // The text may shrink down to this size until it fits into its room; 0 keeps the size.
    float m_smallestSize = 0;
    Color m_color;
    TextEdge m_edge;
    Rect m_room;
    // These do what TextFormat says.
    TextAlignment m_alignment = TextAlignment::Center;
    TextStand m_stand = TextStand::Middle;
    bool m_wrap = true;
    bool m_shorten = false;
    float m_lineStep = TextFormat().lineStep;
    bool m_evenDigits = false;
    bool m_markup = true;
    int m_layer = 0;
    int m_order = 0;
    BOOST_DESCRIBE_CLASS(Text, (Component), (), (),
        (m_text, m_size, m_smallestSize, m_color, m_edge, m_room, m_alignment, m_stand, m_wrap, m_shorten, m_lineStep, m_evenDigits, m_markup,
            m_layer, m_order))

    const Fonts* m_fonts = nullptr;
    LetterPictures* m_pictures = nullptr;
    // Arranged when somebody asks, and kept until something changes.
    mutable StyledText m_styled;
    mutable TextLayout m_layout;
    mutable bool m_isArranged = false;
    std::vector<LetterLook> m_looks;

    Stamps m_stamps;
    mutable bool m_hasStamps = false;
    float m_shownPixelsPerUnit = 0;
    float m_stampPixelsPerUnit = 1;
    int m_stampDropCount = 0;
};

}
