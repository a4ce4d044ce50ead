#pragma once
#include "engine/core/Object.h"
#include <functional>
#include <string>

namespace Nimb {

// The rules of the game as the backend wants them now.
class AppConfiguration : public engine::Object {
public:
    // The text is JSON.
    virtual void Fetch(std::function<void(const std::string& json)> onSuccess, std::function<void(int status, const std::string& message)> onError)
        = 0;
    // Names what was fetched last, so that the game server knows by which rules somebody played.
    virtual std::string GetSignature() const = 0;
};

}
