/*
 * Rates the shot that is aimed now and tells the bot about it in the way its mode needs. The aim
 * is set first, then UpdateShotPreview reads the first calculated path, has the match logic
 * preview what the hit cell would lose, and hands aim and count to the bot. A path that hits
 * nothing leaves the bot untouched.
 */
#include "level/bot/BotDataCollector.h"
#include "level/bot/Bot.h"
#include "level/carousel/CarouselLogic.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/playfield/TileObjectSet.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/IMatchLogic.h"

namespace zarn {

BotDataCollector::BotDataCollector(
    Bot& bot, IMatchLogic& matchLogic, const CarouselLogic& carouselLogic, const IShotPathCalculator& shotPathCalculator)
    : m_bot(bot)
    , m_matchLogic(matchLogic)
    , m_carouselLogic(carouselLogic)
    , m_shotPathCalculator(shotPathCalculator)
{
}

int BotDataCollector::CountRemoved(IntVec2 cell, TileObjectType shotType) const
{
    return static_cast<int>(m_matchLogic.PreviewObjectsToRemove(cell, shotType, 1).size());
}

void BotDataCollector::UpdateShotPreview()
{
    const auto& results = m_shotPathCalculator.GetOutput().GetResults();
    if (results.empty() || !results.front().path.HitSomething())
        return;
    const IntVec2 cell = results.front().path.GetHitHex();
    const int removed = CountRemoved(cell, results.front().bubbleType);
    if (m_bot.GetSetup().mode == BotMode::RandomGroup && removed > 0)
        m_bot.AddToPossibleShot(m_currentAimPosition);
    if (m_bot.GetSetup().mode != BotMode::BiggestGroup)
        return;
    const TileObjectType next = m_carouselLogic.GetNextShotType();
    // Without a next bubble, or with a Tirlo booster on top, the next one is not looked at and
    // counts 0.
    const bool canSwap = next != TileObjectType::Empty && !IsTirloBooster(m_carouselLogic.GetActiveShotType());
    const int removedByNext = canSwap ? CountRemoved(cell, next) : 0;
    // The next one must be strictly better: at 4 against 4 the active bubble is stored.
    if (removedByNext > removed)
        m_bot.StoreBestShot(m_currentAimPosition, removedByNext, next);
    else
        m_bot.StoreBestShot(m_currentAimPosition, removed, m_carouselLogic.GetActiveShotType());
}

}
