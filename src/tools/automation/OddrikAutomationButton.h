#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {
class Input;
}

namespace zarn {

// Marks a button as one that the automation may press, and says what the button is for. Screens carry it in their templates, and know
// nothing else of the automation.
class OddrikAutomationButton : public engine::Component {
public:
    enum class Element {
        // Leads out of the game, or changes nothing: never pressed.
        None = 0,
        GoToLevel = 1,
        GoToCurrentLevel = 2,
        StartLevel = 3,
        GoBackFromLevel = 4,
        SelectCharacter = 5,
        PinataOffer = 100,
        PinataClaim = 101,
        PinataSkip = 102,
        PinataClose = 103,
        PinataPrice = 104,
        QuestsClaim = 105,
        NavigationShop = 200,
        NavigationCharacters = 201,
        NavigationQuests = 202,
        NavigationPinata = 203,
        NavigationClose = 204,
        BuyMoreTurns = 300,
        GiveUp = 301,
        Retry = 302,
        RefillLives = 303,
        ShopBuy = 400,
        ShopClose = 401,
        DismissPopup = 1000,
        // Whatever it is for, it is what the player is to press now.
        ForceClick = 1001,
    };

    Element GetElementType() const { return m_element; }
    void SetElementType(Element element) { m_element = element; }

    // Whether a finger could press it now.
    bool IsClickable() const;
    // Taps it like a finger; nothing happens where none could reach it.
    void Click();

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;

    Element m_element = Element::None;
    BOOST_DESCRIBE_CLASS(OddrikAutomationButton, (Component), (), (), (m_element))

    engine::Input* m_input = nullptr;
};
BOOST_DESCRIBE_ENUM(OddrikAutomationButton::Element, None, GoToLevel, GoToCurrentLevel, StartLevel, GoBackFromLevel, SelectCharacter, PinataOffer,
    PinataClaim, PinataSkip, PinataClose, PinataPrice, QuestsClaim, NavigationShop, NavigationCharacters, NavigationQuests, NavigationPinata,
    NavigationClose, BuyMoreTurns, GiveUp, Retry, RefillLives, ShopBuy, ShopClose, DismissPopup, ForceClick)

}
