#pragma once
#include "gridview/ITileObjectViewDecorator.h"
#include "gridview/TileObjectView.h"

namespace engine {
class Particles;
class Templates;
}

namespace zarn {

class ConveyorPortalTileObject;

// One end of a conveyor: a portal that faces the belt. The end that drives the conveyor also shows the belt, and things come out of it;
// they go in at the other end. Without one end the conveyor stands still, and what is left shows that it is broken.
class ConveyorPortalView : public TileObjectView, public ITileObjectViewDecorator {
public:
    // Something has come through the portals. For the end that drives the conveyor.
    void OnTeleportation();
    // How the conveyor moves something: a step along the belt, or through the portals from its end to its beginning.
    std::unique_ptr<GridObjectAction> CreateRelocationAction(TileObjectView& target, IntVec2 from, IntVec2 to) override;

    void OnParentSpawned(TileObjectView& view) override;
    void OnSpawnDamageEffect(TileObjectView& view) override;
    void OnSpawnDestroyEffect(TileObjectView&) override { StopConveyor(); }
    void OnParentDisconnected(TileObjectView&) override { StopConveyor(); }

private:
    void Inject(engine::Container& container) override;
    // None when it is gone.
    ConveyorPortalView* GetConveyorPortalViewPair() const;
    void CreateBelt();
    void MarkItemsOnBelt();
    void RotatePortal();
    void StopConveyor();
    void OnConveyorDisabled();
    bool IsTeleport(const TileObject& t, IntVec2 from, IntVec2 to) const;

    engine::Ref<engine::SceneObject> m_portalVisualization;
    engine::Ref<engine::SceneObject> m_outboundParticles;
    engine::Ref<engine::SceneObject> m_inboundParticles;
    engine::Ref<engine::Particles> m_appearEffect;
    engine::Ref<engine::Particles> m_disappearEffect;
    engine::Ref<engine::SceneObject> m_damagedEffect;
    // Points the way that things go; the portal faces the belt.
    engine::Ref<engine::SceneObject> m_conveyorArrow;
    engine::TemplateName m_beltVisualizationTemplate;
    // Lies under everything that is on the belt when the level begins.
    engine::TemplateName m_itemOnConveyorHighlightTemplate;
    BOOST_DESCRIBE_CLASS(ConveyorPortalView, (TileObjectView), (), (),
        (m_portalVisualization, m_outboundParticles, m_inboundParticles, m_appearEffect, m_disappearEffect, m_damagedEffect, m_conveyorArrow,
            m_beltVisualizationTemplate, m_itemOnConveyorHighlightTemplate))

    engine::Templates* m_templates = nullptr;
    const ConveyorPortalTileObject* m_conveyorPortal = nullptr;
    engine::Ref<engine::SceneObject> m_belt;
    std::vector<engine::Ref<engine::SceneObject>> m_conveyorItemHighlights;
};

}
