/*
 * Shows a tile in another color by hiding its view and laying a second one in its place. The
 * damage effect comes first, the new view after 0.5 seconds, and the end after 1.5. OnComplete
 * then disposes of the second view and, if the tile still lives, brings the former one back.
 */
#include "gridview/actions/RecoloredAction.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "gridview/TileObjectViewFactory.h"
#include "puzzle/playfield/TileObject.h"

namespace zarn {

static constexpr float SECONDS_UNTIL_RECOLORED = 0.5F;
static constexpr float DURATION = 1.5F;

RecoloredAction::RecoloredAction(TileObjectView* view, TileObjectType changeToType)
    : GridObjectAction(view)
    , m_changeToType(changeToType)
{
}

void RecoloredAction::OnStart()
{
    if (TileObjectView* view = GetView())
        view->SpawnDamageEffect(TileObjectView::DestroyEffectStyle::Recolored);
}

void RecoloredAction::Update(float seconds)
{
    m_elapsed += seconds;
    TileObjectView* former = GetView();
    if (!former || m_elapsed >= DURATION)
        return Complete();
    // m_recolored also serves as the mark that the change has been made, so that only one view is
    // created.
    if (m_elapsed >= SECONDS_UNTIL_RECOLORED && !m_recolored)
        ShowNewColor(*former);
}

void RecoloredAction::ShowNewColor(TileObjectView& former)
{
    engine::SceneObject& place = former.GetObject();
    m_recolored = &GetGridView().GetViewFactory().CreateView(m_changeToType, nullptr, *place.GetParent());
    m_recolored->GetObject().SetPosition(place.GetPosition());
    // Both views share one tile object, so the damage and decorators shown on the new one are
    // those of the same tile.
    m_recolored->SetTileObject(former.GetTileObject());
    m_recolored->UpdateDamageVisuals();
    m_recolored->RefreshDecorators();
    place.SetActive(false);
}

void RecoloredAction::OnComplete()
{
    // The action ended before the change, so the former view was never hidden and there is nothing
    // to take back.
    if (!m_recolored)
        return;
    TileObjectView* former = GetView();
    // It was only hurt, and goes on in its own color.
    if (former && former->GetTileObject()->IsAlive())
        former->GetObject().SetActive(true);
    else
        m_recolored->SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::None);
    m_recolored->HandleDisposed();
}

}
