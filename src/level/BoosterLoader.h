#pragma once
#include "engine/core/Routine.h"
#include <functional>
#include <vector>

namespace engine {
class Container;
}

namespace zarn {

class GameViewEffects;
class GridInput;
class LevelManager;
class TutorialManager;
struct GameStateObject;
enum class CharacterPosition;
enum class CharacterType;
enum class TileObjectType;

// Brings to the catapult what the characters have charged, and sends the opponent when the player calls.
class BoosterLoader {
public:
    explicit BoosterLoader(GridInput& input)
        : m_input(input)
    {
    }
    void Inject(engine::Container& container);

    // What this Tirlo shoots when he is charged.
    static TileObjectType GetBoosterShot(CharacterType shooter);

    // Before each shot, and for a charge that the player has bought. The input goes on afterwards.
    engine::Routine CoChargeBoosters();
    // The opponent is charged, and the player has seen it.
    bool IsGrobBoosterReady() const { return m_grobBoosterReady; }
    void LaunchAutoBooster();

    void InstantFullBoosterCharge(CharacterPosition positions);
    void CheatFullBoosterCharge(CharacterPosition positions);
    void OnGrobBoosterButtonPressed();
    // Vorrik borrows the booster of another Grob, who is chosen first.
    void SelectGrobBooster(const std::function<void(CharacterType)>& onSelected);
    void OnVorrikGrobBoosterActivated();

private:
    void ChargeGrobBooster();
    engine::Routine CoChargeGrobBooster();
    void LoadTirloBooster();
    engine::Routine CoChooseNavraBooster();
    void LoadBoosterShot(CharacterType shooter);
    std::vector<CharacterType> GetGrobSelectees() const;
    void OnGrobBoosterSelected(CharacterType type, const std::function<void(CharacterType)>& onSelected);

    GridInput& m_input;
    engine::Container* m_services = nullptr;
    LevelManager* m_levelManager = nullptr;
    GameViewEffects* m_gameViewEffects = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    TutorialManager* m_tutorialManager = nullptr;
    bool m_grobBoosterReady = false;
    // The player may shoot meanwhile, and then the shooter's charge waits for its end.
    engine::RoutineHandle m_grobCharging;
    // Whom Vorrik offers, until one of them is chosen.
    std::vector<CharacterType> m_vorrikSkills;
};

}
