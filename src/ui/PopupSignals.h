/*
 * Declares signals as distinct types, so listeners choose by type; all but the back button's pass
 * a reference to the object concerned.
 */
#pragma once
#include "engine/core/Signal.h"

namespace zarn {

class IOverlayOwner;
class Popup;
class Tooltip;

// What popups tell. See puzzle/LevelSignals.h.
namespace GameSignals {

using engine::Signal;

struct PopupOpened : Signal<Popup&> { };
struct PopupClosed : Signal<Popup&> { };
struct BackButtonPressed : Signal<> { };
struct ShowOverlay : Signal<IOverlayOwner&> { };
struct HideOverlay : Signal<IOverlayOwner&> { };
struct ShowTooltip : Signal<Tooltip&> { };

}

}
