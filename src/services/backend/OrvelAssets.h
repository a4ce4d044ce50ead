#pragma once
#include "services/backend/IAssets.h"

namespace zarn {

class Orvel;

// The files of whatever session is open when somebody asks.
class OrvelAssets : public IAssets {
public:
    explicit OrvelAssets(const Orvel& orvel);

    void Load(std::vector<std::string> names, std::function<void(const Files&)> onSuccess,
        std::function<void(const std::string& message)> onError) override;
    std::string GetChecksum(const std::string& name) const override;

private:
    const Orvel& m_orvel;
};

}
