/*
 * Declares the popup that gathers the player's name, avatar, experience and badges. Its public
 * methods lead on to other popups, and the private ones fill the view. The plain pointers are null
 * until Inject has run, so nothing may use them earlier.
 */
#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class AvatarConfig;
class BadgeManager;
class GameConfig;
class GameProgress;
class IChapterDatabase;
class NetworkManager;
class ScrollList;
class ZarnInventory;
struct BuildConfig;
struct PlayerProfile;

// Who the player is in the valley, and what he has mastered.
class PopupPlayerProfile : public Popup {
public:
    void OpenChooseNamePopup();
    void OnAvatarButtonPressed();
    void OnRewardInfoButtonPressed();

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void UpdateView() override;
    void OnEnterOpened() override;

    // Refers to the connection's own profile, which is not stored here.
    const PlayerProfile& GetProfile() const;
    bool CanChooseName() const;
    // Kept apart from UpdateView so that a new name or picture does not rebuild the badge rows.
    void RefreshNameAndAvatar();
    void ShowExperience();
    void ShowBadges();

    engine::Ref<engine::Text> m_name;
    engine::Ref<engine::Image> m_avatar;
    engine::Ref<engine::Text> m_level;
    engine::Ref<engine::Image> m_experienceBar;
    engine::Ref<engine::Text> m_experienceValues;
    // Emptied and filled again by each ShowBadges.
    engine::Ref<ScrollList> m_badges;
    BOOST_DESCRIBE_CLASS(PopupPlayerProfile, (Popup), (), (),
        (m_name, m_avatar, m_level, m_experienceBar, m_experienceValues, m_badges, OpenChooseNamePopup, OnAvatarButtonPressed,
            OnRewardInfoButtonPressed))

    const AvatarConfig* m_avatarConfig = nullptr;
    const BuildConfig* m_build = nullptr;
    NetworkManager* m_networkManager = nullptr;
    const ZarnInventory* m_inventory = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    const BadgeManager* m_badgeManager = nullptr;
    const GameProgress* m_gameProgress = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
};

}
