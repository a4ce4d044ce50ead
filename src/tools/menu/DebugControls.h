#pragma once
#include "engine/core/Geometry.h"
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace zarn {

// What a page of the debug menu shows in this frame, row by row:
//
//     controls.Row().Label("Consume turns").SimpleButton("1", [this] { CheatConsumeTurns(1); });
//
// A page only says what there is and what it does. The menu draws it, and calls what was pressed in the next frame, when scenes may change.
class DebugControls {
public:
    enum class Kind { Label, Button, Toggle, Slider };
    struct Control {
        Kind kind = Kind::Label;
        std::string text = {};
        std::function<void()> onPressed = {};
        bool isEnabled = true;
        // The one that is chosen, among several.
        bool isSelected = false;
        std::optional<engine::Color> color = {};
        float value = 0;
        float highest = 0;
        std::function<void(float)> onMoved = {};
    };
    struct ControlRow {
        std::vector<Control> controls = {};
        // Free room above it.
        float space = 0;
        bool hasEqualColumns = false;
    };

    DebugControls& Row(float space = 0);
    // One of a table, whose columns stand below each other.
    DebugControls& TableRow();
    DebugControls& Label(std::string text);
    DebugControls& SimpleButton(std::string label, std::function<void()> onPressed);
    DebugControls& Toggle(std::string label, bool isOn, std::function<void(bool)> onChanged);
    // From 0 on.
    DebugControls& Slider(float value, float highest, std::function<void(float)> onMoved);

    // These change the control before.
    DebugControls& Select(bool isSelected = true);
    DebugControls& Disable(bool isDisabled = true);
    DebugControls& Color(engine::Color color);

    const std::vector<ControlRow>& GetRows() const { return m_rows; }

private:
    DebugControls& Add(Control control);
    Control& GetLast() { return m_rows.back().controls.back(); }

    std::vector<ControlRow> m_rows;
};

}
