#pragma once
#include "meta/offers/TargetedOfferInfo.h"
#include <memory>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class TargetedOffer;

// Makes the live offer of the kind that its definition asks for.
class TargetedOfferFactory {
public:
    explicit TargetedOfferFactory(engine::Runtime& runtime);
    void Inject(engine::Container& services);

    // It has begun to count. Throws for a kind that there is not.
    std::shared_ptr<TargetedOffer> Create(TargetedOfferInfo info);

private:
    engine::Runtime& m_runtime;
    engine::Container* m_services = nullptr;
};

}
