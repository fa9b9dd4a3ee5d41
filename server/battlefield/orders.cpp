/*
 * Chooses one order for a bot's hero from the present state of the match. OrderFor builds an
 * Advisor and asks its rules in a fixed order; the first that gives an order wins, and PushLane
 * answers when none does. Nothing is kept between calls, so a bot holds to a plan just as long as
 * the same rule keeps applying. The bot's rank among its team's bots spreads them over lanes and
 * tasks.
 */
#include "server/battlefield/orders.hpp"

#include <algorithm>

#include "data/battlefield_shop.hpp"
#include "server/battlefield/battleground.hpp"
#include "server/battlefield/ledger.hpp"
#include "server/battlefield/soldiers.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr float kBesideBuilding = 1.5f;  ///< from its edge: within reach of a blow

/// One bot's view of the match. Each rule gives an order when its time has come.
class Advisor {
public:
    Advisor(const BfView& view, const Field& field, const RoomHero& hero)
        : view_(view),
          ground_(view.ground),
          field_(field),
          hero_(hero),
          team_(hero.Team()),
          place_(hero.Place()),
          rank_(RankAmongMates()) {}

    std::optional<BfOrder> BringSackHome() const {
        if (!hero_.mover.carry) {
            return std::nullopt;
        }
        const BfCamp& camp = Camp(team_);
        const bool isDepotNearer = Distance(place_, camp.bfDepot) < Distance(place_, camp.bfKho);
        // It does not turn to foes on the way, so the sack is not held up by fights.
        return BfOrder{.place = isDepotNearer ? camp.bfDepot : camp.bfKho, .mayTurn = false};
    }

    /// Only a potion heals, so without the means for one it fights on, and so does a stand-in, who
    /// spends nothing of the player's.
    std::optional<BfOrder> Recover() const {
        // Integers avoid a division: of 100 health, 33 is weak and 34 is not.
        const bool isWeak = hero_.health * 3 < hero_.maxHealth;
        const bool canHeal =
            !hero_.who.IsPerson() &&
            (hero_.mover.pot > 0 || view_.ledger.Of(hero_.ent).supplies >= BfShop::kPotion.price);
        // Two thresholds keep it from wavering. Away from the shop it turns back below a third;
        // once there it stays until IsHurt is false, at three fifths. At 50 of 100 it thus stays
        // at the shop but would not set out for it.
        if (!canHeal || !(IsAtShop(ground_, hero_) ? IsHurt(hero_) : isWeak)) {
            return std::nullopt;
        }
        return BfOrder{.place = Camp(team_).bfSpawn, .near = 2.0f, .mayTurn = false};
    }

    /// The nearest few go back when the fortress is in danger, to whoever attacks it.
    std::optional<BfOrder> Defend() const {
        constexpr int kDefenders = 4;
        for (const BfBuilding& building : ground_.buildings) {
            const bool isInner = building.plan.kind != BfCodes::BB_OUTER;
            // Gates, inner towers and halls count as the fortress. Four mates who are nearer,
            // people among them, are enough, and this bot then looks at the next building.
            if (building.plan.team != team_ || !building.Stands() || !building.isOpen || !isInner ||
                MatesNearerTo(building.plan.place) >= kDefenders) {
                continue;
            }
            if (const RoomTarget* foe = AttackerOf(building)) {
                return BfOrder{.place = foe->place, .near = 1.5f};
            }
        }
        return std::nullopt;
    }

    std::optional<BfOrder> FetchSack() const {
        constexpr float kWorthIt = 18.0f;
        for (const BfSack& sack : view_.carts.Sacks()) {
            const MpPoint place = {FromBfUnits(sack.x), FromBfUnits(sack.z)};
            // Takes the first sack in the list that fits, not the nearest. It leaves the sack to
            // any standing mate who is nearer.
            if (sack.carrier == BfSack::kNobody && Distance(place_, place) < kWorthIt &&
                MatesNearerTo(place) == 0) {
                return BfOrder{.place = place, .near = 0.2f, .mayTurn = false};
            }
        }
        return std::nullopt;
    }

    /// The top lane's heroes hunt the enemy's cart, and guard their own.
    std::optional<BfOrder> MindCarts() const {
        constexpr float kRaid = 45.0f;
        constexpr float kEscort = 30.0f;
        // The enemy's cart is looked for first, so one at 40 is chosen over the bot's own at 5.
        for (const int team : {1 - team_, team_}) {
            for (const BfSoldier& cart : ground_.soldiers) {
                const float most = team == team_ ? kEscort : kRaid;
                if (cart.kind == BfCodes::BK_CART && cart.team == team && Lane() == 0 &&
                    Distance(place_, cart.place) < most) {
                    return BfOrder{.place = cart.place, .near = team == team_ ? 3.0f : 1.5f};
                }
            }
        }
        return std::nullopt;
    }

    /// Two stay with the soldiers.
    std::optional<BfOrder> StormHall() const {
        constexpr int kStayBehind = 2;
        for (const BfBuilding& building : ground_.buildings) {
            // Ranks 0 and 1 stay behind: of five bots, those with ranks 2 to 4 go.
            if (building.plan.kind == BfCodes::BB_HALL && building.plan.team != team_ &&
                building.isOpen && rank_ >= kStayBehind) {
                return BfOrder{.place = building.plan.place,
                               .near = building.plan.r + kBesideBuilding,
                               .mayTurn = false};
            }
        }
        return std::nullopt;
    }

    /// He is too strong for a few.
    std::optional<BfOrder> HuntGeneral() const {
        constexpr int kHunters = 4;
        constexpr float kBeforeFortress = 40.0f;
        const MpPoint post = Camp(1 - team_).bfGenPost;
        // The mates are counted around the post. A standing bot within range counts itself, so it
        // needs three others.
        if (!HasBrokenGate(ground_, 1 - team_) || view_.generals.IsAway(1 - team_) ||
            Distance(place_, post) > kBeforeFortress ||
            MatesWithin(kBeforeFortress, post) < kHunters) {
            return std::nullopt;
        }
        return BfOrder{.place = post, .near = 1.5f};
    }

    /// It fights beside the soldiers of its lane, and at whatever they besiege.
    BfOrder PushLane() const {
        constexpr float kBehindFront = 2.5f;
        constexpr float kSiege = 9.0f;
        const BfSoldier* first = FirstSoldier();
        if (first == nullptr) {
            return {.place = RallyPoint(), .near = 3.0f};
        }
        for (const BfBuilding& building : ground_.buildings) {
            const float distance = Distance(first->place, building.plan.place);
            // The siege distance runs from the foremost soldier to the building's edge, wherever
            // the bot is. At distance 11 and radius 3 the gap is 8, and the bot joins in.
            if (building.plan.team != team_ && building.isOpen &&
                distance - building.plan.r < kSiege) {
                return {.place = building.plan.place, .near = building.plan.r + kBesideBuilding};
            }
        }
        // Team 0 advances towards greater x and team 1 towards smaller. Behind a soldier at 50
        // they stand at 47.5 and 52.5. If that spot is blocked, the soldier's own place serves.
        const MpPoint back = {team_ == 0 ? -kBehindFront : kBehindFront, 0.0f};
        const MpPoint behind = first->place + back;
        return {.place = field_.Grid()->Hit(behind, team_) ? first->place : behind, .near = 1.5f};
    }

private:
    const BfCamp& Camp(int team) const { return ground_.map.camps.at(team); }

    /// People go where they like, and so fill no post.
    int RankAmongMates() const {
        // Bots with ids 4, 9 and 12 get ranks 0, 1 and 2. Those who are down still count, so a
        // death does not shift the others' posts.
        return static_cast<int>(std::ranges::count_if(field_.heroes, [&](const RoomHero& mate) {
            return mate.Team() == team_ && mate.isBot && mate.ent < hero_.ent;
        }));
    }

    /// A few keep each lane; the others gather where the enemy is weakest.
    int Lane() const {
        // Ranks 0 and 3 keep lane 0, rank 1 lane 2 and rank 2 lane 1. From rank 4 on, a bot goes
        // to the weakest lane.
        constexpr std::array kKeepers = {0, 2, 1, 0};
        return rank_ < std::ssize(kKeepers) ? kKeepers[rank_] : WeakestLane();
    }

    int WeakestLane() const {
        std::array<int, kBfLanes> health{};
        for (const BfBuilding& building : ground_.buildings) {
            const bool isInLane =
                building.plan.kind == BfCodes::BB_OUTER || building.plan.kind == BfCodes::BB_GATE;
            if (building.plan.team != team_ && isInLane) {
                health.at(building.plan.lane) += building.health;
            }
        }
        constexpr std::array kPreferred = {1, 0, 2};
        // The first of equals wins, so the order in kPreferred settles ties: with 500, 500 and 700
        // left, lane 1 is chosen.
        return *std::ranges::min_element(kPreferred, {}, [&](int lane) { return health[lane]; });
    }

    /// The nearest foe; null when none is near.
    const RoomTarget* AttackerOf(const BfBuilding& building) const {
        constexpr float kNear = 10.0f;
        return NearestFoe(ground_.FoesOf(team_), building.plan.place, kNear,
                          [](const RoomTarget& foe) { return !BfCodes::IsStructure(foe.code); });
    }

    // People count here, unlike in the rank, and so does this bot itself if it is near enough.
    int MatesWithin(float distance, MpPoint place) const {
        return static_cast<int>(std::ranges::count_if(field_.heroes, [&](const RoomHero& mate) {
            return mate.Team() == team_ && !mate.IsDown() &&
                   Distance(mate.Place(), place) < distance;
        }));
    }
    // The comparison is strict, so the bot does not count itself, and of two at the same distance
    // neither is nearer.
    int MatesNearerTo(MpPoint place) const { return MatesWithin(Distance(place_, place), place); }

    /// The one that has come farthest in this bot's lane.
    const BfSoldier* FirstSoldier() const {
        const BfSoldier* first = nullptr;
        for (const BfSoldier& soldier : ground_.soldiers) {
            const bool isMate =
                soldier.team == team_ && soldier.lane == Lane() && soldier.kind < BfCodes::BK_CART;
            const auto isFarther = [&] {
                return team_ == 0 ? soldier.place.x > first->place.x
                                  : soldier.place.x < first->place.x;
            };
            // The null check must come first, because isFarther reads the soldier found so far.
            if (isMate && (first == nullptr || isFarther())) {
                first = &soldier;
            }
        }
        return first;
    }

    /// The lane's outermost building that still stands.
    MpPoint RallyPoint() const {
        // The first match is taken, so the order of the building list decides which one is
        // outermost.
        for (const BfBuilding& building : ground_.buildings) {
            if (building.plan.team == team_ && building.plan.lane == Lane() && building.Stands()) {
                return building.plan.place;
            }
        }
        return Camp(team_).bfGenPost;
    }

    const BfView& view_;
    const Battleground& ground_;
    const Field& field_;
    const RoomHero& hero_;
    const int team_;
    const MpPoint place_;
    // Must stay the last member: members are set in the order of their declaration, and the rank
    // is counted from field_, hero_ and team_.
    const int rank_;
};

}  // namespace

bool IsHurt(const RoomHero& hero) {
    // Below three fifths: 59 of 100 is hurt and 60 is not.
    return hero.health * 5 < hero.maxHealth * 3;
}

BfOrder OrderFor(const BfView& view, const Field& field, const RoomHero& hero) {
    const Advisor advisor(view, field, hero);
    using Rule = std::optional<BfOrder> (Advisor::*)() const;
    // The order is the priority. A carried sack comes home before its bearer heals, and defence
    // goes before any attack.
    for (const Rule rule :
         {&Advisor::BringSackHome, &Advisor::Recover, &Advisor::Defend, &Advisor::StormHall,
          &Advisor::FetchSack, &Advisor::MindCarts, &Advisor::HuntGeneral}) {
        if (const std::optional<BfOrder> order = (advisor.*rule)()) {
            return *order;
        }
    }
    return advisor.PushLane();
}

}  // namespace Orvessa::Keepwright::Server
