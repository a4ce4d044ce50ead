/*
 * Holds the queue of file requests with the routine that serves it. Each request keeps its names
 * and both callbacks together until the answer comes.
 */
#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Service.h"
#include "services/backend/nimb/Assets.h"
#include <deque>

namespace engine {
class Runtime;
}

namespace zarn {

class Orvel;

// Fetches files of the backend, one list after the other.
class AssetLoadQueue : public engine::Service {
public:
    using OnSuccess = std::function<void(const Nimb::Assets::Files&)>;

    AssetLoadQueue(engine::Runtime& runtime, const Orvel& orvel);

    void Add(std::vector<std::string> assetList, OnSuccess onSuccess, Nimb::Assets::OnError onError);

private:
    struct AssetLoadOperation {
        std::vector<std::string> assetList;
        OnSuccess onSuccess;
        Nimb::Assets::OnError onError;
    };

    engine::Routine CoLoad();
    void LoadNext();
    AssetLoadOperation TakeFirst();

    const Orvel& m_orvel;
    // While m_isLoading is set, the front one is the request under way, so new ones may only join
    // at the back.
    std::deque<AssetLoadOperation> m_operations;
    engine::RoutineHandle m_routine;
    bool m_isLoading = false;
};

}
