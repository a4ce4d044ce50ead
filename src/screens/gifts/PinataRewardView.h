/*
 * Declares a reward card that its owner fills piece by piece and then animates.
 */
#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "foundation/definitions/GachaTier.h"
#include <string_view>

namespace engine {
class ClipPlayer;
class Image;
class Text;
}

namespace zarn {

// The card on which a reward lies.
class PinataRewardView : public engine::Component {
public:
    void SetBackground(engine::ImageName picture);
    void SetIcon(engine::ImageName picture);
    void SetInfo(std::string_view text);
    // The wanted decorator has to be active before this call.
    void SetRarity(GachaTier tier);
    // The view does not play it itself, so the owner chooses the moment.
    engine::ClipPlayer& GetAppearAnimation() const { return *m_appearAnimation; }

private:
    engine::Ref<engine::Image> m_bg;
    engine::Ref<engine::Image> m_icon;
    engine::Ref<engine::Text> m_info;
    engine::Ref<engine::ClipPlayer> m_appearAnimation;
    BOOST_DESCRIBE_CLASS(PinataRewardView, (Component), (), (), (m_bg, m_icon, m_info, m_appearAnimation))
};

}
