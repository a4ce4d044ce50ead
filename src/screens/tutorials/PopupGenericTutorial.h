#pragma once
#include "ui/popups/Popup.h"

namespace zarn {

// A lesson that the player has to look at for a moment. Then it says so, and a tap anywhere leads on.
class PopupGenericTutorial : public Popup {
public:
    using Popup::Open;
    void Open() override;
    float GetWait() const override { return m_waitTime; }

protected:
    void UpdateView() override;
    void OnExitOpening() override;
    // It begins to open.
    virtual void OnTutorialShown() { }

private:
    engine::Routine CoOfferToContinue();

    // Its template suppresses the way back. Without this, it stays so.
    engine::OptionalRef<engine::SceneObject> m_continueText;
    float m_waitTime = 0.8F;
    BOOST_DESCRIBE_CLASS(PopupGenericTutorial, (Popup), (), (), (m_continueText, m_waitTime))
};

}
