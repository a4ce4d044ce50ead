#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include <functional>
#include <string>

namespace Nimb {

// Advertisements. Each has a place in the game, which goes by a name.
class Ads : public engine::Object {
public:
    enum class State { Hidden = 0, Shown = 1, Expanded = 2, Ready = 3, Failed = 4 };
    BOOST_DESCRIBE_NESTED_ENUM(State, Hidden, Shown, Expanded, Ready, Failed)
    // What the player gets for having watched.
    enum class RewardResult { RewardCanceled = 0, RewardCompleted = 1, RewardConfirmed = 2, RewardFailed = 3 };
    BOOST_DESCRIBE_NESTED_ENUM(RewardResult, RewardCanceled, RewardCompleted, RewardConfirmed, RewardFailed)
    enum class EventType { Impression = 0, Click = 1, Available = 2, Unavailable = 3 };
    // A part of the screen, which is 1 wide and 1 high.
    struct Box {
        float x = 0;
        float y = 0;
        float width = 1;
        float height = 1;
    };

    virtual void StartSession() = 0;
    virtual void AddPlacement(const std::string& name) = 0;
    virtual void AddPlacementNormalized(const std::string& name, Box box) = 0;

    // Called while the library updates.
    virtual void SetStateChangedHandler(std::function<void(const std::string& placement, State)> handler) = 0;
    virtual void SetRewardResultHandler(std::function<void(const std::string& placement, RewardResult)> handler) = 0;
    virtual void SetNewContentHandler(std::function<void(const std::string& placement, int count)> handler) = 0;

    // Whether it will be shown.
    virtual bool Show(const std::string& name) = 0;
    virtual void Hide(const std::string& name) = 0;
    virtual void TrackEvent(const std::string& name, EventType type) = 0;
};

}
