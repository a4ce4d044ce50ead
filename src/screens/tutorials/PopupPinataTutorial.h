#pragma once
#include "screens/tutorials/PopupGenericTutorial.h"

namespace engine {
class Text;
}

namespace zarn {

// Says something about piñatas: what they are, how to open the first one, and where there are more.
class PopupPinataTutorial : public PopupGenericTutorial {
public:
    enum class State { PinataIntro, PinataForcePurchase, PinataTutorialEnd };

    using PopupGenericTutorial::Open;
    void Open(State state);
    void DebugOpen() override { Open(State::PinataIntro); }

private:
    void UpdateView() override;

    engine::Ref<engine::Text> m_text;
    engine::Ref<engine::Text> m_tapToContinueText;
    BOOST_DESCRIBE_CLASS(PopupPinataTutorial, (PopupGenericTutorial), (), (), (m_text, m_tapToContinueText))

    State m_state = State::PinataIntro;
};

}
