#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class GainingFlow;
class GameProgress;
class IAudioWrapper;
class IChapterDatabase;
class IServiceScreens;

// Counts the player's stars towards the next star piñata. New ones fly in.
class StarPinataProgressBar : public engine::Component {
public:
    // Takes over what the player has now. What was shown before stays in mind, so that RefreshBarProgress can show the way from there.
    void Setup();
    void Setup(int currentStars, int requiredStars);
    bool IsTargetReached() const { return m_current.required > 0 && m_current.stars >= m_current.required; }
    bool PreviousStarAmountsMatchCurrent() const { return m_previous == m_current; }

    // The callback runs once, when everything has arrived; at once if there is nothing to show.
    void RefreshBarProgress(engine::Vec2 spawnPoint, engine::Callback<> onAnimationEnded = {});

private:
    struct Progress {
        int stars = -1;
        int required = -1;
        bool operator==(const Progress&) const = default;
        float GetShare() const;
    };

    void Inject(engine::Container& container) override;
    // Whoever waits for the stars would wait for ever.
    void OnDisabled() override { SetBarImmediately(); }

    bool IsIntroductionDue() const;
    void SetBarImmediately();
    void SetProgressLabel(int stars);
    engine::Routine CoAnimateBar(float from, int starIncrease);
    void AnimateStarStream(int starCount);
    void EndAnimation();
    void OnTapped();

    engine::Ref<engine::Text> m_progressLabel;
    engine::Ref<engine::Image> m_progressImage;
    // Lies behind it, and shows where it is going.
    engine::Ref<engine::Image> m_targetProgressImage;
    engine::Ref<GainingFlow> m_flow;
    BOOST_DESCRIBE_CLASS(StarPinataProgressBar, (Component), (), (), (m_progressLabel, m_progressImage, m_targetProgressImage, m_flow, OnTapped))

    GameProgress* m_gameProgress = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    IAudioWrapper* m_audio = nullptr;
    IServiceScreens* m_screens = nullptr;
    Progress m_previous;
    Progress m_current;
    engine::Vec2 m_spawnPoint;
    engine::Callback<> m_onAnimationEnded;
    engine::RoutineHandle m_animation;
    bool m_isStreaming = false;
};

}
