/*
 * Writes three losses with a minus sign, so that 3 reads "-3", and shows each icon only for a
 * count above zero.
 */
#include "ui/widgets/LossesWidget.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<LossesWidget> TYPE;

void LossesWidget::SetUp(int hearts, int stars, int trophies)
{
    Show(m_hearts, hearts);
    Show(m_stars, stars);
    Show(m_trophies, trophies);
}

void LossesWidget::Show(const Loss& loss, int count)
{
    loss.icon->SetActive(count > 0);
    loss.count->SetText("-" + std::to_string(count));
}

}
