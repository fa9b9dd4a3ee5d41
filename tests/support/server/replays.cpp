/*
 * Runs a stored report through the simulation again and returns the battle after its last frame.
 * The buildings are shifted and set up first, then each frame gets its recorded input before it is
 * executed. The report is a copy, so the shift does not reach the caller's.
 */
#include "tests/support/server/replays.hpp"

#include <algorithm>

namespace Orvessa::Testing {

using namespace Keepwright;

std::unique_ptr<Battle> Replay(Data::BattleReport report,
                               const std::function<void(const Battle&)>& watch) {
    for (Data::Building& building : report.buildings) {
        building.x -= Data::battleGridOffset;
        building.y -= Data::battleGridOffset;
    }
    // The number works as a level: 1 turns on the move lock alone, 2 also the mended falls and
    // heals.
    auto battle = std::make_unique<Battle>(
        Sim::Switches{.ZARN_MOVE_LOCK = report.zarnMoveLock > 0,
                      .mendedFallsAndHeals = report.zarnMoveLock > 1,
                      .elements = Data::ElementTuningNamed(report.zarnElemProfile)});
    battle->Initialize(Data::BuildingsToBattleBuildings(report.buildings, report.type));
    while (battle->frameCount < report.totalFrames) {
        // Looks for the input of the frame about to run: with a frameCount of 0, that is frame 1.
        const auto input =
            std::ranges::find(report.frames, battle->frameCount + 1, &Data::BattleFrame::frame);
        if (input != report.frames.end()) {
            for (const Data::BattleFrameUnit& placed : input->units) {
                battle->AddUnit(placed.unit.value(), placed.x, placed.y);
            }
            std::ranges::copy(input->cmds, std::back_inserter(battle->zarnCmds));
            for (const Data::BattleFrameSpell& placed : input->spells) {
                battle->AddSpell(placed.spell.value(), placed.x, placed.y);
            }
        }
        battle->ExecuteFrame();
        if (watch) {
            watch(*battle);
        }
    }
    return battle;
}

}  // namespace Orvessa::Testing
