/*
 * Counts the visits to the map in the user preferences and, once enough have come together, puts a
 * message into the mailbox and starts again from 0.
 */
#include "screens/map/FacebookConnectionSuggester.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "meta/mailbox/Mailbox.h"
#include "services/Orvel.h"
#include "services/config/GameConfig.h"
#include "services/player/IUserPrefs.h"
#include "services/social/FacebookManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<FacebookConnectionSuggester> TYPE;

namespace {

const std::string KEY_MAP_SCENE_LOAD_COUNT = "MapSceneLoadCount";

}

void FacebookConnectionSuggester::Inject(Container& container) { container.Get(m_facebookManager, m_gameConfig, m_mailbox, m_orvel, m_userPrefs); }

int FacebookConnectionSuggester::GetMapSceneLoadCount() const { return m_userPrefs->GetInt(KEY_MAP_SCENE_LOAD_COUNT); }

void FacebookConnectionSuggester::SetMapSceneLoadCount(int count) { m_userPrefs->SetInt(KEY_MAP_SCENE_LOAD_COUNT, count); }

void FacebookConnectionSuggester::OnStarted()
{
    // This visit counts before the check: with an interval of 5, the fifth one can already bring
    // the message.
    SetMapSceneLoadCount(GetMapSceneLoadCount() + 1);
    if (!ShouldShowFacebookSuggestion())
        return;
    m_mailbox->AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_FACEBOOK_CONNECT_SUGGESTION, "", 10, MessageImportance::Discardable);
    SetMapSceneLoadCount(0);
}

bool FacebookConnectionSuggester::ShouldShowFacebookSuggestion() const
{
    // All four conditions must hold. If the player is offline, the count is not reset and keeps
    // growing, so a later visit can still bring the message.
    return !m_facebookManager->ShouldHideFacebookButton() && !m_facebookManager->IsGameServerFacebookConnected()
        && GetMapSceneLoadCount() >= m_gameConfig->GetPopups().popupSuggestFacebookInterval && m_orvel->IsOnline();
}

}
