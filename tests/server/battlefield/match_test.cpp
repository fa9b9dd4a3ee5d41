// Whole matches, played out side by side by twenty bots each.
#include <future>
#include <set>

#include <gtest/gtest.h>

#include "tests/support/server/battlefield_match.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// What must hold in every tick, whatever the bots do.
class Referee {
public:
    explicit Referee(const Testing::BattlefieldMatch& match) : match_(match) {}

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
            const int before = std::exchange(healths_[building.Code()], building.health);
            const bool wasOpen = std::exchange(open_[building.Code()], building.isOpen);
            EXPECT_TRUE(wasOpen || before == building.health || before == 0) << building.Code();
        }
    }

    /// Nobody stands in a wall or in the enemy's gate.
    static void ExpectFree(const Field& field, MpPoint place, int team, int code) {
        EXPECT_FALSE(field.Grid()->Blocked(place.x, place.z, team))
            << code << " at " << place.x << ", " << place.z;
    }

    /// A hero who does nothing at all for a minute is stuck.
    void WatchProgress(const RoomHero& hero) {
        constexpr int kMinute = 1800;
        Rest& rest = rests_[hero.ent];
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
    match.happens = [&](const Field& field) { referee.Watch(field); };
    while (match.mode->Phase() != BfCodes::OVER && !testing::Test::HasFailure()) {
        match.Advance();
    }
    for (const RoomHero& hero : match.room->TheField().heroes) {
        EXPECT_FALSE(hero.IsDown());
    }
    return {.result = match.mode->Result(), .events = referee.Events()};
}

/// Any change of the rules turns single matches, so only all of them together are judged.
TEST(BattlefieldMatches, AreFairAndEndInEachWay) {
    constexpr int kMatches = 8;
    std::vector<std::future<Course>> matches;
    for (int seed = 1; seed <= kMatches; ++seed) {
        matches.push_back(std::async(std::launch::async, PlayOut, seed));
    }
    std::set<int> winners;
    std::set<int> reasons;
    std::set<int> events;
    for (std::future<Course>& match : matches) {
        const Course course = match.get();
        winners.insert(course.result.winner);
        reasons.insert(course.result.reason);
        events.insert(course.events.begin(), course.events.end());
    }
    EXPECT_TRUE(winners.contains(0) && winners.contains(1));
    EXPECT_TRUE(reasons.contains(BfCodes::BY_HALL) && reasons.contains(BfCodes::BY_POINTS));
    for (int type = BfCodes::BE_HITN; type <= BfCodes::BE_FIRSTBLOOD; ++type) {
        const bool isOfTheWar = type == BfCodes::BE_NATK || type == BfCodes::BE_KVSHOT;
        // Bots strike nothing that is locked.
        if (type != BfCodes::BE_LOCKED) {
            EXPECT_EQ(events.contains(type), !isOfTheWar) << type;
        }
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
