/*
 * Places a marker on the landing cell of the BoosterShot3 result. Without such a result, or
 * without a landing cell, it hides the marker instead.
 */
#include "level/previews/UmbekPreviewHandler.h"
#include "engine/scene/Templates.h"
#include "puzzle/grid/GridUtils.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include <algorithm>

using namespace engine;

namespace zarn {

UmbekPreviewHandler::UmbekPreviewHandler(Templates& templates, TemplateName marker, SceneObject& grid, const IShotPathCalculator& calculator)
    : m_templates(templates)
    , m_umbekPreviewAsset(std::move(marker))
    , m_placement(grid)
    , m_shotPathCalculator(calculator)
{
}

void UmbekPreviewHandler::UpdateShotPreview()
{
    const auto results = m_shotPathCalculator.GetOutput().GetResults();
    // The first match counts; later results of the same type are not looked at.
    const auto shot = std::ranges::find(results, TileObjectType::BoosterShot3, &ShotPathResult::bubbleType);
    const IntVec2 landing = shot == results.end() ? GridUtils::InvalidPos : shot->path.GetHitHex();
    if (landing == GridUtils::InvalidPos)
        return HideAllPreviewEffects();
    // Created when first needed, then reused: hiding only deactivates it.
    if (!m_umbekPreview)
        m_umbekPreview = &m_templates.Create(m_umbekPreviewAsset, m_placement);
    m_umbekPreview->SetActive(true);
    m_umbekPreview->SetPosition(GridUtils::HexToCoord(landing));
}

void UmbekPreviewHandler::HideAllPreviewEffects()
{
    // May be called before any marker exists, for example when the handler is added inactive.
    if (m_umbekPreview)
        m_umbekPreview->SetActive(false);
}

}
