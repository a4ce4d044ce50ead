#pragma once
#include "engine/scene/Component.h"

namespace zarn {

class AudioSettings;

// Gives the game the volumes that the player has chosen on this device.
class AudioVolumeController : public engine::Component {
    void Inject(engine::Container& container) override;
    void OnStarted() override;

    BOOST_DESCRIBE_CLASS(AudioVolumeController, (engine::Component), (), (), ())

    AudioSettings* m_settings = nullptr;
};

}
