/*
 * Makes the views of tiles and their particle effects from templates. Kinds listed in POOLED_TYPES
 * come from pools set up in the constructor, the others are created one at a time; CreateView
 * hides the difference and ties the view to its object, type and factory. GetKind picks the
 * template in both cases. An effect is a new object under the parent, and goes when its longest
 * particles end, if it has some.
 */
#include "gridview/TileObjectViewFactory.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "foundation/definitions/IconConfig.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

using namespace engine;
using enum zarn::TileObjectType;

namespace zarn {

namespace {

struct PooledType {
    TileObjectType type;
    int initialSize;
};

constexpr PooledType POOLED_TYPES[]{{BubbleColor1, 10}, {BubbleColor2, 10}, {BubbleColor3, 10}, {BubbleColor4, 10}, {BubbleColor5, 10},
    {BubbleColor6, 10}, {Glass, 5}, {Glass2x1, 5}, {Wood, 5}, {Wood2x1, 5}, {Stone, 5}, {Stone2x1, 5}, {SoapBubble, 5}, {TNT, 5}, {TolkGrobTNT, 5},
    {HorizontalBlast, 5}, {ColorBomb, 5}, {HeskMortar, 5}, {DunmoBooster, 5}};

}

TileObjectViewPool::TileObjectViewPool(Templates& templates, const TileViewTemplate& kind, SceneObject& parent, std::string name)
    : SceneObjectPool(templates, kind.view, parent, std::move(name))
    , m_picture(kind.picture)
{
}

void TileObjectViewPool::OnAllocated(TileObjectView& view)
{
    // With this pointer set, HandleDisposed gives the view back instead of destroying it.
    view.m_pool = this;
    view.SetPicture(m_picture);
}

TileObjectViewFactory::TileObjectViewFactory(Container& services, SceneObject& parent, LevelObjectiveType objective)
    : m_templates(services.Get<Templates>())
    , m_config(services.Get<TileViewConfig>())
    , m_iconConfig(services.Get<IconConfig>())
    , m_parent(parent)
    , m_objective(objective)
{
    // GetKind reads m_config and m_objective, so both have to be set before this loop.
    for (const PooledType& pooled : POOLED_TYPES) {
        std::string name = "Pool_" + std::string(GetEnumeratorName(pooled.type));
        auto& pool = m_viewPools.try_emplace(pooled.type, m_templates, GetKind(pooled.type), m_parent, std::move(name)).first->second;
        pool.Prepare(pooled.initialSize);
    }
}

TileObjectView& TileObjectViewFactory::CreateView(TileObjectType type, TileObject* t, SceneObject& parent)
{
    TileObjectView& view = Create(type, parent);
    view.m_factory = this;
    view.m_type = type;
    view.m_tileObject = t;
    // Without an object there is no lock to ask, and the view keeps the picture of its kind.
    if (t && type == ScrollLock)
        ShowLockObjective(view, *t);
    return view;
}

TileObjectView& TileObjectViewFactory::Create(TileObjectType type, SceneObject& parent)
{
    if (const auto pool = m_viewPools.find(type); pool != m_viewPools.end()) {
        TileObjectView& view = pool->second.Spawn();
        view.GetObject().SetParent(parent);
        return view;
    }
    const TileViewTemplate& kind = GetKind(type);
    TileObjectView& view = m_templates.Create<TileObjectView>(kind.view, parent);
    view.SetPicture(kind.picture);
    return view;
}

// Under two objectives a goal has a look of its own; otherwise the type alone decides.
const TileViewTemplate& TileObjectViewFactory::GetKind(TileObjectType type) const
{
    if (type == Goal && m_objective == LevelObjectiveType::RescueTirlets)
        return m_config.rescueGoalTirlo;
    if (type == Goal && m_objective == LevelObjectiveType::OpenAllLocks)
        return m_config.keyBubble;
    return m_config.GetTemplateForTileObjectType(type);
}

void TileObjectViewFactory::ShowLockObjective(TileObjectView& view, const TileObject& t) const
{
    // The cast relies on CreateView, which comes here only for ScrollLock and with an object. If
    // no icon matches, the view keeps its picture.
    const auto& lock = static_cast<const ScrollLockTileObject&>(t);
    if (const IconConfig::IconMapping* icon = m_iconConfig.FindIcon(ItemType::Unknown, GetEnumeratorName(lock.GetLockObjective())))
        view.SetPicture(icon->sprite);
    else
        LogError("ScrollLock Icon not found");
}

SceneObject& TileObjectViewFactory::CreateEffect(TemplateName effect, Vec2 position, TileObjectType ofTile)
{
    std::unique_ptr<SceneObject> made = m_templates.Make(effect);
    // The position comes in world space, but a child's counts from its parent: with the parent
    // merely moved by (2, 0), world (5, 1) becomes (3, 1).
    made->SetPosition(m_parent.GetWorld().GetInverse() * position);
    const std::vector<Particles*> allParticles = made->GetAllInChildren<Particles>();
    const int color = GetColorCode(ofTile);
    // Color codes count from 1 and the list from 0, so code 3 takes entry 2; a code of 0 or less
    // tints nothing.
    for (Particles* particles : allParticles)
        if (color > 0 && particles->GetObject().GetTag() == "tinted")
            particles->SetColor(m_config.colors[static_cast<std::size_t>(color - 1)]);
    SceneObject& created = m_parent.Adopt(std::move(made));
    if (!allParticles.empty()) {
        // The effect has to outlast its longest part: with durations 0.5 and 1.2 it goes after
        // 1.2. Without particles no end is set here.
        Particles& last = **std::ranges::max_element(allParticles, {}, &Particles::GetDuration);
        last.After(last.GetDuration(), [&created] { created.Destroy(); });
    }
    return created;
}

}
