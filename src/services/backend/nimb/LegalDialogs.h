#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include <functional>
#include <string>

namespace Nimb {

// Asks the player to accept the terms of service.
class TosDialog : public engine::Object {
public:
    enum class TosState { TosStateUnknown = 0, TosStateNotAccepted = 1, TosStateAccepted = 2 };
    BOOST_DESCRIBE_NESTED_ENUM(TosState, TosStateUnknown, TosStateNotAccepted, TosStateAccepted)
    enum class ErrorCode { NetworkError = 0, OtherError = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(ErrorCode, NetworkError, OtherError)

    virtual void Initialize(std::function<void(TosState)> onSuccess, std::function<void(ErrorCode, const std::string& message)> onError) = 0;
    virtual void Show(std::function<void(TosState)> onDismissed) = 0;
};

// Tells players who have asked for it that their data will be erased.
class ErasureDialog : public engine::Object {
public:
    enum class ErrorCode { NetworkError = 0, NotScheduledError = 1, AlreadyErasedError = 2, OtherError = 3 };
    BOOST_DESCRIBE_NESTED_ENUM(ErrorCode, NetworkError, NotScheduledError, AlreadyErasedError, OtherError)

    // Succeeds only when an erasure is due.
    virtual void Initialize(std::function<void()> onSuccess, std::function<void(ErrorCode, const std::string& message)> onError) = 0;
    virtual void Show(std::function<void()> onDismissed) = 0;
};

}
