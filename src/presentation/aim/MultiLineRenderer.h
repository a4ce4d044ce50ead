#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include <vector>

namespace engine {
class Ribbon;
}

namespace zarn {

// Several ribbons that carry one row of pictures: it goes on in the next line where the one before ends.
class MultiLineRenderer : public engine::Component {
public:
    class Line {
    public:
        // Whoever asks for more gets this many.
        static constexpr int MAX_SEGMENTS = 64;

        Line(int segments, float width);

        bool IsEnabled() const { return m_enabled; }
        void SetEnabled(bool enabled);
        // How many points it has.
        int GetSegmentCount() const { return static_cast<int>(m_segments.size()); }
        void SetSegmentCount(int count);
        // The line grows when it has no such point yet.
        void SetPosition(int index, engine::Vec2 position);
        // The origin, with a warning, when there is no such point.
        engine::Vec2 GetPosition(int index) const;
        float GetWidth() const { return m_width; }
        void SetWidth(float width);

    private:
        friend class MultiLineRenderer;

        std::vector<engine::Vec2> m_segments;
        float m_width = 0;
        bool m_enabled = true;
        bool m_hasChanged = true;
    };

    std::vector<Line>& GetLines() { return m_lines; }
    void SetLines(std::vector<Line> lines);
    void SetColor(const engine::Color& color);

private:
    void OnLateUpdate() override;

    engine::ImageName m_picture;
    int m_order = 0;
    BOOST_DESCRIBE_CLASS(MultiLineRenderer, (Component), (), (), (m_picture, m_order))

    std::vector<Line> m_lines;
    // One for each line.
    std::vector<engine::Ribbon*> m_ribbons;
};

}
