#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Element;
class Text;
}

namespace zarn {

// Who did what.
struct Credits {
    struct Section {
        std::string title = {};
        std::vector<std::string> lines = {};
    };
    std::vector<Section> sections = {};
};
BOOST_DESCRIBE_STRUCT(Credits::Section, (), (title, lines))
BOOST_DESCRIBE_STRUCT(Credits, (), (sections))

// The credits roll by, over and over. A tap makes them hurry; then they end by themselves.
class PopupCredits : public Popup {
    void UpdateView() override;
    void OnUpdate() override;
    void OnClicked() { m_isFast = !m_isFast; }

    std::shared_ptr<const Credits> m_credits;
    // Rolls upwards through its parent.
    engine::Ref<engine::Element> m_creditsObject;
    engine::Ref<engine::Text> m_creditsText;
    // In canvas units per second.
    float m_speedNormal = 110;
    float m_speedFast = 600;
    BOOST_DESCRIBE_CLASS(PopupCredits, (Popup), (), (), (m_credits, m_creditsObject, m_creditsText, m_speedNormal, m_speedFast, OnClicked))

    float m_startY = 0;
    bool m_isFast = false;
};

}
