/*
 * Creates each dot through the base class, then tints its picture with a random pick from
 * m_dotColors; with no colors or no tinted picture, the dot stays as it was created.
 */
#include "presentation/aim/RainbowAimLine.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/ITinted.h"

using namespace engine;

namespace zarn {

static const ComponentType<RainbowAimLine> TYPE;

ObjectStreamAimLine::LineItem RainbowAimLine::CreateNewElement(int elementIndex)
{
    const LineItem item = ObjectStreamAimLine::CreateNewElement(elementIndex);
    if (auto* picture = item.gameObj->GetInChildren<ITinted>(); picture && !m_dotColors.empty())
        picture->SetColor(GetRuntime().GetRandom().Pick(m_dotColors));
    return item;
}

}
