#include "level/LevelManager.h"
#include "engine/scene/ComponentType.h"
#include "foundation/signals/GameSignals.h"
#include "level/LevelVariables.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"

using namespace engine;

namespace zarn {

static const ComponentType<LevelManager> TYPE;

LevelManager::LevelManager() = default;
LevelManager::~LevelManager() = default;

void LevelManager::UpdateMovesCount()
{
    Dispatch<GameSignals::MovesLeftChanged>(m_logic->GetWinCondition().GetRemainingTurnCount());
}

}
