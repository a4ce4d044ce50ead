/*
 * Shows the parts whose flag is in the given set, and remembers the set and the interaction for
 * whoever asks later.
 */
#include "ui/widgets/StatusBar.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"

using namespace engine;

namespace zarn {

static const ComponentType<StatusBar> TYPE;

void StatusBar::ShowButtons(Buttons visible, bool interactive)
{
    m_buttonsVisible = visible;
    m_buttonsInteractive = interactive;
    for (const Part& part : m_parts) {
        part.object->SetActive(HasAny(visible, part.button));
        for (Button* button : part.object->GetAllInChildren<Button>())
            button->SetEnabled(interactive);
    }
    // Refill buttons are hidden rather than disabled, and depend on the interaction alone, not on
    // the visible parts.
    for (const Ref<SceneObject>& refill : m_refillButtons)
        refill->SetActive(interactive);
}

}
