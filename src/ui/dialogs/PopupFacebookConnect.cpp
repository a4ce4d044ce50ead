/*
 * Fills the connect dialog with the rewards from the game config's Facebook bucket, each shown by
 * ShowReward, and opens the privacy page on request. The disconnect dialog has no behaviour of its
 * own and only gets its component type here.
 */
#include "ui/dialogs/PopupFacebookConnect.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Text.h"
#include "services/BuildConfig.h"
#include "services/ILocalization.h"
#include "services/Orvel.h"
#include "services/config/GameConfig.h"
#include "ui/widgets/LocalizedText.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupFacebookConnect> CONNECT;
static const ComponentType<PopupFacebookDisconnect> DISCONNECT;

void PopupFacebookConnect::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_build, m_gameConfig, m_orvel);
}

void PopupFacebookConnect::UpdateView()
{
    m_privacyButton->SetActive(!m_build->orvelServer.empty());
    const RewardConfigData::RewardBucket* bucket = m_gameConfig->GetRewardConfig().GetData().GetBucket(m_gameConfig->GetFbRewardBucket());
    // Without a bucket the reward containers and texts stay as they are.
    if (!bucket)
        return;
    ShowReward(*m_livesContainer, *m_livesText, bucket->GetItemTotalCount(ItemType::Lives));
    ShowReward(*m_gemsContainer, *m_gemsText, bucket->GetItemTotalCount(ItemType::HardCurrency));
}

// With 3 lives and 0 gems, the lives show a 3 and the gems disappear.
void PopupFacebookConnect::ShowReward(SceneObject& place, const LocalizedText& text, int amount) const
{
    place.SetActive(amount > 0);
    // The pattern comes from the text's own localization id, and the amount is put into it.
    text.GetObject().Get<Text>()->SetText(FormatText(m_localization->GetString(text.GetLocalizationId()), amount));
}

void PopupFacebookConnect::OnTermsAndPrivacyPressed()
{
    m_orvel->OpenPrivacyWeb();
    PlaySound("sfx/ui/ui_select");
}

}
