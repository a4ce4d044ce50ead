#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "gridview/Swinging.h"
#include "gridview/TileObjectViewConfig.h"
#include "puzzle/grid/GridUtils.h"
#include "puzzle/tiles/TileObjectType.h"

namespace engine {
class ClipPlayer;
class Image;
}

namespace zarn {

class GameGrid;
class GridObjectAction;
class GridView;
class IAudioWrapper;
class ITileObjectViewDecorator;
class TileObject;
class TileObjectViewFactory;
class TileObjectViewPool;

// Shows one tile object of the grid, or a bubble that waits in the catapult. What is special about a kind of tile is done by decorators,
// components beside the view that hear of everything that happens to it.
class TileObjectView : public engine::Component {
public:
    using WobbleSetup = zarn::WobbleSetup;
    enum class DestroyEffectStyle { None, Normal, Electric, Collected, Recolored };

    // None for a view that belongs to no object of the grid.
    TileObject* GetTileObject() const { return m_tileObject; }
    void SetTileObject(TileObject* t) { m_tileObject = t; }
    // Turns it about its cell. A picture that stands in a child of its own never hangs upside down.
    void PointTo(Directions direction);
    GridView* GetGridView() const { return m_gridView.Get(); }
    void SetGridView(GridView& gridView);
    const TileObjectViewConfig& GetConfig() const { return *m_config; }
    // Its picture; some views are made of other things.
    engine::Image* GetSpriteRenderer() const { return m_spriteRenderer.Get(); }
    engine::ClipPlayer* GetAnimation() const { return m_animation.Get(); }
    const std::vector<engine::Ref<TileObjectView>>& GetNeighbours() const { return m_neighbours; }
    // While nothing shakes or moves it.
    engine::Vec2 GetNormalScale() const { return m_normalScale; }
    static engine::Vec2 GetTileObjectViewPosition(IntVec2 pos) { return GridUtils::HexToCoord(pos); }

    // For decorators that come later; those beside the view are found. It must not outlive the component.
    template <std::derived_from<engine::Component> T> void AddDecorator(T& decorator) { m_decorators.push_back({&decorator, &decorator}); }

    // All views that came with it stand on the grid.
    void HandleCreated(const GameGrid& grid);
    // It has left the grid, and goes.
    void HandleDisposed();

    // Shows how much of its health the object has lost.
    void UpdateDamageVisuals();
    void SpawnDamageEffect(DestroyEffectStyle effect);
    void SpawnDestroyEffect(DestroyEffectStyle style);
    // Particles where it stands; they stay behind when it goes. None without a name.
    engine::SceneObject* SpawnEffect(engine::TemplateName effect);
    void OnHit();
    // Nothing holds it any more: it falls.
    void OnDisconnected();
    // The decorators show the object as it is now.
    void RefreshDecorators();

    void OnStartRelocation(IntVec2 start, IntVec2 destination);
    void OnEndRelocation();
    // How this view moves something, itself or what it carries, from one cell to another.
    virtual std::unique_ptr<GridObjectAction> CreateRelocationAction(TileObjectView& target, IntVec2 from, IntVec2 to);

    // Shows it with all that belongs to it above the grid, or among the others again.
    void SetLifted(bool lifted) { m_isLifted = lifted; }

    // For what opens, closes or goes through a portal. Of two changes at once, the last one begun counts.
    engine::Tween ChangeSize(engine::Vec2 scale, engine::TweenOptions options);

    void Wobble(const WobbleSetup& setup) { m_swinging.Push(setup); }
    bool CanWobble() const;
    // Whether a wave that goes from bubble to bubble gets past it.
    bool PassesWobble() const;

protected:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnDisabled() override { m_swinging.Stop(); }
    void OnBeginDraw(engine::Painter& painter) override;
    void OnDrawnChildren(engine::Painter& painter) override;

private:
    friend class TileObjectViewFactory;
    friend class TileObjectViewPool;

    struct Decorator {
        engine::Ref<engine::Component> component;
        ITileObjectViewDecorator* hooks = nullptr;
    };

    template <class Call> void ForEachDecorator(Call call);
    void HearNeighbors(const GameGrid& grid);
    // Forgets the neighbors, and they forget it.
    void LeaveNeighbors();
    void PostAudioEvent(const std::string& event);

    void SetPicture(engine::ImageName picture);
    // Nothing is left of the object that it showed.
    void Reset();

    std::shared_ptr<const TileObjectViewConfig> m_config = std::make_shared<TileObjectViewConfig>();
    // For each point of damage one more.
    std::vector<engine::ImageName> m_damageStates;
    engine::OptionalRef<engine::Image> m_spriteRenderer;
    engine::OptionalRef<engine::ClipPlayer> m_animation;
    BOOST_DESCRIBE_CLASS(TileObjectView, (Component), (), (), (m_config, m_damageStates, m_spriteRenderer, m_animation))

    IAudioWrapper* m_audio = nullptr;
    TileObjectViewFactory* m_factory = nullptr;
    TileObjectViewPool* m_pool = nullptr;
    // What it looks like, also without an object.
    TileObjectType m_type = TileObjectType::Empty;
    TileObject* m_tileObject = nullptr;
    engine::Ref<GridView> m_gridView;
    std::vector<Decorator> m_decorators;
    // Those whose damage it hears of, and those who hear of its own.
    std::vector<engine::Ref<TileObjectView>> m_neighbours;
    std::vector<engine::Ref<TileObjectView>> m_listeners;
    Swinging m_swinging{*this};
    engine::Tween m_changingSize;
    bool m_isLifted = false;

    // What it had when it was made.
    engine::Vec2 m_normalScale{1, 1};
    engine::Color m_normalColor;
    std::size_t m_ownChildren = 0;
    std::size_t m_ownDecorators = 0;
};

}
