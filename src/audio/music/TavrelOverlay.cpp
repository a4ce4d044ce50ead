/*
 * Draws a live timeline of the playing music with Dear ImGui, one frame for each call of Describe.
 * Describe places the buttons, drops stale histories and then goes down the screen: PaintSong
 * paints a band and its layers, and PaintActivation paints the bars, beats and label of one
 * recording. What lies left of the middle comes from volumes recorded in m_histories, what lies
 * right of it from predictions, so Remember has to run before GetVolume for the same activation.
 * The height painted in one frame places the modes at the bottom of the screen in the next.
 */
#include "audio/music/TavrelOverlay.h"
#include "audio/music/TavrelCore.h"
#include <algorithm>
#include <cmath>
#include <imgui.h>

namespace zarn {

namespace {

constexpr float PIXELS_PER_SECOND = 50;
constexpr double SAMPLES_PER_SECOND = 10;
constexpr float MARGIN = 10;
constexpr float SCREEN_MARGIN = 25;
constexpr float BUTTON_FONT = 13;
constexpr ImU32 BLACK = IM_COL32(0, 0, 0, 255);
constexpr ImU32 GRAY = IM_COL32(77, 77, 77, 153);
constexpr ImU32 YELLOW = IM_COL32(255, 255, 0, 255);
constexpr ImU32 WHITE = IM_COL32(255, 255, 255, 255);

ImU32 ToColor(float volume, bool isInItem, bool isPast)
{
    // The past is twice as opaque as what is still to come.
    const float alpha = isPast ? 0.5F : 0.25F;
    if (!isInItem)
        return ImGui::ColorConvertFloat4ToU32({volume, volume, volume, alpha});
    // Red is full as soon as there is any volume and green grows with it, so 0.5 gives orange (1,
    // 0.5, 0), while silence stays a dark red (0.5, 0, 0).
    return ImGui::ColorConvertFloat4ToU32({volume > 0 ? 1.0F : 0.5F, volume, 0, alpha});
}

// Goes from 0 to 1, down to -1 and back while the phase goes from 0 to 1.
float GetTriangleWave(float phase)
{
    // A phase of 0.125 gives 0.5, 0.5 gives 0, 0.75 gives -1 and 0.9 gives -0.4.
    if (phase <= 0.25F)
        return 4 * phase;
    return phase < 0.75F ? 1 - 4 * (phase - 0.25F) : 4 * (phase - 0.75F) - 1;
}

// In parts of a row's height.
float GetBarHeight(const MusicItem& item, double time)
{
    if (time < 0)
        return 0.18F;
    if (time < item.bodyLength)
        return 0.6F;
    return time < item.bodyLength + item.tailLength ? 0.15F : 0.06F;
}

}

void TavrelOverlay::SetMode(VisualizationMode mode)
{
    m_mode = mode;
    // Hidden is not remembered, so the first button can bring back the mode that was last visible.
    if (mode != VisualizationMode::Hidden)
        m_lastShown = mode;
}

void TavrelOverlay::Describe()
{
    const ImVec2 screen = ImGui::GetIO().DisplaySize;
    m_width = screen.x;
    DescribeButtons(screen.x);
    if (m_mode == VisualizationMode::Hidden)
        return;
    // The map is keyed by address. An entry whose Ref has become empty must go, or a later
    // activation at the same address would continue the old volumes.
    std::erase_if(m_histories, [](const auto& entry) { return !entry.second.activation; });
    ImDrawList& list = *ImGui::GetBackgroundDrawList();
    const float top = GetTop(screen.y);
    float y = top;
    for (const std::unique_ptr<Song>& song : m_music.GetActiveSongs())
        PaintSong(list, *song, y);
    // PaintSong has moved y below the last layer. GetTop needs this height in the next frame, so
    // after a change in the number of layers a picture at the bottom takes one frame to settle.
    m_drawnHeight = y - top;
}

void TavrelOverlay::DescribeButtons(float width)
{
    using enum VisualizationMode;
    struct Choice {
        const char* label;
        ImVec2 place;
        ImVec2 size;
        VisualizationMode mode;
        // The same button once more.
        VisualizationMode again;
    };
    // The x of a place counts leftwards from 160, so 60 puts the first button at 100 in the
    // window. That button toggles between Hidden and the last visible mode; UP! and DOWN! begin
    // with a margin and drop it at the second press.
    const Choice choices[]{{"TAVREL!", {60, 0}, {50, 50}, m_lastShown, Hidden}, {"FULL!", {110, 0}, {50, 50}, Full, Full},
        {"UP!", {160, 0}, {50, 25}, SmallUpWithMargin, SmallUp}, {"DOWN!", {160, 25}, {50, 25}, SmallDownWithMargin, SmallDown}};
    ImGui::SetNextWindowPos({width - 160, 0});
    ImGui::SetNextWindowSize({150, 50});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
    ImGui::Begin("Music", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground);
    ImGui::SetWindowFontScale(BUTTON_FONT / ImGui::GetFontSize());
    for (const Choice& choice : choices) {
        // While hidden, only the first element is described, recognised by its address. As a press
        // changes m_mode at once, the others appear or vanish within the same frame.
        if (m_mode == Hidden && &choice != choices)
            break;
        ImGui::SetCursorPos({160 - choice.place.x, choice.place.y});
        if (ImGui::Button(choice.label, choice.size))
            SetMode(m_mode == choice.mode ? choice.again : choice.mode);
    }
    ImGui::End();
    ImGui::PopStyleVar();
}

TavrelOverlay::Layout TavrelOverlay::GetLayout() const
{
    // Each measure of the full mode is twice that of the small ones: a song of four layers takes
    // 50 + 4 * 100 = 450 pixels here and 225 there.
    if (m_mode == VisualizationMode::Full)
        return {.songHeight = 50, .layerHeight = 100, .separator = 4, .songFont = 28, .layerFont = 24};
    return {.songHeight = 25, .layerHeight = 50, .separator = 2, .songFont = 14, .layerFont = 12};
}

float TavrelOverlay::GetTop(float screenHeight) const
{
    switch (m_mode) {
    case VisualizationMode::SmallUpWithMargin:
        return SCREEN_MARGIN;
    case VisualizationMode::SmallDown:
        return screenHeight - m_drawnHeight;
    case VisualizationMode::SmallDownWithMargin:
        // With a screen of 1080 and 225 pixels painted in the frame before, the top is at 1080 -
        // 25 - 225 = 830.
        return screenHeight - SCREEN_MARGIN - m_drawnHeight;
    default:
        return 0;
    }
}

void TavrelOverlay::PaintBand(ImDrawList& list, float y, float height, float font, unsigned color, const std::string& label) const
{
    const float separator = GetLayout().separator;
    // The separator is taken from the band's own height, so the next band can begin exactly at y +
    // height.
    list.AddRectFilled({MARGIN, y}, {m_width - MARGIN, y + height - separator}, GRAY);
    list.AddRectFilled({MARGIN, y + height - separator}, {m_width - MARGIN, y + height}, BLACK);
    list.AddText(nullptr, font, {MARGIN + 4, y + 2}, color, label.c_str());
}

void TavrelOverlay::PaintSong(ImDrawList& list, const Song& song, float& y)
{
    const Layout layout = GetLayout();
    const std::string& adaptation = m_music.GetLayerAdaptation();
    PaintBand(list, y, layout.songHeight, layout.songFont, YELLOW, song.name + (adaptation.empty() ? "" : " (" + adaptation + ")"));
    y += layout.songHeight;
    for (const VerticalLayer& layer : song.verticalLayers) {
        PaintBand(list, y, layout.layerHeight, layout.layerFont, WHITE, layer.name);
        // An activation belongs to the row whose address its item points to; names are not
        // compared.
        for (const std::unique_ptr<Activation>& activation : song.activations)
            if (activation->item.layer == &layer)
                PaintActivation(list, song, *activation, y);
        // The line of the present comes after the bars, as it would otherwise be covered by them.
        list.AddRectFilled({m_width / 2 - 1, y}, {m_width / 2 + 1, y + layout.layerHeight}, BLACK);
        y += layout.layerHeight;
    }
}

void TavrelOverlay::PaintActivation(ImDrawList& list, const Song& song, const Activation& activation, float y)
{
    // GetVolume looks up this history with at(), which throws if there is no entry yet.
    Remember(activation);
    const MusicItem& item = activation.item;
    const float row = GetLayout().layerHeight;
    // Those that follow one another in a layer do not cover each other.
    y += row * 0.39F / 5 * static_cast<float>(activation.serialNumber % 4 + 1);
    // The clock is 0 where the body begins. After 4 seconds on a screen 1000 wide, that point has
    // moved to 500 - 200 = 300.
    const float bodyStart = m_width / 2 - PIXELS_PER_SECOND * static_cast<float>(activation.currentTime);
    const bool hasMore = !song.isClosing && activation.GetTimeToTailEnd() > 0;
    // While the song goes on and the tail has not ended, the thin line of the layer's volume
    // continues to the right margin. Otherwise painting stops at the end of the tail.
    const float last = hasMore ? m_width - MARGIN : std::min(m_width - MARGIN, bodyStart + PIXELS_PER_SECOND * (item.bodyLength + item.tailLength));

    // Neighbours that look the same become one rectangle.
    float from = std::max(MARGIN, bodyStart - PIXELS_PER_SECOND * item.headLength);
    float height = 0;
    ImU32 color = 0;
    // Closes the run that began at from, using the color and height it had. The height of 0 at the
    // start keeps the first call from painting anything.
    const auto paint = [&](float to) {
        if (height > 0 && to > from)
            list.AddRectFilled({from, y}, {to, y + height}, color);
        from = to;
    };
    for (float x = from; x < last; x++) {
        // Turns a pixel into a moment on the activation's clock: 100 pixels right of bodyStart is
        // 2 seconds.
        const double time = (x - bodyStart) / PIXELS_PER_SECOND;
        const bool isInItem = time < item.bodyLength + item.tailLength;
        const float volume
            = isInItem ? GetVolume(activation, time) : item.layer->volume.GetPredictedValue(static_cast<float>(time - activation.currentTime));
        // In steps that the eye just sees.
        const ImU32 nextColor = ToColor(std::round(volume * 50) / 50, isInItem, time < activation.currentTime);
        const float nextHeight = row * GetBarHeight(item, time);
        if (nextColor == color && nextHeight == height)
            continue;
        paint(x);
        color = nextColor;
        height = nextHeight;
    }
    // The loop paints a run only when the next one differs, so the last run is still open here.
    paint(last);
    PaintBeats(list, song, activation, bodyStart, y);

    constexpr std::string_view PREFIX = "tavrel/runtime/";
    const std::string_view event = item.audioEventName;
    const std::string label = std::to_string(item.horizontalIndex) + ":" + std::string(event.substr(event.starts_with(PREFIX) ? PREFIX.size() : 0));
    // The label moves left with the body but stops at 30, so it stays readable while a long
    // recording passes. It is left out once the whole bar is beyond the left margin.
    if (last > MARGIN)
        list.AddText(nullptr, GetLayout().layerFont, {std::max(bodyStart + 20, 30.0F), y + row * 0.3F}, WHITE, label.c_str());
}

void TavrelOverlay::PaintBeats(ImDrawList& list, const Song& song, const Activation& activation, float bodyStart, float y) const
{
    const float tempo = song.GetTempo(activation.item);
    // Without a tempo there are no beats, and the division below would have no finite result.
    if (tempo <= 0)
        return;
    const float beat = PIXELS_PER_SECOND * 60 / tempo;
    const float height = GetLayout().layerHeight * 0.6F;
    // Skips the beats left of the margin. At tempo 120 a beat is 25 pixels, so with bodyStart at
    // -65 the first is 75 / 25 = 3, at x = 10. The lower limit of 0 keeps ticks out of the head.
    const int first = std::max(0, static_cast<int>(std::ceil((MARGIN - bodyStart) / beat)));
    const float end = std::min(m_width - MARGIN, bodyStart + PIXELS_PER_SECOND * activation.item.bodyLength);
    for (int i = first; bodyStart + static_cast<float>(i) * beat < end; i++) {
        const float x = bodyStart + static_cast<float>(i) * beat;
        const bool isBar = i % song.GetBeatsPerBar(activation.item) == 0;
        list.AddRectFilled({x, y}, {x + 2, y + (isBar ? height : height / 2)}, BLACK);
    }
}

void TavrelOverlay::Remember(const Activation& activation)
{
    History& history = m_histories[&activation];
    history.activation = &activation;
    const auto now = static_cast<std::ptrdiff_t>((activation.currentTime + activation.item.headLength) * SAMPLES_PER_SECOND);
    // Adds a sample only when a new tenth of a second has begun; older ones are never rewritten.
    // With a head of 0.5 and a clock at 2, now is 25, and if only 20 samples exist, 20 to 25 all
    // get the present volume. Gaps from hidden times are filled this way.
    if (now >= static_cast<std::ptrdiff_t>(history.volumes.size()))
        history.volumes.resize(static_cast<std::size_t>(now + 1), GetPresentVolume(activation));
}

float TavrelOverlay::GetPresentVolume(const Activation& activation) const
{
    if (m_factorForSamples <= 0)
        return activation.volume.usedValue;
    // Enlarged levels are cut at 1, the top of the color scale: 0.05 with a factor of 10 shows as
    // 0.5.
    return std::min(1.0F, m_music.GetLevel(activation) * m_factorForSamples);
}

void TavrelOverlay::GetTemporalTransformation(
    std::span<float> samples, std::span<float> frequencies, float sampleRate, float bottomFrequency, float ascensionFactor, bool transformToFrequency)
{
    // The part of a wave that passes with each sample. For a rate of 8000, a bottom of 500 and a
    // factor of 2 it is 0.0625, 0.125 and 0.25; the next, 0.5, ends the work.
    float step = bottomFrequency / sampleRate;
    for (float& amount : frequencies) {
        if (step > 0.25F)
            return;
        // Each wave begins at phase 0 in both directions, so amounts found here line up with the
        // samples when they are added back.
        float phase = 0;
        float sum = 0;
        for (float& sample : samples) {
            const float wave = GetTriangleWave(phase);
            if (transformToFrequency)
                sum += sample * wave;
            else
                sample += amount * wave;
            phase += step;
            if (phase > 1)
                phase -= 1;
        }
        if (transformToFrequency)
            amount = sum / static_cast<float>(samples.size());
        step *= ascensionFactor;
    }
}

float TavrelOverlay::GetVolume(const Activation& activation, double time) const
{
    const auto ahead = static_cast<float>(time - activation.currentTime);
    if (ahead >= 0)
        return activation.volume.GetPredictedValue(ahead) * activation.item.layer->volume.GetPredictedValue(ahead);
    const std::vector<float>& volumes = m_histories.at(&activation).volumes;
    // The index counts from the beginning of the head, as in Remember: 1.23 seconds with a head of
    // 0.5 gives 17. The limit of 0 matters because a negative number cannot be converted to an
    // unsigned index.
    const auto index = static_cast<std::size_t>(std::max(0.0, (time + activation.item.headLength) * SAMPLES_PER_SECOND));
    return index < volumes.size() ? volumes[index] : 0;
}

}
