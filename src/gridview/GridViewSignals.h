#pragma once
#include "engine/core/Signal.h"

namespace zarn {

class TileObject;
class TileObjectView;
enum class AnimatedlyGainableType;
enum class ComboTextEffectTier;

// What the grid on screen tells. See puzzle/LevelSignals.h.
namespace GameSignals {

using engine::Signal;

struct TileObjectViewCreated : Signal<TileObjectView&> { };
// Bubble gum covers this tile.
struct SpawnBubbleGum : Signal<TileObject&> { };
// The grid has shown all that happened in a turn.
struct GridObjectActionsFinished : Signal<> { };
struct GridViewScrollEnded : Signal<> { };

// Something that flew to its counter has arrived.
struct GainingAnimationFinished : Signal<AnimatedlyGainableType> { };
struct UpdateVisibleScore : Signal<> { };
struct ComboTextEffect : Signal<ComboTextEffectTier> { };

}

}
