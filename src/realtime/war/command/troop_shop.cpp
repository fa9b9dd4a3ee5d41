/*
 * Sells squads from the village and words the outcome for the player. `KvBuyUnit` settles which
 * gold pays, lets `Refusal` look for an objection and only then takes the price from the
 * `WarSquads` it was given.
 */
#include "realtime/war/command/troop_shop.hpp"

#include <algorithm>
#include <set>

#include "core/format.hpp"
#include "core/lookup.hpp"
#include "realtime/battlefield/wording.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Why the player cannot have it; empty when nothing speaks against it.
std::string Refusal(const WarSquads& squads, int kind, std::span<const int> trades) {
    // An empty list of trades ends here too. The check guards the trade only, not the range of
    // `kind`, which indexes `KV_UNITS` next.
    if (!Includes(trades, kind)) {
        return ZARN_I18N::T("Làng chưa có nhà làm lính (Doanh Trại / Xưởng / Trại Quân)");
    }
    const int cost = KV_UNITS[kind].cost;
    if (squads.kvGold < cost) {
        return Worded("Không đủ Vàng: cần {}, còn {}", Grouped(cost), Grouped(squads.kvGold));
    }
    if (std::ssize(squads.kvSqMine) >= squads.kvSqMax) {
        return Worded("Đã đủ {} đội — mất bớt đội mới mua thêm được", squads.kvSqMax);
    }
    // A cap below 1 means no limit. The whole squad must fit: 85 alive plus 10 under a cap of 90
    // is refused, while exactly 90 is allowed.
    if (squads.kvCap > 0 && squads.kvCap < squads.KvAlive() + KvPer(kind)) {
        return Worded("Quân đã đầy ({}/{}) — mất bớt lính mới mua thêm được", squads.KvAlive(),
                      squads.kvCap);
    }
    return {};
}

}  // namespace

WarPurchase KvBuyUnit(WarSquads& squads, int kind, const WarShop& shop) {
    // Has to precede `Refusal`, which would compare the price with -1 and turn every priced unit
    // down.
    if (squads.kvGold < 0) {
        squads.kvGold = shop.townGold;
    }
    if (std::string refusal = Refusal(squads, kind, shop.trades); !refusal.empty()) {
        return {.made = false, .told = std::move(refusal)};
    }
    const WarUnit& unit = KV_UNITS[kind];
    squads.kvGold -= unit.cost;
    return {.made = true,
            .told = Worded("Mua {} {} (-{} Vàng) — ra ở cổng làng", KvPer(kind),
                           ZARN_I18N::T(unit.name), unit.cost)};
}

std::vector<int> KvTradesOf(std::span<const Data::BuildingID> buildings) {
    // Two buildings may train the same kind; the set keeps it once and puts the kinds in ascending
    // order.
    std::set<int> kinds;
    for (const Data::BuildingID building : buildings) {
        const auto trained = KvUnitsOf(building);
        kinds.insert(trained.begin(), trained.end());
    }
    return {kinds.begin(), kinds.end()};
}

// Unknown gold is negative and is raised to 0 for display, without changing `squads`.
std::string KvBuyTitleText(std::string_view heading, const WarSquads& squads) {
    return fmt::format(
        "{}   <size=22><color=#FFFFFF>{}</color></size>", heading,
        Worded("Vàng {}  ·  Quân {}", Grouped(std::max(squads.kvGold, 0)), squads.TroopsText()));
}

}  // namespace Orvessa::Keepwright
