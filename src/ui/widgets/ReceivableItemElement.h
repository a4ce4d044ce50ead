#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "meta/offers/BundleItem.h"
#include <vector>

namespace engine {
class Image;
class Text;
}

namespace zarn {

class IconConfig;
class ILocalization;

// Something that the player gets: its picture and how much of it. The template "ui/item" shows one.
class ReceivableItemElement : public engine::Component {
public:
    // One item in each of the elements, from the first on; those that are left over are hidden.
    static void ShowItems(const std::vector<engine::Ref<ReceivableItemElement>>& elements, const std::vector<BundleItem>& items);

    // False when nobody knows its icon: then it shows only the amount, and the log has a warning.
    bool SetItem(ItemType type, std::string_view id, int amount);
    // Unlimited lives count in minutes, and read "45m", "1h" or "2d" in English. Everything else is a number.
    static std::string FormatAmount(ItemType type, std::string_view id, int amount);

    engine::Image& GetImage() const { return *m_icon; }
    void SetIcon(engine::ImageName icon);
    void ShowIcon(bool show);
    void SetAmount(int amount) { SetAmount(std::to_string(amount)); }
    void SetAmount(const std::string& amount);

private:
    void Inject(engine::Container& container) override;

    engine::Ref<engine::Image> m_icon;
    engine::Ref<engine::Text> m_amount;
    BOOST_DESCRIBE_CLASS(ReceivableItemElement, (Component), (), (), (m_icon, m_amount))

    const IconConfig* m_iconConfig = nullptr;
    const ILocalization* m_localization = nullptr;
};

}
