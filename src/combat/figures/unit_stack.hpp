// Spreads the troops that stand together into a small formation. Only their figures move.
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
        Int2 cell;
        Handle<BattleUnit> figure;
        int place = -1;
    };

    static void FindPlace(Member& member);
    static void Glide(BattleUnit& figure, Vec2 place);

    static inline std::vector<Member> members_;  ///< kept, so that a frame allocates nothing
};

}  // namespace Orvessa::Keepwright
