/*
 * Declares a window that serves many level lessons, with its pictures held as described data and
 * its texts found by type. The type set before opening decides both, and is remembered for the
 * analytics report.
 */
#pragma once
#include "engine/core/Name.h"
#include "foundation/signals/LevelTutorialType.h"
#include "screens/tutorials/PopupGenericTutorial.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class AnalyticsEvents;

// Teaches something about a level with a picture and a sentence.
class PopupWindowedLevelTutorial : public PopupGenericTutorial {
public:
    // Before it opens.
    void SetType(LevelTutorialType type);
    void DebugOpen() override;

    // Empty for a lesson without words.
    static std::string GetLocalisationKey(LevelTutorialType type);

private:
    struct LevelTutorialWindow {
        LevelTutorialType type = LevelTutorialType::Undefined;
        engine::ImageName picture;
        BOOST_DESCRIBE_CLASS(LevelTutorialWindow, (), (type, picture), (), ())
    };

    void Inject(engine::Container& container) override;
    void OnTutorialShown() override;

    // Searched from the front, so the first entry wins if a type appears twice. A type without an
    // entry shows no picture.
    std::vector<LevelTutorialWindow> m_windows;
    engine::Ref<engine::Image> m_picture;
    engine::Ref<engine::Text> m_text;
    BOOST_DESCRIBE_CLASS(PopupWindowedLevelTutorial, (PopupGenericTutorial), (), (), (m_windows, m_picture, m_text))

    AnalyticsEvents* m_analytics = nullptr;
    // Undefined until SetType is called, and then no analytics step is reported.
    LevelTutorialType m_type = LevelTutorialType::Undefined;
};

}
