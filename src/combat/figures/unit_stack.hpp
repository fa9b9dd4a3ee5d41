// Spreads the troops that stand in one cell into a small formation. Only their figures move.
#pragma once

#include <span>

#include "sim/battle.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {

class BattleUnit;

class ZARN_UnitStack {
public:
    /// Every frame: each figure's offset glides toward its place.
    static void Apply(std::span<const Stage::BattlePiece> units, const Battle& sim);

private:
    struct Member {
        std::pair<int, int> cell;
        Handle<BattleUnit> figure;
    };

    static void Spread(std::span<const Member> crowd);

    static inline std::vector<Member> members_;  ///< kept, so that a frame allocates nothing
};

}  // namespace Orvessa::Keepwright
