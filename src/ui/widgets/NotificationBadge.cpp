/*
 * The spawner makes its badge from a template on the first request and keeps it, so callers can
 * ask for it again to change the text.
 */
#include "ui/widgets/NotificationBadge.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace zarn {

static const ComponentType<NotificationBadge> BADGE;
static const ComponentType<NotificationBadgeSpawner> SPAWNER;

void NotificationBadge::SetText(const std::string& text) { m_text->SetText(text); }

void NotificationBadgeSpawner::Inject(Container& container) { container.Get(m_templates); }

NotificationBadge& NotificationBadgeSpawner::GetBadge()
{
    if (!m_badge)
        m_badge = &m_templates->Create<NotificationBadge>(m_badgeTemplate, GetObject());
    return *m_badge;
}

void NotificationBadgeSpawner::HideBadge()
{
    // The reference is emptied before the object is destroyed, so HasBadge is false at once and
    // the next GetBadge makes a new one.
    if (m_badge)
        std::exchange(m_badge, {})->GetObject().Destroy();
}

}
