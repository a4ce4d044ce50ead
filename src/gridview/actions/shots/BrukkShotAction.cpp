/*
 * Runs a shot without items: after the character's signal or the longest windup, Fly ends at once,
 * and completion shakes the camera.
 */
#include "gridview/actions/shots/BrukkShotAction.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "puzzle/LevelSignals.h"

namespace zarn {

static constexpr float CAMERA_SHAKE_MAGNITUDE = 2;

BrukkShotAction::BrukkShotAction()
    : FlyingGridObjectGroupAction({}, 0)
{
}

void BrukkShotAction::OnStart()
{
    ThrowWhenCharacterIsReady();
    FlyingGridObjectGroupAction::OnStart();
    // Reported at the start already, so the throw does not report it again.
    ReportFired();
}

void BrukkShotAction::OnComplete()
{
    FlyingGridObjectGroupAction::OnComplete();
    GetGridView().Dispatch<GameSignals::CameraShake>(CAMERA_SHAKE_MAGNITUDE);
    GetGridView().PostAudioEvent("sfx/boosters/booster_land");
}

}
