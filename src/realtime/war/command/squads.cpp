/*
 * Holds what the server last told of a war's squads, answers questions about it, and decides on
 * purchases. `KvReadMini` and `KvReadArmyInfo` overwrite the state; `WarSquadWalks::Follow` takes
 * a copy and returns it with the squads at smoothed places for drawing. `KvBuyUnit` changes only
 * the gold, after `Refusal` has found no objection, and the next overview that tells the gold
 * replaces the result.
 */
#include "realtime/war/command/squads.hpp"

#include <algorithm>
#include <set>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "services/language/i18n.hpp"
#include "services/language/wording.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Why the player cannot have it; empty when nothing speaks against it.
std::string Refusal(const WarSquads& squads, int kind, std::span<const int> trades) {
    // Comes before the next check, which would otherwise tell a village without any such building
    // that one had collapsed.
    if (trades.empty()) {
        return ZARN_I18N::T(kTrainsNothing);
    }
    // Even this refusal looks up the name in `KV_UNITS`, so `kind` must be a valid index before
    // the call.
    if (!Includes(trades, kind)) {
        return Worded("Nhà làm {} đã sập", ZARN_I18N::T(KV_UNITS[kind].name));
    }
    const int cost = KV_UNITS[kind].cost;
    if (squads.kvGold < cost) {
        return Worded("Không đủ Vàng: cần {}, còn {}", WrittenNumber(cost),
                      WrittenNumber(squads.kvGold));
    }
    if (std::ssize(squads.kvSqMine) >= squads.kvSqMax) {
        return Worded("Đã đủ {} đội — mất bớt đội mới mua thêm được", squads.kvSqMax);
    }
    // With a cap of 90, 85 men alive and 10 to a squad, 95 is too many and the text names the 5
    // places left. At 90 alive there is no room, and the other text is used.
    if (squads.kvCap > 0 && squads.kvCap < squads.KvAlive() + KvPer(kind)) {
        const int room = squads.kvCap - squads.KvAlive();
        return room > 0
                   ? Worded("Chỉ còn chỗ cho {} lính ({}) — {} {} không vừa", room,
                            squads.TroopsText(), KvPer(kind), ZARN_I18N::T(KV_UNITS[kind].name))
                   : Worded("Quân đã đầy ({}) — mất bớt lính mới mua thêm được",
                            squads.TroopsText());
    }
    return {};
}

}  // namespace

// Rebuilds the player's squads from nothing, so those missing from the tail are gone. Pointers got
// earlier from `Mine` or `KvOwnSquadNear` must not be used after this.
void WarSquads::KvReadMini(const WarOverviewTail& tail) {
    kvSq = tail.squads;
    kvSpots = tail.spots;
    kvSqMine.clear();
    for (const WarOverviewTail::Squad& squad : tail.squads) {
        if (squad.own) {
            kvSqMine.push_back({.sid = squad.sid,
                                .kind = squad.kind,
                                .men = squad.men,
                                .at = squad.at,
                                .state = *squad.own});
        }
    }
    // A negative amount means that none was told; the last one stays, with the prices already
    // taken from it.
    if (tail.gold >= 0) {
        kvGold = tail.gold;
    }
}

void WarSquads::KvReadArmyInfo(const WarArmyTail& tail) {
    kvCap = tail.cap;
    kvSqMax = tail.sqMax;
}

const WarOwnSquad* WarSquads::Mine(int sid) const {
    return FindIn(kvSqMine, sid, &WarOwnSquad::sid);
}

std::optional<MpPoint> WarSquads::PlaceOf(int sid) const {
    const auto* squad = FindIn(kvSq, sid, &WarOverviewTail::Squad::sid);
    return squad != nullptr ? std::optional(squad->at) : std::nullopt;
}

int WarSquads::KvUtOf(int sid) const {
    const WarOwnSquad* squad = Mine(sid);
    return squad != nullptr ? squad->kind : 0;
}

// Compares squares to spare the root. With a radius of 3, `best` starts at 9, so a squad exactly 3
// away is not found. Of two equally near, the earlier in the list wins.
const WarOwnSquad* WarSquads::KvOwnSquadNear(MpPoint at, float radius) const {
    const WarOwnSquad* nearest = nullptr;
    float best = radius * radius;
    for (const WarOwnSquad& squad : kvSqMine) {
        const float distance = (squad.at - at).SquaredLength();
        if (distance < best) {
            best = distance;
            nearest = &squad;
        }
    }
    return nearest;
}

int WarSquads::KvAlive() const {
    int men = 0;
    for (const WarOwnSquad& squad : kvSqMine) {
        men += squad.men;
    }
    return men;
}

std::string WarSquads::TroopsText() const {
    return kvCap > 0 ? fmt::format("{}/{}", KvAlive(), kvCap) : fmt::format("{}", KvAlive());
}

// ---- Walking

MpPoint WarWalk::Follow(MpPoint told, float seconds) {
    constexpr float kNews = 0.5f;   // seconds from one to the next
    constexpr float kJump = 20.0f;  // metres
    const MpPoint at = walk_.Follow(told, seconds, kNews);
    // A gap of 20 metres or more is not walked: the squad is put where it was told to be, and the
    // walk starts over from a fresh state.
    if (Distance(at, told) < kJump) {
        return at;
    }
    walk_ = {};
    return told;
}

WarSquads WarSquadWalks::Follow(WarSquads told, float seconds) {
    // Walks of squads no longer told are dropped, or the map would grow through the war and a
    // reused `sid` would go on from an old place.
    std::erase_if(kvSqTagPos, [&](const auto& entry) {
        return FindIn(told.kvSq, entry.first, &WarOverviewTail::Squad::sid) == nullptr;
    });
    for (WarOverviewTail::Squad& squad : told.kvSq) {
        // A squad seen for the first time gets its walk here, as `[]` creates the missing entry.
        squad.at = kvSqTagPos[squad.sid].Follow(squad.at, seconds);
        // The player's own list has its own copy of the place. Without this step, `KvOwnSquadNear`
        // on the result would search where the squad is not drawn.
        if (WarOwnSquad* own = FindIn(told.kvSqMine, squad.sid, &WarOwnSquad::sid)) {
            own->at = squad.at;
        }
    }
    return told;
}

// ---- Buying

WarPurchase KvBuyUnit(WarSquads& squads, int kind, const WarShop& shop) {
    // From here on the town's gold counts as the war's, even if the purchase is then refused. With
    // -1 known, 500 in the town and a price of 120, 380 remain.
    if (squads.kvGold < 0) {
        squads.kvGold = shop.townGold;
    }
    if (std::string refusal = Refusal(squads, kind, shop.trades); !refusal.empty()) {
        return {.made = false, .told = std::move(refusal)};
    }
    const WarUnit& unit = KV_UNITS[kind];
    // Taken now, so a second purchase before the next overview is measured against what is left.
    // The squad itself joins `kvSqMine` only through `KvReadMini`.
    squads.kvGold -= unit.cost;
    const std::string_view told = shop.isAllys
                                      ? "Mua {} {} (-{} Vàng) — ra ở cổng làng đồng minh gần nhất"
                                      : "Mua {} {} (-{} Vàng) — ra ở cổng làng";
    return {.made = true, .told = Worded(told, KvPer(kind), ZARN_I18N::T(unit.name), unit.cost)};
}

std::vector<int> KvTradesOf(std::span<const Data::BuildingID> buildings) {
    // The set drops repeats and sorts: buildings that train {2, 3} and {1, 3} give 1, 2, 3.
    std::set<int> kinds;
    for (const Data::BuildingID building : buildings) {
        const auto trained = KvUnitsOf(building);
        kinds.insert(trained.begin(), trained.end());
    }
    return {kinds.begin(), kinds.end()};
}

// Gold not yet known is stored as -1 and is shown as 0.
std::string KvBuyTitleText(std::string_view heading, const WarSquads& squads) {
    return fmt::format("{}   <size=22><color=#FFFFFF>{}</color></size>", heading,
                       Worded("Vàng {}  ·  Quân {}", WrittenNumber(std::max(squads.kvGold, 0)),
                              squads.TroopsText()));
}

}  // namespace Orvessa::Keepwright
