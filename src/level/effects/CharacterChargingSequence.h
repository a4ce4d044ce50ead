#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/CharacterType.h"
#include <array>
#include <map>
#include <optional>

namespace engine {
class ClipPlayer;
}

namespace zarn {

class CatapultView;
class IAudioWrapper;
class ILocalization;
struct GameStateObject;

// A character's booster is charged: all else grows dark, the character stands out and cheers, and a banner says its name.
// Sides are 0 for the character on the left and 1 for the one on the right.
class CharacterChargingSequence : public engine::Component {
public:
    // What the banner looks like for one character.
    struct CharacterChargeVisuals {
        // Shown for this character only.
        engine::OptionalRef<engine::SceneObject> specialVisuals = {};
        std::optional<engine::Color> color = {};
        std::optional<engine::TextEdge> edge = {};
        BOOST_DESCRIBE_CLASS(CharacterChargeVisuals, (), (specialVisuals, color, edge), (), ())
    };

    // Whoever begins the routine keeps it running, since this object hides itself. The call comes when play can go on.
    engine::Routine Play(int characterSide, engine::Callback<> onCompleted);

    void SetCharacterText(std::string_view text) { m_characterText->SetText(text); }
    void InitializeStyleForCharacter(CharacterType type);

    // For taking pictures of a level.
    void SetTextDisabled(int side, bool isDisabled) { m_isTextDisabled.at(static_cast<std::size_t>(side)) = isDisabled; }
    void SetAnimationDisabled(int side, bool isDisabled) { m_isAnimationDisabled.at(static_cast<std::size_t>(side)) = isDisabled; }

private:
    void Inject(engine::Container& container) override;
    engine::Routine CoPlay(int side, engine::Callback<> onCompleted);
    // Lifts the character above the darkness, or puts it back.
    void SetCharacterLayer(int side, int layer);
    void Wear(const CharacterChargeVisuals& visuals);

    std::map<CharacterType, CharacterChargeVisuals> m_characterChargeVisuals;
    CharacterChargeVisuals m_fallBackVisuals;
    engine::Ref<engine::Text> m_characterText;
    engine::Ref<engine::Text> m_chargedText;
    // Has a clip "SHOW".
    engine::Ref<engine::ClipPlayer> m_animation;
    // A charged shooter gives a turn.
    engine::Ref<engine::SceneObject> m_plusMoveElement;
    engine::Ref<engine::SceneObject> m_backgroundOverlay;
    float m_delayBeforeCharacterCharges = 1;
    float m_plusMoveDelayBeforeDisablingAfterComplete = 1;
    int m_characterLayerWhenActivating = 9;
    BOOST_DESCRIBE_CLASS(CharacterChargingSequence, (Component), (), (),
        (m_characterChargeVisuals, m_fallBackVisuals, m_characterText, m_chargedText, m_animation, m_plusMoveElement, m_backgroundOverlay,
            m_delayBeforeCharacterCharges, m_plusMoveDelayBeforeDisablingAfterComplete, m_characterLayerWhenActivating))

    IAudioWrapper* m_audio = nullptr;
    const ILocalization* m_localization = nullptr;
    // None where effects are only looked at.
    CatapultView* m_catapultView = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    int m_playCount = 0;
    std::array<bool, 2> m_isTextDisabled{};
    std::array<bool, 2> m_isAnimationDisabled{};
};

}
