#pragma once
#include "engine/scene/Component.h"

namespace zarn {

class ILocalization;

// Shows a text in the player's language in the Text beside it. A screen that fills the text itself simply does so later.
class LocalizedText : public engine::Component {
public:
    void SetLocalizationKey(std::string localizationId);
    const std::string& GetLocalizationId() const { return m_localizationId; }
    void Localize();

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override { Localize(); }

    std::string m_localizationId;
    BOOST_DESCRIBE_CLASS(LocalizedText, (Component), (), (), (m_localizationId))

    ILocalization* m_localization = nullptr;
};

}
