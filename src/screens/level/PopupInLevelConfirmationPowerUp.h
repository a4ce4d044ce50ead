#pragma once
#include "ui/dialogs/PopupGenericChoice.h"

namespace zarn {

// Asks before a power-up is used that cannot be taken back.
class PopupInLevelConfirmationPowerUp : public PopupGenericChoice {
public:
    using PopupGenericChoice::Open;
    void Open(engine::Callback<> onCancel, engine::Callback<> onConfirm);

private:
    BOOST_DESCRIBE_CLASS(PopupInLevelConfirmationPowerUp, (PopupGenericChoice), (), (), ())
};

}
