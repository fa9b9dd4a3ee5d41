// Spreads the troops that stand together into a small formation, defenders who have left their
// posts among them. Only their figures move.
#pragma once

#include <span>
#include <utility>

#include "sim/battle.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {

class ZARN_UnitStack {
public:
    /// Every frame: each figure's offset glides toward its place.
    static void Apply(std::span<const Stage::BattlePiece> units,
                      std::span<const Stage::BattlePiece> buildings, const Battle& sim);

private:
    struct Member {
        Int2 cell;
        int kind = 0;
        int order = 0;             ///< of the troops: the younger give way
        Handle<Component> figure;  ///< whose are the next two
        Vec3* drawnOffset = nullptr;
        int* keptPlace = nullptr;
        int place = -1;
        Vec2 offset{0.0f};  ///< of that place, in cells
    };

    static void GatherTroops(std::span<const Stage::BattlePiece> units, const Battle& sim);
    static void GatherDefenders(std::span<const Stage::BattlePiece> buildings, const Battle& sim);
    static void FindPlace(Member& member);
    static void Glide(const Member& member);

    static inline std::vector<Member> members_;  ///< kept, so that a frame allocates nothing
    /// The battle and the step in it for which they have found their places.
    static inline std::pair<int, int> step_;
};

}  // namespace Orvessa::Keepwright
