#pragma once
#include "screens/tutorials/PopupGenericTutorial.h"

namespace zarn {

class AnalyticsEvents;

// Teaches the very first thing about bubbles, in a window of its own.
class PopupMatchingTutorial : public PopupGenericTutorial {
private:
    void Inject(engine::Container& container) override;
    void OnTutorialShown() override;
    BOOST_DESCRIBE_CLASS(PopupMatchingTutorial, (PopupGenericTutorial), (), (), ())

    AnalyticsEvents* m_analytics = nullptr;
};

}
