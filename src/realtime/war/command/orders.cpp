/*
 * Turns a point of the map into orders for squads and keeps them until they are done. KvCommand
 * looks for an enemy at the point, has KvDeploy give the slots and passes each to
 * WarOrders::KvOrder, which routes it and stores it by squad in kvOrd. KvSelTick then runs each
 * frame: it drops reached points, moves the end of a way along with a cart and erases finished
 * orders. The server learns one point at a time, so the marches returned here have to be sent;
 * NoteTold records when, for ToldAfter.
 */
#include "realtime/war/command/orders.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "services/language/wording.hpp"
#include "sim/state/building.hpp"
#include "sim/war_map/ford_router.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kRemembered = 150.0f;  // seconds
constexpr float kSeenAnyway = 66.0f;

/// Keeps the nearest of what it is offered, after each kind's handicap in metres.
class Nearest {
public:
    explicit Nearest(MpPoint to) : to_(to) {}

    void Offer(const WarTarget& other, float handicap) {
        const float score = Distance(to_, other.at) + handicap;
        if (score < best_) {
            best_ = score;
            target = other;
        }
    }

    std::optional<WarTarget> target;

private:
    MpPoint to_;
    // Starts as the limit: a score of 6 or more is not taken, so a handicap of 3 leaves a reach of
    // 3 m.
    float best_ = 6.0f;
};

float RingOf(Data::BuildingID building) {
    switch (building) {
        case Data::BuildingID::townhall:
            return 4.2f;
        case Data::BuildingID::wall:
            return 0.9f;
        default:
            return 2.4f;
    }
}

std::string Whom(const WarArmies& armies) {
    const int count = armies.KvSelCount();
    // The search has to find a selected army, which the count of 1 promises; otherwise the end
    // would be dereferenced.
    return count == 1 ? KvArmyName(*std::ranges::find(armies.kvArmies, true, &KvArmy::sel))
                      : Worded("{} đạo quân", count);
}

/// Whoever is sent this near to a house is to take it, and nobody is to stand idle under a tower,
/// which reaches 13.6 m. The flanks of an army may come near to other houses without being meant
/// to.
bool IsAtAHouse(MpPoint point, std::span<const WarSlot> slots,
                std::span<const WarEnemyBuilding> buildings) {
    constexpr float kBeside = 15.0f;
    return std::ranges::any_of(buildings, [&](const WarEnemyBuilding& building) {
        const auto isBeside = [&](MpPoint place) { return Distance(place, building.at) < kBeside; };
        // The point itself is tested against everything but walls, the slots only against what
        // ZarnIsDefense accepts. A slot 14 m from such a building counts even if the point is 30 m
        // away.
        const bool isMeant = building.id != Data::BuildingID::wall && isBeside(point);
        return isMeant || (Sim::ZarnIsDefense(building.id) &&
                           std::ranges::any_of(slots, isBeside, &WarSlot::to));
    });
}

std::string_view Deed(bool append, bool attacks) {
    if (append) {
        return "Thêm điểm đi qua — {}";
    }
    return attacks ? "TẤN CÔNG — {}" : "Tiến quân — {}";
}

}  // namespace

std::optional<WarTarget> KvEnemyAt(MpPoint point, const WarSurroundings& field,
                                   const WarSquads& squads) {
    Nearest nearest(point);
    for (const WarOverviewTail::Squad& squad : squads.kvSq) {
        if (squad.team != field.team) {
            nearest.Offer({.at = squad.at, .rad = 3.5f, .squad = squad.sid}, 0.0f);
        }
    }
    for (const auto& [id, structure] : field.structures) {
        if (!structure.dead && structure.team != field.team) {
            // Measures from the edge: with r = 3 and 5 m to the place, the score is 5 + 2 - 3 = 4.
            // The limit of 6 is met at 7 m, which is 4 m beyond r.
            nearest.Offer({.at = structure.place, .rad = structure.r + 1.5f}, 2.0f - structure.r);
        }
    }
    for (const WarEnemyBuilding& building : field.buildings) {
        nearest.Offer({.at = building.at, .rad = RingOf(building.id)}, 3.0f);
    }
    for (const WarCart& cart : field.carts) {
        if (cart.team != field.team) {
            nearest.Offer({.at = cart.at, .rad = 3.5f, .cart = cart}, 0.0f);
        }
    }
    return nearest.target;
}

const WarCart* KvFindCart(std::span<const WarCart> kvCarts, const WarCart& cart) {
    const WarCart* nearest = nullptr;
    for (const WarCart& other : kvCarts) {
        // Carts are told apart by team and nearness alone, so a stale copy may match another cart
        // of the same team.
        if (other.team == cart.team &&
            (nearest == nullptr || Distance(other.at, cart.at) < Distance(nearest->at, cart.at))) {
            nearest = &other;
        }
    }
    return nearest;
}

bool KvOrd::Shows(bool selected) const {
    // 150 - 66 = 84, so a new order shows for its first 66 seconds whether selected or not.
    return selected || t > kRemembered - kSeenAnyway;
}

std::optional<WarMarch> WarOrders::KvOrder(const WarSquads& squads, const WarMap* map, WarSlot slot,
                                           bool append) {
    KvOrd& order = kvOrd[slot.sid];
    order.to = slot.to;
    order.t = kRemembered;
    order.cart.reset();
    order.holds = slot.holds;

    // An append to an empty way counts as a new order. When the squad goes on, the first point
    // stays the same, so nothing is returned, and the later points reach the server as KvSelTick
    // comes to them.
    const bool goesOn = append && !order.way.empty();
    const WarOwnSquad* squad = squads.Mine(slot.sid);
    MpPoint start = squad != nullptr ? squad->at : slot.to;
    if (goesOn) {
        start = order.way.back();
    } else {
        order.way.clear();
    }
    if (map != nullptr) {
        KvRoute(*map, start, slot.to, order.way);
    } else {
        order.way.push_back(slot.to);
    }
    return goesOn ? std::nullopt : std::optional(order.NextMarch(slot.sid));
}

void WarOrders::NoteTold(const WarMarch& march, double ms) {
    if (const auto order = kvOrd.find(march.sid); order != kvOrd.end()) {
        order->second.toldMs = ms;
    }
}

std::vector<WarMarch> WarOrders::ToldAfter(double ms) const {
    std::vector<WarMarch> marches;
    for (const auto& [sid, order] : kvOrd) {
        // An infinite toldMs exceeds any finite time, so an order that could not be sent is given
        // here until NoteTold replaces the value.
        if (order.toldMs > ms) {
            marches.push_back(order.NextMarch(sid));
        }
    }
    return marches;
}

std::vector<WarMarch> WarOrders::KvSelTick(const WarSquads& squads, float seconds,
                                           std::span<const WarCart> kvCarts) {
    constexpr float kReached = 6.0f;  // metres
    std::vector<WarMarch> next;
    for (auto entry = kvOrd.begin(); entry != kvOrd.end();) {
        auto& [sid, order] = *entry;
        order.t -= seconds;
        const WarOwnSquad* squad = squads.Mine(sid);
        // An order that runs out of time with points left skips one and gets 84 more seconds. That
        // is exactly the bound in Shows, so it is not displayed anew unless its army is selected.
        const bool isLate = order.t <= 0.0f;
        if (squad != nullptr && order.way.size() > 1 &&
            (isLate || Distance(squad->at, order.way.front()) < kReached)) {
            // Some points cannot be reached: the squad stops beside them, and must still go on.
            order.t = isLate ? kRemembered - kSeenAnyway : order.t;
            order.way.erase(order.way.begin());
            next.push_back(order.NextMarch(sid));
        }
        // Comes after the drop above, so that FollowCart sees whether the cart has just become the
        // next point.
        if (squad != nullptr && order.cart && FollowCart(order, *squad, kvCarts)) {
            next.push_back(order.NextMarch(sid));
        }
        // Has to be last: erasing ends the life of `order`, and the iterator that erase returns
        // takes the place of the increment.
        entry = squad == nullptr || IsOver(order, *squad) ? kvOrd.erase(entry) : std::next(entry);
    }
    return next;
}

/// Moves the end of the way along with the cart. True when the server must hear of it.
bool WarOrders::FollowCart(KvOrd& order, const WarOwnSquad& squad,
                           std::span<const WarCart> kvCarts) {
    constexpr float kLeadsAway = 10.0f;  // metres
    constexpr float kShare = 0.25f;      // of the way to it: whoever is far need not know so well
    constexpr float kAtHand = 12.0f;     // a squad sees it, and goes after it by itself
    const WarCart* cart = KvFindCart(kvCarts, *order.cart);
    if (cart == nullptr) {
        order.cart.reset();
        return false;
    }
    order.to = order.way.back() = cart->at;
    const bool isNext = order.way.size() == 1;
    const float away = Distance(squad.at, cart->at);
    // Compares with the stored position, not with that of the last frame. For a squad 80 m away 20
    // m are tolerated; at 30 m a quarter would be 7.5 m, so the 10 m hold.
    const bool isAstray = Distance(order.cart->at, cart->at) > std::max(kLeadsAway, kShare * away);
    // For a while after each order, a squad fights nobody.
    const bool isBusy = squad.state.state != 0 || away < kAtHand;
    // Leaves the stored position alone, so that small moves add up until they pass the limit.
    // While other points come first, it is renewed each time instead, and nothing is sent.
    if (isNext && (isBusy || !isAstray)) {
        return false;
    }
    order.cart = *cart;
    return isNext;
}

bool WarOrders::IsOver(const KvOrd& order, const WarOwnSquad& squad) {
    constexpr float kArrived = 5.0f;  // metres
    // An order with a cart does not end here. Once FollowCart finds no cart it clears the field,
    // and time and distance can end the order in the same tick.
    return order.way.size() < 2 && !order.cart &&
           (order.t <= 0.0f || Distance(squad.at, order.to) < kArrived);
}

void WarOrders::PathOf(int sid, MpPoint from, std::vector<MpPoint>& points) const {
    constexpr float kStep = 4.0f;  // metres
    constexpr int kMostSteps = 64;
    points.clear();
    const auto order = kvOrd.find(sid);
    if (order == kvOrd.end()) {
        return;
    }
    points.push_back(from);
    for (const MpPoint& to : order->second.way) {
        // A leg of 10 m gives 3 steps of 3.33 m. At least one step avoids a division by zero when
        // both points coincide; at most 64 means that legs beyond 256 m get wider steps.
        const int steps = Clamp(CeilToInt(Distance(from, to) / kStep), 1, kMostSteps);
        for (int step = 1; step <= steps; ++step) {
            points.push_back(from +
                             (to - from) * (static_cast<float>(step) / static_cast<float>(steps)));
        }
        from = to;
    }
}

WarCommanded KvCommand(MpPoint point, bool append, const WarSurroundings& field,
                       const WarArmies& armies, const WarSquads& squads, WarOrders& orders) {
    WarCommanded done;
    done.enemy = KvEnemyAt(point, field, squads);
    done.at = done.enemy ? done.enemy->at : point;

    const std::vector<WarSlot> slots = KvDeploy(armies.kvArmies, squads, done.at, field.size);
    const std::optional<WarCart> cart = done.enemy ? done.enemy->cart : std::nullopt;
    // Decided once for all slots: a single slot near a defence makes the whole command an attack.
    const bool holds = !done.enemy && !IsAtAHouse(point, slots, field.buildings);
    for (WarSlot slot : slots) {
        slot.to = cart ? cart->at : slot.to;  // beside a cart, there is nothing to do
        slot.holds = holds;
        if (const auto march = orders.KvOrder(squads, field.map, slot, append)) {
            done.marches.push_back(*march);
        }
        // Has to follow KvOrder, which clears the cart; set before, it would be lost and the squad
        // would not follow.
        orders.kvOrd[slot.sid].cart = cart;
    }
    if (!slots.empty()) {
        done.told = Worded(Deed(append, done.enemy.has_value()), Whom(armies));
    }
    return done;
}

}  // namespace Orvessa::Keepwright
