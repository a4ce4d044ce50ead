/*
 * Passes the previews of aimed shots on to a bot. SetCurrentAimPosition must come before
 * UpdateShotPreview, because the result is stored with that aim. The collector owns none of what
 * it refers to, so these objects must outlive it.
 */
#pragma once
#include "engine/core/Geometry.h"
#include "foundation/IntVec2.h"
#include "level/previews/InputPreviewHandler.h"
#include "puzzle/tiles/TileObjectType.h"

namespace zarn {

class Bot;
class CarouselLogic;
class IMatchLogic;
class IShotPathCalculator;

// Shows the bot what each of its shots would take away.
class BotDataCollector : public InputPreviewHandler {
public:
    BotDataCollector(Bot& bot, IMatchLogic& matchLogic, const CarouselLogic& carouselLogic, const IShotPathCalculator& shotPathCalculator);

    // The shot that is previewed next.
    void SetCurrentAimPosition(engine::Vec2 aim) { m_currentAimPosition = aim; }
    void UpdateShotPreview() override;
    // Nothing is drawn here, so nothing has to be hidden.
    void HideAllPreviewEffects() override { }

private:
    int CountRemoved(IntVec2 cell, TileObjectType shotType) const;

    Bot& m_bot;
    IMatchLogic& m_matchLogic;
    const CarouselLogic& m_carouselLogic;
    const IShotPathCalculator& m_shotPathCalculator;
    engine::Vec2 m_currentAimPosition;
};

}
