#pragma once
#include "engine/draw/PictureCache.h"
#include "engine/draw/PictureFile.h"
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

namespace engine {

// What must come first: what is missing on the screen, then what is about to be shown, then what could be sharper.
enum class Urgency { Missing, Expected, Sharper };

// One picture on its way from the disk to the screen.
struct PictureJob {
    ImageName name;
    PictureFile file;
    float sharpness = 1;
    Urgency urgency = Urgency::Missing;
    // Empty when the file cannot be drawn.
    Bitmap bitmap;
};

// Draws pictures on threads of its own, so that no frame waits for one.
class PictureLoader {
public:
    // The finish gives a drawn picture the form that the screen needs.
    PictureLoader(std::string cacheFolder, std::function<void(PictureJob&)> finish);
    PictureLoader(const PictureLoader&) = delete;
    PictureLoader& operator=(const PictureLoader&) = delete;
    // Drops what nobody works on yet.
    ~PictureLoader();

    std::shared_ptr<PictureJob> Start(PictureJob job);
    void Hurry(PictureJob& job, Urgency urgency);
    // Drops a job that nobody works on yet.
    void Cancel(const std::shared_ptr<PictureJob>& job);

    // None when none is ready.
    std::shared_ptr<PictureJob> TakeFinished();
    // Waits for the next one; none when nothing is left to do.
    std::shared_ptr<PictureJob> WaitForFinished();

private:
    void Work();
    void Draw(PictureJob& job) const;

    PictureCache m_cache;
    std::function<void(PictureJob&)> m_finish;
    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<std::shared_ptr<PictureJob>> m_waiting;
    std::deque<std::shared_ptr<PictureJob>> m_finished;
    int m_running = 0;
    bool m_closing = false;
    std::vector<std::thread> m_workers;
};

}
