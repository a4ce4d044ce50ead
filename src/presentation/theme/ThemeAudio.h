#pragma once
#include "engine/scene/Component.h"

namespace zarn {

class IAudioWrapper;

// Lets the air of a level's scenery be heard while the level is played.
class ThemeAudio : public engine::Component {
private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnDestroyed() override { FadeOut(); }

    void FadeIn();
    void FadeOut();

    std::string m_ambienceEventName;
    BOOST_DESCRIBE_CLASS(ThemeAudio, (Component), (), (), (m_ambienceEventName))

    IAudioWrapper* m_audio = nullptr;
};

}
