/*
 * Collects the description of a page as rows of controls, without drawing anything. Each call
 * returns the same object, so calls can be chained, and new controls go to the end of the last
 * row.
 */
#include "tools/menu/DebugControls.h"

namespace zarn {

DebugControls& DebugControls::Row(float space)
{
    m_rows.push_back({.space = space});
    return *this;
}

DebugControls& DebugControls::TableRow()
{
    m_rows.push_back({.hasEqualColumns = true});
    return *this;
}

DebugControls& DebugControls::Add(Control control)
{
    // A control added before any row opens one, because back() on an empty vector is undefined.
    if (m_rows.empty())
        Row();
    m_rows.back().controls.push_back(std::move(control));
    return *this;
}

DebugControls& DebugControls::Label(std::string text) { return Add({.text = std::move(text)}); }

DebugControls& DebugControls::SimpleButton(std::string label, std::function<void()> onPressed)
{
    return Add({.kind = Kind::Button, .text = std::move(label), .onPressed = std::move(onPressed)});
}

DebugControls& DebugControls::Toggle(std::string label, bool isOn, std::function<void(bool)> onChanged)
{
    return Add({.kind = Kind::Toggle,
        .text = std::move(label),
        .onPressed = [onChanged = std::move(onChanged), isOn] { onChanged(!isOn); },
        .isSelected = isOn});
}

DebugControls& DebugControls::Slider(float value, float highest, std::function<void(float)> onMoved)
{
    return Add({.kind = Kind::Slider, .value = value, .highest = highest, .onMoved = std::move(onMoved)});
}

DebugControls& DebugControls::Select(bool isSelected)
{
    // A control must already stand in the last row, so this cannot come straight after Row() or
    // TableRow().
    GetLast().isSelected = isSelected;
    return *this;
}

DebugControls& DebugControls::Disable(bool isDisabled)
{
    GetLast().isEnabled = !isDisabled;
    return *this;
}

DebugControls& DebugControls::Color(engine::Color color)
{
    GetLast().color = color;
    return *this;
}

}
