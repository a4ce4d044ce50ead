/*
 * Shows a stat as a row of lit stars. The count set at the start is kept, and the upgrade routine
 * later builds on it: it waits, lights the next star, waits again and puts a marker there.
 */
#include "screens/team/CharacterStatElement.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace zarn {

static const ComponentType<CharacterStatElement> TYPE;

void CharacterStatElement::Inject(Container& container) { container.Get(m_templates); }

void CharacterStatElement::Initialize(std::string_view text, int statCount)
{
    m_text->SetText(text);
    SetStatCount(statCount);
}

void CharacterStatElement::SetStatCount(int statCount)
{
    // With five stars a count of 7 is kept as 5, which CoUpgrade relies on to see that the row is
    // full.
    m_statCount = std::min(statCount, static_cast<int>(m_stars.size()));
    for (int i = 0; const Ref<SceneObject>& star : m_stars)
        star->SetActive(i++ < m_statCount);
}

Routine CharacterStatElement::CoUpgrade()
{
    co_await RealSeconds(m_statAppearanceDelay);
    if (m_statCount == static_cast<int>(m_stars.size()))
        co_return;
    // Taken before the count rises, while m_statCount is still the index of the next unlit star.
    const SceneObject& place = *m_stars[static_cast<std::size_t>(m_statCount)]->GetParent();
    SetStatCount(m_statCount + 1);
    co_await RealSeconds(m_plusOneAppearanceDelay);
    if (!m_plusOneMarker.IsEmpty())
        m_templates->Create(m_plusOneMarker, GetObject()).SetWorldPosition(place.GetWorldPosition());
}

}
