#pragma once
#include "engine/draw/LetterShape.h"
#include "engine/draw/TextLayout.h"
#include <array>
#include <filesystem>
#include <future>
#include <memory>
#include <mutex>
#include <optional>
#include <unordered_map>

namespace engine {

class FontFile;

// The game's letters: one font with a friendly round hand, and others for the letters that it lacks.
class Fonts : public ILetterWidths {
public:
    // A letter as one of the fonts writes it.
    using Glyph = std::uint32_t;

    // Too large to bring along, and part of every system's packages.
    static constexpr const char* ASIAN_FONT = "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc";

    explicit Fonts(std::filesystem::path fontFolder);
    ~Fonts() override;

    // Chinese, Japanese and Korean share letters, but write some of them differently. Languages are named as in "ja-JP".
    // Texts that stand already change with their next words.
    void SetLanguage(std::string_view language);

    bool Has(char32_t letter) const;
    // A letter that no font has is shown as a question mark.
    Glyph GetGlyph(char32_t letter) const { return Find(letter).glyph; }
    float GetWidth(char32_t letter) const override { return Find(letter).width; }
    float GetKerning(char32_t left, char32_t right) const override;

    // The letter, so many pixels large; and a soft shade of it that reaches so many shares of its size farther. Any thread may draw.
    LetterMask DrawLetter(Glyph glyph, float pixels) const;
    LetterMask DrawEdge(Glyph glyph, float pixels, float reach) const;

private:
    struct Letter {
        Glyph glyph = 0;
        float width = 0;
    };
    struct Shape {
        std::once_flag drawn{};
        std::optional<LetterShape> shape{};
    };
    // The order in which they are asked for a letter.
    enum FontIndex { Latin, Cyrillic, Japanese, Korean, SimplifiedChinese, TraditionalChinese, FontCount };

    std::unique_ptr<FontFile> Open(FontIndex index) const;
    const FontFile* GetFont(FontIndex index) const;
    const Letter& Find(char32_t letter) const;
    const LetterShape& GetShape(Glyph glyph, float pixels) const;

    std::filesystem::path m_folder;
    FontIndex m_asianFont = Japanese;
    // The Asian one of the language: it is large, so a thread opens it before anybody asks for its letters.
    mutable std::future<std::unique_ptr<FontFile>> m_opening;
    // Opened and filled as letters are asked for.
    mutable std::array<std::unique_ptr<FontFile>, FontCount> m_fonts;
    mutable std::array<bool, FontCount> m_isMissing{};
    mutable std::unordered_map<char32_t, Letter> m_letters;
    mutable std::unordered_map<std::uint64_t, float> m_kernings;
    mutable std::mutex m_shapesMutex;
    // Those for large letters apart.
    mutable std::unordered_map<Glyph, Shape> m_shapes;
    mutable std::unordered_map<Glyph, Shape> m_largeShapes;
};

}
