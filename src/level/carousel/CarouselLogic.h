#pragma once
#include "engine/core/Signal.h"
#include "level/carousel/BubbleCarousel.h"

namespace zarn {

class GameLogic;
class GameViewEffects;

// The queue of shots: which bubbles wait in the catapult, how new ones come, and what power-ups and boosters do to them.
class CarouselLogic {
public:
    struct Shot {
        TileObjectType type = TileObjectType::Empty;
        Modifiers modifier = Modifiers::None;
        // Goes with the bubble.
        engine::Ref<GrobBoosterDecorator> extraEffect = {};
        // A rainbow bubble that the player has paid for; others come with the level.
        bool isPowerUp = false;
    };
    using OnDone = std::function<void()>;

    CarouselLogic(BubbleCarousel& carousel, GridView& gridView, GameViewEffects& gameViewEffects, GameLogic& gameLogic);

    void FirstTimeSetup();

    TileObjectType GetActiveShotType() const { return m_shotTypes[0]; }
    TileObjectType GetNextShotType() const { return m_shotTypes[1]; }
    TileObjectType GetThirdShotType() const { return m_shotTypes[2]; }
    // Without it there would be nothing to shoot.
    bool HasOnlyRainbowBubbleLeftWithoutProperReplacedType() const;
    // The shooter's booster lies in the catapult.
    bool IsBoosterVisualLoaded() const { return m_boosterVisualLoaded; }
    void SetBoosterVisualLoaded(bool loaded) { m_boosterVisualLoaded = loaded; }

    Shot PopShot();
    // Nothing happens when the queue is full.
    void PushShot(TileObjectType type);
    void SwapBubbles(const OnDone& onDone);
    void FeedInNewBubble(const OnDone& onDone);
    void RemoveBubblesWithNoMatchingColor();

    void ChangeActiveBubbleToSpecialBubble(TileObjectType shotType, const OnDone& onDone);
    void RemoveRainbowBubbleIfAny();
    // A booster's shot comes to the front.
    void ReadySpecialBubble(TileObjectType shotType, const OnDone& onDone);
    // One more bubble fits in, until the level ends.
    bool HasAdditionalSlot() const { return m_additionalSlotActive; }
    // Makes room for it. What is to be done with the room is done in between.
    void AdditionalSlotPowerActivate(const OnDone& onDone);

    void AddBubbleBoostsAndBoostBubbles(int count);
    void BoostBubblesIfPossible();

private:
    int CountBubbleShotsVisibleInCarousel() const;
    // A rainbow bubble counts as what it was before; Empty for all that has no color.
    TileObjectType GetColoredType(int index) const;
    TileObjectType GetFirstTypeToIgnore() const;
    TileObjectType GetSecondTypeToIgnore() const;
    bool IsBoosterPending() const;
    // There may be fewer turns than bubbles that could take the place of one that is gone.
    void CloseGaps();
    // At once, without a rotation.
    void ShowQueue();
    // The grid is dim while a rainbow bubble is the next shot.
    void RefreshRainbowAiming();

    BubbleCarousel& m_bubbleCarousel;
    GridView& m_gridView;
    GameViewEffects& m_gameViewEffects;
    GameLogic& m_gameLogic;
    BubbleCarousel::Types m_shotTypes{};
    bool m_boosterVisualLoaded = false;
    bool m_additionalSlotActive = false;
    bool m_rainbowAimingActive = false;
    TileObjectType m_replacedType = TileObjectType::Empty;
    bool m_hasPowerUpRainbow = false;
    // They go again with a rainbow bubble that is given back.
    int m_turnsOfRainbow = 0;
    int m_bubbleBoostsLeft = 0;
    // Of bubbles that were taken away: the next ones get them for nothing.
    int m_kaldoBoostersRemovedViaNoMatchingReplacement = 0;
    engine::Connection m_boosting;
};

}
