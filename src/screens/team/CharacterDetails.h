/*
 * Holds the parts of a small character view together. The level and the gain are set through
 * methods that format them, while the picture and the progress bar are handed out by reference, so
 * the caller fills those two itself.
 */
#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class CharacterUpgradeProgressBar;

// A character in brief: its picture, its level, and what it has gained.
class CharacterDetails : public engine::Component {
public:
    engine::Image& GetCharacterImage() const { return *m_characterImage; }
    CharacterUpgradeProgressBar& GetProgressBar() const { return *m_progressBar; }
    void SetLevel(int level);
    void SetGainedXP(int gainedXP);

private:
    engine::Ref<engine::Image> m_characterImage;
    engine::Ref<CharacterUpgradeProgressBar> m_progressBar;
    engine::Ref<engine::Text> m_level;
    engine::Ref<engine::Text> m_gainedXP;
    BOOST_DESCRIBE_CLASS(CharacterDetails, (Component), (), (), (m_characterImage, m_progressBar, m_level, m_gainedXP))
};

}
