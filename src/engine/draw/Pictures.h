#pragma once
#include "engine/core/Signal.h"
#include "engine/draw/Picture.h"
#include <string>
#include <unordered_map>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class Atlas;
class PictureLoader;
enum class Urgency;
struct AtlasPage;
struct AtlasPlace;
struct Bitmap;
struct PictureJob;

// Where a picture's pixels lie. Places count in pixels from the page's upper left corner.
struct PictureRegion {
    const AtlasPage* page = nullptr;
    // The picture's lower left corner, and the way from there to its upper right one.
    Vec2 origin;
    Vec2 span;
    // How many clear pixels lie round it.
    float rim = 0;
};

struct PicturesOptions {
    std::string artFolder{};
    // Where finished pictures are kept for the next start; empty for nowhere.
    std::string cacheFolder{};
    // Paints no frame before all its pictures are there: for photographs, which must not depend on the machine's speed. Otherwise a
    // frame only waits when there is nothing to see before it.
    bool waits = false;
};

// All that can be painted: the drawings below content/art, and pixels that the program makes.
class Pictures {
public:
    Pictures(SDL_Renderer& renderer, const PicturesOptions& options);
    Pictures(const Pictures&) = delete;
    Pictures& operator=(const Pictures&) = delete;
    ~Pictures();

    // Nothing, if there is no such file. Names are as in Picture::GetName.
    const Picture* Find(ImageName name);
    // Throws, naming the file, if there is none.
    const Picture& Get(ImageName name);
    // All pictures below a folder, as in "ui", or all there are: "".
    std::vector<ImageName> List(const std::string& folder) const;
    // Draws what may be wanted some day, when there is nothing else to do. Small pictures wait on a texture, others on the disk.
    void Prepare(ImageName name);
    // Pixels such as letters, shown in the given size. They leave the atlas when the picture is dropped, which must
    // happen before Pictures ends.
    std::unique_ptr<Picture> Make(const Pixels& pixels, Vec2 size);
    // A texture that was painted on. It is freed with the picture.
    std::unique_ptr<Picture> Adopt(SDL_Texture& texture, Vec2 size);
    // The graphics card forgets all textures, as it does to games that return from the background. Drawings come back by themselves;
    // whoever made pictures hears of it here, drops them and makes them anew.
    Signal<> Lost;
    void Restore();

    // A white square for plain colors.
    const Picture& GetPlain() const { return *m_plain; }

    // How many pixels a canvas unit has. Pictures are kept in steps from there, so that those in their natural size are
    // as sharp as can be.
    void SetPixelsPerCanvasUnit(float pixels) { m_scale = pixels; }

    // For the painter. Begins a frame; pictures that were loaded meanwhile arrive.
    void Update();
    // The pixels that suit the size on screen best. None while none have arrived; they are then on their way.
    const PictureRegion* Locate(const Picture& picture, float pixelsPerUnit);
    // True if it waited for pictures, so that they can be located now.
    bool WaitForMissing();
    // Whether a frame waits for all that it shows.
    bool IsPatient() const { return m_options.waits; }
    // Whether colors are multiplied with alpha. It keeps edges clean, but SDL's software renderer cannot do it.
    bool IsPremultiplied() const { return m_isPremultiplied; }

    std::uint64_t GetFrame() const { return m_frame; }
    std::size_t GetTextureBytes() const;

private:
    friend class Picture;
    friend class PictureSet;
    using Version = Picture::Version;

    void ReadMargins();
    std::unique_ptr<Picture> MakePlain();
    std::string GetPath(ImageName name) const { return m_options.artFolder + "/" + name.GetText(); }

    // For PictureSet: a picture that is held stays, and is loaded before anybody paints it.
    void Hold(const Picture& picture, float scale);
    void LetGo(const Picture& picture) { picture.m_holders--; }
    bool HasArrived(const Picture& picture) const;

    float GetStep(const Picture& picture, float pixelsPerUnit) const;
    Version& GetVersion(const Picture& picture, float sharpness);
    void Load(const Picture& picture, Version& version, Urgency urgency);
    void LoadExpected(const Picture& picture, float scale, Urgency urgency);
    void Wish(const Picture& picture, float pixelsPerUnit);
    void Accept(PictureJob& job);
    void Store(const Picture& picture, Version& version, const Bitmap& bitmap, Vec2 drawn);
    static void SetPlace(const Picture& picture, Version& version, const AtlasPlace& place, Vec2 drawn);
    AtlasPlace TakePlace(const Picture& picture, int width, int height);
    bool MakeRoom(std::size_t bytes, bool alone);
    void ForgetWishes();
    void Release(const Version& version);

    PicturesOptions m_options;
    bool m_isPremultiplied = false;
    // Nothing is on the screen yet.
    bool m_isBlank = true;
    float m_scale = 1;
    std::uint64_t m_frame = 1;
    std::unique_ptr<Atlas> m_atlas;
    std::unordered_map<ImageName, Margins> m_margins;
    std::unordered_map<ImageName, std::unique_ptr<Picture>> m_pictures;
    std::unique_ptr<Picture> m_plain;
    std::unique_ptr<PictureLoader> m_loader;
};

}
