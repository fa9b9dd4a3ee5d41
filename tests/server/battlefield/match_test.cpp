// Whole matches, played out by twenty bots. Each seed is a test of its own, so that they run side
// by side.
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

    void ExpectEveryEvent() const {
        for (int type = BfCodes::BE_HITN; type <= BfCodes::BE_FIRSTBLOOD; ++type) {
            const bool isOfTheWar = type == BfCodes::BE_NATK || type == BfCodes::BE_KVSHOT;
            // Bots strike nothing that is locked.
            if (type != BfCodes::BE_LOCKED) {
                EXPECT_EQ(events_.contains(type), !isOfTheWar) << type;
            }
        }
    }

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
    int seed = 0;
    int winner = 0;
    BfCodes::Reason reason = BfCodes::BY_NOTHING;
};

/// After a change of the rules, take the new courses from the failures, and see that between them
/// each side wins, a hall falls and time decides.
constexpr Course kCourses[] = {
    {.seed = 5, .winner = 1, .reason = BfCodes::BY_HALL},
    {.seed = 13, .winner = 0, .reason = BfCodes::BY_HALL},
    {.seed = 23, .winner = 0, .reason = BfCodes::BY_POINTS},
};

class BattlefieldMatch : public testing::TestWithParam<Course> {};

INSTANTIATE_TEST_SUITE_P(, BattlefieldMatch, testing::ValuesIn(kCourses),
                         [](const auto& info) { return "Seed" + std::to_string(info.param.seed); });

TEST_P(BattlefieldMatch, IsFairAndComesToItsEnd) {
    Testing::BattlefieldMatch match(GetParam().seed);
    Referee referee(match);
    match.happens = [&](const Field& field) { referee.Watch(field); };
    while (match.mode->Phase() != BfCodes::OVER && !HasFailure()) {
        match.Advance();
    }
    const BfResult& result = match.mode->Result();
    EXPECT_EQ(result.winner, GetParam().winner);
    EXPECT_EQ(result.reason, GetParam().reason);
    for (const RoomHero& hero : match.room->TheField().heroes) {
        EXPECT_FALSE(hero.IsDown());
    }
    referee.ExpectEveryEvent();
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
