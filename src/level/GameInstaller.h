#pragma once
#include "engine/scene/Component.h"
#include "foundation/Variables.h"

namespace zarn {

// Lets everything in a level find the others: whatever stands in the scene can ask for them as it asks for the application's services.
// It is the first component of the scene's root.
class GameInstaller : public engine::Component {
private:
    void Inject(engine::Container& application) override;
    void Compose(engine::Container& services);
    // The first one in the scene, active or not.
    template <class T> void OfferFromScene(engine::Container& services);

    // What every level begins to count with.
    Variables m_variables;
    BOOST_DESCRIBE_CLASS(GameInstaller, (Component), (), (), (m_variables))
};

}
