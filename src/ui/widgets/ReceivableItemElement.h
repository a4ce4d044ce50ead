#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

// Something that the player gets: its picture and how much of it.
class ReceivableItemElement : public engine::Component {
public:
    engine::Image& GetImage() const { return *m_icon; }
    void SetIcon(engine::ImageName icon);
    void ShowIcon(bool show);
    void SetAmount(int amount) { SetAmount(std::to_string(amount)); }
    void SetAmount(const std::string& amount);

private:
    engine::Ref<engine::Image> m_icon;
    engine::Ref<engine::Text> m_amount;
    BOOST_DESCRIBE_CLASS(ReceivableItemElement, (Component), (), (), (m_icon, m_amount))
};

}
