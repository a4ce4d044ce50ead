/*
 * Shows a goal either as a looping figure or as a still picture, and the figure wins when both are
 * given.
 */
#include "screens/prelevel/GoalIcon.h"
#include "engine/draw/Figure.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace zarn {

static const ComponentType<GoalIcon> TYPE;

void GoalIcon::Inject(Container& container) { container.Get(m_templates); }

void GoalIcon::Show(TemplateName animatedCharacter, ImageName image)
{
    // The picture object is switched back on whenever no figure comes.
    m_goalImage->GetObject().SetActive(animatedCharacter.IsEmpty());
    if (!image.IsEmpty())
        m_goalImage->SetPicture(image);
    if (!animatedCharacter.IsEmpty())
        m_templates->Create<Figure>(animatedCharacter, *m_goalAnimationProxy).Loop(ClipName("IDLE_UI"));
}

}
