#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/SceneObject.h"
#include "presentation/cutscenes/FigureScript.h"
#include <optional>

namespace engine {
class ClipPlayer;
}

namespace zarn {

class CatapultView;

// Plays a cutscene in the level that has just been won. The level's own characters take part; whoever joins them stands in the cutscene's
// template and is moved by its clip.
class CustomDirector : public engine::Component {
public:
    void Play(engine::Callback<> onComplete);

private:
    void Inject(engine::Container& container) override;
    void OnUpdate() override;
    void Finish();

    // Has a clip "PLAY", which is as long as the cutscene.
    engine::Ref<engine::ClipPlayer> m_scenery;
    // Somebody who comes to the place on the right when it is empty.
    engine::OptionalRef<engine::Figure> m_visitor;
    std::vector<FigureScript::TimedClip> m_leftCharacter;
    std::vector<FigureScript::TimedClip> m_rightCharacter;
    BOOST_DESCRIBE_CLASS(CustomDirector, (Component), (), (), (m_scenery, m_visitor, m_leftCharacter, m_rightCharacter))

    // What a character does, as long as it is there.
    struct Part {
        engine::Ref<engine::Figure> figure;
        FigureScript script;
    };

    CatapultView* m_catapultView = nullptr;
    std::vector<Part> m_parts;
    engine::Callback<> m_onComplete;
    // None while nothing plays.
    std::optional<float> m_time;
};

}
