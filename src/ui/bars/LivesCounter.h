#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Text;
}

namespace zarn {

class GameConfig;
class ILocalization;
class ValueToText;
class ZarnInventory;

// The player's lives, and when the next one comes; or for how long they never end.
class LivesCounter : public engine::Component {
public:
    // Without interaction it only tells.
    void SetInteractive(bool interactive);
    void Refresh();
    // Whether there is anything to wait for, or to buy.
    bool IsRefillable() const;

private:
    void Inject(engine::Container& container) override;
    void OnEnabled() override { BeginRoutine(CoSyncLivesCounter()); }
    engine::Routine CoSyncLivesCounter();
    void ShowLives();

    engine::Ref<engine::SceneObject> m_heartIcon;
    engine::Ref<engine::SceneObject> m_unlimitedHeartsIcon;
    engine::Ref<ValueToText> m_counter;
    engine::Ref<engine::Text> m_refillTimer;
    // Takes the place of the counter.
    engine::Ref<engine::Text> m_unlimitedTimer;
    engine::Ref<engine::Button> m_button;
    engine::Ref<engine::SceneObject> m_refillButton;
    BOOST_DESCRIBE_CLASS(
        LivesCounter, (Component), (), (), (m_heartIcon, m_unlimitedHeartsIcon, m_counter, m_refillTimer, m_unlimitedTimer, m_button, m_refillButton))

    const GameConfig* m_gameConfig = nullptr;
    const ILocalization* m_localization = nullptr;
    ZarnInventory* m_inventory = nullptr;
    bool m_isInteractive = true;
};

}
