/*
 * Carries a view from its creation to its end or its return to a pool. OnCreated records how the
 * template made it; the factory then attaches an object, and HandleCreated links the view to its
 * neighbors. Hits, damage and destruction play effects and sounds and go on to the decorators, and
 * hits and destruction also reach the views that listen nearby. HandleDisposed cuts these links
 * and gives the view back or destroys it, while Reset restores what OnCreated recorded.
 */
#include "gridview/TileObjectView.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "gridview/GridView.h"
#include "gridview/GridViewSignals.h"
#include "gridview/ITileObjectViewDecorator.h"
#include "gridview/TileObjectViewFactory.h"
#include "gridview/actions/RelocatedAction.h"
#include "presentation/crew/BoosterEffectPlayer.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "ui/scene/SortingLayerSetter.h"
#include <algorithm>

template struct engine::Record<zarn::TileObjectViewConfig>;

using namespace engine;

namespace zarn {

static const ComponentType<TileObjectView> TYPE;

static constexpr int LIFT = static_cast<int>(SortingLayer::FlyOverGrid);

void TileObjectView::Inject(Container& container) { container.Get(m_audio); }

void TileObjectView::OnCreated()
{
    // The template may name a picture, even one in a child; otherwise the image on the view's own
    // object serves, if there is one.
    if (!m_spriteRenderer)
        m_spriteRenderer = GetObject().Get<Image>();
    if (m_spriteRenderer)
        m_normalColor = m_spriteRenderer->GetColor();
    for (const std::unique_ptr<Component>& component : GetObject().GetComponents())
        if (auto* hooks = dynamic_cast<ITileObjectViewDecorator*>(component.get()))
            m_decorators.push_back({component.get(), hooks});
    m_normalScale = GetObject().GetScale();
    // The counts mark what the view came with. Reset removes the children and decorators beyond
    // them, so later ones have to stand behind these.
    m_ownChildren = GetObject().GetChildren().size();
    m_ownDecorators = m_decorators.size();
}

void TileObjectView::OnBeginDraw(Painter& painter) { painter.Lift(m_isLifted ? LIFT : 0); }

// Takes back what OnBeginDraw added, so that what is drawn next is not lifted too.
void TileObjectView::OnDrawnChildren(Painter& painter) { painter.Lift(m_isLifted ? -LIFT : 0); }

void TileObjectView::SetGridView(GridView& gridView) { m_gridView = &gridView; }

void TileObjectView::PointTo(Directions direction)
{
    const float angle = GridUtils::DirToAngle(direction);
    GetObject().SetRotation(angle);
    // At 120 degrees the child turns by another 180, 300 in all, which is 60 the other way and
    // upright again. At 60 it needs no turn.
    if (m_spriteRenderer && &m_spriteRenderer->GetObject() != &GetObject())
        m_spriteRenderer->GetObject().SetRotation(std::abs(angle) > 90 ? 180.0F : 0.0F);
}

// A hook may add a decorator, and one that came later may be gone.
template <class Call> void TileObjectView::ForEachDecorator(Call call)
{
    // The index and the size are read afresh each round, because adding a decorator can move the
    // vector's storage. The added one is then called in the same round too.
    for (std::size_t i = 0; i < m_decorators.size(); i++)
        if (m_decorators[i].component)
            call(*m_decorators[i].hooks);
}

void TileObjectView::HandleCreated(const GameGrid& grid)
{
    // Linked first, so that decorators can already read the neighbors in OnParentSpawned.
    HearNeighbors(grid);
    ForEachDecorator([this](ITileObjectViewDecorator& decorator) { decorator.OnParentSpawned(*this); });
    UpdateDamageVisuals();
    Dispatch<GameSignals::TileObjectViewCreated>(*this);
}

// The link has two halves but one direction: this view hears of the neighbor's damage. The
// opposite link comes from the neighbor's own HandleCreated.
void TileObjectView::HearNeighbors(const GameGrid& grid)
{
    for (const TileObject* t : grid.GetUndisposedNeighbours(m_tileObject->GetTilePos()))
        if (TileObjectView* neighbor = GridView::GetView(*t)) {
            m_neighbours.push_back(neighbor);
            neighbor->m_listeners.push_back(this);
        }
}

// Both halves of each link go. A pooled view stays alive, so a reference left behind would not
// turn null and would pass on events of the next tile.
void TileObjectView::LeaveNeighbors()
{
    for (const Ref<TileObjectView>& neighbor : m_neighbours)
        if (neighbor)
            std::erase(neighbor->m_listeners, Ref<TileObjectView>(this));
    for (const Ref<TileObjectView>& listener : m_listeners)
        if (listener)
            std::erase(listener->m_neighbours, Ref<TileObjectView>(this));
    m_neighbours.clear();
    m_listeners.clear();
}

void TileObjectView::HandleDisposed()
{
    ForEachDecorator([this](ITileObjectViewDecorator& decorator) { decorator.OnParentDespawned(*this); });
    LeaveNeighbors();
    if (m_pool)
        m_pool->Despawn(*this);
    else
        GetObject().Destroy();
}

void TileObjectView::SetPicture(ImageName picture)
{
    if (!picture.IsEmpty() && m_spriteRenderer)
        m_spriteRenderer->SetPicture(picture);
}

void TileObjectView::UpdateDamageVisuals()
{
    if (m_damageStates.empty() || !m_spriteRenderer)
        return;
    // With 3 pictures, a maximum of 4 and health 1, damage 3 is clamped to the last index, 2.
    // Health above the maximum shows the first picture.
    const int damage = m_tileObject->GetMaxHealth() - m_tileObject->GetHealth();
    m_spriteRenderer->SetPicture(m_damageStates[static_cast<std::size_t>(std::clamp(damage, 0, static_cast<int>(m_damageStates.size()) - 1))]);
}

void TileObjectView::PostAudioEvent(const std::string& event)
{
    if (!event.empty())
        m_audio->PostEvent(event, &GetObject());
}

SceneObject* TileObjectView::SpawnEffect(TemplateName effect)
{
    if (effect.IsEmpty())
        return nullptr;
    SceneObject& created = m_factory->CreateEffect(effect, GetObject().GetWorldPosition(), m_type);
    if (auto* player = created.Get<BoosterEffectPlayer>())
        player->PlayEffect();
    return &created;
}

void TileObjectView::OnHit()
{
    ForEachDecorator([this](ITileObjectViewDecorator& decorator) { decorator.OnObjectHit(*this); });
    PostAudioEvent(m_config->hitAudioEvent);
    // A hook may change m_listeners, so the loop runs over a copy; the check skips a view that is
    // gone by its turn.
    const std::vector<Ref<TileObjectView>> listeners = m_listeners;
    for (const Ref<TileObjectView>& listener : listeners)
        if (listener)
            listener->ForEachDecorator([this](ITileObjectViewDecorator& decorator) { decorator.OnNeighbourDamaged(*this); });
}

void TileObjectView::SpawnDamageEffect(DestroyEffectStyle effect)
{
    // Unlike SpawnDestroyEffect, this leaves out the decorators too when the view is inactive.
    if (!GetObject().IsActive())
        return;
    switch (effect) {
    case DestroyEffectStyle::None:
        break;
    case DestroyEffectStyle::Normal:
        SpawnEffect(m_config->destroyEffect);
        break;
    case DestroyEffectStyle::Electric:
        SpawnEffect(m_config->destroyEffectElectric.IsEmpty() ? m_config->destroyEffect : m_config->destroyEffectElectric);
        break;
    case DestroyEffectStyle::Recolored:
        SpawnEffect(m_config->recolorEffect);
        break;
    // Collected lands here, since a collected tile does not go on.
    default:
        throw std::invalid_argument("a tile that goes on cannot show the effect " + std::to_string(static_cast<int>(effect)));
    }
    PostAudioEvent(m_config->hitAudioEvent);
    ForEachDecorator([this](ITileObjectViewDecorator& decorator) { decorator.OnSpawnDamageEffect(*this); });
}

void TileObjectView::SpawnDestroyEffect(DestroyEffectStyle style)
{
    // Read once, so a decorator that switches the object off does not stop the rest. An inactive
    // view still tells its decorators, but neither the grid view nor the listeners.
    const bool isSeen = GetObject().IsActive();
    if (isSeen) {
        SpawnEffect(style == DestroyEffectStyle::Collected ? m_config->destroyEffectCollected : m_config->destroyEffect);
        PostAudioEvent(m_config->destroyAudioEvent);
        if (m_tileObject && IsExplosive(m_tileObject->GetTileObjectType()))
            Dispatch<GameSignals::CharacterAction>(CharacterViewEvent::TileExplosion);
    }
    ForEachDecorator([this](ITileObjectViewDecorator& decorator) { decorator.OnSpawnDestroyEffect(*this); });
    if (!isSeen)
        return;
    if (m_gridView && m_tileObject)
        m_gridView->OnDestroyEffectSpawned(*m_tileObject);
    // They hear of it once, and then no more from here.
    const std::vector<Ref<TileObjectView>> listeners = std::exchange(m_listeners, {});
    for (const Ref<TileObjectView>& listener : listeners)
        if (listener) {
            listener->ForEachDecorator([this](ITileObjectViewDecorator& decorator) { decorator.OnNeighbourDestroyed(*this); });
            // m_listeners is already empty, so LeaveNeighbors can no longer find this listener
            // through it; the listener's half of the link has to go here.
            std::erase(listener->m_neighbours, Ref<TileObjectView>(this));
        }
}

void TileObjectView::OnDisconnected()
{
    ForEachDecorator([this](ITileObjectViewDecorator& decorator) { decorator.OnParentDisconnected(*this); });
}

void TileObjectView::RefreshDecorators()
{
    ForEachDecorator([this](ITileObjectViewDecorator& decorator) { decorator.Refresh(*this); });
}

void TileObjectView::OnStartRelocation(IntVec2 start, IntVec2 destination)
{
    ForEachDecorator([&](ITileObjectViewDecorator& decorator) { decorator.OnStartRelocation(*this, start, destination); });
}

void TileObjectView::OnEndRelocation()
{
    ForEachDecorator([this](ITileObjectViewDecorator& decorator) { decorator.OnEndRelocation(*this); });
}

std::unique_ptr<GridObjectAction> TileObjectView::CreateRelocationAction(TileObjectView& target, IntVec2 from, IntVec2 to)
{
    // The first decorator that returns an action decides, and the rest are not asked. The view
    // itself is passed over, as asking it again from here could recurse without end.
    std::unique_ptr<GridObjectAction> action;
    ForEachDecorator([&](ITileObjectViewDecorator& decorator) {
        // A view can be its own decorator.
        if (!action && dynamic_cast<TileObjectView*>(&decorator) != this)
            action = decorator.CreateRelocationAction(target, from, to);
    });
    return action ? std::move(action) : std::make_unique<RelocatedAction>(&target, from, to);
}

bool TileObjectView::CanWobble() const
{
    if (!m_tileObject || m_tileObject->IsDisposed() || m_tileObject->GetHostMover() || !GetObject().IsActive())
        return false;
    const TileObjectType type = m_tileObject->GetTileObjectType();
    // A swing sets the scale from the normal one, so a closed portal, shrunk to 0, would show
    // again.
    return SupportsWobbling(type) && (!IsPortalType(type) || m_tileObject->IsActive());
}

// Unlike CanWobble, this needs a tile object.
bool TileObjectView::PassesWobble() const
{
    const TileObjectType type = m_tileObject->GetTileObjectType();
    return !IsEnemyType(type) && type != TileObjectType::FloatingCollectible;
}

Tween TileObjectView::ChangeSize(Vec2 scale, TweenOptions options)
{
    m_changingSize.Cancel();
    m_changingSize = ScaleTo(GetObject(), scale, std::move(options));
    return m_changingSize;
}

void TileObjectView::Reset()
{
    SceneObject& object = GetObject();
    // The order counts: stopping a swing writes position and scale, and a running tween could
    // change them later. Only after both does the placement last.
    m_swinging.Stop();
    object.CancelTweens();
    object.SetPlacement({.position = {}, .scale = m_normalScale});
    // This also turns back a picture that stands in a child, which the object's own placement
    // leaves alone.
    PointTo(Directions::Right);
    const auto& children = object.GetChildren();
    for (std::size_t i = m_ownChildren; i < children.size(); i++)
        children[i]->Destroy();
    m_decorators.resize(m_ownDecorators);
    // An action that still holds it would move the next tile that it shows.
    BeginNewLife();
    m_tileObject = nullptr;
    m_gridView = nullptr;
    m_isLifted = false;
    if (!m_spriteRenderer)
        return;
    m_spriteRenderer->SetColor(m_normalColor);
    m_spriteRenderer->SetLayer(0);
    m_spriteRenderer->SetOrder(0);
    if (!m_damageStates.empty())
        m_spriteRenderer->SetPicture(m_damageStates.front());
}

}
