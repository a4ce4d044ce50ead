/*
 * Makes a tooltip at the first call and opens the same one again as long as it exists; after it
 * has destroyed itself, the next call makes another. Each call ends by announcing the tooltip with
 * ShowTooltip.
 */
#include "ui/popups/TooltipSpawner.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "ui/PopupSignals.h"

using namespace engine;

namespace zarn {

static const ComponentType<TooltipSpawner> TYPE;

void TooltipSpawner::Inject(Container& container) { container.Get(m_templates); }

void TooltipSpawner::SpawnTooltip()
{
    const bool isNew = !m_cachedTooltip;
    if (isNew)
        m_cachedTooltip = &m_templates->Create<Tooltip>(m_tooltipTemplate, GetObject());
    if (m_data)
        m_cachedTooltip->SetData(*m_data);
    // Comes after SetData, because the side on which it is placed is read from the data.
    if (isNew)
        m_cachedTooltip->PlaceAtAnchor();
    m_cachedTooltip->Open();
    Dispatch<GameSignals::ShowTooltip>(*m_cachedTooltip);
}

void TooltipSpawner::OnDestroyed()
{
    // It stands among the popups, and would stay behind.
    if (m_cachedTooltip)
        m_cachedTooltip->GetObject().Destroy();
}

}
