/*
 * Stands in for the network: a test fills or empties the files, and Load answers inside the call
 * with all of them or an error, whatever names were asked for.
 */
#pragma once
#include "services/Orvel.h"
#include "services/backend/IAssets.h"

namespace zarn {

// A backend that has these files, or none.
class FakeBackend : public IAssets, public Orvel {
public:
    using Orvel::Orvel;

    Files files;
    bool isLoggedIn = true;

    void Load(std::vector<std::string>, std::function<void(const Files&)> onSuccess, std::function<void(const std::string&)> onError) override
    {
        files.empty() ? onError("the network is gone") : onSuccess(files);
    }
    std::string GetChecksum(const std::string&) const override { return "newest"; }
    bool IsLoggedIn() const override { return isLoggedIn; }
};

}
