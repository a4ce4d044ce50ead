/*
 * Reports step 6 to analytics when the matching lesson is shown, and leaves the rest of the window
 * to its base class.
 */
#include "level/lessons/PopupMatchingTutorial.h"
#include "services/analytics/AnalyticsEvents.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupMatchingTutorial> TYPE;

void PopupMatchingTutorial::Inject(Container& container)
{
    PopupGenericTutorial::Inject(container);
    container.Get(m_analytics);
}

void PopupMatchingTutorial::OnTutorialShown() { m_analytics->TutorialStepStart(6, "match_tutorial_pop_up"); }

}
