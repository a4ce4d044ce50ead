/*
 * Creates the template listed for a background id below this object; the first match wins. Show
 * removes nothing that an earlier call created, so a second call adds another background.
 */
#include "screens/shop/SpecialOfferBackground.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<SpecialOfferBackground> TYPE;

void SpecialOfferBackground::Inject(Container& container) { container.Get(m_templates); }

void SpecialOfferBackground::Show(const std::string& backgroundId)
{
    const auto found = std::ranges::find(m_backgrounds, backgroundId, &BackgroundConfig::backgroundId);
    if (found != m_backgrounds.end())
        m_templates->Create(found->background, GetObject());
}

}
