/*
 * Waits for the signal that its own height was passed, then shows the reward and lets the text
 * grow while the line fades for 1.5 seconds. Only when the fade is done does it announce the
 * experience and destroy its object.
 */
#include "presentation/theme/HeightMilestoneLine.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "presentation/CustomLineRenderer.h"
#include "puzzle/LevelSignals.h"

using namespace engine;

namespace zarn {

static const ComponentType<HeightMilestoneLine> TYPE;

namespace {

constexpr float FADE_SECONDS = 1.5F;

}

void HeightMilestoneLine::Setup(int height, int xpReward)
{
    m_myHeight = height;
    m_myReward = xpReward;
}

void HeightMilestoneLine::OnCreated()
{
    Listen<GameSignals::MilestoneExceeded>([this](int height) { OnMilestoneExceeded(height); });
}

void HeightMilestoneLine::OnMilestoneExceeded(int height)
{
    // The signal carries no more than a height, so each line compares it with its own. The flag
    // keeps a repeated signal from paying twice.
    if (height == m_myHeight && !m_dying)
        FadeAndDie();
}

void HeightMilestoneLine::FadeAndDie()
{
    m_dying = true;
    m_scoreText->SetText(std::to_string(m_myReward) + "XP");
    m_scoreText->GetObject().SetActive(true);
    ScaleTo(m_scoreText->GetObject(), 2, {.seconds = FADE_SECONDS});
    FadeTo(*m_lineRenderer, 0, {.seconds = FADE_SECONDS, .onDone = [this] {
                                    // Sent before the object is destroyed, as both the reward and
                                    // the sending belong to this component.
                                    Dispatch<GameSignals::ExperienceGained>(m_myReward);
                                    GetObject().Destroy();
                                }});
}

}
