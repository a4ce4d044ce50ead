/*
 * Hands out the theme's two pictures during injection, one to the images below the posts and one
 * to the catapult.
 */
#include "presentation/theme/LevelTheme.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "presentation/crew/CatapultView.h"

using namespace engine;

namespace zarn {

static const ComponentType<LevelTheme> TYPE;

void LevelTheme::Inject(Container& container)
{
    for (Image* post : m_posts->GetAllInChildren<Image>())
        post->SetPicture(m_side);
    // Without a catapult in the container, only the posts change.
    if (auto* catapult = container.Find<CatapultView>())
        catapult->SetPlatformPicture(m_platform);
}

}
