/*
 * Runs Dear ImGui on top of what the SDL renderer shows. Open starts the library on first use,
 * then sends window events through Take and has the screen call Paint as its overlay. Paint hands
 * over the collected input, calls the describing function and draws the lists that come out of it.
 * Close takes both hooks away but keeps the context for the next Open. The texture with the
 * letters is made when a frame needs it and dropped when the pictures are lost.
 */
#include "engine/ui/DebugGui.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include "engine/ui/WindowEvents.h"
#include <SDL.h>
#include <algorithm>
#include <filesystem>
#include <imgui.h>
#include <imgui_internal.h>
#include <utility>

namespace engine {

namespace {

// In window units, as SDL reports the mouse; on a dense display these are fewer than the pixels.
Vec2 GetWindowSize(Screen& screen)
{
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(&screen.GetWindow(), &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

// At scale 1.
constexpr float LETTER_SIZE = 14;

void MapKeys(ImGuiIO& io)
{
    const std::pair<ImGuiKey, SDL_Scancode> keys[]{{ImGuiKey_Tab, SDL_SCANCODE_TAB}, {ImGuiKey_LeftArrow, SDL_SCANCODE_LEFT},
        {ImGuiKey_RightArrow, SDL_SCANCODE_RIGHT}, {ImGuiKey_UpArrow, SDL_SCANCODE_UP}, {ImGuiKey_DownArrow, SDL_SCANCODE_DOWN},
        {ImGuiKey_Home, SDL_SCANCODE_HOME}, {ImGuiKey_End, SDL_SCANCODE_END}, {ImGuiKey_Delete, SDL_SCANCODE_DELETE},
        {ImGuiKey_Backspace, SDL_SCANCODE_BACKSPACE}, {ImGuiKey_Enter, SDL_SCANCODE_RETURN}, {ImGuiKey_Escape, SDL_SCANCODE_ESCAPE},
        {ImGuiKey_A, SDL_SCANCODE_A}, {ImGuiKey_C, SDL_SCANCODE_C}, {ImGuiKey_V, SDL_SCANCODE_V}, {ImGuiKey_X, SDL_SCANCODE_X},
        {ImGuiKey_Z, SDL_SCANCODE_Z}};
    // Tells the library at which index of KeysDown it finds each key. Take fills KeysDown by
    // scancode, so the two must go together.
    for (const auto& [key, code] : keys)
        io.KeyMap[key] = code;
}

void AddFonts(ImFontAtlas& fonts, const std::string& file, float size)
{
    // This range contains the Latin letters too.
    fonts.AddFontFromFileTTF(file.c_str(), size, nullptr, fonts.GetGlyphRangesCyrillic());
    if (!std::filesystem::exists(Fonts::ASIAN_FONT))
        return;
    // The names of players and characters can be Japanese.
    ImFontConfig further;
    // Adds the glyphs to the font before it instead of making a second one, so the order of the
    // two calls matters.
    further.MergeMode = true;
    fonts.AddFontFromFileTTF(Fonts::ASIAN_FONT, size, &further, fonts.GetGlyphRangesJapanese());
}

}

DebugGui::DebugGui(Screen& screen, WindowEvents& events, std::string fontFile)
    : m_screen(screen)
    , m_events(&events)
    , m_fontFile(std::move(fontFile))
{
}

DebugGui::~DebugGui()
{
    // First of all the hooks go, since both of them call into this object.
    Close();
    DropLetters();
    if (m_context)
        ImGui::DestroyContext(m_context);
}

void DebugGui::Start()
{
    m_context = ImGui::CreateContext();
    ImGuiIO& io = ImGui::GetIO();
    // Keeps the library from saving its window positions in a file.
    io.IniFilename = nullptr;
    MapKeys(io);
    if (!m_fontFile.empty()) {
        // The letters are drawn into the atlas for the scale of this moment, and Paint evens out
        // later changes. Started at scale 2 they are 28 high; if the window then asks for 3, they
        // are stretched by 1.5 to 42.
        m_lettersScale = GetScale(GetWindowSize(m_screen));
        AddFonts(*io.Fonts, m_fontFile, LETTER_SIZE * m_lettersScale);
    }
    m_losses = m_screen.GetPictures().Lost.Listen([this] { DropLetters(); });
}

void DebugGui::MakeLetters()
{
    ImGuiIO& io = ImGui::GetIO();
    unsigned char* pixels = nullptr;
    int width = 0;
    int height = 0;
    io.Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
    m_letters = SDL_CreateTexture(&m_screen.GetRenderer(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
    // A line of the texture has four bytes for each pixel.
    SDL_UpdateTexture(m_letters, nullptr, pixels, width * 4);
    SDL_SetTextureBlendMode(m_letters, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(m_letters, SDL_ScaleModeLinear);
    io.Fonts->SetTexID(m_letters);
}

void DebugGui::DropLetters()
{
    // Leaves null behind, by which Paint sees that it must make the texture again.
    if (m_letters)
        SDL_DestroyTexture(std::exchange(m_letters, nullptr));
}

void DebugGui::Open(std::function<void()> describe)
{
    if (!m_context)
        Start();
    m_describe = std::move(describe);
    if (m_events)
        m_events->SetFilter([this](const SDL_Event& event) { return Take(event); });
    m_screen.SetOverlay([this] { Paint(); });
}

void DebugGui::Close()
{
    // The destructor comes here too, whether or not anything is open.
    if (!IsOpen())
        return;
    m_describe = nullptr;
    if (m_events)
        m_events->SetFilter(nullptr);
    m_screen.SetOverlay(nullptr);
}

bool DebugGui::IsOnTools(Vec2 point) const
{
    // The library itself only knows what lay under the mouse a frame ago, and a finger was nowhere then.
    return std::ranges::any_of(m_context->Windows, [point](const ImGuiWindow* window) {
        return window->WasActive && !window->Hidden && !(window->Flags & ImGuiWindowFlags_NoMouseInputs)
            && window->Rect().Contains(ImVec2(point.x, point.y));
    });
}

bool DebugGui::TakePointer(Vec2 point, bool isDown)
{
    // Who gets a gesture is decided where it begins. A drag that starts beside the tools is not
    // taken when it passes over them, and one that starts on them stays theirs outside.
    if (isDown && !m_isDown)
        m_isTaken = IsOnTools(point);
    ImGui::GetIO().MousePos = {point.x, point.y};
    m_isDown = isDown;
    // Press and release can both come between two frames. This remembers the press until Paint has
    // passed it on once.
    m_wasDown = m_wasDown || isDown;
    return m_isTaken;
}

bool DebugGui::Take(const SDL_Event& event)
{
    ImGuiIO& io = ImGui::GetIO();
    const Vec2 size = GetWindowSize(m_screen);
    switch (event.type) {
    case SDL_MOUSEMOTION:
        // A movement changes nothing about the press, so the last state is handed on.
        return TakePointer({static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)}, m_isDown);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return TakePointer({static_cast<float>(event.button.x), static_cast<float>(event.button.y)}, event.type == SDL_MOUSEBUTTONDOWN);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        // SDL gives finger positions as parts of the window: 0.5 in a width of 400 is 200.
        return TakePointer({event.tfinger.x * size.x, event.tfinger.y * size.y}, event.type != SDL_FINGERUP);
    case SDL_MOUSEWHEEL:
        io.MouseWheel += event.wheel.preciseY;
        io.MouseWheelH += event.wheel.preciseX;
        return IsOnTools({io.MousePos.x, io.MousePos.y});
    case SDL_TEXTINPUT:
        io.AddInputCharactersUTF8(event.text.text);
        return io.WantTextInput;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        io.KeysDown[event.key.keysym.scancode] = event.type == SDL_KEYDOWN;
        io.KeyCtrl = (SDL_GetModState() & KMOD_CTRL) != 0;
        io.KeyShift = (SDL_GetModState() & KMOD_SHIFT) != 0;
        // The library hears of the key in any case, but it counts as taken only while a text field
        // of the tools is being edited.
        return io.WantTextInput;
    default:
        return false;
    }
}

void DebugGui::Paint()
{
    ImGuiIO& io = ImGui::GetIO();
    const Vec2 size = GetWindowSize(m_screen);
    const Vec2 pixels = m_screen.GetView().GetPixelSize();
    io.DisplaySize = {size.x, size.y};
    // Pixels for each window unit, such as 2 for 800 pixels in a width of 400. PaintLists scales
    // by it, as the lists are in window units.
    io.DisplayFramebufferScale = {pixels.x / size.x, pixels.y / size.y};
    // A fixed step: the library's times, such as that for repeating keys, follow the number of
    // frames and not the clock.
    io.DeltaTime = 1 / 60.0F;
    io.FontGlobalScale = GetScale(size) / m_lettersScale;
    io.MouseDown[0] = m_isDown || m_wasDown;
    m_wasDown = false;

    // Has to come before NewFrame, which needs a finished atlas and puts the texture's id into the
    // draw commands.
    if (!m_letters)
        MakeLetters();
    ImGui::NewFrame();
    // The tools may close themselves.
    const std::function<void()> describe = m_describe;
    describe();
    ImGui::Render();
    PaintLists(*ImGui::GetDrawData());
}

void DebugGui::PaintLists(const ImDrawData& data)
{
    SDL_Renderer& renderer = m_screen.GetRenderer();
    const ImVec2 scale = data.FramebufferScale;
    SDL_RenderSetScale(&renderer, scale.x, scale.y);
    for (int i = 0; i < data.CmdListsCount; i++) {
        const ImDrawList& list = *data.CmdLists[i];
        for (const ImDrawCmd& command : list.CmdBuffer) {
            const ImVec4& area = command.ClipRect;
            // ClipRect holds two corners, SDL_Rect a corner and a size: 10, 20, 110, 60 becomes
            // 100 x 40 at 10, 20.
            const SDL_Rect clip{
                static_cast<int>(area.x), static_cast<int>(area.y), static_cast<int>(area.z - area.x), static_cast<int>(area.w - area.y)};
            if (clip.w <= 0 || clip.h <= 0)
                continue;
            SDL_RenderSetClipRect(&renderer, &clip);
            // The indices of a command count from its VtxOffset, so the vertices begin there, and
            // their number below is smaller by as much.
            const ImDrawVert* first = list.VtxBuffer.Data + command.VtxOffset;
            // Position, color and texture coordinates lie together in each ImDrawVert. Each
            // pointer therefore goes to its field in the first vertex, and each stride is the
            // whole struct.
            SDL_RenderGeometryRaw(&renderer, static_cast<SDL_Texture*>(command.GetTexID()), &first->pos.x, sizeof(ImDrawVert),
                reinterpret_cast<const SDL_Color*>(&first->col), sizeof(ImDrawVert), &first->uv.x, sizeof(ImDrawVert),
                list.VtxBuffer.Size - static_cast<int>(command.VtxOffset), list.IdxBuffer.Data + command.IdxOffset,
                static_cast<int>(command.ElemCount), sizeof(ImDrawIdx));
        }
    }
    // Clip and scale stay set in the renderer, so they are put back for whatever is drawn with it
    // next.
    SDL_RenderSetClipRect(&renderer, nullptr);
    SDL_RenderSetScale(&renderer, 1, 1);
}

}
