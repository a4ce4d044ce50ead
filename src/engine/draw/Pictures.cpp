#include "engine/draw/Pictures.h"
#include "engine/core/RecordCode.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/PictureLoader.h"
#include <SDL_render.h>
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <utility>

using SliceList = std::map<std::string, std::array<float, 4>>;
template struct engine::Record<SliceList>;

namespace fs = std::filesystem;

namespace engine {

namespace {

// Room for the textures of one screen. Render targets come on top.
constexpr std::size_t MOST_BYTES = 60 << 20;
// What may go to the graphics card in one frame, or leave it, without being felt.
constexpr std::size_t BYTES_PER_FRAME = 3 << 20;
// Small pictures make room for others so many at a time, because it takes a look at all of them.
constexpr std::size_t BYTES_AT_ONCE = 1 << 20;
// Clear pixels round every picture in an atlas, so that neighbors do not show at its edges.
constexpr int RIM = 2;
// The greatest width and height that every graphics card takes, and the most pixels that one picture may take from the others. What was drawn
// small and fills the screen is a soft light, or on its way to its place.
constexpr float LARGEST_SIDE = 4096;
constexpr float MOST_PIXELS = 4'200'000;
constexpr float MOST_PIXELS_OF_SMALL = 600'000;
constexpr int MOST_PIXELS_BETWEEN_OTHERS = 40'000;

// Buttons, icons and the like, which any screen may show: together they take half of the room.
constexpr float SMALL_AREA = 256 * 256;

constexpr float STEPS_PER_DOUBLING = 4;
// Smaller ones would save nothing.
constexpr float SMALLEST_SCALE = 1 / 16.0F;
// A new picture is only made when its size on the screen has been the same for so many frames, not while it grows.
constexpr std::uint64_t PATIENCE = 10;
constexpr std::uint64_t FRAMES_BETWEEN_CLEANINGS = 64;

// How badly pixels of this sharpness suit a size on the screen: 0 is perfect, and above 1 better ones are worth drawing.
// Magnified pixels look worse than those that are made smaller.
float GetMisfit(float sharpness, float pixelsPerUnit)
{
    const float ratio = sharpness / pixelsPerUnit;
    return ratio < 1 ? (1 / ratio - 1) / 0.12F : (ratio - 1) / 0.25F;
}

}

struct Picture::Version {
    float sharpness = 0;
    std::shared_ptr<PictureJob> job{};
    // None until its pixels have arrived.
    std::optional<AtlasPlace> place{};
    PictureRegion region{};
    std::uint64_t lastPainted = 0;
    // Since when, and until when, it was asked for without a break.
    std::uint64_t firstWished = 0;
    std::uint64_t lastWished = 0;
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

Pictures::Pictures(SDL_Renderer& renderer, const PicturesOptions& options)
    : m_options(options)
{
    SDL_RendererInfo info;
    SDL_GetRendererInfo(&renderer, &info);
    m_isPremultiplied = !(info.flags & SDL_RENDERER_SOFTWARE);
    m_atlas = std::make_unique<Atlas>(renderer, m_isPremultiplied);
    m_loader = std::make_unique<PictureLoader>(options.cacheFolder, [premultiplied = m_isPremultiplied](PictureJob& job) {
        if (premultiplied)
            Premultiply(job.bitmap);
        if (!job.file.IsLarge())
            job.bitmap = AddRim(job.bitmap, RIM);
    });
    ReadMargins();
    m_plain = MakePlain();
}

Pictures::~Pictures()
{
    m_plain.reset();
    m_pictures.clear();
}

void Pictures::ReadMargins()
{
    for (const std::string folder : {"ui/", "scenery/"})
        for (const auto& [name, sides] : Record<SliceList>::ReadFile(m_options.artFolder + "/" + folder + "slices.json"))
            m_margins[ImageName(folder + name)] = {sides[0], sides[1], sides[2], sides[3]};
}

std::unique_ptr<Picture> Pictures::MakePlain()
{
    constexpr int SIDE = 32;
    return Make({SIDE, SIDE, std::vector<std::uint8_t>(SIDE * SIDE * 4, 255)}, {SIDE, SIDE});
}

const Picture* Pictures::Find(ImageName name)
{
    if (const auto known = m_pictures.find(name); known != m_pictures.end())
        return known->second.get();
    const std::optional<PictureFile> file = PictureFile::Find(GetPath(name));
    if (!file)
        return nullptr;
    std::unique_ptr<Picture> picture(new Picture(*this, name));
    picture->m_size = file->GetSize();
    picture->m_isLarge = file->IsLarge();
    picture->m_file = std::make_unique<PictureFile>(*file);
    if (const auto margins = m_margins.find(name); margins != m_margins.end())
        picture->m_margins = margins->second;
    return (m_pictures[name] = std::move(picture)).get();
}

const Picture& Pictures::Get(ImageName name)
{
    if (const Picture* picture = Find(name))
        return *picture;
    throw std::runtime_error(GetPath(name) + ": there is no such picture");
}

std::vector<ImageName> Pictures::List(const std::string& folder) const
{
    const fs::path art(m_options.artFolder);
    std::vector<ImageName> names;
    std::error_code error;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(art / folder, error))
        if (entry.path().extension() == ".svg" || entry.path().extension() == ".png")
            names.emplace_back(entry.path().lexically_relative(art).replace_extension().generic_string());
    std::ranges::sort(names);
    return names;
}

std::unique_ptr<Picture> Pictures::Make(const Pixels& pixels, Vec2 size)
{
    std::unique_ptr<Picture> picture(new Picture(*this, {}));
    picture->m_size = size;
    // It is new, not forgotten.
    picture->m_lastPainted = m_frame;
    Bitmap bitmap{pixels.width, pixels.height, {}};
    bitmap.argb.resize(pixels.rgba.size() / 4);
    for (std::size_t i = 0; i < bitmap.argb.size(); i++) {
        const std::uint8_t* rgba = &pixels.rgba[4 * i];
        bitmap.argb[i] = static_cast<std::uint32_t>(rgba[3] << 24 | rgba[0] << 16 | rgba[1] << 8 | rgba[2]);
    }
    if (m_isPremultiplied)
        Premultiply(bitmap);
    Version& version = GetVersion(*picture, static_cast<float>(pixels.width) / size.x);
    Store(*picture, version, AddRim(bitmap, RIM), {static_cast<float>(pixels.width), static_cast<float>(pixels.height)});
    return picture;
}

std::unique_ptr<Picture> Pictures::Adopt(SDL_Texture& texture, Vec2 size)
{
    std::unique_ptr<Picture> picture(new Picture(*this, {}));
    picture->m_size = size;
    picture->m_isLarge = true;
    const AtlasPlace place = m_atlas->Adopt(texture);
    const Vec2 pixels{static_cast<float>(place.page->width), static_cast<float>(place.page->height)};
    SetPlace(*picture, GetVersion(*picture, pixels.x / size.x), place, pixels);
    return picture;
}

void Pictures::Restore()
{
    Lost.Dispatch();
    for (const auto& [name, picture] : m_pictures)
        std::erase_if(picture->m_versions, [this](const auto& version) {
            const bool isLost = version->place.has_value();
            if (isLost)
                Release(*version);
            return isLost;
        });
    m_atlas->Restore();
    // Others keep the address of the old one.
    m_plain->m_versions.swap(MakePlain()->m_versions);
    for (const auto& [name, picture] : m_pictures)
        if (picture->m_holders > 0)
            LoadExpected(*picture, 1, Urgency::Expected);
    m_isBlank = true;
}

void Pictures::Update()
{
    m_frame++;
    // For a moment two scenes need their pictures, the one that ends and the one that begins.
    if (m_atlas->GetBytes() > MOST_BYTES)
        MakeRoom(m_atlas->GetBytes() - MOST_BYTES, true);
    std::size_t bytes = m_atlas->DropUnused();
    if (m_frame % FRAMES_BETWEEN_CLEANINGS == 0)
        ForgetWishes();
    const auto countBytes = [](const PictureJob& job) { return job.bitmap.argb.size() * 4; };
    // One that is larger than that comes alone.
    const auto mayCome = [&](const PictureJob& job) { return bytes == 0 || bytes + countBytes(job) <= BYTES_PER_FRAME; };
    while (std::shared_ptr<PictureJob> job = m_loader->TakeFinished(mayCome)) {
        Accept(*job);
        bytes += countBytes(*job);
        m_loader->Discard(std::move(job));
    }
}

const PictureRegion* Pictures::Locate(const Picture& picture, float pixelsPerUnit)
{
    picture.m_lastPainted = m_frame;
    Version* best = nullptr;
    for (const auto& version : picture.m_versions)
        if (version->place && (!best || GetMisfit(version->sharpness, pixelsPerUnit) < GetMisfit(best->sharpness, pixelsPerUnit)))
            best = version.get();
    if (!best || GetMisfit(best->sharpness, pixelsPerUnit) > 1)
        Wish(picture, pixelsPerUnit);
    if (!best)
        return nullptr;
    best->lastPainted = m_frame;
    return &best->region;
}

bool Pictures::WaitForMissing()
{
    const bool isBlank = std::exchange(m_isBlank, false);
    if (!m_options.waits && !isBlank)
        return false;
    bool waited = false;
    while (const std::shared_ptr<PictureJob> job = m_loader->WaitForFinished()) {
        Accept(*job);
        waited = true;
    }
    return waited;
}

std::size_t Pictures::GetTextureBytes() const { return m_atlas->GetBytes(); }

void Pictures::Prepare(ImageName name)
{
    const Picture& picture = Get(name);
    if (picture.m_size.x * picture.m_size.y <= SMALL_AREA)
        LoadExpected(picture, 1, Urgency::Someday);
    else if (picture.m_versions.empty() && !m_options.cacheFolder.empty())
        m_loader->Start(
            {.name = name, .file = *picture.m_file, .sharpness = GetStep(picture, m_scale), .urgency = Urgency::Someday, .isOnlyKept = true});
}

void Pictures::Hold(const Picture& picture, float scale)
{
    picture.m_holders++;
    LoadExpected(picture, scale, Urgency::Expected);
}

bool Pictures::HasArrived(const Picture& picture) const
{
    const auto isOnItsWay = [](const auto& version) { return version->job != nullptr; };
    return picture.m_isBroken || std::ranges::none_of(picture.m_versions, isOnItsWay);
}

float Pictures::GetStep(const Picture& picture, float pixelsPerUnit) const
{
    if (!picture.m_file->IsDrawing())
        return 1;
    const float step = std::ceil(std::log2(std::max(pixelsPerUnit / m_scale, SMALLEST_SCALE)) * STEPS_PER_DOUBLING - 0.1F);
    const Vec2 size = picture.m_size;
    const float most = picture.IsLarge() ? MOST_PIXELS : MOST_PIXELS_OF_SMALL;
    return std::min({m_scale * std::exp2(step / STEPS_PER_DOUBLING), LARGEST_SIDE / std::max(size.x, size.y), std::sqrt(most / (size.x * size.y))});
}

Pictures::Version& Pictures::GetVersion(const Picture& picture, float sharpness)
{
    for (const auto& version : picture.m_versions)
        if (std::abs(version->sharpness - sharpness) < sharpness * 0.001F)
            return *version;
    return *picture.m_versions.emplace_back(new Version{.sharpness = sharpness});
}

void Pictures::Load(const Picture& picture, Version& version, Urgency urgency)
{
    if (version.job)
        m_loader->Hurry(*version.job, urgency);
    else if (!version.place)
        version.job = m_loader->Start({.name = picture.m_name, .file = *picture.m_file, .sharpness = version.sharpness, .urgency = urgency});
}

void Pictures::LoadExpected(const Picture& picture, float scale, Urgency urgency)
{
    // Whoever waits for it waits for every version that is on its way.
    for (const auto& version : picture.m_versions)
        if (version->job)
            return m_loader->Hurry(*version->job, urgency);
    if (std::ranges::none_of(picture.m_versions, [](const auto& version) { return version->place.has_value(); }))
        Load(picture, GetVersion(picture, GetStep(picture, m_scale * scale)), urgency);
}

void Pictures::Wish(const Picture& picture, float pixelsPerUnit)
{
    if (!picture.m_file || picture.m_isBroken)
        return;
    const auto has = [&](auto what) { return std::ranges::any_of(picture.m_versions, what); };
    if (has([](const auto& version) { return version->place.has_value(); })) {
        Version& wished = GetVersion(picture, GetStep(picture, pixelsPerUnit));
        if (wished.place || wished.job)
            return;
        if (wished.lastWished + 1 < m_frame)
            wished.firstWished = m_frame;
        wished.lastWished = m_frame;
        if (m_frame - wished.firstWished >= PATIENCE)
            Load(picture, wished, Urgency::Sharper);
        return;
    }
    for (const auto& version : picture.m_versions)
        if (version->job)
            return Load(picture, *version, Urgency::Missing);
    // What appears tiny is about to grow.
    Load(picture, GetVersion(picture, GetStep(picture, std::max(pixelsPerUnit, m_scale * 0.7F))), Urgency::Missing);
}

void Pictures::Accept(PictureJob& job)
{
    const Picture& picture = *m_pictures.at(job.name);
    const auto version = std::ranges::find_if(picture.m_versions, [&](const auto& one) { return one->job.get() == &job; });
    if (version == picture.m_versions.end())
        return;
    const std::shared_ptr<PictureJob> kept = std::move((*version)->job);
    if (job.bitmap.argb.empty()) {
        picture.m_isBroken = true;
        return;
    }
    const Vec2 whole{static_cast<float>(job.bitmap.width), static_cast<float>(job.bitmap.height)};
    try {
        Store(picture, **version, job.bitmap, picture.IsLarge() ? whole : picture.m_size * job.sharpness);
    } catch (const std::exception& error) {
        // The others can still be painted.
        LogError(job.file.GetPath() + ": " + error.what());
        picture.m_isBroken = true;
    }
}

// The drawn size is the one that the whole picture would have without its rim; the last pixels may be covered in part.
void Pictures::Store(const Picture& picture, Version& version, const Bitmap& bitmap, Vec2 drawn)
{
    const AtlasPlace place = TakePlace(picture, bitmap.width, bitmap.height);
    m_atlas->Fill(place, bitmap);
    SetPlace(picture, version, place, drawn);
    // It is new, not forgotten.
    version.lastPainted = m_frame;
}

void Pictures::SetPlace(const Picture& picture, Version& version, const AtlasPlace& place, Vec2 drawn)
{
    version.place = place;
    const float rim = picture.IsLarge() ? 0 : RIM;
    const Vec2 corner{static_cast<float>(place.x) + rim, static_cast<float>(place.y) + rim};
    version.region = {place.page, {corner.x, corner.y + drawn.y}, {drawn.x, -drawn.y}, rim};
}

AtlasPlace Pictures::TakePlace(const Picture& picture, int width, int height)
{
    const auto countMissing = [this](std::size_t bytes) {
        const std::size_t all = m_atlas->GetBytes() + bytes;
        return all > MOST_BYTES ? all - MOST_BYTES : 0;
    };
    // One shared texture is half of the room; the other half is for those that have their own.
    const auto canExtend = [&] { return !m_atlas->IsFullyGrown() && countMissing(Atlas::GetExtensionBytes()) == 0; };
    if (!picture.m_file) {
        const std::optional<AtlasPlace> place = m_atlas->TakeForLetter(width, height);
        return place ? *place : m_atlas->TakeOwnTexture(width, height);
    }
    const bool alone = picture.IsLarge() || !Atlas::IsShareable(width, height);
    std::optional<AtlasPlace> place = alone ? std::nullopt : m_atlas->Take(width, height);
    // Nearly all others would have to go for one that is much larger than they are.
    if (alone || (!place && width * height > MOST_PIXELS_BETWEEN_OTHERS && !canExtend())) {
        if (const std::size_t missing = countMissing(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4))
            MakeRoom(missing, true);
        return m_atlas->TakeOwnTexture(width, height);
    }
    while (!place && !canExtend() && MakeRoom(BYTES_AT_ONCE, false))
        place = m_atlas->Take(width, height);
    if (place)
        return *place;
    m_atlas->Extend();
    return *m_atlas->Take(width, height);
}

// Frees at least so many bytes, beginning with the pixels that were not painted for the longest time; if wanted only such as have a texture of
// their own, because those on a shared one leave no room for others. False when all of them are needed.
bool Pictures::MakeRoom(std::size_t bytes, bool alone)
{
    struct Unused {
        std::uint64_t lastPainted;
        const Picture* picture;
        const Version* version;
    };
    std::vector<Unused> all;
    for (const auto& [name, picture] : m_pictures) {
        // Of a picture that is held, one version stays.
        const Version* kept = nullptr;
        if (picture->m_holders > 0)
            for (const auto& version : picture->m_versions)
                if (version->place && (!kept || version->lastPainted > kept->lastPainted))
                    kept = version.get();
        // What the last frame shows may still be photographed.
        for (const auto& version : picture->m_versions)
            if (version->place && version.get() != kept && version->lastPainted + 1 < m_frame && !(alone && version->place->page->patches))
                all.push_back({version->lastPainted, picture.get(), version.get()});
    }
    std::ranges::sort(all, {}, &Unused::lastPainted);
    std::size_t freed = 0;
    for (const Unused& unused : all) {
        if (freed >= bytes)
            break;
        const Vec2 size = unused.version->region.span;
        freed += static_cast<std::size_t>(std::abs(size.x * size.y)) * 4;
        Release(*unused.version);
        std::erase_if(unused.picture->m_versions, [&](const auto& version) { return version.get() == unused.version; });
    }
    return freed > 0;
}

void Pictures::ForgetWishes()
{
    for (const auto& [name, picture] : m_pictures)
        std::erase_if(
            picture->m_versions, [this](const auto& version) { return !version->place && !version->job && version->lastWished + 1 < m_frame; });
}

void Pictures::Release(const Version& version)
{
    if (version.place)
        m_atlas->GiveBack(*version.place);
    if (version.job)
        m_loader->Cancel(version.job);
}

}
