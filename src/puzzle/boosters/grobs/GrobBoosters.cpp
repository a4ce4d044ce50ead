/*
 * Turns a character into its booster by looking it up in a table of factory functions. The booster
 * found is built from the configuration and then given its stats before the caller gets it. A
 * character without a row gets a MockBooster instead.
 */
#include "puzzle/boosters/grobs/GrobBoosters.h"
#include "puzzle/boosters/MockBooster.h"
#include "puzzle/boosters/grobs/ChargingBoosterGrobBrukk.h"
#include "puzzle/boosters/grobs/ChargingBoosterGrobDunmo.h"
#include "puzzle/boosters/grobs/ChargingBoosterGrobHesk.h"
#include "puzzle/boosters/grobs/ChargingBoosterGrobKaldo.h"
#include "puzzle/boosters/grobs/ChargingBoosterGrobRuvo.h"
#include "puzzle/boosters/grobs/ChargingBoosterGrobVorrik.h"
#include "puzzle/boosters/grobs/ChargingBoosterGrobWistro.h"
#include "puzzle/boosters/grobs/ChargingBoosterTolkGrob.h"

namespace zarn::GrobBoosters {

namespace {

using Made = std::unique_ptr<IChargingBooster>;

// Gives the booster classes one common signature, so that a plain function pointer in the table
// can build them.
template <class T> Made Make(const ChargingBoosterConfig& config) { return std::make_unique<T>(config); }

struct Row {
    CharacterType grob;
    Made (*make)(const ChargingBoosterConfig&);
};

// A new Grob needs a row here, or Create quietly hands out the mock.
constexpr Row ROWS[] = {
    {CharacterType::GrobTolk, Make<ChargingBoosterTolkGrob>},
    {CharacterType::GrobRuvo, Make<ChargingBoosterGrobRuvo>},
    {CharacterType::GrobHesk, Make<ChargingBoosterGrobHesk>},
    {CharacterType::GrobDunmo, Make<ChargingBoosterGrobDunmo>},
    {CharacterType::GrobBrukk, Make<ChargingBoosterGrobBrukk>},
    {CharacterType::GrobKaldo, Make<ChargingBoosterGrobKaldo>},
    {CharacterType::GrobWistro, Make<ChargingBoosterGrobWistro>},
    {CharacterType::GrobVorrik, Make<ChargingBoosterGrobVorrik>},
};

}

Made Create(CharacterType grob, const ChargingBoosterConfig& config, Playfield& playfield)
{
    for (const Row& row : ROWS)
        if (row.grob == grob) {
            Made booster = row.make(config);
            // A step of its own, because the stats need the playfield, which the factory functions
            // don't take.
            booster->SetBoosterStatsFromConfig(config, playfield);
            return booster;
        }
    return std::make_unique<MockBooster>();
}

}
