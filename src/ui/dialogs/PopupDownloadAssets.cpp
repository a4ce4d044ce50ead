/*
 * Leads the player from a question with the download size to a progress bar. OnDownloadPressed
 * fetches the metadata first if it is missing and then starts the assets; the downloader's
 * callbacks drive progress, success and failure. A failure of either step ends in
 * OnDownloadFailed, which makes another try possible.
 */
#include "ui/dialogs/PopupDownloadAssets.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/StringUtils.h"
#include "services/ILocalization.h"
#include "services/LocalizedNumbers.h"
#include "services/bundles/AssetBundleDownloader.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupDownloadAssets> TYPE;

void PopupDownloadAssets::Inject(Container& container)
{
    // Popup has an Inject of its own, which this override would otherwise replace.
    Popup::Inject(container);
    container.Get(m_downloader);
}

void PopupDownloadAssets::UpdateView()
{
    m_downloadBar->SetActive(false);
    m_message->SetText(LocalizeNumbers(*m_localization,
        FormatText(m_localization->GetString("popup.download.assets.message"), StringUtils::BytesToMegaBytes(m_downloader->GetDownloadSize()))));
}

void PopupDownloadAssets::OnDownloadPressed()
{
    m_props.onAccept();
    // Off for the metadata as well as for the assets, so no second tap can start a parallel
    // download. OnDownloadFailed switches them on again.
    SetButtonsInteractable(false);
    const Callback<> onFailed{*this, [this] { OnDownloadFailed(); }};
    // What there is to download is not known yet.
    if (!m_downloader->HasMetadata())
        return m_downloader->DownloadMetadata({*this, [this] { OnDownloadPressed(); }}, onFailed);
    // Read only now that the metadata is there, and kept as the fixed total for the progress text.
    m_totalBytesToDownload = m_downloader->GetDownloadSize();
    m_downloadBar->SetActive(true);
    m_downloadButton->GetObject().SetActive(false);
    ShowProgress(0);
    m_downloader->DownloadRequiredAssets(
        {*this, [this] { OnDownloadSuccess(); }}, onFailed, {*this, [this](double total, double now) { OnDownloadProgress(total, now); }});
}

void PopupDownloadAssets::OnDownloadProgress(double totalToDownload, double nowDownloaded)
{
    // The total can be zero, and dividing by it would give no usable share.
    ShowProgress(totalToDownload > 0 ? nowDownloaded / totalToDownload : 0);
}

void PopupDownloadAssets::ShowProgress(double share)
{
    m_progressFill->SetFill(static_cast<float>(share));
    // The amount comes from the share and the stored total, not from the downloader's own numbers:
    // 0.25 of 200000000 bytes gives 50000000.
    const auto done = static_cast<std::int64_t>(share * static_cast<double>(m_totalBytesToDownload));
    m_progressValues->SetText(LocalizeNumbers(*m_localization,
        FormatText(m_localization->GetString("popup.download.assets.progress"), StringUtils::BytesToMegaBytes(done),
            StringUtils::BytesToMegaBytes(m_totalBytesToDownload))));
}

void PopupDownloadAssets::OnDownloadSuccess()
{
    // The listener hears of it before the popup starts to close.
    m_props.onDownloaded();
    Close();
}

void PopupDownloadAssets::OnDownloadFailed()
{
    // Undoes what OnDownloadPressed did to the view, so that the player can try again or close the
    // popup behind the error message.
    m_downloadBar->SetActive(false);
    m_downloadButton->GetObject().SetActive(true);
    SetButtonsInteractable(true);
    m_popupManager->GetPopup<PopupGenericMessage>().Open(
        {.title = m_localization->GetString("popup.connectionerror.title"), .message = m_localization->GetString("popup.connectionerror.message")});
}

void PopupDownloadAssets::SetButtonsInteractable(bool interactable)
{
    m_closeButton->SetInteractable(interactable);
    m_downloadButton->SetInteractable(interactable);
}

}
