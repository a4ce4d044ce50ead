/*
 * Fills one entry with a picture or another object in its place, a description and a percentage.
 */
#include "screens/gifts/ProbabilityElement.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/scene/UIUtils.h"

using namespace engine;

namespace zarn {

static const ComponentType<ProbabilityElement> TYPE;

void ProbabilityElement::SetImage(ImageName picture) { m_image->SetPicture(picture); }

void ProbabilityElement::ReplaceImage(SceneObject& object)
{
    // The new object joins the picture's parent and takes over its element settings. The picture
    // is only switched off, not destroyed, so m_image stays usable.
    object.SetParent(*m_image->GetObject().GetParent());
    UIUtils::CopySettings(*object.Get<Element>(), *m_image->GetObject().Get<Element>());
    m_image->GetObject().SetActive(false);
}

void ProbabilityElement::SetDescription(std::string_view text) { m_description->SetText(text); }
// Written as a whole percentage: 0.25 becomes 25%.
void ProbabilityElement::SetProbability(float probability) { m_probability->SetText(FormatText("{0:P0}", probability)); }

}
