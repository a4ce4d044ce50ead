#pragma once
#include <functional>
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

// Smears what is painted. It is painted small, smeared there and stretched again, which looks the same and costs little.
class Blur {
public:
    explicit Blur(SDL_Renderer& renderer);
    Blur(const Blur&) = delete;
    Blur& operator=(const Blur&) = delete;
    ~Blur();

    // Lets paint fill a target in place of the screen, and smears it by so many of the screen's pixels. The result is
    // smaller than the screen and holds until the next call. Where things are painted afterwards stays as it was.
    SDL_Texture& Apply(int width, int height, float radius, const std::function<void()>& paint);

    // Gives the last result away, to be kept.
    SDL_Texture* TakeResult();

private:
    struct Target {
        SDL_Texture* texture = nullptr;
        int width = 0;
        int height = 0;
    };
    // Makes what follows be painted into a texture of this size that is not the source.
    Target Use(int width, int height, const Target& source);
    void Smear(const Target& from, float distance);
    void DropTargets();

    SDL_Renderer& m_renderer;
    // Kept from frame to frame, as long as the screen keeps its size.
    std::vector<Target> m_targets;
    int m_width = 0;
    int m_height = 0;
    Target m_result;
};

}
