#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace Nimb {

// Takes files that help to find a fault.
class GameLogs : public engine::Object {
public:
    enum class ErrorCode { NetworkError = 0, OtherError = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(ErrorCode, NetworkError, OtherError)

    struct Item {
        std::string description = {};
        std::string fileName = {};
        std::string contentType = {};
        std::string content = {};
    };

    // Whoever looks for the files later needs their number.
    virtual void Post(const std::string& description, std::vector<Item> items, std::function<void(std::int64_t uploadId)> onSuccess,
        std::function<void(ErrorCode, const std::string& message)> onError)
        = 0;
};

}
