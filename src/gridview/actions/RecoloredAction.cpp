#include "gridview/actions/RecoloredAction.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "gridview/TileObjectViewFactory.h"
#include "puzzle/playfield/TileObject.h"

namespace zarn {

static constexpr float SECONDS_UNTIL_RECOLOURED = 0.5F;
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
    if (m_elapsed >= SECONDS_UNTIL_RECOLOURED && !m_recoloured)
        ShowNewColour(*former);
}

void RecoloredAction::ShowNewColour(TileObjectView& former)
{
    engine::SceneObject& place = former.GetObject();
    m_recoloured = &GetGridView().GetViewFactory().CreateView(m_changeToType, nullptr, *place.GetParent());
    m_recoloured->GetObject().SetPosition(place.GetPosition());
    m_recoloured->SetTileObject(former.GetTileObject());
    m_recoloured->UpdateDamageVisuals();
    m_recoloured->RefreshDecorators();
    place.SetActive(false);
}

void RecoloredAction::OnComplete()
{
    if (!m_recoloured)
        return;
    TileObjectView* former = GetView();
    // It was only hurt, and goes on in its own colour.
    if (former && former->GetTileObject()->IsAlive())
        former->GetObject().SetActive(true);
    else
        m_recoloured->SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::None);
    m_recoloured->HandleDisposed();
}

}
