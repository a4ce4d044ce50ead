#pragma once
#include "engine/scene/Component.h"

namespace zarn {

class IAudioWrapper;

// Lets the button on its object sound.
class ButtonAudio : public engine::Component {
public:
    enum class ButtonSound { Select, Back, ClaimReward, PurchaseWithGems };
    BOOST_DESCRIBE_NESTED_ENUM(ButtonSound, Select, Back, ClaimReward, PurchaseWithGems)

protected:
    void Inject(engine::Container& container) override;
    void OnStarted() override;

private:
    ButtonSound m_buttonSound = ButtonSound::Select;
    BOOST_DESCRIBE_CLASS(ButtonAudio, (engine::Component), (), (), (m_buttonSound))

    IAudioWrapper* m_audio = nullptr;
};

}
