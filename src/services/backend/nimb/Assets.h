#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace Nimb {

// The files that the backend serves: newer levels, texts, pictures and sounds than those that came with the game.
class Assets : public engine::Object {
public:
    enum class ErrorCode { ErrorAssetNotFound = -1, ErrorOther = -100 };
    BOOST_DESCRIBE_NESTED_ENUM(ErrorCode, ErrorAssetNotFound, ErrorOther)

    struct Info {
        // Changes with the content.
        std::string hash = {};
        // In bytes.
        std::int64_t size = 0;
    };
    struct Failure {
        std::vector<std::string> asked = {};
        std::vector<std::string> missing = {};
        ErrorCode status = ErrorCode::ErrorOther;
        std::string message = {};
    };
    // Both amounts in bytes.
    struct Progress {
        int filesDone = 0;
        int filesLoading = 0;
        double total = 0;
        double done = 0;
    };
    using Metadata = std::map<std::string, Info>;
    // Where each of them now lies on this device.
    using Files = std::map<std::string, std::string>;
    using OnError = std::function<void(const Failure&)>;
    using OnProgress = std::function<void(const Progress&)>;

    virtual void LoadMetadata(std::function<void(const Metadata&)> onSuccess, OnError onError) = 0;
    // Takes what it has already, and fetches the rest.
    virtual void Load(std::vector<std::string> names, std::function<void(const Files&)> onSuccess, OnError onError, OnProgress onProgress = {}) = 0;
    virtual std::string GetChecksum(const std::string& name) const = 0;
};

}
