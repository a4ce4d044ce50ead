#pragma once
#include "ui/dialogs/PopupGenericChoice.h"

namespace zarn {

class GameConfig;
class ZarnInventory;

// No life is left: the player waits for the next one, or buys all of them.
class PopupOutOfLives : public PopupGenericChoice {
public:
    using PopupGenericChoice::Open;
    // One of the two is called, when it has closed.
    struct Properties {
        engine::Callback<> onDidRefillLives = {};
        engine::Callback<> onCancel = {};
    };

    void Open(const Properties& properties);

private:
    void Inject(engine::Container& container) override;
    void Refill(const Properties& properties);
    BOOST_DESCRIBE_CLASS(PopupOutOfLives, (PopupGenericChoice), (), (), ())

    const GameConfig* m_gameConfig = nullptr;
    ZarnInventory* m_inventory = nullptr;
};

}
