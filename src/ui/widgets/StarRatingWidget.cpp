/*
 * Keeps a count of lit stars and brings the three star objects in line with it. UpdateState starts
 * the falls of new stars, then ShowStars switches the objects and plays a sound for each that
 * lights up. OnStarted calls ShowStars too, so the objects match the count from the start.
 */
#include "ui/widgets/StarRatingWidget.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"

using namespace engine;

namespace zarn {

static const ComponentType<StarRatingWidget> TYPE;

void StarRatingWidget::Inject(Container& container) { container.Get(m_templates, m_audio); }

// The first star's scale stands for all three, and is taken before a fall can change it.
void StarRatingWidget::OnCreated() { m_starStartScale = m_stars.front()->GetScale(); }

void StarRatingWidget::UpdateState(int numActive, bool animateStars)
{
    // The same count again starts no second fall.
    if (numActive == m_numActive)
        return;
    // This needs the old count, so it comes before the assignment: from 1 to 3, the stars with
    // index 1 and 2 fall. With fewer stars than before the loop does not run.
    if (animateStars)
        for (int star = m_numActive; star < numActive; star++)
            LetFall(static_cast<std::size_t>(star));
    m_numActive = numActive;
    ShowStars();
}

void StarRatingWidget::ShowStars()
{
    constexpr std::array SOUNDS{"sfx/ui/ui_star_01", "sfx/ui/ui_star_02", "sfx/ui/ui_star_03"};
    for (std::size_t i = 0; i < m_stars.size(); i++) {
        SceneObject& star = *m_stars[i];
        const bool isLit = static_cast<int>(i) < m_numActive;
        // The star's own state tells whether it is new, so this must be asked before SetActive
        // changes it.
        if (isLit && !star.IsActiveSelf())
            m_audio->PostEvent(SOUNDS[i], &GetObject());
        star.SetActive(isLit);
    }
}

void StarRatingWidget::LetFall(std::size_t star)
{
    constexpr float INCOMING_STAR_START_Y_OFFSET = 200;
    constexpr float INCOMING_STAR_START_RELATIVE_SCALE_INCREASE = 4;
    m_templates->Create(m_starParticle, GetObject()).SetWorldPosition(m_stars[star]->GetWorldPosition());
    const auto place = [this, star](float height) {
        m_stars[star]->SetPosition({0, INCOMING_STAR_START_Y_OFFSET * height});
        m_stars[star]->SetScale(m_starStartScale * (INCOMING_STAR_START_RELATIVE_SCALE_INCREASE * height + 1));
    };
    // An earlier fall of the same star would otherwise go on moving it.
    m_tweens[star].Cancel();
    // No frame shows the star where it will land.
    place(1);
    // The height goes from 1 to 0: the star begins 200 up at 5 times its scale and ends at
    // position 0 with its starting scale.
    m_tweens[star] = Change(1.0F, 0, {.seconds = m_starAppearTime, .easing = m_starTweenType}, place);
}

}
