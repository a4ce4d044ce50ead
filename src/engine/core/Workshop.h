#pragma once
#include "engine/core/Log.h"
#include <algorithm>
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

// What must come first: what is missing on the screen, then what is about to be shown, then what could be sharper, and last what may be
// wanted some day.
enum class Urgency { Missing, Expected, Sharper, Someday };

// Does jobs on threads of its own, so that no frame waits for one. A job has an urgency, and whatever else the work needs and makes.
template <class Job> class Workshop {
public:
    Workshop(unsigned threads, std::function<void(Job&)> work)
        : m_work(std::move(work))
    {
        for (unsigned i = 0; i < threads; i++)
            m_threads.emplace_back([this] { Work(); });
    }
    Workshop(const Workshop&) = delete;
    Workshop& operator=(const Workshop&) = delete;
    // Drops what nobody works on yet.
    ~Workshop()
    {
        {
            const std::lock_guard lock(m_mutex);
            m_closing = true;
        }
        m_changed.notify_all();
        for (std::thread& thread : m_threads)
            thread.join();
    }

    std::shared_ptr<Job> Start(Job job)
    {
        const auto shared = std::make_shared<Job>(std::move(job));
        {
            const std::lock_guard lock(m_mutex);
            m_waiting.push_back(shared);
        }
        m_changed.notify_all();
        return shared;
    }

    void Hurry(Job& job, Urgency urgency)
    {
        const std::lock_guard lock(m_mutex);
        job.urgency = std::min(job.urgency, urgency);
    }

    // Drops a job that nobody works on yet.
    void Cancel(const std::shared_ptr<Job>& job)
    {
        const std::lock_guard lock(m_mutex);
        std::erase(m_waiting, job);
        std::erase(m_finished, job);
    }

    // Whether all that was started has been taken.
    bool IsIdle()
    {
        const std::lock_guard lock(m_mutex);
        return m_finished.empty() && !IsBusy();
    }

    // None when none is ready, or the next one has to stay for now.
    std::shared_ptr<Job> TakeFinished(const std::function<bool(const Job&)>& mayCome = {})
    {
        const std::lock_guard lock(m_mutex);
        if (m_finished.empty() || (mayCome && !mayCome(*m_finished.front())))
            return nullptr;
        const auto job = m_finished.front();
        m_finished.pop_front();
        return job;
    }

    // Takes back a job that nobody needs any more: what it made may be large, and then even freeing it takes time.
    void Discard(std::shared_ptr<Job> job)
    {
        {
            const std::lock_guard lock(m_mutex);
            m_discarded.push_back(std::move(job));
        }
        m_changed.notify_all();
    }

    // Waits for the next one; none when nothing is left to do.
    std::shared_ptr<Job> WaitForFinished()
    {
        {
            std::unique_lock lock(m_mutex);
            m_changed.wait(lock, [this] { return !m_finished.empty() || !IsBusy(); });
        }
        return TakeFinished();
    }

private:
    bool IsBusy() const { return !m_waiting.empty() || m_running > 0; }

    void Work()
    {
        std::unique_lock lock(m_mutex);
        while (true) {
            m_changed.wait(lock, [this] { return m_closing || !m_waiting.empty() || !m_discarded.empty(); });
            if (m_closing)
                return;
            if (auto discarded = std::exchange(m_discarded, {}); !discarded.empty()) {
                lock.unlock();
                discarded.clear();
                lock.lock();
                continue;
            }
            const auto next = std::ranges::min_element(m_waiting, {}, &Job::urgency);
            const std::shared_ptr<Job> job = *next;
            m_waiting.erase(next);
            m_running++;
            lock.unlock();
            try {
                m_work(*job);
            } catch (...) {
                LogException("work on a thread");
            }
            lock.lock();
            m_running--;
            m_finished.push_back(job);
            m_changed.notify_all();
        }
    }

    const std::function<void(Job&)> m_work;
    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<std::shared_ptr<Job>> m_waiting;
    std::deque<std::shared_ptr<Job>> m_finished;
    std::vector<std::shared_ptr<Job>> m_discarded;
    int m_running = 0;
    bool m_closing = false;
    std::vector<std::thread> m_threads;
};

}
