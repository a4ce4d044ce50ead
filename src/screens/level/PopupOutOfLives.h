/*
 * Renews the waiting time through OnUpdate and leads a tap on refill to Refill, once the gem check
 * has passed.
 */
#pragma once
#include "services/levels/LevelEntrance.h"
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

class AnalyticsEvents;
class GameConfig;
class ZarnInventory;

// Lives are missing: the player waits for the next one, or buys all of them.
class PopupOutOfLives : public PopupWith<OutOfLivesScreen> {
public:
    void OnRefillTapped();
    // Adds the cancel callback, then leaves the press to the base class.
    void OnBackButtonPress() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnUpdate() override { ShowTimeLeft(); }

    void ShowTimeLeft();
    // Checks neither the balance nor whether lives are missing; OnRefillTapped does that first.
    void Refill();

    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Text> m_explanationText;
    engine::Ref<engine::Text> m_refillButtonText;
    BOOST_DESCRIBE_CLASS(PopupOutOfLives, (Popup), (), (), (m_title, m_explanationText, m_refillButtonText, OnRefillTapped))

    AnalyticsEvents* m_analytics = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    ZarnInventory* m_inventory = nullptr;
};

}
