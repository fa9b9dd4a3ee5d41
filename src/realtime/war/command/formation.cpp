#include "realtime/war/command/formation.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright {
namespace {

// All in metres.
constexpr float kBetweenArmies = 16.0f;
constexpr float kBetweenSquads = 6.0f;
constexpr float kBetweenRows = 5.0f;
/// How far ahead of the army's point each rank begins, by `WarRank`.
constexpr std::array kAhead = {3.0f, -4.0f, -9.0f, -14.0f, 2.0f};
constexpr float kFlankGap = 8.0f;

constexpr std::size_t kAbreast = 6;           ///< squads in a row, or the army has no middle
constexpr std::size_t kAbreastInCompany = 3;  ///< with other armies beside it
constexpr std::size_t kArmiesAbreast = 3;

MpPoint RightOf(MpPoint ahead) {
    return {-ahead.z, ahead.x};
}

/// How far to the right the k-th of so many stands when they are centred.
float Centred(std::size_t k, std::size_t count, float gap) {
    return (static_cast<float>(k) - static_cast<float>(count - 1) * 0.5f) * gap;
}

/// Shares so many out among as few rows as hold them, each as long as the others. Calls the
/// function with the first of each row, and with the first beyond it.
template <class Use>
void EachRow(std::size_t count, std::size_t most, Use use) {
    const std::size_t rows = (count + most - 1) / most;
    for (std::size_t row = 0; row < rows; ++row) {
        use(count * row / rows, count * (row + 1) / rows);
    }
}

/// The squads of an army round its point: x to the right, and z ahead.
class Block {
public:
    Block(const KvArmy& army, const WarSquads& squads, bool isAlone)
        : most_(isAlone ? kAbreast : kAbreastInCompany) {
        std::array<std::vector<int>, kAhead.size()> ranks;
        for (const int sid : army.sids) {
            ranks[static_cast<int>(KvRankOf(squads.KvUtOf(sid)))].push_back(sid);
        }
        // Flanks need a middle, or nobody would stand where the player wants them.
        const std::vector<int>& riders = ranks[static_cast<int>(WarRank::Flank)];
        const bool hasFlanks = isAlone && 2 * riders.size() <= army.sids.size();
        if (!hasFlanks) {
            AddRank(riders, WarRank::Flank);
        }
        for (const WarRank rank :
             {WarRank::Front, WarRank::Shooters, WarRank::Healers, WarRank::Siege}) {
            AddRank(ranks[static_cast<int>(rank)], rank);
        }
        if (hasFlanks) {
            AddFlanks(riders);
        }
    }

    std::vector<WarSlot> slots;

private:
    void AddRank(const std::vector<int>& sids, WarRank rank) {
        EachRow(sids.size(), most_, [&](std::size_t first, std::size_t end) {
            row_ = std::min(kAhead[static_cast<int>(rank)], row_ - kBetweenRows);
            longest_ = std::max(longest_, end - first);
            for (std::size_t k = first; k < end; ++k) {
                const float aside = Centred(k - first, end - first, kBetweenSquads);
                slots.push_back({.sid = sids[k], .to = {aside, row_}});
            }
        });
    }

    /// By turns right and left of the others, and a few deep.
    void AddFlanks(const std::vector<int>& sids) {
        constexpr std::size_t kDeep = 3;
        const float width = static_cast<float>(longest_) * kBetweenSquads / 2;
        for (std::size_t k = 0; k < sids.size(); ++k) {
            const std::size_t pair = k / 2;
            const float out = width + kFlankGap + static_cast<float>(pair / kDeep) * kBetweenSquads;
            const float ahead = kAhead[static_cast<int>(WarRank::Flank)] -
                                static_cast<float>(pair % kDeep) * kBetweenRows;
            slots.push_back({.sid = sids[k], .to = {k % 2 == 0 ? out : -out, ahead}});
        }
    }

    std::size_t most_;
    std::size_t longest_ = 0;                        ///< row
    float row_ = std::numeric_limits<float>::max();  ///< how far ahead the last one is
};

float AheadOf(const WarSlot& slot) {
    return slot.to.z;
}

/// What is to lie on the goal: the middle of many squads. Few stand before and behind it, unless
/// all would be on one side; siege engines alone have nobody to keep behind.
MpPoint HeartOf(const std::vector<WarSlot>& slots) {
    if (slots.size() <= kAbreast) {
        const auto [rear, front] = std::ranges::minmax_element(slots, {}, AheadOf);
        return {0.0f, Clamp(0.0f, AheadOf(*rear), AheadOf(*front))};
    }
    MpPoint sum;
    for (const WarSlot& slot : slots) {
        sum = sum + slot.to;
    }
    return sum / static_cast<float>(slots.size());
}

/// Armies side by side, and many in two rows.
std::vector<WarSlot> LineUp(const std::vector<const KvArmy*>& armies, const WarSquads& squads,
                            MpPoint target, MpPoint ahead) {
    constexpr float kBehindArmies = 12.0f;
    std::vector<WarSlot> slots;
    EachRow(armies.size(), kArmiesAbreast, [&](std::size_t first, std::size_t end) {
        const float row =
            slots.empty() ? 0.0f
                          : AheadOf(*std::ranges::min_element(slots, {}, AheadOf)) - kBehindArmies;
        for (std::size_t i = first; i < end; ++i) {
            const MpPoint at{Centred(i - first, end - first, kBetweenArmies), row};
            for (const WarSlot& slot : Block(*armies[i], squads, armies.size() == 1).slots) {
                slots.push_back({.sid = slot.sid, .to = at + slot.to});
            }
        }
    });
    const MpPoint heart = HeartOf(slots);
    for (WarSlot& slot : slots) {
        const MpPoint place = slot.to - heart;
        slot.to = target + RightOf(ahead) * place.x + ahead * place.z;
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

std::optional<MpPoint> KvMiddle(const std::vector<KvArmy>& armies, const WarSquads& squads) {
    MpPoint sum;
    int count = 0;
    for (const KvArmy& army : armies) {
        if (const auto centre = army.sel ? KvArmyCenter(army, squads) : std::nullopt) {
            sum = sum + *centre;
            ++count;
        }
    }
    return count > 0 ? std::optional(sum / static_cast<float>(count)) : std::nullopt;
}

std::vector<WarSlot> KvDeploy(const std::vector<KvArmy>& armies, const WarSquads& squads,
                              MpPoint target, MpPoint mapSize) {
    std::vector<const KvArmy*> selected;
    for (const KvArmy& army : armies) {
        if (army.sel) {
            selected.push_back(&army);
        }
    }
    const auto middle = KvMiddle(armies, squads);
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

void KvKeepClear(std::vector<WarSlot>& slots, MpPoint target,
                 const std::function<bool(MpPoint)>& isFree) {
    constexpr int kFarthest = 8;  // places to each side
    std::vector<MpPoint> taken;
    const auto hasRoom = [&](MpPoint place) {
        return std::ranges::none_of(
            taken, [&](MpPoint other) { return Distance(place, other) < 0.75f * kBetweenRows; });
    };
    std::vector<WarSlot*> displaced;
    for (WarSlot& slot : slots) {
        if (hasRoom(slot.to) && isFree(slot.to)) {
            taken.push_back(slot.to);
        } else {
            displaced.push_back(&slot);
        }
    }
    if (displaced.empty()) {
        return;
    }
    std::vector<MpPoint> places;
    for (int x = -kFarthest; x <= kFarthest; ++x) {
        for (int z = -kFarthest; z <= kFarthest; ++z) {
            const MpPoint aside{static_cast<float>(x), static_cast<float>(z)};
            places.push_back(target + aside * kBetweenRows);
        }
    }
    std::erase_if(places, [&](MpPoint place) { return !isFree(place); });
    std::ranges::sort(places, {}, [&](MpPoint place) { return Distance(place, target); });
    for (WarSlot* slot : displaced) {
        if (const auto place = std::ranges::find_if(places, hasRoom); place != places.end()) {
            slot->to = *place;
            taken.push_back(*place);
        }
    }
}

MpPoint KvClampMap(MpPoint point, MpPoint mapSize) {
    constexpr float kMargin = 2.0f;
    constexpr float kFarthest = 511.0f;  // that an order can name
    return {Clamp(point.x, kMargin, std::min(mapSize.x - kMargin, kFarthest)),
            Clamp(point.z, kMargin, std::min(mapSize.z - kMargin, kFarthest))};
}

}  // namespace Orvessa::Keepwright
