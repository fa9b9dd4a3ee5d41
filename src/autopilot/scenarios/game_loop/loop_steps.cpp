/*
 * Supplies the shared steps of the loop's phases: naming pictures, waiting for the town, reading
 * an army from text and spreading it before a town. An ArmyLine maps a running slot number to a
 * cell, using the box that the town's buildings cover.
 */
#include "autopilot/scenarios/game_loop/loop_steps.hpp"

#include "battle/screen/ui_battle.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/constants.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

std::string LoopTag(std::string_view usual) {
    constexpr TextOption kTag{"-zarntag"};
    return Unicode::ToUpper(kTag.Or(usual));
}

Steps BeginAtHome(Autopilot& run, float pause) {
    co_await run.Require(Autopilot::Home, 15, "ve thanh");
    co_await Seconds(pause);
}

std::vector<TroopOrder> ParseArmy(Autopilot& run, std::string_view text) {
    std::vector<TroopOrder> army;
    for (const std::string& entry : Strings::Split(text, ',')) {
        const std::vector<std::string> parts = Strings::Split(entry, ':');
        const auto kind = Data::ParseEnum<Data::UnitID>(parts[0]);
        // "giant" and "nobody:4" are skipped here, while "giant:x" gets past and ends the run
        // below.
        if (parts.size() != 2 || !kind) {
            continue;
        }
        const std::optional<int> count = Parse::Int(parts[1]);
        if (!count) {
            run.Abort("SAI: quan '{}'", entry);
        }
        army.push_back({.kind = *kind, .count = *count});
    }
    return army;
}

int Total(const std::vector<TroopOrder>& army) {
    int total = 0;
    for (const TroopOrder& order : army) {
        total += order.count;
    }
    return total;
}

TownBox TownBox::OnShow() {
    TownBox box;
    for (const BuildingOnGrid& each : UI_Battle::instanse->field.buildingsOnGrid) {
        if (each.building) {
            const Footprint cells = each.building->GetFootprint();
            box.min = glm::min(box.min, Int2(cells.x, cells.y));
            // Both ends are inclusive: three columns from x = 10 reach 12.
            box.max =
                glm::max(box.max, Int2(cells.x + cells.columns - 1, cells.y + cells.rows - 1));
        }
    }
    return box;
}

int TownBox::ColumnOf(int k, int total) const {
    // A lone troop takes the middle, which also avoids dividing by zero. For a town over columns
    // 10 to 20, five troops stand at 9, 12, 15, 18 and 21.
    const double share = total < 2 ? 0.5 : Clamp01(static_cast<float>(k) / (total - 1));
    const int left = min.x - 1;
    const int right = max.x + 1;
    return RoundToInt(left + (right - left) * share);
}

StepsOf<int> ArmyLine::Deploy(TroopOrder order) {
    const Handle<UI_Battle> screen = UI_Battle::instanse;
    for (int i = 0; i < order.count; ++i) {
        screen->UnitSelected(order.kind);
        // No selection means none of this kind is left; `k_` stays, so the next order takes this
        // slot.
        if (screen->bar.selectedUnit < 0) {
            co_return i;
        }
        const Int2 cell = CellOf(i);
        screen->PlaceUnit(cell.x, cell.y);
        ++k_;
        co_await Seconds(0.05f);
    }
    co_return order.count;
}

Int2 ArmyLine::CellOf(int i) const {
    constexpr int kLastColumn = Data::gridSize + 2 * Data::battleGridOffset - 2;
    constexpr int kBlockWidth = 3;
    const int column =
        inBlock_ ? town_.Middle() - 1 + k_ % kBlockWidth : town_.ColumnOf(k_, total_);
    // `i` restarts with each order, `k_` does not. In a block, i = 3 and k_ = 3 give 1 + 1, two
    // rows behind the line.
    const int behind = i % 2 + (inBlock_ ? k_ / kBlockWidth % 2 : 0);
    return {Clamp(column, 1, kLastColumn), town_.Line() - behind};
}

}  // namespace Orvessa::Keepwright
