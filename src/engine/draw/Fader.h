#pragma once
#include "engine/core/Geometry.h"
#include <SDL_render.h>
#include <vector>

namespace engine {

// Shows all that is painted between Begin and End as one picture that is more or less clear, so that nothing in it shines through what
// lies above it. Groups can hold others.
//
// A graphics card paints the group beside the screen and lays it on. SDL's software renderer cannot lay on what holds clear places
// without dark edges; there the group is painted as it is, and what was below it is laid on again. Both look the same.
class Fader {
public:
    Fader(SDL_Renderer& renderer, bool premultiplied);
    Fader(const Fader&) = delete;
    Fader& operator=(const Fader&) = delete;
    ~Fader();

    // Call it once for each frame, with the size of the screen in pixels.
    void BeginFrame(int width, int height);

    // The area must hold all that the group paints, in pixels from the upper left corner.
    void Begin(const SDL_Rect& area);
    void End(float alpha);

private:
    // One for each group around the present one, and for itself.
    struct Layer {
        SDL_Texture* texture = nullptr;
        SDL_Rect area{};
        // Where its picture goes.
        SDL_Texture* target = nullptr;
        Vec2 scale{};
    };

    SDL_Texture& MakeTexture() const;
    void KeepBelow(Layer& layer) const;
    void DropTextures();

    SDL_Renderer& m_renderer;
    bool m_isPremultiplied;
    int m_width = 0;
    int m_height = 0;
    std::vector<Layer> m_layers;
    std::size_t m_open = 0;
    int m_idleFrames = 0;
};

}
