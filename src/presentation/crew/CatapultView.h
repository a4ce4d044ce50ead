#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Figure;
class Image;
class Templates;
}

namespace zarn {

class CharacterConfig;
class CharacterView;
class IAudioWrapper;
class MovesCounter;
struct GameStateObject;

// The catapult at the bottom of a level, with the two who play along and the platform on which they stand.
class CatapultView : public engine::Component {
public:
    // Either may be missing. Those who stand there already leave.
    void LoadCharacters(const CharacterConfig* left, const CharacterConfig* right);

    MovesCounter& GetMovesCounter() const { return *m_movesCounter; }
    // Where the effects begin that turn the remaining turns into points.
    engine::SceneObject& GetRemainingTurnsEffectSource() const { return *m_remainingTurnsEffectSource; }
    engine::SceneObject& GetPlatform() const;
    // Each scenery has its own.
    void SetPlatformPicture(engine::ImageName picture);
    engine::SceneObject& GetLeftCharacterRoot() const { return *m_charSpotLeft; }
    engine::SceneObject& GetRightCharacterRoot() const { return *m_charSpotRight; }

    // While the game waits for a shot, a character reminds the player now and then.
    bool GetAllowIdleAnimation() const { return m_allowIdleAnimation; }
    void SetAllowIdleAnimation(bool allow) { m_allowIdleAnimation = allow; }

    // The player aims: the catapult is pulled, and the shooter looks on. The shot itself is heard of as LaunchingBubble.
    void SetAiming(bool aiming);

    // The catapult and the two fade away, for a screen that shows them itself.
    void LeavePlatform();

    // Whether a place in the world lies on the character on the right.
    bool OverlapsWithActivationColliders(engine::Vec2 point) const;

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;

    CharacterView* CreateCharacter(const CharacterConfig& config, engine::SceneObject& spot, int index);
    void AddSuperChargeGlowToCharacters();
    void OnLaunchingBubble();

    engine::Ref<engine::SceneObject> m_charSpotLeft;
    engine::Ref<engine::SceneObject> m_charSpotRight;
    // In the units of the spot on the right.
    engine::Rect m_charColliderRight;
    engine::Rect m_charColliderRight2;
    engine::Ref<MovesCounter> m_movesCounter;
    engine::Ref<engine::SceneObject> m_remainingTurnsEffectSource;
    engine::Ref<engine::Image> m_platform;
    engine::Ref<engine::Figure> m_catapult;
    engine::TemplateName m_characterSuperChargeEffect;
    BOOST_DESCRIBE_CLASS(CatapultView, (Component), (), (),
        (m_charSpotLeft, m_charSpotRight, m_charColliderRight, m_charColliderRight2, m_movesCounter, m_remainingTurnsEffectSource, m_platform,
            m_catapult, m_characterSuperChargeEffect))

    engine::Templates* m_templates = nullptr;
    IAudioWrapper* m_audio = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    CharacterView* m_leftCharacter = nullptr;
    CharacterView* m_rightCharacter = nullptr;
    float m_idleTimer = 0;
    bool m_allowIdleAnimation = false;
    bool m_isAiming = false;
};

}
