#include "engine/draw/PictureLoader.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include <algorithm>

namespace engine {

PictureLoader::PictureLoader(std::string cacheFolder, std::function<void(PictureJob&)> finish)
    : m_cache(std::move(cacheFolder))
    , m_finish(std::move(finish))
{
    // One core is left to the game itself.
    const unsigned workers = std::clamp(std::thread::hardware_concurrency(), 2u, 7u) - 1;
    for (unsigned i = 0; i < workers; i++)
        m_workers.emplace_back([this] { Work(); });
}

PictureLoader::~PictureLoader()
{
    {
        const std::lock_guard lock(m_mutex);
        m_closing = true;
    }
    m_changed.notify_all();
    for (std::thread& worker : m_workers)
        worker.join();
}

std::shared_ptr<PictureJob> PictureLoader::Start(PictureJob job)
{
    const auto shared = std::make_shared<PictureJob>(std::move(job));
    {
        const std::lock_guard lock(m_mutex);
        m_waiting.push_back(shared);
    }
    m_changed.notify_all();
    return shared;
}

void PictureLoader::Hurry(PictureJob& job, Urgency urgency)
{
    const std::lock_guard lock(m_mutex);
    job.urgency = std::min(job.urgency, urgency);
}

void PictureLoader::Cancel(const std::shared_ptr<PictureJob>& job)
{
    const std::lock_guard lock(m_mutex);
    std::erase(m_waiting, job);
    std::erase(m_finished, job);
}

std::shared_ptr<PictureJob> PictureLoader::TakeFinished()
{
    const std::lock_guard lock(m_mutex);
    if (m_finished.empty())
        return nullptr;
    const auto job = m_finished.front();
    m_finished.pop_front();
    return job;
}

std::shared_ptr<PictureJob> PictureLoader::WaitForFinished()
{
    {
        std::unique_lock lock(m_mutex);
        m_changed.wait(lock, [this] { return !m_finished.empty() || (m_waiting.empty() && m_running == 0); });
    }
    return TakeFinished();
}

void PictureLoader::Work()
{
    std::unique_lock lock(m_mutex);
    while (true) {
        m_changed.wait(lock, [this] { return m_closing || !m_waiting.empty(); });
        if (m_closing)
            return;
        const auto next = std::ranges::min_element(m_waiting, {}, &PictureJob::urgency);
        const std::shared_ptr<PictureJob> job = *next;
        m_waiting.erase(next);
        m_running++;
        lock.unlock();
        Draw(*job);
        lock.lock();
        m_running--;
        m_finished.push_back(job);
        m_changed.notify_all();
    }
}

void PictureLoader::Draw(PictureJob& job) const
{
    try {
        const std::optional<std::string> content = ReadFile(job.file.GetPath());
        if (!content)
            throw std::runtime_error(job.file.GetPath() + ": this cannot be read");
        if (!job.file.IsDrawing()) {
            job.bitmap = job.file.Draw(*content, job.sharpness);
        } else if (auto kept = m_cache.Read(job.name, job.sharpness, *content)) {
            job.bitmap = std::move(*kept);
        } else {
            job.bitmap = job.file.Draw(*content, job.sharpness);
            m_cache.Write(job.name, job.sharpness, *content, job.bitmap);
        }
        m_finish(job);
    } catch (const std::exception& error) {
        job.bitmap = {};
        LogError(error.what());
    }
}

}
