/*
 * Shows a count against a price as a fill, a text and signs for having enough. Both numbers are
 * kept, because CollectionCharacter reads them back to count on from where the bar stands.
 */
#include "screens/team/CharacterUpgradeProgressBar.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<CharacterUpgradeProgressBar> TYPE;

void CharacterUpgradeProgressBar::Inject(Container& container) { container.Get(m_localization); }

void CharacterUpgradeProgressBar::SetValues(int materialsNow, int materialsReq)
{
    m_materialsNow = materialsNow;
    m_materialsReq = materialsReq;
    const bool isEnough = materialsNow >= materialsReq;
    ShowEnough(isEnough);
    if (m_autoArrowIcon)
        m_arrowIcon->SetActive(isEnough);
    // With 3 of 10 the text reads "3/10"; from 10 on it can call for the upgrade instead.
    m_counterText->SetText(isEnough && m_showUpgradeTextWhenFull ? m_localization->GetString("popup.characterdetail.upgrade")
                                                                 : FormatText("{0}/{1}", materialsNow, materialsReq));
    // A price of 0 would divide by zero, so the fill then stays as it was. More than enough still
    // fills the bar just once.
    if (materialsReq > 0)
        m_progressBarFill->SetFill(std::clamp(static_cast<float>(materialsNow) / static_cast<float>(materialsReq), 0.0F, 1.0F));
}

void CharacterUpgradeProgressBar::SetToMax()
{
    // Nothing is left to pay for, so both getters answer 0 from here on.
    m_materialsNow = 0;
    m_materialsReq = 0;
    ShowEnough(false);
    m_progressBarFill->SetFill(1);
    m_counterText->SetText(m_localization->GetString("popup.characterdetail.max"));
}

void CharacterUpgradeProgressBar::ShowEnough(bool isEnough)
{
    m_fullBar->SetActive(isEnough);
    if (m_glow)
        m_glow->SetActive(isEnough);
}

void CharacterUpgradeProgressBar::SetArrowIconActive(bool active)
{
    // Otherwise the next SetValues would set the arrow by the count again.
    m_autoArrowIcon = false;
    m_arrowIcon->SetActive(active);
}

}
