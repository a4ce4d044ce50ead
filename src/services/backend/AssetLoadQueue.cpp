/*
 * Sends queued requests for files one at a time. Add appends a request and starts the routine if
 * none runs; the routine looks every half second whether the front one can go out, and ends once
 * the queue is empty.
 */
#include "services/backend/AssetLoadQueue.h"
#include "engine/core/Runtime.h"
#include "services/Orvel.h"

using namespace engine;

namespace zarn {

namespace {

constexpr double SECONDS_BETWEEN_LOADS = 0.5;

}

AssetLoadQueue::AssetLoadQueue(Runtime& runtime, const Orvel& orvel)
    : Service(runtime)
    , m_orvel(orvel)
{
}

void AssetLoadQueue::Add(std::vector<std::string> assetList, OnSuccess onSuccess, Nimb::Assets::OnError onError)
{
    m_operations.push_back({std::move(assetList), std::move(onSuccess), std::move(onError)});
    if (!m_routine.IsRunning())
        m_routine = BeginRoutine(CoLoad());
}

Routine AssetLoadQueue::CoLoad()
{
    while (!m_operations.empty()) {
        // Without assets the request stays in front and is tried again at the next look.
        if (!m_isLoading && m_orvel.GetAssets())
            LoadNext();
        co_await Seconds(SECONDS_BETWEEN_LOADS);
    }
}

void AssetLoadQueue::LoadNext()
{
    m_isLoading = true;
    // The first one leaves the queue with its answer, which may ask for more.
    m_orvel.GetAssets()->Load(
        m_operations.front().assetList, [this](const Nimb::Assets::Files& files) { TakeFirst().onSuccess(files); },
        [this](const Nimb::Assets::Failure& failure) { TakeFirst().onError(failure); });
}

AssetLoadQueue::AssetLoadOperation AssetLoadQueue::TakeFirst()
{
    // Cleared before the callback runs, so the routine can send the next request.
    m_isLoading = false;
    AssetLoadOperation first = std::move(m_operations.front());
    m_operations.pop_front();
    return first;
}

}
