#pragma once
#include "engine/core/Name.h"
#include "meta/gacha/GachaConfig.h"
#include "ui/popups/Popup.h"

namespace engine {
class Templates;
}

namespace zarn {

class AssetBundleDownloader;
class AssetBundleManager;
class CharacterDatabase;
class GachaManager;
class PinataOfferButton;
class StarPinataProgressBar;

// The map's tab of piñatas that the player can open.
class PopupPinataOffers : public Popup {
public:
    // Looks again at what the player can pay and open.
    void Refresh();
    void RefreshFreeGacha();
    void OpenPinataOffer(const PinataOffer& offer);
    void OpenPinataInfo(const PinataOffer& offer);

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void UpdateView() override { Refresh(); }

    void RefreshLock(PinataOfferButton& button) const;
    // Something that can be in the piñata has yet to be downloaded.
    bool NeedsDownload(const Pinata& pinata) const;

    engine::TemplateName m_premiumButton;
    engine::TemplateName m_basicButton;
    engine::Ref<engine::SceneObject> m_offersContainer;
    engine::Ref<StarPinataProgressBar> m_starPinataBar;
    BOOST_DESCRIBE_CLASS(PopupPinataOffers, (Popup), (), (), (m_premiumButton, m_basicButton, m_offersContainer, m_starPinataBar))

    engine::Templates* m_templates = nullptr;
    GachaManager* m_gachaManager = nullptr;
    AssetBundleManager* m_assetBundleManager = nullptr;
    const AssetBundleDownloader* m_assetBundleDownloader = nullptr;
    const CharacterDatabase* m_characterDatabase = nullptr;
    std::vector<PinataOfferButton*> m_offerButtons;
};

}
