#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class AvatarConfig;
class FeatureUnlockConfig;
class GainingFlow;
class GameConfig;
class GameProgress;
class IServiceScreens;
class NetworkManager;
class ZarnInventory;

// The player's picture with the level and the way to the next one. It opens the profile, as soon as the player has one.
class PlayerProfileEntryPoint : public engine::Component {
public:
    void UpdateView();
    void SetPlayerLevel(int level);
    void SetLocked(bool locked);
    // How much the next level takes, 0 for none; how much of it there is, and how much of that has yet to fly in.
    void SetExperience(int required, int experience, int gained);
    // On top of what is shown.
    void AddExperience(float experience);
    void StartXpGainingAnimation(engine::Vec2 spawnPoint, engine::Callback<> onComplete);

    bool HasGainedExperience() const;

    // For those who let experience fly here by themselves.
    engine::Vec2 GetParticlesAttractionPoint() const;
    void SetParticleBurstActive(bool active);

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void RefreshAvatar();
    void RefreshProgressBar();
    void OnOpenPlayerProfile();

    engine::Ref<engine::SceneObject> m_lockedObject;
    engine::Ref<engine::SceneObject> m_unlockedObject;
    engine::Ref<engine::Text> m_levelText;
    engine::Ref<engine::Image> m_avatar;
    engine::Ref<engine::Image> m_oldProgress;
    engine::Ref<engine::Image> m_newProgress;
    engine::Ref<GainingFlow> m_flow;
    BOOST_DESCRIBE_CLASS(PlayerProfileEntryPoint, (Component), (), (),
        (m_lockedObject, m_unlockedObject, m_levelText, m_avatar, m_oldProgress, m_newProgress, m_flow, OnOpenPlayerProfile))

    const AvatarConfig* m_avatarConfig = nullptr;
    const FeatureUnlockConfig* m_featureUnlocks = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    const ZarnInventory* m_inventory = nullptr;
    GameProgress* m_gameProgress = nullptr;
    NetworkManager* m_network = nullptr;
    IServiceScreens* m_screens = nullptr;

    int m_xpRequired = 0;
    float m_xp = 0;
    // The part of it that has yet to fly in.
    float m_xpGained = 0;
};

}
