/*
 * Paints described controls with Dear ImGui and hands back the action of the one that was used,
 * without running it. PaintWindow opens a window, paints the fixed rows, and then paints the page
 * in a scrolling child that fills the rest. For each part a RowPainter breaks rows into lines,
 * moves its own y position downwards and remembers the pressed action. Sizes in the constants are
 * unscaled and are multiplied by the scale on use, and every style that is pushed must be popped
 * in the same frame.
 */
#include "tools/menu/DebugPainter.h"
#include "engine/ui/DebugGui.h"
#include "tools/menu/DebugControls.h"
#include <algorithm>
#include <cmath>
#include <imgui.h>
#include <imgui_internal.h>

namespace zarn {

namespace {

using Control = DebugControls::Control;
using Kind = DebugControls::Kind;

// As high as a fingertip.
constexpr float CONTROL_HEIGHT = 30;
constexpr float GAP = 4;
constexpr float PADDING = 6;
constexpr float SLIDER_WIDTH = 160;
// A row of text only.
constexpr float TEXT_HEIGHT = 20;
// How far a finger moves that only wants to press.
constexpr float TREMBLING = 8;

constexpr ImU32 BUTTON = IM_COL32(52, 86, 125, 255);
constexpr ImU32 SELECTED = IM_COL32(46, 125, 70, 255);

ImU32 ToColor(const engine::Color& color) { return ImGui::ColorConvertFloat4ToU32({color.r, color.g, color.b, color.a}); }

// Paints rows of controls from the cursor on downwards. A row that is too long goes on below.
class RowPainter {
public:
    // Position and width are taken from the current ImGui window, so a painter must be created
    // after the Begin or BeginChild it belongs to.
    explicit RowPainter(float scale)
        : m_scale(scale)
        , m_left(ImGui::GetCursorPosX())
        , m_y(ImGui::GetCursorPosY())
        , m_width(ImGui::GetContentRegionAvail().x)
    {
    }

    void Paint(const DebugControls& controls)
    {
        for (const DebugControls::ControlRow& row : controls.GetRows()) {
            m_y += row.space * m_scale;
            if (row.hasEqualColumns)
                PaintTableRow(row.controls);
            else
                for (std::size_t first = 0; first < row.controls.size();)
                    first = PaintLine(row.controls, first);
        }
        // The controls were placed by hand. Putting the cursor at the end and adding a tiny item
        // tells ImGui how far the content reaches, for scrolling and for what follows below.
        ImGui::SetCursorPos({m_left, m_y});
        ImGui::Dummy({1, 1});
    }
    std::function<void()> TakePressed() { return std::move(m_pressed); }

private:
    float GetNaturalWidth(const Control& control) const
    {
        const float text = ImGui::CalcTextSize(control.text.c_str()).x + 2 * PADDING * m_scale;
        if (control.kind == Kind::Slider)
            return SLIDER_WIDTH * m_scale;
        // A toggle needs extra room for the mark before its text. The cap at the full width lets a
        // long text fit by wrapping or shrinking.
        return std::min(control.kind == Kind::Toggle ? text + CONTROL_HEIGHT * m_scale : text, m_width);
    }

    void PaintTableRow(const std::vector<Control>& controls)
    {
        const float gap = GAP * m_scale;
        // There is one gap fewer than there are columns, so one is added before dividing. With a
        // width of 300, a gap of 4 and 3 columns, the step is about 101.3 and each control about
        // 97.3 wide, which lets the last one end at 300.
        const float step = (m_width + gap) / static_cast<float>(controls.size());
        for (std::size_t i = 0; i < controls.size(); i++)
            PaintControl(controls[i], m_left + step * static_cast<float>(i), step - gap, CONTROL_HEIGHT * m_scale);
        m_y += CONTROL_HEIGHT * m_scale + gap;
    }

    // Returns the first control that has no room in this line.
    std::size_t PaintLine(const std::vector<Control>& controls, std::size_t first)
    {
        const float gap = GAP * m_scale;
        // The first control is taken without asking whether it fits, or a narrow window would
        // never get past it.
        float used = GetNaturalWidth(controls[first]);
        std::size_t end = first + 1;
        for (; end < controls.size(); end++) {
            const float width = GetNaturalWidth(controls[end]);
            if (used + gap + width > m_width)
                break;
            used += gap + width;
        }
        // What can be pressed shares the room that is left.
        const auto wide = std::count_if(controls.begin() + static_cast<std::ptrdiff_t>(first), controls.begin() + static_cast<std::ptrdiff_t>(end),
            [](const Control& control) { return control.kind != Kind::Label; });
        // With a width of 300, a label of 60, buttons of 50 and 70 and two gaps of 4, 188 is used.
        // The remaining 112 gives each button 56 more, so they become 106 and 126 wide.
        const float share = wide > 0 ? (m_width - used) / static_cast<float>(wide) : 0;
        float x = m_left;
        float height = (wide > 0 ? CONTROL_HEIGHT : TEXT_HEIGHT) * m_scale;
        for (std::size_t i = first; i < end; i++) {
            const float width = GetNaturalWidth(controls[i]) + (controls[i].kind == Kind::Label ? 0 : share);
            // A label that wraps can raise the height for the controls after it and for the step
            // to the next line.
            height = std::max(height, PaintControl(controls[i], x, width, height));
            x += width + gap;
        }
        m_y += height + gap;
        return end;
    }

    // Returns how high it is, which may be more than the line.
    float PaintControl(const Control& control, float x, float width, float lineHeight)
    {
        // ImGui tells widgets apart by their ID, which comes from the label. The running number
        // keeps equal labels apart, such as two "-" buttons in one row.
        ImGui::PushID(m_nextId++);
        ImGui::BeginDisabled(!control.isEnabled);
        if (control.color)
            ImGui::PushStyleColor(ImGuiCol_Text, ToColor(*control.color));
        const float height = control.kind == Kind::Label ? PaintLabel(control, x, width, lineHeight) : PaintWidget(control, x, width);
        if (control.color)
            ImGui::PopStyleColor();
        ImGui::EndDisabled();
        ImGui::PopID();
        return height;
    }

    float PaintLabel(const Control& control, float x, float width, float lineHeight) const
    {
        const float padding = PADDING * m_scale;
        // Taking off the padding leaves just the measured text width for a label at its natural
        // size, and the extra pixel keeps rounding from wrapping it.
        const float textWidth = width - 2 * padding + 1;
        const float textHeight = ImGui::CalcTextSize(control.text.c_str(), nullptr, false, textWidth).y;
        const float height = std::max(textHeight, lineHeight);
        // Text lower than the line is centred in it, and higher text starts at the top of the
        // line.
        ImGui::SetCursorPos({x + padding, m_y + (height - textHeight) / 2});
        ImGui::PushTextWrapPos(x + padding + textWidth);
        ImGui::TextUnformatted(control.text.c_str());
        ImGui::PopTextWrapPos();
        return height;
    }

    float PaintWidget(const Control& control, float x, float width)
    {
        const float height = CONTROL_HEIGHT * m_scale;
        ImGui::SetCursorPos({x, m_y});
        if (control.kind == Kind::Slider) {
            float value = control.value;
            ImGui::SetNextItemWidth(width);
            if (ImGui::SliderFloat("##slider", &value, 0, control.highest, ""))
                m_pressed = [moved = control.onMoved, value] { moved(value); };
            return height;
        }
        if (control.isSelected)
            ImGui::PushStyleColor(ImGuiCol_Button, SELECTED);
        const std::string box = control.kind == Kind::Button ? "" : control.isSelected ? "[x] " : "[  ] ";
        const std::string label = box + control.text;
        // A long word in a narrow column becomes smaller.
        ImGui::SetWindowFontScale(std::min((width - 2 * PADDING * m_scale) / ImGui::CalcTextSize(label.c_str()).x, 1.0F));
        // ImGui does not show what follows ##, but counts it for the ID, so a button with an empty
        // text has one too.
        if (ImGui::Button((label + "##button").c_str(), {width, height}))
            m_pressed = control.onPressed;
        ImGui::SetWindowFontScale(1);
        if (control.isSelected)
            ImGui::PopStyleColor();
        return height;
    }

    const float m_scale;
    const float m_left;
    float m_y;
    const float m_width;
    int m_nextId = 0;
    std::function<void()> m_pressed;
};

// A finger that moves up or down scrolls, as everywhere else on a telephone, and what it came down on is not pressed.
void ScrollByFinger(float scale)
{
    // This is the child window only as long as the call comes between its BeginChild and EndChild.
    ImGuiWindow* window = ImGui::GetCurrentWindow();
    const float threshold = TREMBLING * scale;
    if (!ImGui::IsMouseDragging(ImGuiMouseButton_Left, threshold))
        return;
    const ImVec2 way = ImGui::GetMouseDragDelta(ImGuiMouseButton_Left, threshold);
    const ImVec2 start = ImGui::GetIO().MouseClickedPos[0];
    const bool isOnBar = ImGui::GetActiveID() == ImGui::GetWindowScrollbarID(window, ImGuiAxis_Y);
    // Only a mostly vertical drag that began inside the window scrolls. One on the scroll bar is
    // left to ImGui, which would otherwise move the page a second time.
    if (std::abs(way.y) <= std::abs(way.x) || !window->InnerRect.Contains(start) || isOnBar)
        return;
    // Taking the active state from the held widget keeps the release from counting as a press.
    ImGui::ClearActiveID();
    // The content follows the finger: 12 pixels downwards lower the scroll position by 12.
    ImGui::SetScrollY(ImGui::GetScrollY() - ImGui::GetIO().MouseDelta.y);
}

void PushStyle(float scale)
{
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {PADDING * scale, PADDING * scale});
    // The padding fills up the font height to the height of a control: at scale 1 and a font of
    // 13, 8.5 goes above and below.
    ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, {PADDING * scale, (CONTROL_HEIGHT * scale - ImGui::GetFontSize()) / 2});
    ImGui::PushStyleVar(ImGuiStyleVar_FrameRounding, 4 * scale);
    ImGui::PushStyleVar(ImGuiStyleVar_WindowRounding, 6 * scale);
    ImGui::PushStyleVar(ImGuiStyleVar_ScrollbarSize, 10 * scale);
    ImGui::PushStyleVar(ImGuiStyleVar_GrabMinSize, 24 * scale);
    ImGui::PushStyleColor(ImGuiCol_Button, BUTTON);
    ImGui::PushStyleColor(ImGuiCol_FrameBg, BUTTON);
}

void PopStyle()
{
    // These counts must match the pushes in PushStyle, or ImGui's style stacks get out of balance.
    ImGui::PopStyleColor(2);
    ImGui::PopStyleVar(6);
}

}

DebugPainter::Sizes DebugPainter::GetSizes()
{
    const ImVec2 size = ImGui::GetIO().DisplaySize;
    const float scale = engine::DebugGui::GetScale({size.x, size.y});
    // Sw is the shorter side and Sh the longer one, however the device is held, while height
    // follows the present orientation. For 2340 by 1080 at a scale of 3 they are 360, 780 and 360.
    return {.scale = scale, .Sw = std::min(size.x, size.y) / scale, .Sh = std::max(size.x, size.y) / scale, .height = size.y / scale};
}

std::function<void()> DebugPainter::PaintWindow(const char* name, const Area& area, const DebugControls& fixed, const DebugControls& scrolling)
{
    const float scale = GetSizes().scale;
    PushStyle(scale);
    // This area is in unscaled units, unlike that of PaintButton, which is used in pixels as it
    // is.
    ImGui::SetNextWindowPos({area.x * scale, area.y * scale});
    ImGui::SetNextWindowSize({area.width * scale, area.height * scale});
    ImGui::SetNextWindowBgAlpha(0.94F);
    ImGui::Begin(name, nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoNav);
    RowPainter top(scale);
    top.Paint(fixed);
    std::function<void()> pressed = top.TakePressed();
    // A size of 0 takes all the room left under the fixed rows.
    ImGui::BeginChild("Page", {0, 0}, false, ImGuiWindowFlags_NoNav);
    RowPainter page(scale);
    page.Paint(scrolling);
    if (std::function<void()> pressedBelow = page.TakePressed())
        pressed = std::move(pressedBelow);
    ScrollByFinger(scale);
    ImGui::EndChild();
    ImGui::End();
    PopStyle();
    return pressed;
}

bool DebugPainter::PaintButton(const char* label, const Area& area)
{
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
    // ImGui's usual minimum size could make the window larger than a small button.
    ImGui::PushStyleVar(ImGuiStyleVar_WindowMinSize, {1, 1});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowBorderSize, 0);
    ImGui::SetNextWindowPos({area.x, area.y});
    ImGui::SetNextWindowSize({area.width, area.height});
    ImGui::Begin(label, nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoNav);
    ImGui::PushStyleColor(ImGuiCol_Button, BUTTON);
    const bool isPressed = ImGui::Button(label, {area.width, area.height});
    ImGui::PopStyleColor();
    ImGui::End();
    ImGui::PopStyleVar(3);
    return isPressed;
}

}
