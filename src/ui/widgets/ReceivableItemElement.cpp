#include "ui/widgets/ReceivableItemElement.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace zarn {

static const ComponentType<ReceivableItemElement> TYPE;

void ReceivableItemElement::SetIcon(ImageName icon) { m_icon->SetPicture(icon); }

void ReceivableItemElement::ShowIcon(bool show) { m_icon->GetObject().SetActive(show); }

void ReceivableItemElement::SetAmount(const std::string& amount) { m_amount->SetText(amount); }

}
