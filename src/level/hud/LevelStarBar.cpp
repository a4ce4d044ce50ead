/*
 * Turns the score into a bar fill and a number of stars. SetupLimits must come first, as it gives
 * the score limits and the places of the marks that the fill is computed from. UpdateFillAmount
 * then moves the bar at once, while new stars fly as particles and light their marks when they
 * vanish. So there are two counts: stars earned and stars seen.
 */
#include "level/hud/LevelStarBar.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/turn/PlayerShot.h"
#include "ui/effects/ParticleFlowEffect.h"

using namespace engine;

namespace zarn {

static const ComponentType<LevelStarBar> TYPE;

namespace {

// How far left of the fill the marks' places are counted from.
constexpr float FILL_START = 25;
constexpr float STAR_RATE = 0.8F;
constexpr float STAR_FLIGHT_TIME = 3;
// Stars come from the lower middle of the grid, even if the points were won at its edge.
constexpr float STAR_MAX_X_OFFSET = 1.5F;
constexpr float STAR_MAX_Y = 3;

// An empty or reversed range counts as fully passed, which also keeps the division from zero.
float GetShare(int value, int from, int to) { return to > from ? static_cast<float>(value - from) / static_cast<float>(to - from) : 1; }

}

void LevelStarBar::Inject(Container& container) { container.Get(m_templates, m_particleFlow); }

void LevelStarBar::OnCreated()
{
    // Its level hides it before the first frame lays it out, and sets the limits then.
    m_barFill->GetObject().Get<Element>()->UpdateLayout();
}

void LevelStarBar::OnStarted()
{
    m_barFill->SetFill(GetProgressBarPosition(m_lastUpdatedScore));
    for (std::size_t i = 0; i < m_stars.size(); i++)
        m_stars[i]->SetAlpha(static_cast<int>(i) < m_gainedStarsVisual ? 1 : 0);
    Listen<GameSignals::PlayerShotResultCalculated>([this](const PlayerShot& shot) { ScoreSourceUpdated(shot); });
}

void LevelStarBar::SetupLimits(int goal1, int goal2, int goal3)
{
    m_gainedStars = 0;
    m_limits = {goal1, goal2, goal3};
    const float width = m_barFill->GetObject().Get<Element>()->GetRect().GetSize().x;
    // A mark at 225 on a bar 400 wide gets (225 - 25) / 400 = 0.5.
    for (std::size_t i = 0; i < m_starParents.size(); i++)
        m_starPositions[i] = (m_starParents[i]->GetAnchoredPosition().x - FILL_START) / width;
}

// Each stretch between two marks has its own scale. With limits 100, 200, 400 and marks at 0.3,
// 0.6, 0.9, a score of 300 is half of the last stretch: 0.6 + 0.3 * 0.5 = 0.75.
float LevelStarBar::GetProgressBarPosition(int score) const
{
    const auto [limit1, limit2, limit3] = m_limits;
    const auto [star1, star2, star3] = m_starPositions;
    float position = 0;
    if (score <= limit1)
        position = GetShare(score, 0, limit1) * star1;
    else if (score <= limit2)
        position = Lerp(star1, star2, GetShare(score, limit1, limit2));
    else
        position = star2 + (star3 - star2) * GetShare(score, limit2, limit3);
    // Beyond the third limit the share exceeds 1 and the bar goes on past the last mark, until it
    // is full.
    return std::clamp(position, 0.0F, 1.0F);
}

int LevelStarBar::GetStars(int score) const
{
    // A level without limits has no stars to give.
    if (m_limits[2] <= 0)
        return 0;
    // From the top down, so that the highest limit reached decides: with 100, 200 and 400, a score
    // of 250 fails for 3 and returns 2.
    for (int stars = 3; stars > 0; stars--)
        if (score >= m_limits[static_cast<std::size_t>(stars - 1)])
            return stars;
    return 0;
}

int LevelStarBar::UpdateFillAmount(int score)
{
    if (score < m_lastUpdatedScore)
        LogWarning(FormatText("New score {0} < old score {1}", score, m_lastUpdatedScore));
    // The fill does not run back; an equal or lower score returns the stars already counted.
    if (score <= m_lastUpdatedScore)
        return m_gainedStars;
    m_lastUpdatedScore = score;
    m_barFill->SetFill(GetProgressBarPosition(score));
    const int stars = GetStars(score);
    // Only stars new since the last call fly, so a leap from 1 to 3 sends two. With the stream
    // disabled they are still counted, but no mark is lit by them.
    if (stars > m_gainedStars && !m_starStreamDisabled)
        AnimateStarStream(stars - m_gainedStars);
    m_gainedStars = stars;
    return stars;
}

void LevelStarBar::AnimateStarStream(int starCount)
{
    Random& random = GetRuntime().GetRandom();
    const Vec2 start = m_scoreSourceMidPoint + Vec2{random.Range(-0.7F, 0.7F), random.Range(-0.7F, 0.7F)};
    // All of them head for the middle mark. Two stars get 2 * 0.8 + 3 = 4.6 seconds.
    m_particleFlow->CreateEffect({
        .particle = m_useTrophiesInsteadOfStars ? m_trophyParticle : m_starParticle,
        .parent = &GetObject(),
        .spawnPosition = start,
        .attractionPoint = m_stars[1]->GetObject().GetWorldPosition(),
        .particlesCount = starCount,
        .rate = STAR_RATE,
        .timeLimit = static_cast<float>(starCount) * STAR_RATE + STAR_FLIGHT_TIME,
        .allowOrbiting = false,
        .maxVelocity = 15,
        .gravityFactor = 1,
        .initialIdleTime = 1,
        .initialVelocityFactor = 0.2F,
        .sizeByDistanceAndLifeTime = m_starSizeByLifeDistance,
        .onDespawnParticle = {*this, [this] { IncrementVisualStars(); }},
    });
}

void LevelStarBar::IncrementVisualStars()
{
    // Comes once for each particle that vanishes, so the marks light up from the first to the
    // last. The count may pass the number of marks; the return keeps the index inside the array.
    if (++m_gainedStarsVisual > static_cast<int>(m_stars.size()))
        return;
    Image& star = *m_stars[static_cast<std::size_t>(m_gainedStarsVisual - 1)];
    star.SetAlpha(1);
    m_templates->Create(m_starReceivedEffect, star.GetObject());
}

void LevelStarBar::SetSpriteForStars(ImageName sprite)
{
    for (const Ref<Image>& star : m_stars)
        star->SetPicture(sprite);
    for (const Ref<Image>& place : m_emptyPlaces)
        place->SetPicture(m_emptyTrophy);
    m_useTrophiesInsteadOfStars = true;
}

void LevelStarBar::ScoreSourceUpdated(const PlayerShot& shot)
{
    // A shot without a match leaves the former starting place as it is.
    if (shot.matchedItems == 0)
        return;
    // A centre at (4, 5) becomes (1.5, 3). Downwards there is no bound.
    m_scoreSourceMidPoint = {std::clamp(shot.centerOfItems.x, -STAR_MAX_X_OFFSET, STAR_MAX_X_OFFSET), std::min(shot.centerOfItems.y, STAR_MAX_Y)};
}

}
