#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "level/previews/InputPreviewHandler.h"

namespace engine {
class Templates;
}

namespace zarn {

class IShotPathCalculator;

// Marks where Umbek's shot comes down: it flies over all that lies in between.
class UmbekPreviewHandler : public InputPreviewHandler {
public:
    // The marker stands on the grid.
    UmbekPreviewHandler(engine::Templates& templates, engine::TemplateName marker, engine::SceneObject& grid, const IShotPathCalculator& calculator);

    void UpdateShotPreview() override;
    void HideAllPreviewEffects() override;

private:
    engine::Templates& m_templates;
    engine::TemplateName m_umbekPreviewAsset;
    engine::SceneObject& m_placement;
    const IShotPathCalculator& m_shotPathCalculator;
    engine::Ref<engine::SceneObject> m_umbekPreview;
};

}
