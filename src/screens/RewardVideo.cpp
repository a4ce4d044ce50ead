/*
 * Plays a rewarded video and hands over what to do when it fails.
 */
#include "screens/RewardVideo.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"
#include "services/ads/IAds.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

void RewardVideo::Show(const std::string& placement, Callback<> onComplete) const
{
    // Holds the manager and the texts themselves rather than this struct, which may be gone by the
    // time the video fails.
    const auto sayThatItFailed = [&manager = popupManager, &texts = localization] {
        manager.GetPopup<PopupGenericMessage>().Open(
            {.title = texts.GetString("popup.ad.showing_failed.title"), .message = texts.GetString("popup.ad.showing_failed.text")});
    };
    ads.ShowVideoForReward(placement, std::move(onComplete), {popupManager, sayThatItFailed});
}

}
