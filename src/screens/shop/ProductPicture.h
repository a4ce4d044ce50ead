#pragma once
#include "engine/scene/Component.h"
#include <memory>

namespace zarn {

class IconMappingGroup;
struct ShopProduct;

// Shows in the Image beside it what a product looks like: a pouch of gems, a barrel for the party.
class ProductPicture : public engine::Component {
public:
    void Show(const ShopProduct& product);

private:
    // By the products' names.
    std::shared_ptr<const IconMappingGroup> m_pictures;
    BOOST_DESCRIBE_CLASS(ProductPicture, (Component), (), (), (m_pictures))
};

}
