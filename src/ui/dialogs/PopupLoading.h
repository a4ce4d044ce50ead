#pragma once
#include "ui/popups/Popup.h"

namespace zarn {

// Stands over everything while something takes its time. Whoever opened it closes it.
class PopupLoading : public Popup {
    BOOST_DESCRIBE_CLASS(PopupLoading, (Popup), (), (), ())
};

}
