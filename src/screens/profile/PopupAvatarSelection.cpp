/*
 * Ties each button to its own character; a tap sends the choice through the server connection,
 * announces the changed profile and closes the popup.
 */
#include "screens/profile/PopupAvatarSelection.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupAvatarSelection> TYPE;

void PopupAvatarSelection::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_networkManager);
}

void PopupAvatarSelection::OnCreated()
{
    for (const AvatarSelectionButton& avatar : m_avatars)
        Listen(avatar.button->GetClicked(), [this, type = avatar.characterType] { Select(type); });
}

void PopupAvatarSelection::Select(CharacterType characterType)
{
    m_networkManager->GetConnection().ChangeAvatar(CharacterTypeMethods::GetId(characterType));
    // The player profile popup listens for this and redraws its name and picture.
    Dispatch<GameSignals::ProfileInfoChanged>();
    Close();
}

}
