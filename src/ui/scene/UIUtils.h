#pragma once

namespace engine {
class Element;
class ElementGroup;
class Input;
}

namespace zarn::UIUtils {

// Whether the first finger, or the mouse, belongs to the interface and not to the level behind it.
bool IsPointerOverEngineUI(const engine::Input& input);

// A disabled group is neither seen nor touched.
void SetEnabled(engine::ElementGroup& group, bool enabled);

// Gives an element the place and size of another one, relative to its own parent.
void CopySettings(engine::Element& target, const engine::Element& source);

}
