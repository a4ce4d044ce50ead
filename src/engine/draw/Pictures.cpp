#include "engine/draw/Pictures.h"
#include "engine/core/Files.h"
#include "engine/core/RecordCode.h"
#include "engine/draw/Atlas.h"
#include <SDL_image.h>
#include <cmath>
#include <cstring>
#include <map>

using SliceList = std::map<std::string, std::array<float, 4>>;
template struct engine::Record<SliceList>;

namespace engine {

namespace {

constexpr int RIM = 2;

Vec2 ReadSvgSize(const std::string& head)
{
    const auto number = [&](const char* key) { return std::strtof(head.c_str() + head.find(key) + std::strlen(key), nullptr); };
    return {number(" width=\""), number(" height=\"")};
}

}

struct Picture::Version {
    float sharpness = 0;
    Atlas::Place place;
    PictureRegion region;
};

Picture::Picture(Pictures& owner, ImageName name)
    : m_owner(owner)
    , m_name(name)
{
}

Picture::~Picture()
{
    for (const auto& version : m_versions)
        m_owner.Release(*version);
}

Pictures::Pictures(SDL_Renderer& renderer, std::string artFolder)
    : m_renderer(renderer)
    , m_artFolder(std::move(artFolder))
{
    SDL_RendererInfo info;
    SDL_GetRendererInfo(&renderer, &info);
    m_premultiplied = !(info.flags & SDL_RENDERER_SOFTWARE);
    m_atlas = std::make_unique<Atlas>(renderer, m_premultiplied);
    ReadMargins();
    m_plain = Make({4, 4, std::vector<std::uint8_t>(64, 255)}, {4, 4});
}

Pictures::~Pictures()
{
    m_plain.reset();
    m_pictures.clear();
}

void Pictures::ReadMargins()
{
    for (const std::string folder : {"ui/", "scenery/"})
        for (const auto& [name, sides] : Record<SliceList>::ReadFile(m_artFolder + "/" + folder + "slices.json"))
            m_margins[ImageName(folder + name)] = {sides[0], sides[1], sides[2], sides[3]};
}

std::string Pictures::GetFile(ImageName name) const { return m_artFolder + "/" + name.GetText() + ".svg"; }

const Picture* Pictures::Find(ImageName name)
{
    if (const auto known = m_pictures.find(name); known != m_pictures.end())
        return known->second.get();
    const std::optional<std::string> svg = ReadFile(GetFile(name));
    if (!svg)
        return nullptr;
    std::unique_ptr<Picture> picture(new Picture(*this, name));
    picture->m_size = ReadSvgSize(*svg);
    if (const auto margins = m_margins.find(name); margins != m_margins.end())
        picture->m_margins = margins->second;
    return (m_pictures[name] = std::move(picture)).get();
}

const Picture& Pictures::Get(ImageName name)
{
    if (const Picture* picture = Find(name))
        return *picture;
    throw std::runtime_error(GetFile(name) + ": there is no such picture");
}

std::unique_ptr<Picture> Pictures::Make(const Pixels& pixels, Vec2 size)
{
    std::unique_ptr<Picture> picture(new Picture(*this, {}));
    picture->m_size = size;
    const int width = pixels.width + 2 * RIM;
    const int height = pixels.height + 2 * RIM;
    std::vector<std::uint32_t> argb(static_cast<std::size_t>(width * height));
    for (int y = 0; y < pixels.height; ++y)
        for (int x = 0; x < pixels.width; ++x) {
            const std::uint8_t* from = &pixels.rgba[static_cast<std::size_t>(y * pixels.width + x) * 4];
            const std::uint32_t alpha = from[3];
            const auto channel = [&](int i) { return m_premultiplied ? (from[i] * alpha + 127) / 255 : from[i]; };
            argb[static_cast<std::size_t>((y + RIM) * width + x + RIM)] = alpha << 24 | channel(0) << 16 | channel(1) << 8 | channel(2);
        }
    auto version = std::make_unique<Picture::Version>();
    version->sharpness = static_cast<float>(pixels.width) / size.x;
    const auto free = m_atlas->Take(width, height);
    version->place = free ? *free : m_atlas->TakeNew(width, height);
    m_atlas->Fill(version->place, argb);
    int w = 0;
    int h = 0;
    SDL_QueryTexture(version->place.texture, nullptr, nullptr, &w, &h);
    const Vec2 texture{static_cast<float>(w), static_cast<float>(h)};
    const Vec2 drawn{size.x * version->sharpness, size.y * version->sharpness};
    const auto [page, x, y, placeWidth, placeHeight] = version->place;
    version->region = {page, {static_cast<float>(x + RIM) / texture.x, (static_cast<float>(y + RIM) + drawn.y) / texture.y},
        {drawn.x / texture.x, -drawn.y / texture.y}, {1 / drawn.x, 1 / drawn.y},
        {{-1.5f / drawn.x, -1.5f / drawn.y}, {1 + 1.5f / drawn.x, 1 + 1.5f / drawn.y}}};
    picture->m_versions.push_back(std::move(version));
    return picture;
}

void Pictures::Update()
{
    ++m_frame;
    m_atlas->DropEmpty();
}

std::size_t Pictures::GetTextureBytes() const { return m_atlas->GetBytes(); }

const PictureRegion* Pictures::Locate(const Picture& constant, float pixelsPerUnit)
{
    Picture& picture = const_cast<Picture&>(constant);
    picture.m_lastPainted = m_frame;
    if (picture.m_versions.empty()) {
        const std::string svg = ReadFile(GetFile(picture.m_name)).value();
        const int width = static_cast<int>(std::ceil(picture.m_size.x * pixelsPerUnit));
        SDL_RWops* stream = SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size()));
        SDL_Surface* drawn = IMG_LoadSizedSVG_RW(stream, width, 0);
        SDL_RWclose(stream);
        SDL_Surface* surface = SDL_ConvertSurfaceFormat(drawn, SDL_PIXELFORMAT_RGBA32, 0);
        Pixels pixels{surface->w, surface->h, {}};
        for (int y = 0; y < surface->h; ++y) {
            const auto* row = static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch;
            pixels.rgba.insert(pixels.rgba.end(), row, row + surface->w * 4);
        }
        SDL_FreeSurface(surface);
        SDL_FreeSurface(drawn);
        const auto made = Make(pixels, picture.m_size);
        picture.m_versions = std::move(made->m_versions);
    }
    return &picture.m_versions.front()->region;
}

void Pictures::Release(Picture::Version& version) { m_atlas->GiveBack(version.place); }

PictureSet::PictureSet(Pictures& pictures, const std::vector<ImageName>& names)
    : m_owner(pictures)
{
    for (const ImageName name : names)
        m_pictures.push_back(&m_owner.Get(name));
}

PictureSet::~PictureSet() = default;

float PictureSet::GetProgress() const { return 1; }

}
