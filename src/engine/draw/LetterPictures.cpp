/*
 * Keeps white pictures of letters and their soft edges, one for each mix of glyph, size and reach.
 * Get starts a job for a new key and gives nothing until its picture is there; threads run Draw,
 * and Tick hands finished jobs to Accept, which makes the pictures. Whatever is dropped raises a
 * count, by which holders learn that their pointers may be void.
 */
#include "engine/draw/LetterPictures.h"
#include "engine/core/Log.h"
#include "engine/draw/Pictures.h"
#include <algorithm>
#include <cmath>
#include <vector>

namespace engine {

namespace {

// Reaches are kept in steps this fine.
constexpr float REACH_STEPS = 200;

// Two thirds of their part of the shared texture, and as many as the fullest screen of Chinese texts has.
constexpr float MANY_PIXELS = 2'000'000;
// Whenever letters are dropped, all texts look for theirs anew. So many go at once, but none that was just seen.
constexpr std::uint64_t FRAMES_BETWEEN_CLEANINGS = 32;
constexpr float SHARE_KEPT = 0.7F;

// Enough for a screen full of Japanese to be there before its opening is over.
constexpr unsigned THREADS = 3;
// What may go to the graphics card in one frame without being felt.
constexpr int LETTERS_PER_FRAME = 30;

}

LetterPictures::LetterPictures(Pictures& pictures, const Fonts& fonts)
    : m_pictures(pictures)
    , m_fonts(fonts)
    , m_losses(pictures.Lost.Listen([this] { DropAll(); }))
    , m_workshop(THREADS, [this](Job& job) { Draw(job); })
{
}

LetterPictures::~LetterPictures() = default;

const LetterPicture* LetterPictures::GetEdge(char32_t letter, int pixels, float reach)
{
    // At least one step, because 0 stands for the letter itself: a reach of 0.002 would round to
    // it.
    return Get(letter, pixels, std::max(static_cast<int>(std::lround(reach * REACH_STEPS)), 1));
}

const LetterPicture* LetterPictures::Get(char32_t letter, int pixels, int reach)
{
    const Fonts::Glyph glyph = m_fonts.GetGlyph(letter);
    // The reach has the lowest 8 bits and must stay below 256; LetterShape::REACH, 0.16, makes 32
    // steps. The pixels have the 24 bits above, the glyph the upper half.
    const Key key = static_cast<Key>(glyph) << 32 | static_cast<Key>(pixels) << 8 | static_cast<Key>(reach);
    // The empty entry marks the letter as begun, so asking again in later frames starts no second
    // job.
    const auto [known, isNew] = m_letters.try_emplace(key);
    if (isNew) {
        Job job{.key = key, .glyph = glyph, .pixels = pixels, .reach = reach};
        if (m_pictures.IsPatient()) {
            Draw(job);
            Accept(job);
        } else {
            m_workshop.Start(std::move(job));
        }
    }
    return known->second.picture ? &known->second : nullptr;
}

// Runs on the workshop's threads, so it touches only its job and the drawing of the fonts.
void LetterPictures::Draw(Job& job) const
{
    const auto size = static_cast<float>(job.pixels);
    const LetterMask mask
        = job.reach == 0 ? m_fonts.DrawLetter(job.glyph, size) : m_fonts.DrawEdge(job.glyph, size, static_cast<float>(job.reach) / REACH_STEPS);
    job.foot = mask.foot;
    job.white = {.width = mask.width, .height = mask.height, .rgba = {}};
    job.white.rgba.resize(mask.coverage.size() * 4, 255);
    for (std::size_t i = 0; i < mask.coverage.size(); i++)
        job.white.rgba[4 * i + 3] = mask.coverage[i];
}

void LetterPictures::Accept(const Job& job)
{
    const auto wanted = m_letters.find(job.key);
    // The entry may have been dropped while the job ran, or asked for anew and filled by another
    // job.
    if (wanted == m_letters.end() || wanted->second.picture)
        return;
    const auto size = static_cast<float>(job.pixels);
    const Vec2 extent{static_cast<float>(job.white.width), static_cast<float>(job.white.height)};
    // The foot is measured down from the top, the area up from the foot. A mask of 20 by 30 with
    // its foot at (2, 25) reaches from (-2, -5) to (18, 25).
    const Vec2 corner{-job.foot.x, job.foot.y - extent.y};
    wanted->second = {m_pictures.Make(job.white, extent), {corner / size, (corner + extent) / size}};
}

const Picture* LetterPictures::GetIcon(const std::string& name)
{
    const Picture* icon = m_pictures.Find(ImageName("ui/icon-" + name));
    if (!icon)
        LogWarning("a text shows the icon '" + name + "', which does not exist");
    return icon;
}

void LetterPictures::DropAll()
{
    m_letters.clear();
    m_dropCount++;
}

void LetterPictures::Tick()
{
    for (int i = 0; i < LETTERS_PER_FRAME; i++) {
        const std::shared_ptr<Job> job = m_workshop.TakeFinished();
        if (!job)
            break;
        Accept(*job);
    }
    if (m_pictures.GetFrame() % FRAMES_BETWEEN_CLEANINGS == 0)
        DropOld();
}

void LetterPictures::DropOld()
{
    struct Drawn {
        std::uint64_t lastPainted = 0;
        Key key = 0;
        float pixels = 0;
    };
    std::vector<Drawn> all;
    float pixels = 0;
    for (const auto& [key, letter] : m_letters) {
        if (!letter.picture)
            continue;
        const Vec2 size = letter.picture->GetSize();
        pixels += all.emplace_back(letter.picture->GetLastPainted(), key, size.x * size.y).pixels;
    }
    if (pixels <= MANY_PIXELS)
        return;
    std::ranges::sort(all, {}, &Drawn::lastPainted);
    for (const Drawn& oldest : all) {
        // The oldest come first, so one painted lately ends the loop, even if too many pixels
        // remain: in frame 320 a letter last painted in 288 goes, one from 289 stays.
        if (pixels <= MANY_PIXELS * SHARE_KEPT || oldest.lastPainted + FRAMES_BETWEEN_CLEANINGS > m_pictures.GetFrame())
            break;
        pixels -= oldest.pixels;
        m_letters.erase(oldest.key);
        m_dropCount++;
    }
}

}
