#pragma once
#include "engine/core/Name.h"
#include "level/effects/GameViewEffect.h"

namespace engine {
class Templates;
}

namespace zarn {

class CatapultView;
class GameHud;
class GameViewEffects;
class IAudioWrapper;
class LevelManager;
struct GameData;

// Celebrates a won level: every turn that is left flies into the score as a bubble. The player can skip it, and the bubbles go on.
class WinningSequenceEffect : public GameViewEffect {
public:
    void Begin(engine::Callback<> onDone, engine::Callback<> onCancel) override;
    void Cancel() override;

private:
    void Inject(engine::Container& container) override;
    engine::Routine CoCelebrate();
    void OpenShower();
    void OnTurnArrived(int points);
    void OnClosed();
    void EndSkipping();

    engine::TemplateName m_flyingGemsTemplate;
    BOOST_DESCRIBE_CLASS(WinningSequenceEffect, (GameViewEffect), (), (), (m_flyingGemsTemplate))

    engine::Templates* m_templates = nullptr;
    IAudioWrapper* m_audio = nullptr;
    GameHud* m_gameHud = nullptr;
    GameViewEffects* m_gameViewEffects = nullptr;
    CatapultView* m_catapultView = nullptr;
    LevelManager* m_levelManager = nullptr;
    const GameData* m_gameData = nullptr;
    engine::Callback<> m_onDone;
    engine::Callback<> m_onCancel;
    bool m_hasHudArrived = false;
    bool m_isOver = false;
    int m_score = 0;
    // The skip button works as long as this lives.
    engine::Connection m_skipping;
};

}
