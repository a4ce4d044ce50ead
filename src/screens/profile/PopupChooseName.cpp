/*
 * Offers a name, either the present nickname or a generated one, and saves it through the server
 * connection. Open chooses between the two sets of content before the popup appears, and
 * UpdateView fills in the name. The text element is the only place that holds the name, so Save
 * sends just what the player sees.
 */
#include "screens/profile/PopupChooseName.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "meta/events/NicknameGenerator.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupChooseName> TYPE;

void PopupChooseName::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_nicknameGenerator, m_networkManager);
}

void PopupChooseName::Open()
{
    const bool hasName = m_networkManager->GetConnection().GetProfile().HasNickname();
    m_saveOnlyContent->SetActive(!hasName);
    m_saveOrCancelContent->SetActive(hasName);
    Popup::Open();
}

void PopupChooseName::UpdateView()
{
    const PlayerProfile& profile = m_networkManager->GetConnection().GetProfile();
    if (profile.HasNickname())
        SetName(profile.nickname);
    else
        RegenerateName();
}

std::string PopupChooseName::GetName() const { return m_name->GetText(); }
void PopupChooseName::SetName(const std::string& name) { m_name->SetText(name); }
void PopupChooseName::RegenerateName() { SetName(m_nicknameGenerator->GenerateName()); }

void PopupChooseName::Save()
{
    for (const Ref<Button>& button : m_interactiveButtons)
        button->SetInteractable(false);
    GameServerConnection& server = m_networkManager->GetConnection();
    // There are two ways out: OnSaved announces the new name, while the callback of the brief wait
    // merely closes the popup.
    server.ChangeName(GetName(), {*this, [this] { OnSaved(); }}, server.WaitBriefly({*this, [this] { Close(); }}));
}

void PopupChooseName::OnSaved()
{
    // Subscribed before Close, or this closing would pass without the announcement.
    SubscribeOnExitClosing({*this, [this] {
                                m_props.onNameChanged();
                                Dispatch<GameSignals::ProfileInfoChanged>();
                            }});
    Close();
}

}
