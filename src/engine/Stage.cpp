/*
 * Owns the parts of the engine, offers them to each other as services and drives them frame by
 * frame. The constructor connects the scene tree to the services and hooks their ticking and the
 * drawing into phases of the runtime. Step advances everything once; Run calls it until the
 * runtime quits, keeps the pace and uses each turn for a little preparation.
 */
#include "engine/Stage.h"
#include "engine/Preparation.h"
#include "engine/draw/Painter.h"
#include "engine/draw/PictureSet.h"
#include "engine/draw/Pictures.h"
#include <chrono>
#include <cmath>
#include <thread>

namespace engine {

namespace {

ScreenOptions WithArt(ScreenOptions options, const std::string& contentFolder)
{
    if (options.artFolder.empty())
        options.artFolder = contentFolder + "/art";
    return options;
}

// The names are taken by value because the coroutine outlives the call. The set lives in its
// frame, so the pointer in the condition stays valid until the wait is over.
Routine CoFetch(Pictures& pictures, std::vector<ImageName> names)
{
    const PictureSet set(pictures, names);
    const PictureSet* fetched = &set;
    co_await Until([fetched] { return fetched->IsReady(); });
}

}

Stage::Stage(ScreenOptions options, const std::string& contentFolder)
    : m_contentFolder(contentFolder)
    , m_screen(WithArt(options, contentFolder))
    , m_mixer(Mixer::Open(m_runtime, contentFolder + "/sound", options.headless))
    , m_fonts(contentFolder + "/fonts")
    , m_letters(m_screen.GetPictures(), m_fonts)
    , m_figures(contentFolder + "/art")
    , m_tree(m_runtime)
    , m_scenes(m_tree)
    , m_templates(m_tree, contentFolder)
    , m_input(m_tree, m_screen.GetView())
    , m_events(m_screen, m_input, m_runtime)
{
    m_services.Offer(m_runtime);
    m_services.Offer(m_screen);
    m_services.Offer(m_screen.GetView());
    m_services.Offer(m_screen.GetPictures());
    m_services.Offer(m_screen.GetPainter());
    m_services.Offer(*m_mixer);
    m_services.Offer(m_fonts);
    m_services.Offer(m_letters);
    m_services.Offer(m_figures);
    m_services.Offer(m_tree);
    m_services.Offer(m_scenes);
    m_services.Offer(m_templates);
    m_services.Offer(m_input);
    m_tree.GetRoot().SetContainer(m_services);
    m_scenes.SetPreparation([this](const SceneObject& scene) { return CoFetch(m_screen.GetPictures(), Templates::GetImages(scene)); });
    m_runtime.On(Phase::Services, [this] { m_services.Tick(); });
    m_runtime.On(Phase::Draw, [this] { Draw(); });
}

Stage::~Stage() = default;

void Stage::Draw()
{
    m_tree.GetRoot().Draw(m_screen.GetPainter());
    m_screen.Show();
}

void Stage::Step(double seconds)
{
    // Input and screen are brought up to date first, as the runtime's step also runs the Draw
    // phase.
    m_events.Poll();
    m_screen.Update();
    m_letters.Tick();
    m_runtime.Step(seconds);
}

void Stage::SavePng(const std::string& file) { m_screen.GetPainter().SavePng(file); }

void Stage::Run()
{
    using Clock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;
    // Displays that are faster than the game get a frame only when one is due. Those that are about as fast set the pace themselves.
    constexpr Seconds EARLY{0.004};
    Clock::time_point last = Clock::now();
    Clock::time_point due = last;
    // One frame is shown before Preparation is built, whose constructor lists templates and
    // pictures.
    Step(FRAME);
    Preparation preparation(m_scenes, m_templates, m_screen.GetPictures(), m_contentFolder);
    while (!m_runtime.HasQuit()) {
        const double frame = 1.0 / m_targetFrameRate;
        const auto frameTime = std::chrono::duration_cast<Clock::duration>(Seconds(frame));
        if (m_runtime.IsPaused()) {
            WindowEvents::Wait();
            // However long the player was away, it is no frame that hung.
            last = Clock::now() - frameTime;
        }
        if (const Seconds wait = due - Clock::now(); wait > EARLY)
            std::this_thread::sleep_for(wait - EARLY / 2);
        const Clock::time_point now = Clock::now();
        const double passed = Seconds(now - last).count();
        last = now;
        // After a late frame the next is due at once, but lost time is not carried on, so no burst
        // of frames follows.
        due = std::max(due + frameTime, now);
        // The display shows frames at even distances, whatever the clock says about the moment at which each began.
        Step(std::abs(passed - frame) < frame / 4 ? frame : passed);
        preparation.Next();
    }
}

}
