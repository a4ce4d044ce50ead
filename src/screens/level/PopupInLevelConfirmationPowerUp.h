#pragma once
#include "ui/popups/Popup.h"

namespace zarn {

// Asks before a power-up is used that cannot be taken back.
class PopupInLevelConfirmationPowerUp : public Popup {
public:
    using Popup::Open;
    // One of the two is called, when it has closed.
    void Open(engine::Callback<> onCancel, engine::Callback<> onConfirm);
    void Cancel();
    void Confirm();
    void OnBackButtonPress() override { Cancel(); }

private:
    BOOST_DESCRIBE_CLASS(PopupInLevelConfirmationPowerUp, (Popup), (), (), (Cancel, Confirm))

    engine::Callback<> m_onCancel;
    engine::Callback<> m_onConfirm;
};

}
