#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace zarn {

// The files that the backend serves: newer levels, pictures and sounds than those that came with the game.
class IAssets {
public:
    // Where each of them now lies on this device.
    using Files = std::map<std::string, std::string>;

    virtual ~IAssets() = default;

    // Takes what it has already, and fetches the rest. One of the two is called, in a later frame.
    virtual void Load(
        std::vector<std::string> names, std::function<void(const Files&)> onSuccess, std::function<void(const std::string& message)> onError)
        = 0;
    virtual std::string GetChecksum(const std::string& name) const = 0;
};

}
