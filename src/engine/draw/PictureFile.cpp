/*
 * Finds a picture's file, learns its size from the first bytes alone, and later turns the full
 * content into a bitmap with SDL_image. Find fills in the path, kind and size on which Draw
 * depends. A drawing gets a new first tag that asks for exact pixels, while a PNG is unpacked as
 * it is. A missing file gives an empty result, but one with an unreadable head or content throws.
 * SavePng goes the other way, from pixels to a file.
 */
#include "engine/draw/PictureFile.h"
#include "engine/draw/Picture.h"
#include <SDL_image.h>
#include <array>
#include <charconv>
#include <cmath>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace engine {

namespace {

// Enough for the first tag of a drawing and the header of a PNG.
constexpr std::size_t HEAD = 512;
// In square units: 800 by 500 is just large enough.
constexpr float LARGE_AREA = 400'000;

// Empty when the file cannot be opened, which Find takes as absent. A file shorter than the buffer
// is no error; only the bytes that came are kept.
std::string ReadHead(const std::string& path)
{
    std::string head(HEAD, '\0');
    std::ifstream file(path, std::ios::binary);
    file.read(head.data(), static_cast<std::streamsize>(head.size()));
    head.resize(static_cast<std::size_t>(file.gcount()));
    return head;
}

// The value of an attribute in a drawing's first tag; empty without it.
std::string_view GetAttribute(std::string_view head, std::string_view name)
{
    const std::string_view tag = head.substr(0, head.find('>', head.find("<svg")));
    // The space in front keeps "width" from being found inside "stroke-width". Space, equals sign
    // and quote are the 3 characters added below.
    const std::size_t start = tag.find(" " + std::string(name) + "=\"");
    if (start == std::string_view::npos)
        return {};
    const std::size_t from = start + name.size() + 3;
    return tag.substr(from, tag.find('"', from) - from);
}

// Takes numbers separated by spaces or commas and ignores what follows the last, so "48px" gives
// 48. Too few of them give nothing.
template <std::size_t COUNT> std::optional<std::array<float, COUNT>> ReadNumbers(std::string_view text)
{
    std::array<float, COUNT> numbers;
    for (float& number : numbers) {
        text.remove_prefix(std::min(text.find_first_not_of(" ,"), text.size()));
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error != std::errc())
            return std::nullopt;
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    }
    return numbers;
}

// Unlike the standard functions, this writes a point in every language.
std::string ToText(float number)
{
    std::array<char, 32> text;
    return {text.data(), std::to_chars(text.data(), text.data() + text.size(), number).ptr};
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// A width of 0 means that the content is a PNG. For a drawing, the height of 0 lets the library
// derive it from the width. The stream reads the content where it lies and is closed here, as the
// loading functions leave it open.
Surface Load(const std::string& content, int drawingWidth)
{
    SDL_RWops* stream = SDL_RWFromConstMem(content.data(), static_cast<int>(content.size()));
    SDL_Surface* loaded = drawingWidth ? IMG_LoadSizedSVG_RW(stream, drawingWidth, 0) : IMG_LoadPNG_RW(stream);
    SDL_RWclose(stream);
    if (!loaded)
        return {nullptr, SDL_FreeSurface};
    // Makes each pixel one 32-bit number with alpha in the highest byte, whatever the file held.
    // The result is null if this fails, which the caller has to check.
    Surface result(SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_ARGB8888, 0), SDL_FreeSurface);
    SDL_FreeSurface(loaded);
    return result;
}

}

void SavePng(const Pixels& pixels, const std::string& file)
{
    // SDL only reads them here.
    auto* colors = const_cast<std::uint8_t*>(pixels.rgba.data());
    // The surface borrows the pixels, with rows of width * 4 bytes and no gaps between them.
    const Surface surface(
        SDL_CreateRGBSurfaceWithFormatFrom(colors, pixels.width, pixels.height, 32, pixels.width * 4, SDL_PIXELFORMAT_RGBA32), SDL_FreeSurface);
    if (!surface || IMG_SavePNG(surface.get(), file.c_str()) != 0)
        throw std::runtime_error(file + " cannot be written: " + SDL_GetError());
}

std::optional<PictureFile> PictureFile::Find(const std::string& nameWithoutEnding)
{
    // The drawing wins where both files exist.
    for (const bool isDrawing : {true, false}) {
        PictureFile file;
        file.m_path = nameWithoutEnding + (isDrawing ? ".svg" : ".png");
        file.m_isDrawing = isDrawing;
        const std::string head = ReadHead(file.m_path);
        if (head.empty())
            continue;
        isDrawing ? file.ReadDrawingSize(head) : file.ReadPixelSize(head);
        return file;
    }
    return std::nullopt;
}

void PictureFile::ReadDrawingSize(const std::string& head)
{
    const auto width = ReadNumbers<1>(GetAttribute(head, "width"));
    const auto height = ReadNumbers<1>(GetAttribute(head, "height"));
    if (!width || !height || width->front() <= 0 || height->front() <= 0)
        throw std::runtime_error(m_path + ": the first tag does not tell width and height");
    m_size = {width->front(), height->front()};
}

void PictureFile::ReadPixelSize(const std::string& head)
{
    // Both numbers stand in the first chunk, highest byte first.
    const auto number = [&](std::size_t at) {
        // The bytes 0, 0, 1, 0 give 256. Without the cast, bytes from 128 on could be negative and
        // spoil the higher ones.
        int value = 0;
        for (std::size_t i = at; i < at + 4; i++)
            value = value << 8 | static_cast<std::uint8_t>(head[i]);
        return static_cast<float>(value);
    };
    // The width begins at byte 16 and the height at byte 20, so 24 bytes must be there.
    if (head.size() < 24 || !head.starts_with("\x89PNG"))
        throw std::runtime_error(m_path + ": this is no PNG file");
    m_size = {number(16), number(20)};
}

bool PictureFile::IsLarge() const { return m_size.x * m_size.y >= LARGE_AREA; }

Bitmap PictureFile::Draw(const std::string& content, float sharpness) const
{
    std::string drawing;
    int width = 0;
    if (m_isDrawing) {
        // Rounds up to whole pixels: 33 units at 1.5 are 49.5 and get 50. The small deduction
        // keeps a rounding error just above a whole number from costing another pixel.
        width = static_cast<int>(std::ceil(m_size.x * sharpness - 0.001F));
        const int height = static_cast<int>(std::ceil(m_size.y * sharpness - 0.001F));
        // The library only draws to whole pixels, which would stretch small pictures by up to a pixel. So they get the
        // room to fill their last pixels, and keep their scale.
        auto box = ReadNumbers<4>(GetAttribute(content, "viewBox")).value_or(std::array<float, 4>{0, 0, m_size.x, m_size.y});
        if (!IsLarge()) {
            // For 33 units drawn 50 pixels wide at 1.5, the box grows from 33 to 33.33 units, and
            // 33.33 * 1.5 is 50 again. Large pictures skip this and are stretched to cover their
            // last pixels.
            box[2] *= static_cast<float>(width) / sharpness / m_size.x;
            box[3] *= static_cast<float>(height) / sharpness / m_size.y;
        }
        // Of the old tag only the viewBox lives on; the text from its closing bracket onwards is
        // appended. Without a kept aspect ratio the box fills width and height exactly.
        drawing = "<svg width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(height) + "\" preserveAspectRatio=\"none\" viewBox=\""
            + ToText(box[0]) + " " + ToText(box[1]) + " " + ToText(box[2]) + " " + ToText(box[3]) + "\""
            + content.substr(content.find('>', content.find("<svg")));
    }
    const Surface surface = Load(m_isDrawing ? drawing : content, width);
    if (!surface)
        throw std::runtime_error(m_path + ": this cannot be drawn: " + IMG_GetError());
    Bitmap bitmap{surface->w, surface->h, {}};
    for (int y = 0; y < surface->h; y++) {
        // Rows of a surface may be padded, so each is found by the pitch and copied without its
        // padding.
        const auto* row = reinterpret_cast<const std::uint32_t*>(static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch);
        bitmap.argb.insert(bitmap.argb.end(), row, row + surface->w);
    }
    return bitmap;
}

}
