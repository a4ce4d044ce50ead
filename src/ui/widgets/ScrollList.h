#pragma once
#include "engine/scene/Templates.h"

namespace engine {
class ScrollView;
}

namespace zarn {

// Rows to scroll through, all made from one template. A screen's template has the list, and the screen fills it:
//
//     {"name": "Quests", "include": "ui/list", "Element": {"size": [760, 900]}, "ScrollList": {"row": "quests/row"}}
//
//     m_quests->Clear();
//     for (const Quest& quest : quests)
//         m_quests->AddRow<QuestElement>().Show(quest);
class ScrollList : public engine::Component {
public:
    // For a screen whose rows are not always of one kind; otherwise its template says it.
    void SetRow(engine::TemplateName row) { m_row = row; }

    void Clear();
    // At the end. T is a component of the row's first object.
    template <class T> T& AddRow() { return m_templates->Create<T>(m_row, *m_rows); }
    engine::SceneObject& AddRow() { return m_templates->Create(m_row, *m_rows); }

    // Scrolls no further than it takes to see the whole row.
    void Reveal(const engine::SceneObject& row);
    engine::ScrollView& GetView() const { return *m_view; }

private:
    void Inject(engine::Container& container) override;

    engine::Ref<engine::ScrollView> m_view;
    engine::Ref<engine::SceneObject> m_rows;
    engine::TemplateName m_row;
    BOOST_DESCRIBE_CLASS(ScrollList, (Component), (), (), (m_view, m_rows, m_row))

    engine::Templates* m_templates = nullptr;
};

}
