/*
 * Moves the soldiers that march in lanes and sends out new waves. In each tick a soldier cools
 * down, at intervals picks a foe, then either fights it or walks on along its route, and finally
 * steps away from friends. Between looks only the foe's code is kept, so the foe itself is looked
 * up again each tick. `BfWaves` counts down to the next wave and adds to each lane of both teams
 * up to a limit, elites first.
 */
#include "server/battlefield/soldiers.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kLookTicks = 9;    ///< between two looks around
constexpr int kCheckTicks = 60;  ///< between two looks whether it gets on
constexpr float kElbowRoom = 0.6f;

/// One soldier's turn.
class Turn {
public:
    Turn(Battleground& ground, Field& field, BfSoldier& soldier)
        : ground_(ground),
          field_(field),
          soldier_(soldier),
          rules_(ground.rules.soldiers.Of(soldier.kind)),
          route_(ground.map.bfLanes.at(BfMap::LaneOf(soldier.team, soldier.lane))) {}

    void Take() {
        soldier_.coolTicks = std::max(soldier_.coolTicks - 1, 0);
        if (IsDue(kLookTicks)) {
            LookAround();
        }
        const std::optional<RoomTarget> foe = ground_.Find(field_, soldier_.target);
        if (foe) {
            Fight(*foe);
        } else {
            soldier_.target = 0;
            March();
        }
    }

private:
    /// Soldiers take turns, so that they do not all look in one tick.
    bool IsDue(int gap) const { return (ground_.tick + soldier_.id) % gap == 0; }

    /// The point of the route that it has left behind.
    MpPoint Behind() const { return route_.at(soldier_.next - 1); }
    // `next` stays between 1 and the last index: `Send` starts it at 1 and `March` stops it at the
    // end. At 0, `Behind` would ask for a point before the first.
    MpPoint Ahead() const { return route_.at(soldier_.next); }

    void LookAround() {
        const BfSoldiersRules& all = ground_.rules.soldiers;
        // Too far from its leg of the route, a soldier takes only foes already within reach and
        // chases nobody.
        const bool isFar = DistanceToLine(soldier_.place, Behind(), Ahead()) > all.leash;
        const auto mayFight = [&](const RoomTarget& foe) {
            return Battleground::IsOpen(foe) &&
                   (!isFar || Distance(soldier_.place, foe.place) < rules_.strength.reach);
        };
        const std::vector<RoomTarget>& foes = ground_.FoesOf(soldier_.team);
        const RoomTarget* foe = NearestFoe(foes, soldier_.place, all.sight, mayFight);
        if (soldier_.kind == BfCodes::BK_SIEGE) {
            const RoomTarget* building =
                NearestFoe(foes, soldier_.place, all.sight, [&](const RoomTarget& other) {
                    return BfCodes::IsStructure(other.code) && mayFight(other);
                });
            // A siege breaker prefers a building in sight even when another foe is nearer.
            foe = building != nullptr ? building : foe;
        }
        soldier_.target = foe != nullptr && CanReach(*foe) ? foe->code : 0;
    }

    /// Nobody fights through a wall.
    bool CanReach(const RoomTarget& foe) const {
        const MpPoint edge = Toward(foe.place, soldier_.place, foe.radius + 1.0f);
        return BfCodes::IsStructure(foe.code) ||
               field_.Grid()->Clear(soldier_.place, edge, soldier_.team);
    }

    void Fight(const RoomTarget& foe) {
        // Measured to the foe's edge: at 5 metres from a foe of radius 2, a reach of 3 is just
        // enough.
        const float distance = Distance(soldier_.place, foe.place) - foe.radius;
        if (distance > rules_.strength.reach) {
            ground_.Walk(field_, soldier_, foe.place, rules_.speed);
            return;
        }
        soldier_.yaw = ToYaw(foe.place - soldier_.place);
        if (soldier_.coolTicks == 0) {
            // The full pause has to go in here, since the report reads from it who has just
            // struck.
            soldier_.coolTicks = ToTicks(rules_.strength.everySeconds);
            ground_.Strike(field_, rules_.strength, foe);
        }
    }

    void March() {
        constexpr float kNear = 0.8f;
        const MpPoint way = Direction(Ahead() - Behind());
        // Each soldier aims beside the point, at a right angle to its leg. Heading towards greater
        // x with an `aside` of 1.5, it aims 1.5 metres towards smaller z.
        const MpPoint target = Ahead() + MpPoint{way.z, -way.x} * soldier_.aside;
        if (Distance(soldier_.place, target) < kNear) {
            soldier_.next = std::min(soldier_.next + 1, route_.size() - 1);
        }
        ground_.Walk(field_, soldier_, target, rules_.speed);
        // On the last leg a soldier may stand at the end of the route, which is not being stuck.
        if (IsDue(kCheckTicks) && soldier_.next + 1 < route_.size()) {
            NoticeIfStuck();
        }
    }

    /// Something stands in the way; another line leads past it.
    void NoticeIfStuck() {
        // At a speed of 3, less than 1.5 metres since the last check counts as stuck. The changed
        // sign moves its line to the other side of the route.
        if (Distance(soldier_.checkedPlace, soldier_.place) < rules_.speed / 2) {
            soldier_.aside = -soldier_.aside;
        }
        soldier_.checkedPlace = soldier_.place;
    }

    Battleground& ground_;
    Field& field_;
    BfSoldier& soldier_;
    const BfSoldierRules& rules_;
    const BfRoute& route_;
};

bool MarchesInLane(const BfSoldier& soldier) {
    return soldier.Lives() && soldier.kind < BfCodes::BK_CART;
}

/// Friends do not stand in one another.
void MakeRoom(const Battleground& ground, const Field& field, BfSoldier& soldier) {
    for (const BfSoldier& other : ground.soldiers) {
        const MpPoint apart = soldier.place - other.place;
        // Only the one with the higher id yields, so a pair does not push each other in turn.
        if (other.id < soldier.id && other.team == soldier.team &&
            apart.SquaredLength() < kElbowRoom * kElbowRoom) {
            // Two at the very same spot have no direction between them, so one along z is taken.
            const MpPoint way = apart == MpPoint() ? MpPoint{0.0f, 1.0f} : Direction(apart);
            // Stepping aside must not turn the soldier away from where it looks.
            const std::uint8_t yaw = soldier.yaw;
            ground.Walk(field, soldier, soldier.place + way, 1.0f);
            soldier.yaw = yaw;
        }
    }
}

}  // namespace

void MarchSoldiers(Battleground& ground, Field& field) {
    for (BfSoldier& soldier : ground.soldiers) {
        if (MarchesInLane(soldier)) {
            Turn(ground, field, soldier).Take();
            MakeRoom(ground, field, soldier);
        }
    }
}

// ---- How they set out, wave after wave

void BfWaves::Advance(Battleground& ground, Field& field) {
    // With 300 ticks set, the next wave leaves on the 300th call after that.
    if (--waitTicks_ > 0) {
        return;
    }
    waitTicks_ = ToTicks(ground.rules.waves.everySeconds);
    ++wave_;
    for (const int team : {0, 1}) {
        for (int lane = 0; lane < kBfLanes; ++lane) {
            Send(ground, field, team, lane);
        }
        // Cleared only after the last lane, since each lane gets the full number.
        elites_.at(team) = 0;
    }
}

void BfWaves::Send(Battleground& ground, Field& field, int team, int lane) {
    constexpr float kGap = 0.7f;    ///< between ranks
    constexpr float kAside = 1.7f;  ///< a gateway is not much wider
    const BfWaveRules& rules = ground.rules.waves;
    // With a `siegeEvery` of 3, waves 3, 6 and 9 bring one. It must not be 0.
    const bool hasSiege = wave_ % rules.siegeEvery == 0;
    std::vector<int> kinds(elites_.at(team), BfCodes::BK_ELITE);
    kinds.insert(kinds.end(), rules.melee, BfCodes::BK_MELEE);
    kinds.insert(kinds.end(), hasSiege ? 1 : 0, BfCodes::BK_SIEGE);
    kinds.insert(kinds.end(), rules.archers, BfCodes::BK_ARCHER);

    const auto inLane = std::ranges::count_if(ground.soldiers, [&](const BfSoldier& soldier) {
        return soldier.team == team && soldier.lane == lane && soldier.kind < BfCodes::BK_CART;
    });
    // Cuts from the back, so archers are dropped first and elites last. With 10 in the lane and a
    // limit of 12, at most two set out; a lane at its limit gets none.
    kinds.resize(std::min<std::size_t>(kinds.size(), std::max<long>(rules.mostInLane - inLane, 0)));

    const BfRoute& route = ground.map.bfLanes.at(BfMap::LaneOf(team, lane));
    const MpPoint back = Direction(route.at(0) - route.at(1)) * kGap;
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        // Two to a rank: 0 and 1 start at the front, 2 and 3 start 0.7 metres behind. A pair
        // begins on one spot, and the random `aside` draws it apart on the way.
        const std::size_t rank = i / 2;
        const MpPoint place = route.front() + back * static_cast<float>(rank);
        BfSoldier& soldier = ground.Enlist(kinds[i], team, lane, place);
        soldier.next = 1;
        soldier.aside = field.random.Range(-kAside, kAside);
    }
}

}  // namespace Orvessa::Keepwright::Server
