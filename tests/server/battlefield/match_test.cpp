// The ground of the battlefield, and whole matches on it, played out by twenty bots each.
#include <array>
#include <future>
#include <set>

#include <gtest/gtest.h>

#include "net/wire/battlefield/map.hpp"
#include "tests/support/server/battlefield_match.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Members are initialised from top to bottom, tables before ground before map and grid; another
// order would read what is not yet built.
class BattlefieldGroundTest : public testing::Test {
protected:
    /// Beyond three gates.
    bool CanEnter(int team) const {
        return grid.PathStep(map.camps[team].bfSpawn, map.camps[1 - team].bfSpawn, team)
            .has_value();
    }

    const Testing::BattlefieldTables tables;
    const BattlefieldGround ground = GroundOf(tables.plan, tables.rules);
    const BfMap& map = ground.map;
    ZarnMpGrid grid = ground.arena.grid;
};

TEST_F(BattlefieldGroundTest, IsWhatClientsAccept) {
    Packet packet;
    WriteBfMap(packet, map);
    const BfMap read = ReadBfMap(packet);
    EXPECT_EQ(read.bfSize, 10);
    EXPECT_EQ(read.bfMatchS, 900);
    EXPECT_EQ(read.structures.size(), 18U);
    EXPECT_EQ(ground.arena.account, 0);
    EXPECT_TRUE(ground.arena.obstacles && ground.arena.obstacles->empty());
}

TEST_F(BattlefieldGroundTest, HasNoWayIntoAFortressButItsGates) {
    for (const BfStructure& gate : map.structures) {
        if (gate.kind != BfCodes::BB_GATE) {
            continue;
        }
        const std::vector<int> cells = CellsOfBfGate(grid, map, gate);
        EXPECT_FALSE(CanEnter(1 - gate.team));
        // Opened in the fixture's own grid and closed again below; a gate left open would let the
        // next EXPECT_FALSE fail for a gate of the same team.
        SetBfGate(grid, cells, gate.team, /*stands=*/false);
        EXPECT_TRUE(CanEnter(1 - gate.team)) << int{gate.id};
        SetBfGate(grid, cells, gate.team, /*stands=*/true);
    }
}

TEST_F(BattlefieldGroundTest, HasStraightLanesAndFreePlaces) {
    for (const int team : {0, 1}) {
        std::vector<BfRoute> routes = {map.bfCart[team]};
        for (int lane = 0; lane < kBfLanes; ++lane) {
            // Up to the enemy's gate.
            BfRoute route = map.bfLanes[BfMap::LaneOf(team, lane)];
            // Without its last point the lane ends before the gate, which blocks the team walking
            // towards it.
            route.pop_back();
            routes.push_back(route);
        }
        for (const BfRoute& route : routes) {
            for (std::size_t i = 1; i < route.size(); ++i) {
                EXPECT_TRUE(grid.Clear(route[i - 1], route[i], team))
                    << team << ": " << route[i].x << ", " << route[i].z;
            }
        }
        const BfCamp& camp = map.camps[team];
        for (const MpPoint place : {camp.bfSpawn, camp.bfKho, camp.bfDepot, camp.bfGenPost}) {
            EXPECT_FALSE(grid.Hit(place, team)) << place.x << ", " << place.z;
        }
    }
}

/// The client tries every third cell, each way, for a tree.
TEST_F(BattlefieldGroundTest, LetsNoTreeGrowThroughTheWarehouses) {
    for (const BfCamp& camp : map.camps) {
        int blocked = 0;
        for (float x = -1.5f; x <= 1.5f; x += 0.75f) {
            const int cell = grid.CellIndex(camp.bfDepot + MpPoint{x, 2.6f}).value();
            blocked += grid.Cb(cell, -1) ? 1 : 0;
            EXPECT_FALSE(cell / grid.N % 3 == 1 && cell % grid.N % 3 == 1);
        }
        // Four of the five places must be blocked, or the warehouse would not stand where the tree
        // rule was tested.
        EXPECT_GT(blocked, 3);
    }
}

/// What must hold in every tick, whatever the bots do.
class Referee {
public:
    // Keeps a reference only, so the match must outlive its referee.
    explicit Referee(const Testing::BattlefieldMatch& match) : match_(match) {}

    // PlayOut hangs this on the match's hook. Events are gathered from call to call, since
    // LastEvents is read anew each time and the whole set is judged after the match.
    void Watch(const Field& field) {
        WatchBuildings();
        for (const BfSoldier& soldier : match_.mode->Ground().soldiers) {
            ExpectFree(field, soldier.place, soldier.team, soldier.Code());
        }
        for (const RoomHero& hero : field.heroes) {
            ExpectFree(field, hero.Place(), hero.Team(), hero.ent);
            WatchProgress(hero);
        }
        for (const BfEvent& event : match_.mode->LastEvents()) {
            events_.insert(event.type);
        }
    }

    const std::set<int>& Events() const { return events_; }

private:
    /// Nothing locked takes harm.
    void WatchBuildings() {
        for (const BfBuilding& building : match_.mode->Ground().buildings) {
            // The exchange stores today's value and hands back that of the last call, so a
            // building is compared with itself. One seen for the first time yields 0 and passes.
            // The lock counts as it stood before: a building that opens and loses health between
            // the same two calls fails, as does a locked one going from 500 to 480.
            const int before = std::exchange(healths_[building.Code()], building.health);
            const bool wasOpen = std::exchange(open_[building.Code()], building.isOpen);
            EXPECT_TRUE(wasOpen || before == building.health || before == 0) << building.Code();
        }
    }

    /// Nobody stands in a wall or in the enemy's gate.
    static void ExpectFree(const Field& field, MpPoint place, int team, int code) {
        // The team is passed on because a gate stops the other side and lets its own through.
        EXPECT_FALSE(field.Grid()->Blocked(place.x, place.z, team))
            << code << " at " << place.x << ", " << place.z;
    }

    /// A hero who does nothing at all for a minute is stuck.
    void WatchProgress(const RoomHero& hero) {
        // In ticks, at 30 a second.
        constexpr int kMinute = 1800;
        Rest& rest = rests_[hero.ent];
        // The distance is taken from where the rest began, not from the last tick. Steps of 0.3
        // therefore add up, and the fourth, at 1.2, counts as movement, while trembling on the
        // spot does not.
        const bool isActive =
            hero.IsDown() || hero.actAge < 2 || Distance(hero.Place(), rest.place) > 1.0f;
        rest = isActive ? Rest{.place = hero.Place()} : Rest{rest.place, rest.ticks + 1};
        EXPECT_LT(rest.ticks, kMinute)
            << "hero " << int{hero.ent} << " at " << rest.place.x << ", " << rest.place.z;
    }

    struct Rest {
        MpPoint place;
        int ticks = 0;
    };

    const Testing::BattlefieldMatch& match_;
    std::set<int> events_;
    // Of the buildings, in the last tick.
    std::map<int, int> healths_;
    std::map<int, bool> open_;
    std::map<int, Rest> rests_;
};

struct Course {
    BfResult result;
    std::set<int> events;
};

/// Plays a match to its end, or until something is wrong.
Course PlayOut(int seed) {
    Testing::BattlefieldMatch match(seed);
    Referee referee(match);
    // Set before the first Advance, or the opening ticks would go unwatched.
    match.happens = [&](const Field& field) { referee.Watch(field); };
    // HasFailure speaks for the whole running test, so one broken rule also ends the matches in
    // the other threads, instead of being reported again tick after tick.
    while (match.mode->Phase() != BfCodes::OVER && !testing::Test::HasFailure()) {
        match.Advance();
    }
    for (const RoomHero& hero : match.room->TheField().heroes) {
        EXPECT_FALSE(hero.IsDown());
    }
    // Events() refers into the referee, which is gone after the return; the Course takes a copy.
    return {.result = match.mode->Result(), .events = referee.Events()};
}

/// Any change of the rules turns single matches, so only all of them together are judged.
TEST(BattlefieldMatches, AreFairAndEndInEachWay) {
    constexpr int kMatches = 8;
    std::vector<std::future<Course>> matches;
    for (int seed = 1; seed <= kMatches; ++seed) {
        // The async policy forces a thread for each seed, so the matches really run side by side.
        matches.push_back(std::async(std::launch::async, PlayOut, seed));
    }
    std::set<int> winners;
    std::set<int> reasons;
    std::set<int> events;
    for (std::future<Course>& match : matches) {
        // Waits for the match, and throws here whatever was thrown in its thread.
        const Course course = match.get();
        winners.insert(course.result.winner);
        reasons.insert(course.result.reason);
        events.insert(course.events.begin(), course.events.end());
    }
    EXPECT_TRUE(winners.contains(0) && winners.contains(1));
    EXPECT_TRUE(reasons.contains(BfCodes::BY_HALL) && reasons.contains(BfCodes::BY_POINTS));
    // Walks the event codes as consecutive numbers. Each type must have occurred in some match,
    // except the two of the war, which must not occur at all, and the locked one, which is not
    // judged.
    for (int type = BfCodes::BE_HITN; type <= BfCodes::BE_FIRSTBLOOD; ++type) {
        const bool isOfTheWar = type == BfCodes::BE_NATK || type == BfCodes::BE_KVSHOT;
        // Bots strike nothing that is locked.
        if (type != BfCodes::BE_LOCKED) {
            EXPECT_EQ(events.contains(type), !isOfTheWar) << type;
        }
    }
}

/// His points, and those of the other side.
std::array<int, 2> PointsBesideAnIdlePlayer(int seed) {
    Testing::BattlefieldMatch match(seed);
    HeroIdentity player{.account = 1, .name = "Thư Sinh", .level = 20};
    player.skills.fill({.id = "SKILL"});
    match.room->Join(player, /*peer=*/1);
    // Read straight after Join, while the player's hero is the last in the list.
    const int team = match.room->TheField().heroes.back().Team();
    while (match.mode->Phase() != BfCodes::OVER) {
        match.Advance();
    }
    const auto& teams = match.mode->Ground().teams;
    return {teams.at(team).points, teams.at(1 - team).points};
}

TEST(BattlefieldMatches, AreNotLostByOneIdlePlayer) {
    constexpr int kMatches = 4;
    std::vector<std::future<std::array<int, 2>>> matches;
    for (int seed = 1; seed <= kMatches; ++seed) {
        matches.push_back(std::async(std::launch::async, PointsBesideAnIdlePlayer, seed));
    }
    int own = 0;
    int others = 0;
    for (std::future<std::array<int, 2>>& match : matches) {
        const auto [with, against] = match.get();
        own += with;
        others += against;
    }
    // One idle player may cost his side points, but not half of them: over the four matches 210
    // against 400 passes, 200 against 400 does not.
    EXPECT_GT(2 * own, others);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
