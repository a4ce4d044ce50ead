#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Input;
class Templates;
class View;
}

namespace zarn {

class GameManager;
class IChapterDatabase;
class PopupManager;
class SagaMapCameraScroller;
class SagaMapNode;

// Another way to show the saga: all its levels on one large map, over which a camera moves.
class SagaMap : public engine::Component {
public:
    // By the level's number in the whole saga.
    void MapNodeTapped(int index);
    // The one that was tapped last.
    void StartLevel();

private:
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void OnUpdate() override;

    SagaMapNode* FindTouchedNode() const;

    engine::TemplateName m_node;
    // Its children mark the places of the levels, the first one first.
    engine::Ref<engine::SceneObject> m_positions;
    engine::Ref<SagaMapCameraScroller> m_scroller;
    BOOST_DESCRIBE_CLASS(SagaMap, (Component), (), (), (m_node, m_positions, m_scroller))

    const IChapterDatabase* m_chapterDatabase = nullptr;
    GameManager* m_gameManager = nullptr;
    const engine::Input* m_input = nullptr;
    const PopupManager* m_popupManager = nullptr;
    engine::Templates* m_templates = nullptr;
    const engine::View* m_view = nullptr;

    int m_chosenLevel = 0;
    engine::Ref<SagaMapNode> m_pressed;
};

}
