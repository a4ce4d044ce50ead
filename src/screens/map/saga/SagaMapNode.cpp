/*
 * Writes the number on the label at the start; later changes don't reach it.
 */
#include "screens/map/saga/SagaMapNode.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"

namespace zarn {

static const engine::ComponentType<SagaMapNode> TYPE;

void SagaMapNode::OnStarted() { m_number->SetText(std::to_string(m_levelNumber)); }

}
