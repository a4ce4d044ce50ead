#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneServices.h"

namespace zarn {

// Lets everything in a scene ask for its main parts as it asks for the application's services. It is the first component of the scene's
// root.
class SceneInstaller : public engine::Component {
protected:
    virtual void Compose(engine::Container& services) = 0;

    // The first one in the scene, active or not.
    template <class T> void OfferFromScene(engine::Container& services) const
    {
        if (T* found = GetObject().GetInChildren<T>())
            services.Offer(*found);
    }

private:
    void Inject(engine::Container&) override
    {
        engine::Container& services = GetObject().Add<engine::SceneServices>(GetObject()).GetContainer();
        Compose(services);
        services.Connect();
    }

    BOOST_DESCRIBE_CLASS(SceneInstaller, (Component), (), (), ())
};

}
