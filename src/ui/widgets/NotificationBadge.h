#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Templates;
class Text;
}

namespace zarn {

// The red dot that says how much waits behind a button, or only "!".
class NotificationBadge : public engine::Component {
public:
    void SetText(const std::string& text);

private:
    engine::Ref<engine::Text> m_text;
    BOOST_DESCRIBE_CLASS(NotificationBadge, (Component), (), (), (m_text))
};

// Puts a badge on its object when there is something to tell.
class NotificationBadgeSpawner : public engine::Component {
public:
    // The one that is there, or a new one.
    NotificationBadge& GetBadge();
    void HideBadge();
    bool HasBadge() const { return static_cast<bool>(m_badge); }

private:
    void Inject(engine::Container& container) override;

    engine::TemplateName m_badgeTemplate;
    BOOST_DESCRIBE_CLASS(NotificationBadgeSpawner, (Component), (), (), (m_badgeTemplate))

    engine::Templates* m_templates = nullptr;
    engine::Ref<NotificationBadge> m_badge;
};

}
