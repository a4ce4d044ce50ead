#pragma once
#include "engine/core/Name.h"
#include "presentation/aim/AimLineBase.h"

namespace engine {
class Templates;
}

namespace zarn {

// Dots that fly along the shot's path, one behind the other, and turn while they fly. They move only while a path is shown.
class ObjectStreamAimLine : public AimLineBase {
public:
    void SetPoints(const ShotPath& path) override;
    void SetColor(const engine::Color& value) override;
    void SetWidth(float) override { }
    void Clear() override;

    // Moves the dots on along the path that was set last.
    void ConditionalUpdate();

protected:
    struct LineItem {
        engine::SceneObject* gameObj = nullptr;
        // From the start of the stream.
        float travelledDistance = 0;
    };

    void Inject(engine::Container& container) override;
    void OnCreated() override;

    virtual LineItem CreateNewElement(int elementIndex);

private:
    // A straight piece of the path.
    struct Line {
        // How far from the start of the stream it begins; portals take no way.
        float startPositionDistance = 0;
        engine::Vec2 start;
        engine::Vec2 end;

        float GetLength() const { return Distance(start, end); }
        engine::Vec2 GetPositionOnLine(float distanceFromLineStart) const { return start + (end - start).GetNormalized() * distanceFromLineStart; }
    };

    void AddLines(const std::vector<engine::Vec2>& points);
    void MoveItem(LineItem& item, float seconds) const;

    // How far a point where the path bounces off a wire is pushed beyond the wire.
    float m_wireBounceDistance = 0.2F;
    float m_elementRotationSpeed = 360;
    engine::TemplateName m_dotTemplate;
    int m_maxElements = 40;
    float m_elementMinSize = 0.7F;
    float m_elementMaxSize = 1.3F;
    float m_elementGap = 0.8F;
    float m_randomGapMax = 0.5F;
    float m_elementSpeed = 2.5F;
    BOOST_DESCRIBE_CLASS(ObjectStreamAimLine, (AimLineBase), (), (),
        (m_wireBounceDistance, m_elementRotationSpeed, m_dotTemplate, m_maxElements, m_elementMinSize, m_elementMaxSize, m_elementGap, m_randomGapMax,
            m_elementSpeed))

    engine::Templates* m_templates = nullptr;
    // From the start of the stream.
    std::vector<LineItem> m_lineItems;
    std::vector<Line> m_lines;
};

}
