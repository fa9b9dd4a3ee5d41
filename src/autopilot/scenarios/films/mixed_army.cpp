/*
 * Puts a mixed army on the field. DeployMixedArmy selects each kind from the battle bar in turn
 * and places it on cells that LandingCell derives from one running count.
 */
#include <algorithm>

#include "autopilot/scenarios/films/battle_film.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "battle/screen/ui_battle.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The player's troops, of which each kind has one card. The hero goes by itself.
std::vector<Data::UnitID> KindsToDeploy() {
    std::vector<Data::UnitID> kinds;
    for (const Handle<UI_BattleUnit>& card : UI_Battle::instanse->bar.units) {
        if (card->id != Data::UnitID::chuongmon) {
            kinds.push_back(card->id);
        }
    }
    std::ranges::sort(kinds);
    return kinds;
}

/// Two rows of 22, which are filled over and over.
Int2 LandingCell(int place) {
    constexpr int kRowLength = 22;
    // Place 0 lands at (13, 10), 21 at (34, 10), 22 at (13, 9), and 44 at (13, 10) again.
    return {13 + place % kRowLength, 10 - place / kRowLength % 2};
}

}  // namespace

Steps DeployMixedArmy(Autopilot& run, int ofEach) {
    const std::vector<Data::UnitID> kinds = KindsToDeploy();
    int placed = 0;
    for (const Data::UnitID kind : kinds) {
        UI_Battle::instanse->UnitSelected(kind);
        // A kind ends early when the battle is over or nothing is selected any more. The count
        // runs on over all kinds, so the next one starts on the next cell.
        for (int i = 0; i < ofEach && InBattle() && UI_Battle::instanse->bar.selectedUnit >= 0;
             ++i) {
            const Int2 cell = LandingCell(placed);
            UI_Battle::instanse->PlaceUnit(cell.x, cell.y);
            ++placed;
            co_await Seconds(0.12f);
        }
    }
    run.L("CONTENT quan tron: {} | loai {}", placed,
          JoinEach(kinds, ",", [](Data::UnitID kind) { return Data::ToString(kind); }));
}

}  // namespace Orvessa::Keepwright
