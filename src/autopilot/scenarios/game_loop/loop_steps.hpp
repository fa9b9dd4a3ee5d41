// What the phases of the loop share: how they begin, and the army that they set up before a town.
#pragma once

#include <vector>

#include "autopilot/driver/autopilot.hpp"
#include "data/kinds.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// The first word of a picture's name: the option "-zarntag" in capitals, or `usual`.
std::string LoopTag(std::string_view usual = "GL");
/// Waits for the town, which the phases begin in.
Steps BeginAtHome(Autopilot& run, float pause);

struct TroopOrder {
    Data::UnitID kind = Data::UnitID::barbarian;
    int count = 0;
};

/// "giant:4,archer:6". An entry of another form, or of an unknown kind, is left out. A count that
/// is no number ends the run.
std::vector<TroopOrder> ParseArmy(Autopilot& run, std::string_view text);
/// How many troops that are.
int Total(const std::vector<TroopOrder>& army);

/// The cells of the home grid that the town on show covers.
struct TownBox {
    Int2 min{99, 99};
    Int2 max{-1, -1};

    static TownBox OnShow();
    /// The row before it on which an army gathers.
    int Line() const { return std::max(min.y - 3, 1); }
    int Middle() const { return (min.x + max.x) / 2; }
    /// The column of troop `k` of so many, from one cell left of the town to one right of it.
    int ColumnOf(int k, int total) const;
};

/// Deploys an army order by order, along the line or in a block before the town's middle.
class ArmyLine {
public:
    ArmyLine(const TownBox& town, int total, bool inBlock = false)
        : town_(town), total_(total), inBlock_(inBlock) {}

    /// Until the troops of that kind run out. Gives how many could be placed.
    StepsOf<int> Deploy(TroopOrder order);
    int Placed() const { return k_; }

private:
    Int2 CellOf(int i) const;

    TownBox town_;
    int total_ = 0;
    bool inBlock_ = false;
    int k_ = 0;
};

}  // namespace Orvessa::Keepwright
