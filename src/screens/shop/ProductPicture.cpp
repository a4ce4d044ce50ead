/*
 * Looks up a picture for a product by its name and puts it into the Image on the same scene
 * object.
 */
#include "screens/shop/ProductPicture.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "foundation/definitions/IconMappingGroup.h"
#include "meta/shop/ShopConfig.h"

using namespace engine;

namespace zarn {

static const ComponentType<ProductPicture> TYPE;

void ProductPicture::Show(const ShopProduct& product) { GetObject().Get<Image>()->SetPicture(m_pictures->GetIcon(product.name)); }

}
