/*
 * Shows hearts, stars and trophies as icons with negative counts, and hides itself when nothing is
 * lost.
 */
#include "screens/level/LossesWidget.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace zarn {

static const ComponentType<LossesWidget> TYPE;

void LossesWidget::SetUp(int hearts, int stars, int trophies)
{
    // The sum tells whether there is a loss only while no count is negative.
    GetObject().SetActive(hearts + stars + trophies > 0);
    Show(m_hearts, hearts);
    Show(m_stars, stars);
    Show(m_trophies, trophies);
    // Without a heart, what is left stands alone in its place.
    constexpr float ALONE = 1.9F;
    // Set on each call, so the icons return to scale 1 when hearts are lost again.
    for (const Loss* loss : {&m_stars, &m_trophies})
        loss->icon->SetScale(hearts > 0 ? 1 : ALONE);
}

void LossesWidget::Show(const Loss& loss, int count)
{
    loss.icon->SetActive(count > 0);
    loss.count->SetText("-" + std::to_string(count));
}

}
