/*
 * Lets a routine wait for a bundle through a State that this object shares with the loader's call.
 * That call fills it in and sets isDone, which lets the routine go on and ask for the outcome.
 */
#pragma once
#include "engine/core/Routine.h"
#include "services/bundles/AssetBundle.h"
#include <functional>

namespace zarn {

// A bundle that a routine waits for:
//
//     AssetBundleAsync loading = bundles.GetBundleAsync("theme_meadow_day");
//     co_await loading;
//     if (!loading.HasFailed())
class AssetBundleAsync {
public:
    using OnComplete = std::function<void(AssetBundle*)>;
    using Loader = std::function<void(const std::string& bundleName, OnComplete)>;

    // One that has failed already.
    AssetBundleAsync();
    AssetBundleAsync(const std::string& bundleName, const Loader& load);

    bool IsDone() const { return m_state->isDone; }
    bool HasFailed() const { return m_state->hasFailed; }
    AssetBundle* GetAssetBundle() const { return m_state->bundle.Get(); }

    auto operator co_await() &
    {
        return engine::Until([state = m_state.get()] { return state->isDone; });
    }
    // Only a named object can be awaited, since the result is asked of it afterwards.
    void operator co_await() && = delete;

private:
    // Until isDone is true, hasFailed is false as well, so that alone does not mean success.
    struct State {
        engine::Ref<AssetBundle> bundle;
        bool isDone = false;
        bool hasFailed = false;
    };

    std::shared_ptr<State> m_state = std::make_shared<State>();
};

}
