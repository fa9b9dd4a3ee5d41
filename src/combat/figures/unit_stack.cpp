/*
 * Groups the living troops by grid cell every frame and shifts their figures by their rank within
 * the cell. `Apply` fills and sorts the shared `members_`, then hands it on cell by cell to
 * `Spread`, which asks `PlaceOf` for a place and moves `positionOffset` toward it. The simulation
 * is read and not changed.
 */
#include "combat/figures/unit_stack.hpp"

#include <algorithm>
#include <array>

#include "base/pieces/battle_unit.hpp"
#include "effects/flat/fx.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

namespace {

/// In cells.
constexpr std::array<Vec2, 8> SLOT{{{-0.24f, -0.12f},
                                    {0.24f, -0.12f},
                                    {-0.24f, 0.1f},
                                    {0.24f, 0.1f},
                                    {0, -0.2f},
                                    {0, 0.18f},
                                    {-0.42f, -0.01f},
                                    {0.42f, -0.01f}}};

/// Those for whom no slot is left stand on an ellipse around the others.
Vec2 PlaceOf(int rank) {
    constexpr float kGoldenAngle = 2.39996f;
    constexpr Vec2 kRing{0.55f, 0.3f};
    if (InRange(rank, SLOT)) {
        return SLOT[rank];
    }
    // Rank 8 is the first past the slots: its angle is 0, so it stands at (0.55, 0). Rank 9 is
    // turned by the golden angle, about 137.5 degrees, to roughly (-0.41, 0.20), so that
    // neighbours in rank stand well apart.
    const float angle = kGoldenAngle * static_cast<float>(rank - Count(SLOT));
    return kRing * Vec2(std::cos(angle), std::sin(angle));
}

}  // namespace

void ZARN_UnitStack::Apply(std::span<const Stage::BattlePiece> units, const Battle& sim) {
    members_.clear();
    for (const Stage::BattlePiece& piece : units) {
        const auto figure = piece.node ? piece.node->Get<BattleUnit>() : Handle<BattleUnit>();
        if (!figure || !InRange(figure->i, sim._units)) {
            continue;
        }
        const Sim::Unit& unit = sim._units[figure->i];
        // A troop with slots is put straight back to zero and takes no rank in the crowd. A dead
        // one meets neither branch and keeps the offset it had.
        if (unit.ZarnHasSlots()) {
            figure->positionOffset = Vec3(0);
        } else if (unit.IsAlive()) {
            const Sim::BattleVector2 place = unit.positionOnGrid();
            members_.push_back({{FloorToInt(place.x), FloorToInt(place.y)}, figure});
        }
    }
    // By age within a cell, so that each keeps its place while the crowd stays the same.
    std::ranges::sort(members_, {}, [](const Member& member) {
        return std::pair(member.cell, member.figure->i);
    });
    for (auto first = members_.begin(); first != members_.end();) {
        // This relies on the sort above: the members of a cell lie in one run, which ends where
        // the next cell begins.
        const auto end = std::ranges::upper_bound(members_, first->cell, {}, &Member::cell);
        Spread({first, end});
        first = end;
    }
}

void ZARN_UnitStack::Spread(std::span<const Member> crowd) {
    constexpr float kCellsASecond = 3;
    const float cell = ZARN_FX::CellSize();
    for (int rank = 0; rank < Count(crowd); ++rank) {
        // A figure alone in its cell glides back to the middle.
        const Vec2 place = crowd.size() > 1 ? cell * PlaceOf(rank) : Vec2(0);
        Vec3& offset = crowd[rank].figure->positionOffset;
        offset = MoveTowards(offset, Vec3(place, 0), kCellsASecond * cell * Time::Delta());
    }
}

}  // namespace Orvessa::Keepwright
