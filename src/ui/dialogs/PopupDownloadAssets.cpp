#include "ui/dialogs/PopupDownloadAssets.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupDownloadAssets> TYPE;

void PopupDownloadAssets::Open(Properties properties)
{
    PopupGenericChoice::Open({.title = m_localization->GetString("popup.download.assets.title"),
        .message = m_localization->GetString("popup.download.assets.message"),
        .buttonLabel = m_localization->GetString("popup.download.assets.button"),
        .onAccepted = std::move(properties.onAccept)});
}

}
