#pragma once
#include "ui/dialogs/PopupGenericMessage.h"

namespace zarn {

class ZarnInventory;

// Where the player buys gems.
class PopupShop : public PopupGenericMessage {
public:
    // For everybody who sells something for gems. With enough of them, onSuccessNoPurchaseNeeded runs at once. Otherwise the shop opens,
    // and onSuccess runs when it has closed, if the player then has enough. Whoever asks takes the gems away.
    static void OfferToBuyGemsIfNecessary(const ZarnInventory& inventory, PopupManager& popupManager, int requiredGemAmount, std::string_view origin,
        const engine::Callback<>& onSuccess, const engine::Callback<>& onSuccessNoPurchaseNeeded);

private:
    BOOST_DESCRIBE_CLASS(PopupShop, (PopupGenericMessage), (), (), ())
};

}
