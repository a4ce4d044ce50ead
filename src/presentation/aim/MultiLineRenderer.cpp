/*
 * Holds lines whose points, widths and visibility are changed from outside, and passes them on to
 * ribbons in the late update. The setters of a line mark it as changed, and as long as none is
 * marked nothing is done. One change refreshes all lines, because the shift of each depends on the
 * lengths of those before it. SetLines makes the ribbons and has to come before SetColor, which
 * reaches only ribbons that exist.
 */
#include "presentation/aim/MultiLineRenderer.h"
#include "engine/core/Log.h"
#include "engine/draw/Ribbon.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<MultiLineRenderer> TYPE;

MultiLineRenderer::Line::Line(int segments, float width)
    : m_segments(static_cast<std::size_t>(std::clamp(segments, 2, MAX_SEGMENTS)))
    , m_width(width)
{
}

void MultiLineRenderer::Line::SetEnabled(bool enabled)
{
    m_hasChanged = m_hasChanged || enabled != m_enabled;
    m_enabled = enabled;
}

void MultiLineRenderer::Line::SetSegmentCount(int count)
{
    m_segments.resize(static_cast<std::size_t>(std::clamp(count, 0, MAX_SEGMENTS)));
    m_hasChanged = true;
}

void MultiLineRenderer::Line::SetPosition(int index, Vec2 position)
{
    if (index >= GetSegmentCount())
        SetSegmentCount(index + 1);
    // Index 64 asks for 65 points but the line stops at 64, so such a point is dropped.
    if (index >= GetSegmentCount())
        return;
    m_segments[static_cast<std::size_t>(index)] = position;
    m_hasChanged = true;
}

Vec2 MultiLineRenderer::Line::GetPosition(int index) const
{
    if (index >= 0 && index < GetSegmentCount())
        return m_segments[static_cast<std::size_t>(index)];
    LogWarning("Tried to fetch position for segment at [" + std::to_string(index) + "] but it's not valid index");
    return {};
}

void MultiLineRenderer::Line::SetWidth(float width)
{
    m_hasChanged = m_hasChanged || width != m_width;
    m_width = width;
}

void MultiLineRenderer::SetLines(std::vector<Line> lines)
{
    m_lines = std::move(lines);
    // Ribbons are added but not removed: after a change from ten lines to three, seven are
    // switched off and wait for later use.
    while (m_ribbons.size() < m_lines.size()) {
        Ribbon& ribbon = GetObject().AddChild("Line").Add<Ribbon>();
        ribbon.SetPicture(m_picture);
        ribbon.SetOrder(m_order);
        ribbon.KeepPicturesWhole();
        m_ribbons.push_back(&ribbon);
    }
    for (std::size_t i = 0; i < m_ribbons.size(); i++)
        m_ribbons[i]->GetObject().SetActive(i < m_lines.size());
}

void MultiLineRenderer::SetColor(const Color& color)
{
    for (Ribbon* ribbon : m_ribbons)
        ribbon->SetColor(color);
}

void MultiLineRenderer::OnLateUpdate()
{
    if (std::ranges::none_of(m_lines, &Line::m_hasChanged))
        return;
    float length = 0;
    for (std::size_t i = 0; i < m_lines.size(); i++) {
        Line& line = m_lines[i];
        Ribbon& ribbon = *m_ribbons[i];
        line.m_hasChanged = false;
        ribbon.GetObject().SetActive(line.m_enabled);
        // A hidden line adds nothing to the length, so the pictures go on as if it were not there.
        if (!line.m_enabled)
            continue;
        ribbon.SetWidth(line.m_width);
        ribbon.SetPoints(line.m_segments);
        // Visible lines with lengths of 3, 2 and 4 are shifted by 0, -3 and -5.
        ribbon.SetShift(-length);
        length += ribbon.GetLength();
    }
}

}
