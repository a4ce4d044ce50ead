/*
 * Creates one button for each character type in the properties and remembers the type whose button
 * is pressed. The press only stores the type and closes the popup; the answer goes out later, from
 * OnExitClosing(). Without a press the type is still None.
 */
#include "screens/level/PopupInLevelPowerSelector.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/level/PowerSelectionButton.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupInLevelPowerSelector> TYPE;

void PopupInLevelPowerSelector::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_characterDatabase, m_templates);
}

void PopupInLevelPowerSelector::UpdateView()
{
    m_closeButton->GetObject().SetActive(m_props.allowClosing);
    m_tutorialArrow->SetActive(m_props.showTutorialArrow);
    // The type is captured by value, since the loop variable is gone by the time a button is
    // pressed.
    for (const CharacterType type : m_props.selectees)
        m_templates->Create<PowerSelectionButton>(m_selectionButtonTemplate, *m_selectionContainer)
            .Initialize(*m_characterDatabase->FindByType(type), *m_localization, {*this, [this, type] {
                                                                                      m_selectedType = type;
                                                                                      Close();
                                                                                  }});
}

void PopupInLevelPowerSelector::OnBackButtonPress()
{
    // Otherwise the back button would be a way round the hidden close button.
    if (m_props.allowClosing)
        Popup::OnBackButtonPress();
}

void PopupInLevelPowerSelector::OnExitClosing()
{
    Popup::OnExitClosing();
    // Called last, after the base class has done its part of the closing.
    m_props.onClosed(m_selectedType);
}

}
