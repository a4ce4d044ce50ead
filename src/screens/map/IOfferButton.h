#pragma once
#include "engine/core/Callback.h"
#include <memory>

namespace zarn {

class TargetedOffer;

// The button on the map that shows an offer. The hub decides which one, wherever the button stands in it.
class IOfferButton {
public:
    using Offer = std::shared_ptr<TargetedOffer>;

    virtual ~IOfferButton() = default;

    // Hides for none. When the offer has been shown for a while or has ended, the button asks for another one.
    virtual void Setup(Offer offer, engine::Callback<Offer> onTimeOut) = 0;
    virtual void SetButtonEnabled(bool enabled) = 0;
};

}
