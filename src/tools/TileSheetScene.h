#pragma once
#include "engine/scene/Component.h"

namespace zarn {

class TileObjectViewFactory;

// Shows every type of tile as it looks on the grid, in its own size.
class TileSheetScene : public engine::Component {
public:
    ~TileSheetScene() override;

private:
    void Inject(engine::Container& container) override { m_services = &container; }
    void OnStarted() override;

    BOOST_DESCRIBE_CLASS(TileSheetScene, (Component), (), (), ())

    engine::Container* m_services = nullptr;
    std::unique_ptr<TileObjectViewFactory> m_factory;
};

}
