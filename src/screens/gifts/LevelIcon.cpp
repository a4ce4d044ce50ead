/*
 * Shows a level on a badge and counts it up by one when ChangeLevelNumber is called. The new
 * number comes from the stored one, so SetLevel has to be given the old level beforehand.
 */
#include "screens/gifts/LevelIcon.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace zarn {

static const ComponentType<LevelIcon> TYPE;

void LevelIcon::Inject(Container& container) { container.Get(m_templates); }

void LevelIcon::SetLevel(int level)
{
    m_levelNumber = level;
    m_levelText->SetText(std::to_string(level));
}

void LevelIcon::PlayOutAnimation() { m_animator->Play(ClipName("PlayerLevelUpOut")); }

void LevelIcon::PlayLevelNumberAnimation() { m_levelNumberAnimation->Play(ClipName("PlayerLevelUpNumber")); }

void LevelIcon::PlaySunlightParticles()
{
    // Behind the badge.
    for (const TemplateName& sunlight : m_sunlightParticles)
        m_templates->Create(sunlight, GetObject()).SetAsFirstSibling();
}

void LevelIcon::ChangeLevelNumber()
{
    SetLevel(m_levelNumber + 1);
    m_templates->Create(m_levelNumberParticle, GetObject());
    // The list is emptied before its callbacks run, so one that subscribes again waits for the
    // next change.
    for (const Callback<>& action : std::exchange(m_onLevelNumberChanged, {}))
        action();
}

}
