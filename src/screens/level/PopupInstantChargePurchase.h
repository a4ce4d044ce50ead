#pragma once
#include "ui/dialogs/PopupGenericChoice.h"

namespace zarn {

class CharacterConfig;
class GameConfig;
class ZarnInventory;

// Sells a character's full charge, in the middle of a level.
class PopupInstantChargePurchase : public PopupGenericChoice {
public:
    using PopupGenericChoice::Open;
    struct Properties {
        // When it has closed.
        engine::Callback<> onInstantChargePurchased = {};
        const CharacterConfig* characterConfig = nullptr;
        bool isFree = false;
        // The player cannot leave without it.
        bool forceUse = false;
    };

    void Open(const Properties& properties);

private:
    void Inject(engine::Container& container) override;
    void Buy(const Properties& properties);
    BOOST_DESCRIBE_CLASS(PopupInstantChargePurchase, (PopupGenericChoice), (), (), ())

    const GameConfig* m_gameConfig = nullptr;
    ZarnInventory* m_inventory = nullptr;
};

}
