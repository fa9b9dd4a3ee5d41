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

using RankRows = std::array<std::vector<int>, kAhead.size()>;

RankRows RowsOf(const KvArmy& army, const WarSquads& squads) {
    RankRows rows;
    for (const int sid : army.sids) {
        rows[static_cast<int>(KvRankOf(squads.KvUtOf(sid)))].push_back(sid);
    }
    return rows;
}

/// How far to the right the k-th of so many stands when they are centred.
float Centred(std::size_t k, std::size_t count, float gap) {
    return (static_cast<float>(k) - static_cast<float>(count - 1) * 0.5f) * gap;
}

/// By turns right and left of a block that reaches `width` to each side.
float OnFlank(std::size_t k, float width) {
    const float out = width + kFlankGap + static_cast<float>(k / 2) * kBetweenSquads;
    return k % 2 == 0 ? out : -out;
}

MpPoint RightOf(MpPoint ahead) {
    return {-ahead.z, ahead.x};
}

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

/// How far all rows would stand before the goal, or behind it when it is below 0. Siege engines
/// alone have nobody to keep behind.
float Beyond(const std::vector<const KvArmy*>& armies, const WarSquads& squads) {
    float first = kAhead[static_cast<int>(WarRank::Siege)];
    float last = kAhead[static_cast<int>(WarRank::Front)];
    for (const KvArmy* army : armies) {
        for (const int sid : army->sids) {
            const float ahead = kAhead[static_cast<int>(KvRankOf(squads.KvUtOf(sid)))];
            first = std::max(first, ahead);
            last = std::min(last, ahead);
        }
    }
    return Clamp(0.0f, last, first);
}

/// Armies side by side.
std::vector<WarSlot> LineUp(const std::vector<const KvArmy*>& armies, const WarSquads& squads,
                            MpPoint target, MpPoint ahead) {
    const MpPoint middle = target - ahead * Beyond(armies, squads);
    std::vector<WarSlot> slots;
    for (std::size_t i = 0; i < armies.size(); ++i) {
        const MpPoint at = middle + RightOf(ahead) * Centred(i, armies.size(), kBetweenArmies);
        for (const WarSlot& slot : KvFormation(*armies[i], squads, at, ahead)) {
            slots.push_back(slot);
        }
    }
    return slots;
}

/// Where armies face that stand round the target already: so that nobody has far to go. Their way
/// there says nothing, and would only make squads change places.
MpPoint FacingAt(MpPoint target, const std::vector<const KvArmy*>& armies,
                 const WarSquads& squads) {
    MpPoint turn;
    for (const WarSlot& slot : LineUp(armies, squads, {}, {1.0f, 0.0f})) {
        if (const WarOwnSquad* squad = squads.Mine(slot.sid)) {
            const MpPoint found = squad->at - target;
            turn = turn + MpPoint{Dot(slot.to, found), Dot(RightOf(slot.to), found)};
        }
    }
    return Direction(turn);
}

MpPoint Ahead(MpPoint from, MpPoint to, const std::vector<const KvArmy*>& armies,
              const WarSquads& squads) {
    constexpr float kThere = 12.0f;  // metres
    const MpPoint way = Direction(to - from);
    const MpPoint ahead = Distance(from, to) < kThere ? FacingAt(to, armies, squads) : way;
    return ahead == MpPoint() ? MpPoint{1.0f, 0.0f} : ahead;
}

}  // namespace

std::vector<WarSlot> KvFormation(const KvArmy& army, const WarSquads& squads, MpPoint at,
                                 MpPoint ahead) {
    constexpr auto kFlank = static_cast<std::size_t>(WarRank::Flank);
    const RankRows rows = RowsOf(army, squads);
    std::size_t longest = 0;
    for (std::size_t row = 0; row < kFlank; ++row) {
        longest = std::max(longest, rows[row].size());
    }
    const float width = static_cast<float>(longest) * kBetweenSquads / 2.0f;

    std::vector<WarSlot> slots;
    for (std::size_t row = 0; row < rows.size(); ++row) {
        const std::size_t count = rows[row].size();
        for (std::size_t k = 0; k < count; ++k) {
            // Flanks need a middle, or nobody would stand where the player wants them.
            const float aside = row == kFlank && longest > 0 ? OnFlank(k, width)
                                                             : Centred(k, count, kBetweenSquads);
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
    if (!middle) {
        return {};
    }
    std::vector<WarSlot> slots =
        LineUp(selected, squads, target, Ahead(*middle, target, selected, squads));
    for (WarSlot& slot : slots) {
        slot.to = KvClampMap(slot.to, mapSize);
    }
    return slots;
}

MpPoint KvClampMap(MpPoint point, MpPoint mapSize) {
    constexpr float kMargin = 2.0f;
    constexpr float kFarthest = 511.0f;  // that an order can name
    return {Clamp(point.x, kMargin, std::min(mapSize.x - kMargin, kFarthest)),
            Clamp(point.z, kMargin, std::min(mapSize.z - kMargin, kFarthest))};
}

}  // namespace Orvessa::Keepwright
