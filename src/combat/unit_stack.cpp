#include "combat/unit_stack.hpp"

#include <algorithm>
#include <array>
#include <bitset>
#include <limits>

#include "base/battle_pieces.hpp"
#include "core/golden_angle.hpp"
#include "effects/flat/fx.hpp"
#include "engine/scene/time.hpp"
#include "sprites/skins/guard_skin.hpp"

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

constexpr int kMostPlaces = 256;

/// Those for whom no slot is left stand on ellipses around the others, eight on each.
Vec2 PlaceOf(int rank) {
    constexpr Vec2 kRing{0.55f, 0.3f};
    constexpr int kRingPlaces = 8;
    constexpr float kRingArea = 1.5f;  // that each further ellipse adds to the first
    if (InRange(rank, SLOT)) {
        return SLOT[rank];
    }
    const int outer = rank - Count(SLOT);
    const float angle = kGoldenAngle * static_cast<float>(outer);
    const float size = std::sqrt(1 + kRingArea * static_cast<float>(outer / kRingPlaces));
    return kRing * size * Vec2(std::cos(angle), std::sin(angle));
}

/// A free one of the crowd's places. Beyond the slots each kind keeps to a side of its own, by
/// which it can be told from the others.
int FreePlace(const std::bitset<kMostPlaces>& taken, int crowd, int kind) {
    const float angle = kGoldenAngle * static_cast<float>(kind);
    const Vec2 side(std::cos(angle), std::sin(angle));
    int best = kMostPlaces - 1;
    float bestReach = std::numeric_limits<float>::lowest();
    for (int place = 0; place < std::min(crowd, kMostPlaces); ++place) {
        if (taken[place]) {
            continue;
        }
        if (place < Count(SLOT)) {
            return place;
        }
        if (const float reach = Dot(PlaceOf(place), side); reach > bestReach) {
            best = place;
            bestReach = reach;
        }
    }
    return best;
}

/// A man is wider than a cell, so the larger a crowd is, the farther its places lie apart.
float RoomIn(int crowd) {
    constexpr float kMostRoom = 2.6f;
    constexpr float kPair = 2;
    constexpr float kLargeCrowd = 10;
    return Lerp(1, kMostRoom, InverseLerp(kPair, kLargeCrowd, static_cast<float>(crowd)));
}

Int2 CellAt(Sim::BattleVector2 position) {
    const Sim::BattleVector2Int cell = Sim::WorldToGridPosition(position);
    return {cell.x, cell.y};
}

bool AreClose(Int2 a, Int2 b) {
    return std::abs(a.x - b.x) <= 1 && std::abs(a.y - b.y) <= 1;
}

}  // namespace

void ZARN_UnitStack::Apply(std::span<const Stage::BattlePiece> units,
                           std::span<const Stage::BattlePiece> buildings, const Battle& sim) {
    // Nobody lands, walks or falls between two steps of the simulation.
    const std::pair step(Stage::battleSerial(), sim.frameCount);
    if (std::exchange(step_, step) != step) {
        members_.clear();
        GatherTroops(units, sim);
        GatherDefenders(buildings, sim);
        std::ranges::for_each(members_, FindPlace);
    }
    std::ranges::for_each(members_, Glide);
}

void ZARN_UnitStack::GatherTroops(std::span<const Stage::BattlePiece> units, const Battle& sim) {
    for (const Stage::BattlePiece& piece : units) {
        const auto figure = piece.node ? piece.node->Get<BattleUnit>() : Handle<BattleUnit>();
        if (!figure || !InRange(figure->i, sim._units)) {
            continue;
        }
        const Sim::Unit& unit = sim._units[figure->i];
        if (unit.ZarnHasSlots()) {
            figure->positionOffset = Vec3(0);
        } else if (unit.IsAlive()) {
            members_.push_back({.cell = CellAt(unit.position),
                                .kind = static_cast<int>(figure->data.id),
                                .order = figure->i,
                                .figure = figure,
                                .drawnOffset = &figure->positionOffset,
                                .keptPlace = &figure->crowdPlace,
                                .place = figure->crowdPlace});
        }
    }
    std::ranges::sort(members_, {}, &Member::order);
}

/// Only those who have gone after somebody: at their posts, they stand apart already.
void ZARN_UnitStack::GatherDefenders(std::span<const Stage::BattlePiece> buildings,
                                     const Battle& sim) {
    constexpr int kNoTroop = -1;  // they have a side of their own
    for (const Stage::BattlePiece& piece : buildings) {
        if (!piece.node || !InRange(piece.index, sim._buildings)) {
            continue;
        }
        const Sim::Building& defender = sim._buildings[piece.index];
        if (defender.building.zarnTag != Data::BuildingTag::kGarrisonMaster ||
            !defender.IsStanding()) {
            continue;
        }
        const auto figure = piece.node->Get<ZARN_GuardSkin>();
        if (!figure) {
            continue;
        }
        if (defender.worldCenterPosition == defender.zarnHome) {
            figure->positionOffset = Vec3(0);
            continue;
        }
        members_.push_back({.cell = CellAt(defender.worldCenterPosition),
                            .kind = kNoTroop,
                            .figure = figure,
                            .drawnOffset = &figure->positionOffset,
                            .keptPlace = &figure->crowdPlace,
                            .place = figure->crowdPlace});
    }
}

/// Each keeps its place for as long as it can, also from cell to cell. When two who have the same
/// meet, the younger gives way; when a crowd thins out, its outermost come in.
void ZARN_UnitStack::FindPlace(Member& member) {
    std::bitset<kMostPlaces> taken;
    int crowd = 0;
    bool mayStay = member.place >= 0;
    for (const Member& other : members_) {
        if (!AreClose(member.cell, other.cell)) {
            continue;
        }
        ++crowd;
        if (&other != &member && other.place >= 0) {
            taken.set(other.place);
            mayStay = mayStay && (other.place != member.place || &other > &member);
        }
    }
    if (!mayStay || member.place >= crowd) {
        member.place = FreePlace(taken, crowd, member.kind);
        *member.keptPlace = member.place;
    }
    member.offset = crowd > 1 ? RoomIn(crowd) * PlaceOf(member.place) : Vec2(0);
}

void ZARN_UnitStack::Glide(const Member& member) {
    constexpr float kCellsASecond = 3;
    if (!member.figure) {
        return;
    }
    const float cell = ZARN_FX::CellSize();
    Vec3& offset = *member.drawnOffset;
    offset =
        MoveTowards(offset, Vec3(cell * member.offset, 0), kCellsASecond * cell * Time::Delta());
}

}  // namespace Orvessa::Keepwright
