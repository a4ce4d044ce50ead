/*
 * Declares the popup that asks for a download and follows it, with the callbacks its opener hands
 * in. The private handlers share the total size and the progress widgets.
 */
#pragma once
#include "ui/popups/Popup.h"
#include <cstdint>

namespace engine {
class Button;
class Image;
class Text;
}

namespace zarn {

class AssetBundleDownloader;

struct DownloadAssetsProperties {
    // Runs when the download button is pressed, before anything is requested.
    engine::Callback<> onAccept{};
    // Runs after a successful download, just before the popup closes.
    engine::Callback<> onDownloaded{};
};

// Asks whether the rest of the game may be downloaded now, and shows how it arrives.
class PopupDownloadAssets : public PopupWith<DownloadAssetsProperties> {
protected:
    void Inject(engine::Container& container) override;

private:
    void UpdateView() override;
    void OnDownloadPressed();
    void OnDownloadSuccess();
    void OnDownloadFailed();
    // Only the ratio of the two matters.
    void OnDownloadProgress(double totalToDownload, double nowDownloaded);
    // Covers the close button too.
    void SetButtonsInteractable(bool interactable);
    // Takes 0 for nothing and 1 for everything.
    void ShowProgress(double share);

    engine::Ref<engine::Text> m_message;
    engine::Ref<engine::Button> m_downloadButton;
    engine::Ref<engine::SceneObject> m_downloadBar;
    engine::Ref<engine::Image> m_progressFill;
    engine::Ref<engine::Text> m_progressValues;
    BOOST_DESCRIBE_CLASS(
        PopupDownloadAssets, (Popup), (), (), (m_message, m_downloadButton, m_downloadBar, m_progressFill, m_progressValues, OnDownloadPressed))

    AssetBundleDownloader* m_downloader = nullptr;
    // In bytes, set when the download of the assets starts.
    std::int64_t m_totalBytesToDownload = 0;
};

}
