#pragma once
#include "engine/draw/Picture.h"
#include <unordered_map>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class Atlas;

// Where a picture's pixels lie on a texture.
struct PictureRegion {
    SDL_Texture* texture = nullptr;
    // Texture places of the picture's lower left corner, and the way from there to its upper right one.
    Vec2 origin;
    Vec2 span;
    // The size of one pixel, in shares of the picture.
    Vec2 pixel;
    // The shares of the picture that lie on the texture; what is outside is clear.
    Rect bounds;
};

// All that can be painted: the drawings below content/art, and pixels that the program makes.
class Pictures {
public:
    Pictures(SDL_Renderer& renderer, std::string artFolder);
    ~Pictures();

    // Nothing, if there is no such file. Names are as in Picture::GetName.
    const Picture* Find(ImageName name);
    // Throws, naming the file, if there is none.
    const Picture& Get(ImageName name);
    // Pixels such as letters, shown in the given size. They leave the atlas when the picture is dropped, which must
    // happen before Pictures ends.
    std::unique_ptr<Picture> Make(const Pixels& pixels, Vec2 size);
    // A white square for plain colours.
    const Picture& GetPlain() const { return *m_plain; }

    // Begins a new frame: pictures that were loaded meanwhile arrive.
    void Update();
    std::uint64_t GetFrame() const { return m_frame; }
    std::size_t GetTextureBytes() const;

    // The pixels that suit the size on screen best; nothing while none have arrived.
    const PictureRegion* Locate(const Picture& picture, float pixelsPerUnit);
    // Whether colours are multiplied with alpha. It keeps edges clean, but SDL's software renderer cannot do it.
    bool IsPremultiplied() const { return m_premultiplied; }

private:
    friend class Picture;
    friend class PictureSet;
    void ReadMargins();
    std::string GetFile(ImageName name) const;
    void Release(Picture::Version& version);

    SDL_Renderer& m_renderer;
    std::string m_artFolder;
    bool m_premultiplied = false;
    std::uint64_t m_frame = 1;
    std::unique_ptr<Atlas> m_atlas;
    std::unordered_map<ImageName, std::unique_ptr<Picture>> m_pictures;
    std::unordered_map<ImageName, Margins> m_margins;
    std::unique_ptr<Picture> m_plain;
};

// Asks for the pictures of a screen before it opens, and keeps them at hand as long as it lives.
class PictureSet {
public:
    PictureSet(Pictures& pictures, const std::vector<ImageName>& names);
    PictureSet(const PictureSet&) = delete;
    PictureSet& operator=(const PictureSet&) = delete;
    ~PictureSet();

    bool IsReady() const { return GetProgress() >= 1; }
    // From 0 to 1, for a loading bar.
    float GetProgress() const;

private:
    Pictures& m_owner;
    std::vector<const Picture*> m_pictures;
};

}
