/*
 * Carries out what a premium good promises: it gives the item that the good names, or runs the
 * service listed under the good's id. Services answer with a refusal text, and an empty text means
 * done. Payment is not handled here.
 */
#include "server/shop/effects.hpp"

#include <algorithm>

#include "server/army/troops.hpp"
#include "server/ledger/purse.hpp"
#include "server/shop/month_card.hpp"
#include "server/tower/idling.hpp"
#include "server/town/passing_time.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Starts with the refusal and clears it on success, so a town without work in progress leaves it
// standing.
std::string FinishLongestWork(Realm& realm, AccountId player) {
    std::string refusal = "Không có công trình nào đang xây.";
    EditTown(realm, player, [&](Town& town) {
        // Idle buildings rank with a default time, behind those at work. If all are idle, the
        // search still gives a building, hence the second look at `work`.
        const auto end = [](const TownBuilding& building) {
            return building.work ? building.work->end : DateTime();
        };
        const auto longest = std::ranges::max_element(town.buildings, {}, end);
        if (longest != town.buildings.end() && longest->work) {
            FinishWork(town, *longest);
            refusal.clear();
        }
    });
    return refusal;
}

std::string FinishAllTraining(Realm& realm, AccountId player) {
    return FinishTraining(realm, player) ? "" : "Không có lính nào đang huấn luyện.";
}

std::string AddTowerTime(Realm& realm, AccountId player) {
    Idling(realm, player).AddToken();
    return "";
}

std::string AddMonth(Realm& realm, AccountId player) {
    ExtendMonthCard(realm, player);
    return "";
}

constexpr struct {
    std::string_view good;
    std::string (*deliver)(Realm&, AccountId);
} kServices[] = {{"KNB_BUILD", FinishLongestWork},
                 {"KNB_TRAIN", FinishAllTraining},
                 {"KNB_UYTHAC", AddTowerTime},
                 {"KNB_MONTH", AddMonth}};

}  // namespace

std::string Deliver(Realm& realm, AccountId player, const PremiumGood& good) {
    if (!good.item.empty()) {
        GiveNew(realm, player, good.item, Cause::shop);
        return "";
    }
    const auto* service =
        std::ranges::find(kServices, good.id, [](const auto& entry) { return entry.good; });
    // A good with neither an item nor a listed service is refused, not delivered as nothing.
    return service == std::end(kServices) ? "Món này chưa bán." : service->deliver(realm, player);
}

}  // namespace Orvessa::Keepwright::Server
