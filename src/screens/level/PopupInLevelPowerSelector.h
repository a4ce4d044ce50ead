/*
 * Declares a popup that gets its choices and its callback in one set of properties. Whoever opens
 * it lists the types to offer and receives the chosen one through onClosed.
 */
#pragma once
#include "engine/core/Name.h"
#include "foundation/definitions/CharacterType.h"
#include "ui/popups/Popup.h"

namespace engine {
class Templates;
}

namespace zarn {

class CharacterDatabase;

struct InLevelPowerSelectorProperties {
    std::vector<CharacterType> selectees = {};
    // When false, the close button is hidden and the back button does nothing, which leaves the
    // selection buttons as the way out.
    bool allowClosing = true;
    bool showTutorialArrow = false;
    // When it has closed; None if the player chose nobody.
    engine::Callback<CharacterType> onClosed = {};
};

// Lets the player choose whose power a booster borrows.
class PopupInLevelPowerSelector : public PopupWith<InLevelPowerSelectorProperties> {
public:
    void OnBackButtonPress() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    // Reports m_selectedType, so a choice must be stored before Close() is called.
    void OnExitClosing() override;

    engine::Ref<engine::SceneObject> m_selectionContainer;
    engine::TemplateName m_selectionButtonTemplate;
    engine::Ref<engine::SceneObject> m_tutorialArrow;
    BOOST_DESCRIBE_CLASS(PopupInLevelPowerSelector, (Popup), (), (), (m_selectionContainer, m_selectionButtonTemplate, m_tutorialArrow))

    const CharacterDatabase* m_characterDatabase = nullptr;
    engine::Templates* m_templates = nullptr;
    // Written by the pressed button and read when the popup has closed.
    CharacterType m_selectedType = CharacterType::None;
};

}
