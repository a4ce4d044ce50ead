#pragma once
#include "ui/popups/Popup.h"

namespace zarn {

// Tells of the free piñata of the day. All that it says stands in its template.
class PopupFreePinataInfo : public Popup {
    BOOST_DESCRIBE_CLASS(PopupFreePinataInfo, (Popup), (), (), ())
};

}
