#pragma once
#include "ui/dialogs/PopupGenericChoice.h"
#include <string>

namespace zarn {

class GameConfig;
class ZarnInventory;
struct GameStateObject;

// The player has none of a power-up left, and can buy some.
class PopupOutOfPowerUps : public PopupGenericChoice {
public:
    using PopupGenericChoice::Open;
    struct Properties {
        // When they were bought.
        engine::Callback<> onContinueWithMoreBoosters = {};
        std::string inGameProductId = {};
    };

    void Open(const Properties& properties);

private:
    void Inject(engine::Container& container) override;
    void Buy(const Properties& properties);
    BOOST_DESCRIBE_CLASS(PopupOutOfPowerUps, (PopupGenericChoice), (), (), ())

    const GameConfig* m_gameConfig = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    ZarnInventory* m_inventory = nullptr;
};

}
