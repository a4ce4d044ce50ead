/*
 * Fills one message popup with the texts and pictures of a basic or a star piñata. The three
 * set-ups go through Setup, which replaces texts, pictures and action together, so nothing of an
 * earlier use is left when the popup opens again.
 */
#include "screens/gifts/PopupPinataInfoMessage.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupPinataInfoMessage> TYPE;

void PopupPinataInfoMessage::SetupWithBasicPinataInfo() { Setup("popup.pinata.offers.basic", "popup.basic.pinata.info", false, {}); }
void PopupPinataInfoMessage::SetupWithStarPinataBasicInfo() { Setup("popup.pinata.offers.star", "popup.star.pinata.info", true, {}); }

void PopupPinataInfoMessage::SetupForFTUEPinataOpening(Callback<> actionOnClose)
{
    Setup("popup.pinata.offers.star", "popup.star.pinata.ready_to_open", true, std::move(actionOnClose));
}

void PopupPinataInfoMessage::Setup(std::string_view titleKey, std::string_view messageKey, bool isStar, Callback<> actionOnClose)
{
    m_title->SetText(m_localization->GetString(titleKey));
    m_message->SetText(m_localization->GetString(messageKey));
    m_starPictures->SetActive(isStar);
    m_basicPictures->SetActive(!isStar);
    m_actionOnClose = std::move(actionOnClose);
}

void PopupPinataInfoMessage::DebugOpen()
{
    SetupWithStarPinataBasicInfo();
    Open();
}

void PopupPinataInfoMessage::OnOKPressed()
{
    // Once the popup is no longer open, a further tap must not run the action a second time.
    if (!IsOpened())
        return;
    Close();
    m_actionOnClose();
}

}
