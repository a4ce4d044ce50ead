#pragma once
#include "engine/draw/LetterShape.h"
#include <filesystem>
#include <mutex>
#include <string_view>
#include <unordered_map>

typedef struct _TTF_Font TTF_Font;

namespace engine {

// One font: which letters it has, how wide they are and what they look like. All lengths are shares of the letters' size.
class FontFile {
public:
    struct Source {
        std::filesystem::path file;
        // Some files hold a font for each of several languages.
        int index = 0;
        // Added on all sides of the letters, so that all fonts look equally heavy.
        float grown = 0;
        // Whether pairs of letters have distances of their own.
        bool hasKerning = true;
    };

    // Throws, naming the file, if it cannot be read.
    explicit FontFile(const Source& source);
    FontFile(const FontFile&) = delete;
    FontFile& operator=(const FontFile&) = delete;
    ~FontFile();

    bool Has(char32_t letter) const;
    float GetWidth(char32_t letter) const;
    float GetKerning(char32_t left, char32_t right) const;
    // May be called on any thread, unlike the others.
    LetterMask Draw(char32_t letter, int pixels) const;
    float GetGrown() const { return m_source.grown; }

private:
    int MeasureBetweenBlanks(std::u32string_view letters) const;
    // 0 is no letter, only the blanks.
    int MeasureAlone(char32_t letter) const;

    Source m_source;
    // Large enough that whole units are exact.
    TTF_Font* m_measuring = nullptr;
    TTF_Font* m_drawing = nullptr;
    mutable std::mutex m_drawingMutex;
    mutable std::unordered_map<char32_t, int> m_alone;
};

}
