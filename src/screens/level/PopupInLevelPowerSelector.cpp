#include "screens/level/PopupInLevelPowerSelector.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/level/PowerSelectionButton.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupInLevelPowerSelector> TYPE;

void PopupInLevelPowerSelector::Inject(Container& container)
{
    Popup::Inject(container);
    m_characterDatabase = &container.Get<CharacterDatabase>();
    m_templates = &container.Get<Templates>();
}

void PopupInLevelPowerSelector::Open(const Properties& properties)
{
    m_properties = properties;
    m_tutorialArrow->SetActive(properties.showTutorialArrow);
    for (const CharacterType type : properties.selectees)
        m_templates->Create<PowerSelectionButton>(m_selectionButtonTemplate, *m_selectionContainer)
            .Initialize(*m_characterDatabase->FindByType(type), *m_localization, {*this, [this, type] {
                                                                                      m_selectedType = type;
                                                                                      Close();
                                                                                  }});
    Popup::Open(Popup::Properties{.showCloseButton = properties.allowClosing, .overlayType = OverlayType::Gray});
}

void PopupInLevelPowerSelector::OnBackButtonPress()
{
    if (m_properties.allowClosing)
        Popup::OnBackButtonPress();
}

void PopupInLevelPowerSelector::OnExitClosing()
{
    Popup::OnExitClosing();
    m_properties.onClosed(m_selectedType);
}

}
