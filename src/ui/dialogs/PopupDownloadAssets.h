#pragma once
#include "ui/dialogs/PopupGenericChoice.h"

namespace zarn {

// Asks whether the rest of the game may be downloaded now.
class PopupDownloadAssets : public PopupGenericChoice {
public:
    struct Properties {
        engine::Callback<> onAccept{};
        engine::Callback<> onDownloaded{};
    };

    using PopupGenericChoice::Open;
    void Open(Properties properties);
    void DebugOpen() override { Open(Properties{}); }

private:
    BOOST_DESCRIBE_CLASS(PopupDownloadAssets, (PopupGenericChoice), (), (), ())
};

}
