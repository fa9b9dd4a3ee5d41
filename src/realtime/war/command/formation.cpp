/*
 * Works out where each squad of the selected armies is to stand. `KvDeploy` takes the direction
 * from the armies' common middle to the target, sets the armies side by side across it, and has
 * `KvFormation` arrange each one in rows by rank. Each place is brought inside the map at the end.
 */
#include "realtime/war/command/formation.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

// All in metres.
constexpr float kBetweenArmies = 16.0f;
constexpr float kBetweenSquads = 6.0f;
/// How far ahead of the army's point each row stands, by `WarRank`.
constexpr std::array kAhead = {3.0f, -4.0f, -9.0f, -14.0f, 2.0f};
constexpr float kFlankGap = 8.0f;

using Rows = std::array<std::vector<int>, kAhead.size()>;

// Within a row, squads keep the order in which they joined the army.
Rows RowsOf(const KvArmy& army, const WarSquads& squads) {
    Rows rows;
    for (const int sid : army.sids) {
        rows[static_cast<int>(KvRankOf(squads.KvUtOf(sid)))].push_back(sid);
    }
    return rows;
}

/// How far to the right the k-th of so many stands when they are centred.
float Centred(std::size_t k, std::size_t count, float gap) {
    // Three squads 6 m apart stand at -6, 0 and 6, two at -3 and 3. The count must be at least 1,
    // as it is unsigned and would wrap round below zero.
    return (static_cast<float>(k) - static_cast<float>(count - 1) * 0.5f) * gap;
}

/// By turns right and left of a block that reaches `width` to each side.
float OnFlank(std::size_t k, float width) {
    // With a width of 9, the squads stand at 17, -17, 23 and -23: the halved k moves outwards once
    // per pair.
    const float out = width + kFlankGap + static_cast<float>(k / 2) * kBetweenSquads;
    return k % 2 == 0 ? out : -out;
}

MpPoint RightOf(MpPoint ahead) {
    // A quarter turn that keeps the length, so distances along it stay in metres.
    return {-ahead.z, ahead.x};
}

// Each army weighs the same here, however many squads it has.
std::optional<MpPoint> Middle(const std::vector<const KvArmy*>& armies, const WarSquads& squads) {
    MpPoint sum;
    int count = 0;
    for (const KvArmy* army : armies) {
        if (const auto centre = KvArmyCenter(*army, squads)) {
            sum = sum + *centre;
            ++count;
        }
    }
    return count > 0 ? std::optional(sum / static_cast<float>(count)) : std::nullopt;
}

MpPoint Ahead(MpPoint from, MpPoint to) {
    const MpPoint way = to - from;
    // Armies that are less than 1 m from the target have no useful direction, and a length of zero
    // could not be scaled to 1, so they face along x.
    return way.SquaredLength() < 1.0f ? MpPoint{1.0f, 0.0f} : Direction(way);
}

}  // namespace

std::vector<WarSlot> KvFormation(const KvArmy& army, const WarSquads& squads, MpPoint at,
                                 MpPoint ahead) {
    constexpr auto kFlank = static_cast<std::size_t>(WarRank::Flank);
    const Rows rows = RowsOf(army, squads);
    std::size_t longest = 0;
    for (std::size_t row = 0; row < kFlank; ++row) {
        longest = std::max(longest, rows[row].size());
    }
    // Half a gap wider than the outermost squad: three in a row reach 6 m to each side, but the
    // width is 9.
    const float width = static_cast<float>(longest) * kBetweenSquads / 2.0f;

    std::vector<WarSlot> slots;
    for (std::size_t row = 0; row < rows.size(); ++row) {
        const std::size_t count = rows[row].size();
        for (std::size_t k = 0; k < count; ++k) {
            const float aside =
                row == kFlank ? OnFlank(k, width) : Centred(k, count, kBetweenSquads);
            slots.push_back(
                {.sid = rows[row][k], .to = at + ahead * kAhead[row] + RightOf(ahead) * aside});
        }
    }
    return slots;
}

std::vector<WarSlot> KvDeploy(const std::vector<KvArmy>& armies, const WarSquads& squads,
                              MpPoint target, MpPoint mapSize) {
    std::vector<const KvArmy*> selected;
    for (const KvArmy& army : armies) {
        if (army.sel) {
            selected.push_back(&army);
        }
    }
    const auto middle = Middle(selected, squads);
    // Nothing selected, or no selected army with a known squad.
    if (!middle) {
        return {};
    }
    const MpPoint ahead = Ahead(*middle, target);
    std::vector<WarSlot> slots;
    for (std::size_t i = 0; i < selected.size(); ++i) {
        // Two armies stand 8 m to either side of the target, while a single one stands right on
        // it.
        const MpPoint at = target + RightOf(ahead) * Centred(i, selected.size(), kBetweenArmies);
        for (const WarSlot& slot : KvFormation(*selected[i], squads, at, ahead)) {
            // Clamped squad by squad, so near the map's edge the formation is pressed flat instead
            // of being moved as a whole.
            slots.push_back({.sid = slot.sid, .to = KvClampMap(slot.to, mapSize)});
        }
    }
    return slots;
}

MpPoint KvClampMap(MpPoint point, MpPoint mapSize) {
    constexpr float kMargin = 2.0f;
    constexpr float kFarthest = 511.0f;  // that an order can name
    // A side of 100 m allows 2 to 98, one of 600 m 2 to 511. The map must measure at least 4 m
    // each way, or the limits would cross.
    return {Clamp(point.x, kMargin, std::min(mapSize.x - kMargin, kFarthest)),
            Clamp(point.z, kMargin, std::min(mapSize.z - kMargin, kFarthest))};
}

}  // namespace Orvessa::Keepwright
