#pragma once
#include "engine/scene/Component.h"

namespace zarn {

// Stands beside prices, and is seen only where the store charges nothing.
class PlayMoneyNote : public engine::Component {
    void Inject(engine::Container& container) override;
    BOOST_DESCRIBE_CLASS(PlayMoneyNote, (engine::Component), (), (), ())
};

}
