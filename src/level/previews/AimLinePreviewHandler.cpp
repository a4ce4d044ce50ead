/*
 * Draws the calculated shot paths as lines. Each update clears all holders, then offers every
 * result to each holder, whose predicate on the line style decides whether it draws it. Holders
 * keep their line objects and hand them out again, so that aiming does not create new ones on each
 * update. Layer and visibility are remembered per holder and applied to lines made later.
 */
#include "level/previews/AimLinePreviewHandler.h"
#include "engine/scene/Templates.h"
#include "gridview/GridView.h"
#include "level/carousel/BubbleCarousel.h"
#include "presentation/aim/AimLineBase.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "ui/scene/TransformExtensions.h"
#include <optional>

using namespace engine;

namespace zarn {

namespace {

struct LineLook {
    // None for that of the bubble.
    std::optional<Color> color;
    // Applies to each style that sets no width of its own; only BorumBooster does, with 0.6.
    float width = 0.25F;
};

LineLook GetLook(LineStyle style)
{
    switch (style) {
    case LineStyle::UmbekBooster:
    case LineStyle::Rainbow:
        return {.color = Color{1, 1, 1, 1}};
    case LineStyle::TriskaMain:
        return {.color = Color{0, 0, 1, 1}};
    case LineStyle::TriskaSide:
        return {.color = Color{0, 0.35F, 0.65F, 1}};
    case LineStyle::PirraBooster:
        return {.color = Color{1, 0.5F, 0.7F, 1}};
    case LineStyle::BorumBooster:
        return {.color = Color{1, 0, 0, 1}, .width = 0.6F};
    // Styles without a case take the carousel's bubble color and the default width.
    default:
        return {};
    }
}

}

AimLinePreviewHandler::AimLineHolder::AimLineHolder(
    Templates& templates, TemplateName aimLine, SceneObject& parent, std::function<bool(LineStyle)> shows)
    : m_templates(templates)
    , m_aimLineTemplate(std::move(aimLine))
    , m_parent(parent)
    , m_lineStylePredicate(std::move(shows))
{
}

// The first m_aimLinesInUse entries are taken, the rest are free. With 2 lines made and both in
// use, a third is created; after Clear the same 3 are handed out again from index 0.
AimLineBase& AimLinePreviewHandler::AimLineHolder::GetAimLine()
{
    if (m_aimLinesInUse == m_aimLines.size()) {
        m_aimLines.push_back(&m_templates.Create<AimLineBase>(m_aimLineTemplate, m_parent));
        // A new line has missed earlier calls of SetLayer and SetVisible, so it catches up here.
        TransformExtensions::ChangeLayersRecursively(m_aimLines.back()->GetObject(), m_layer);
        m_aimLines.back()->GetObject().SetActive(m_isVisible);
    }
    return *m_aimLines[m_aimLinesInUse++];
}

void AimLinePreviewHandler::AimLineHolder::Clear()
{
    // Lines past this count have been cleared before, so they need no second pass.
    for (std::size_t i = 0; i < m_aimLinesInUse; i++)
        m_aimLines[i]->Clear();
    m_aimLinesInUse = 0;
}

void AimLinePreviewHandler::AimLineHolder::SetLayer(int layer)
{
    m_layer = layer;
    // Covers the idle lines too, since they may be handed out again without another call.
    for (const AimLineBase* line : m_aimLines)
        TransformExtensions::ChangeLayersRecursively(line->GetObject(), layer);
}

// Independent of Clear: hidden lines still receive points and show the current path once they are
// visible again.
void AimLinePreviewHandler::AimLineHolder::SetVisible(bool visible)
{
    m_isVisible = visible;
    for (const AimLineBase* line : m_aimLines)
        line->GetObject().SetActive(visible);
}

AimLinePreviewHandler::AimLinePreviewHandler(
    const IShotPathCalculator& calculator, const BubbleCarousel& carousel, const GridView& gridView, std::vector<AimLineHolder> holders)
    : m_shotPathCalculator(calculator)
    , m_bubbleCarousel(carousel)
    , m_gridView(gridView)
    , m_aimLineHolders(std::move(holders))
{
}

void AimLinePreviewHandler::UpdateShotPreview()
{
    // Without this the lines of the last update would stay in use, and the holders would grow with
    // each update.
    HideAllPreviewEffects();
    for (const ShotPathResult& result : m_shotPathCalculator.GetOutput().GetResults())
        Show(result);
}

void AimLinePreviewHandler::Show(const ShotPathResult& result)
{
    const LineLook look = GetLook(result.style);
    for (AimLineHolder& holder : m_aimLineHolders) {
        // A result can appear in several holders, or in none, depending on their predicates.
        if (!holder.ShouldShowForStyle(result.style))
            continue;
        AimLineBase& line = holder.GetAimLine();
        // Reused lines are placed anew each time, so they follow the grid when its offset changes.
        line.GetObject().SetWorldPosition(m_gridView.GetGlobalSpaceOffset());
        line.SetPoints(result.path);
        line.SetColor(look.color.value_or(m_bubbleCarousel.GetInterpolatedBubbleColor()));
        line.SetWidth(look.width);
    }
}

void AimLinePreviewHandler::SetLayer(int layer)
{
    for (AimLineHolder& holder : m_aimLineHolders)
        holder.SetLayer(layer);
}

void AimLinePreviewHandler::SetVisible(bool visible)
{
    for (AimLineHolder& holder : m_aimLineHolders)
        holder.SetVisible(visible);
}

void AimLinePreviewHandler::HideAllPreviewEffects()
{
    for (AimLineHolder& holder : m_aimLineHolders)
        holder.Clear();
}

}
