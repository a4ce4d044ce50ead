/*
 * Passes the player's answer to rateAction, either from the button or from closing.
 */
#include "ui/dialogs/PopupRateUs.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupRateUs> TYPE;

void PopupRateUs::RateNow()
{
    if (!IsOpened())
        return;
    // Taken out before the call, so that OnExitClosing cannot pass on the same action again.
    std::exchange(m_props.rateAction, {})(true);
    Close();
}

void PopupRateUs::OnExitClosing()
{
    SubscribeOnExitClosing({*this, [rateAction = std::exchange(m_props.rateAction, {})] { rateAction(false); }});
    Popup::OnExitClosing();
}

}
