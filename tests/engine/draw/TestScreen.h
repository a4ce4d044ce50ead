#pragma once
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "tests/Folders.h"

namespace engine {

// A small screen in memory whose pixels can be looked at.
class TestScreen : public Screen {
public:
    // One canvas unit on the screen, with the origin in its middle.
    static constexpr Transform CANVAS{{View::CANVAS_UNIT, 0}, {0, View::CANVAS_UNIT}, {0, 0}};

    explicit TestScreen(int width = 270, int height = 480)
        : Screen({.width = width, .height = height, .headless = true, .artFolder = CONTENT_FOLDER + "/art"})
    {
    }

    const Picture& Get(const char* name) { return GetPictures().Get(ImageName(name)); }

    void Photograph()
    {
        Show();
        m_photograph = GetPainter().Photograph();
    }

    // What the photograph shows at a place of the canvas.
    Color At(Vec2 place)
    {
        const Vec2 pixel = GetView().WorldToScreen(place * View::CANVAS_UNIT);
        const int index = (m_photograph.height - 1 - static_cast<int>(pixel.y)) * m_photograph.width + static_cast<int>(pixel.x);
        const std::uint8_t* rgba = &m_photograph.rgba.at(static_cast<std::size_t>(index * 4));
        const auto share = [rgba](int channel) { return static_cast<float>(rgba[channel]) / 255; };
        return {share(0), share(1), share(2), share(3)};
    }

private:
    Pixels m_photograph;
};

}
