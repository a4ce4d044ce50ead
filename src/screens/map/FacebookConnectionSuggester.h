#pragma once
#include "engine/scene/Component.h"

namespace zarn {

class FacebookManager;
class GameConfig;
class IUserPrefs;
class Mailbox;
class Orvel;

// Every so many visits to the map it puts a suggestion into the mailbox: to connect the account of the social network.
class FacebookConnectionSuggester : public engine::Component {
private:
    void Inject(engine::Container& container) override;
    void OnStarted() override;

    // Visits since the last suggestion.
    int GetMapSceneLoadCount() const;
    void SetMapSceneLoadCount(int count);
    bool ShouldShowFacebookSuggestion() const;
    BOOST_DESCRIBE_CLASS(FacebookConnectionSuggester, (Component), (), (), ())

    const FacebookManager* m_facebookManager = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    Mailbox* m_mailbox = nullptr;
    const Orvel* m_orvel = nullptr;
    IUserPrefs* m_userPrefs = nullptr;
};

}
