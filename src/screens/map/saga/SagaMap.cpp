/*
 * Puts a node on each marked place when the map starts, then turns touches into level choices
 * frame by frame. A press remembers the node under the finger, and a release on that same node
 * passes its saga-wide number through MapNodeTapped to StartLevel, which opens the pre-level
 * popup. While a popup is open, neither scrolling nor tapping goes on.
 */
#include "screens/map/saga/SagaMap.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Input.h"
#include "engine/ui/TouchTarget.h"
#include "screens/map/saga/SagaMapCameraScroller.h"
#include "screens/map/saga/SagaMapNode.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<SagaMap> TYPE;

void SagaMap::Inject(Container& container) { container.Get(m_chapterDatabase, m_gameManager, m_input, m_popupManager, m_templates, m_view); }

void SagaMap::OnStarted()
{
    for (int levelNumber = 1; const auto& place : m_positions->GetChildren())
        m_templates->Create<SagaMapNode>(m_node, *place).SetLevelNumber(levelNumber++);
}

void SagaMap::OnUpdate()
{
    if (m_popupManager->IsAnyPopupOpen())
        return;
    // Scrolling comes first, so that the touch is tested against the camera's place in this frame.
    m_scroller->UpdateScroll();
    const PrimaryTouch& touch = m_input->GetPrimaryTouch();
    if (touch.wentDown)
        m_pressed = FindTouchedNode();
    if (!touch.wentUp)
        return;
    // Emptied on release, so that a press counts once. A finger that ends on another node, or on
    // none, chooses nothing.
    const Ref<SagaMapNode> pressed = std::exchange(m_pressed, nullptr);
    if (pressed && FindTouchedNode() == pressed.Get())
        MapNodeTapped(pressed->GetLevelNumber());
}

SagaMapNode* SagaMap::FindTouchedNode() const
{
    const Vec2 place = m_view->ScreenToWorld(m_input->GetPrimaryTouch().screen, CameraKind::Level);
    for (SagaMapNode* node : m_positions->GetAllInChildren<SagaMapNode>())
        if (node->GetObject().Get<TouchTarget>()->Contains(place))
            return node;
    return nullptr;
}

void SagaMap::MapNodeTapped(int index)
{
    m_chosenLevel = index;
    StartLevel();
}

void SagaMap::StartLevel()
{
    // If the database has no place for the number, nothing opens.
    if (const std::optional<LevelPlace> place = m_chapterDatabase->GetLevelNumber(m_chosenLevel))
        m_gameManager->OpenSagaPreLevelInfoPopup(place->chapter, place->level, {});
}

}
