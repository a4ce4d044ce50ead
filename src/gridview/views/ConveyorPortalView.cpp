/*
 * Shows one end of a conveyor and, at the controller's end, the belt and the marks on its items
 * too. OnParentSpawned must run first, since the other methods use the portal object that it
 * stores. The two ends find each other through the puzzle's portal pair, so that a teleport or a
 * stop shows at both. For moves, the view decides whether an item travels normally or through the
 * portals.
 */
#include "gridview/views/ConveyorPortalView.h"
#include "engine/core/Enumeration.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "gridview/GridView.h"
#include "gridview/actions/ConveyorPortalAction.h"
#include "gridview/actions/RelocatedAction.h"
#include "gridview/views/ConveyorBeltVisualization.h"
#include "puzzle/objects/movers/ConveyorPortalTileObject.h"
#include "puzzle/objects/movers/OneTileMovingEnemyTileObject.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <numbers>

using namespace engine;

namespace zarn {

static const ComponentType<ConveyorPortalView> TYPE;

void ConveyorPortalView::Inject(Container& container)
{
    TileObjectView::Inject(container);
    container.Get(m_templates);
}

void ConveyorPortalView::OnParentSpawned(TileObjectView& view)
{
    const TileObject* t = view.GetTileObject();
    // The puzzle object stays in a member because belt, pair and health are read from it later.
    m_conveyorPortal = dynamic_cast<const ConveyorPortalTileObject*>(t);
    if (!m_conveyorPortal)
        throw std::invalid_argument("Parameter view does not hold correct TileObject type, expected ConveyorPortalTileObject, was "
            + std::string(GetEnumeratorName(t->GetTileObjectType())));
    RotatePortal();
    const bool isController = m_conveyorPortal->IsController();
    m_conveyorArrow->SetRotation(isController ? 0.0F : 180.0F);
    m_outboundParticles->SetActive(isController);
    m_inboundParticles->SetActive(!isController);
    // Only one of the two ends builds the belt; otherwise it would lie there twice.
    if (isController)
        CreateBelt();
}

void ConveyorPortalView::RotatePortal()
{
    const std::vector<IntVec2>& belt = m_conveyorPortal->GetBelt();
    // Each end looks at the belt cell next to it: the controller at the first, its partner at the
    // last.
    const IntVec2 neighbor = m_conveyorPortal->IsController() ? belt.front() : belt.back();
    const Vec2 way = GetTileObjectViewPosition(neighbor) - GetTileObjectViewPosition(m_conveyorPortal->GetTilePos());
    m_portalVisualization->SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
}

void ConveyorPortalView::CreateBelt()
{
    std::vector<Vec2> points;
    // The belt is created under this view, so its points are measured from the view's position.
    const auto addPoint = [&](IntVec2 cell) { points.push_back(GetTileObjectViewPosition(cell) - GetObject().GetPosition()); };
    addPoint(m_conveyorPortal->GetTilePos());
    std::ranges::for_each(m_conveyorPortal->GetBelt(), addPoint);
    // The belt's cells leave out the portals, so both are added by hand, and the ribbon runs from
    // one to the other.
    addPoint(m_conveyorPortal->GetPortalPair()->GetTilePos());

    auto& belt = m_templates->Create<ConveyorBeltVisualization>(m_beltVisualizationTemplate, GetObject());
    belt.SetPositions(std::move(points));
    m_belt = &belt.GetObject();
    MarkItemsOnBelt();
}

void ConveyorPortalView::MarkItemsOnBelt()
{
    for (const IntVec2 cell : m_conveyorPortal->GetBelt()) {
        const TileObject* t = GetGridView()->GetGameGrid().GetTileObjectAtPosition(cell);
        // Empty cells and enemies get no mark.
        TileObjectView* view = t && !IsEnemyType(t->GetTileObjectType()) ? GridView::GetView(*t) : nullptr;
        // The mark hangs under the item's view and so moves along with it.
        if (view)
            m_conveyorItemHighlights.emplace_back(&m_templates->Create(m_itemOnConveyorHighlightTemplate, view->GetObject()));
    }
}

ConveyorPortalView* ConveyorPortalView::GetConveyorPortalViewPair() const
{
    const TileObject* pair = m_conveyorPortal->GetPortalPair();
    // The result is null when there is no partner or when its view is not a portal view, so
    // callers have to check it.
    return pair ? dynamic_cast<ConveyorPortalView*>(GridView::GetView(*pair)) : nullptr;
}

void ConveyorPortalView::OnTeleportation()
{
    m_appearEffect->Play();
    // An item appears at the end that gets this call and disappears at the other.
    if (const ConveyorPortalView* pair = GetConveyorPortalViewPair())
        pair->m_disappearEffect->Play();
}

void ConveyorPortalView::OnSpawnDamageEffect(TileObjectView&)
{
    // The last point of health shows the damage before the portal is gone.
    if (m_conveyorPortal->GetHealth() == 1)
        m_damagedEffect->SetActive(true);
}

void ConveyorPortalView::StopConveyor()
{
    OnConveyorDisabled();
    // The partner gets only its own half of the work. Calling StopConveyor on it would come back
    // here without end.
    if (ConveyorPortalView* pair = GetConveyorPortalViewPair())
        pair->OnConveyorDisabled();
}

void ConveyorPortalView::OnConveyorDisabled()
{
    m_damagedEffect->SetActive(true);
    m_inboundParticles->SetActive(false);
    m_outboundParticles->SetActive(false);
    // The end that is not the controller has neither belt nor marks, so the same steps do for
    // both, whichever end is stopped.
    if (m_belt)
        m_belt->Destroy();
    for (const Ref<SceneObject>& highlight : m_conveyorItemHighlights)
        if (highlight)
            highlight->Destroy();
    m_conveyorItemHighlights.clear();
}

std::unique_ptr<GridObjectAction> ConveyorPortalView::CreateRelocationAction(TileObjectView& target, IntVec2 from, IntVec2 to)
{
    TileObject* t = target.GetTileObject();
    if (!IsTeleport(*t, from, to))
        return std::make_unique<RelocatedAction>(&target, from, to);
    // Besides making an action, this changes the enemy in the puzzle, so it should be called once
    // for each real move.
    if (auto* enemy = dynamic_cast<OneTileMovingEnemyTileObject*>(t))
        enemy->MarkJustTeleported();
    const std::vector<ConveyorPortalTileObject*>& endPoints = m_conveyorPortal->GetEndPoints();
    return std::make_unique<ConveyorPortalAction>(target, endPoints.back()->GetTilePos(), endPoints.front()->GetTilePos(), to);
}

// A wheel takes its ring through the portals, however far that lies from the belt.
bool ConveyorPortalView::IsTeleport(const TileObject& t, IntVec2 from, IntVec2 to) const
{
    const std::vector<IntVec2>& belt = m_conveyorPortal->GetBelt();
    const TileObject* host = t.GetHostMover();
    const bool isOnWheel = host && host->IsAlive() && host->GetTileObjectType() == TileObjectType::RotatingWheel;
    // On a belt of (2,0), (3,0), (4,0), the move from (4,0) to (2,0) is a teleport, and (2,0) to
    // (3,0) is an ordinary one. For an item on a living wheel only the wheel's cell counts: once
    // that is (2,0), the item teleports whatever its own cells are.
    return (from == belt.back() && to == belt.front()) || (isOnWheel && host->GetTilePos() == belt.front());
}

}
