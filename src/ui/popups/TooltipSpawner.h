#pragma once
#include "engine/core/Name.h"
#include "ui/popups/Tooltip.h"

namespace engine {
class Templates;
}

namespace zarn {

// Shows a tooltip over its object, and above every screen. A button that explains itself calls SpawnTooltip when it is clicked.
class TooltipSpawner : public engine::Component {
public:
    void SpawnTooltip();
    // For the next time.
    void SetData(const Tooltip::TooltipData& data) { m_data = data; }

private:
    void Inject(engine::Container& container) override;
    void OnDestroyed() override;

    engine::TemplateName m_tooltipTemplate;
    std::optional<Tooltip::TooltipData> m_data;
    BOOST_DESCRIBE_CLASS(TooltipSpawner, (Component), (), (), (m_tooltipTemplate, m_data, SpawnTooltip))

    engine::Templates* m_templates = nullptr;
    // Kept as long as the tooltip itself stays.
    engine::Ref<Tooltip> m_cachedTooltip;
};

}
