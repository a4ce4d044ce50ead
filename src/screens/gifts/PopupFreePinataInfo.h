#pragma once
#include "ui/popups/Popup.h"

namespace zarn {

// Today's free piñata has come. The template says everything.
class PopupFreePinataInfo : public Popup {
    BOOST_DESCRIBE_CLASS(PopupFreePinataInfo, (Popup), (), (), ())
};

}
