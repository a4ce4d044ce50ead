#pragma once
#include "engine/core/Name.h"
#include "level/previews/InputPreviewHandler.h"
#include "puzzle/playfield/ShotPath.h"
#include <functional>

namespace engine {
class SceneObject;
class Templates;
}

namespace zarn {

class AimLineBase;
class BubbleCarousel;
class GridView;
class IShotPathCalculator;

// Draws a line along the way of every bubble that the shot would send off.
class AimLinePreviewHandler : public InputPreviewHandler {
public:
    // Lines of one kind, for some of the shots.
    class AimLineHolder {
    public:
        // They stand below the parent.
        AimLineHolder(engine::Templates& templates, engine::TemplateName aimLine, engine::SceneObject& parent, std::function<bool(LineStyle)> shows);

        bool ShouldShowForStyle(LineStyle style) const { return m_lineStylePredicate(style); }
        // One that shows nothing yet.
        AimLineBase& GetAimLine();
        void Clear();
        // Also for lines to come.
        void SetLayer(int layer);
        void SetVisible(bool visible);

    private:
        engine::Templates& m_templates;
        engine::TemplateName m_aimLineTemplate;
        engine::SceneObject& m_parent;
        std::function<bool(LineStyle)> m_lineStylePredicate;
        std::vector<AimLineBase*> m_aimLines;
        std::size_t m_aimLinesInUse = 0;
        int m_layer = 0;
        bool m_isVisible = true;
    };

    AimLinePreviewHandler(
        const IShotPathCalculator& calculator, const BubbleCarousel& carousel, const GridView& gridView, std::vector<AimLineHolder> holders);

    void UpdateShotPreview() override;
    void HideAllPreviewEffects() override;
    // For taking pictures of a level.
    void SetLayer(int layer);
    void SetVisible(bool visible);

private:
    void Show(const ShotPathResult& result);

    const IShotPathCalculator& m_shotPathCalculator;
    const BubbleCarousel& m_bubbleCarousel;
    const GridView& m_gridView;
    std::vector<AimLineHolder> m_aimLineHolders;
};

}
