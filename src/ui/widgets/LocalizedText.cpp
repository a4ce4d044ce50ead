/*
 * Looks up the string for its key and writes it into the Text on the same object, on creation and
 * again after each change of the key.
 */
#include "ui/widgets/LocalizedText.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<LocalizedText> TYPE;

void LocalizedText::Inject(Container& container) { m_localization = container.Find<ILocalization>(); }

void LocalizedText::SetLocalizationKey(std::string localizationId)
{
    m_localizationId = std::move(localizationId);
    Localize();
}

void LocalizedText::Localize()
{
    // The pointer may be null, as Inject does not insist on the service; the text then stays as it
    // was.
    if (m_localization)
        GetObject().Get<Text>()->SetText(m_localization->GetString(m_localizationId));
    else
        LogError("Localization is not injected in " + GetObject().GetName());
}

}
