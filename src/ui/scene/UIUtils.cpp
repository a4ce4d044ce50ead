/*
 * Small helpers around touches, visibility and layout of interface elements.
 */
#include "ui/scene/UIUtils.h"
#include "engine/ui/Element.h"
#include "engine/ui/ElementGroup.h"
#include "engine/ui/Input.h"

namespace zarn::UIUtils {

bool IsPointerOverEngineUI(const engine::Input& input) { return input.GetPrimaryTouch().isTaken; }

void SetEnabled(engine::ElementGroup& group, bool enabled)
{
    // Both are set, so that a group that is not seen does not catch touches either.
    group.SetAlpha(enabled ? 1 : 0);
    group.SetTouches(enabled ? engine::GroupTouches::Normal : engine::GroupTouches::Ignored);
}

void CopySettings(engine::Element& target, const engine::Element& source)
{
    // Size and position are counted from pivot and anchors, so all of them are copied: the same
    // numbers under other anchors would mean another place.
    target.SetPivot(source.GetPivot());
    target.SetAnchors(source.GetAnchorMin(), source.GetAnchorMax());
    target.SetSize(source.GetSize());
    target.SetAnchoredPosition(source.GetAnchoredPosition());
}

}
