// What the players of a war see of its squads.
#include "server/war/overview.hpp"

#include <gmock/gmock.h>

#include "tests/server/war/small_war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

using testing::ElementsAre;

constexpr int kSwords = 0;
constexpr int kArchers = 1;

// Lord 0 has twelve swordsmen in two squads and six archers in one, so swordsmen come first, and
// among them the squad raised last. The enemy's archers come after his own squads. All stand at
// one place, so distance plays no part.
TEST(WarOverviewTest, ListsTheLargestKindAndItsNewestSquadFirst) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const auto raise = [&](int kind, int lord) {
        return war.troops.Raise({.kind = kind, .men = 6, .team = lord, .lord = lord},
                                war.figures[kind].at(1), {80, 40});
    };
    const int foreign = raise(kArchers, 1);
    const int archers = raise(kArchers, 0);
    const int old = raise(kSwords, 0);
    const int fresh = raise(kSwords, 0);
    WarOverview overview;
    // SquadsFor answers from what Update last took from the war, so Update has to follow the
    // raising.
    overview.Update(war);
    std::vector<int> listed;
    for (const WarOverviewTail::Squad& squad : overview.SquadsFor(war, 0).squads) {
        listed.push_back(squad.sid);
    }
    EXPECT_THAT(listed, ElementsAre(fresh, old, archers, foreign));
}

TEST(WarOverviewTest, ASquadIsWhereSomebodyStands) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const Squad& squad = war.troops.squads[RaiseSquad(war, 0, {20, 20})];
    // One man of six stands 60 metres off. The mean of their places would be around x = 30, where
    // nobody is; the expected place is that of the main body.
    war.troops.soldiers[squad.men.back()].at = {80, 20};
    WarOverview overview;
    overview.Update(war);
    EXPECT_EQ(overview.SquadsFor(war, 0).squads.front().at, (MpPoint{20, 20}));
}

// Two men are equally far from the point midway between them, so rounding could tip a choice by
// distance to either. The squad would then seem to jump about 13 metres back and forth.
TEST(WarOverviewTest, ASquadOfTwoIsAlwaysWhereTheSameOneStands) {
    const WarMap land = LevelLand();
    War war(land, SmallWar(), 1);
    const Squad& squad = war.troops.squads[RaiseSquad(war, 0, {20, 20})];
    // The last are removed, so men[0] and men[1] remain the two that were first.
    while (squad.men.size() > 2) {
        war.troops.Remove(squad.men.back());
    }
    WarOverview overview;
    // Steps and offsets that binary fractions cannot hold exactly give different rounding at each
    // of the hundred or so places.
    for (float x = 20; x < 60; x += 0.37f) {
        war.troops.soldiers[squad.men[0]].at = {x, 20.1f};
        war.troops.soldiers[squad.men[1]].at = {x + 13.3f, 27.7f};
        overview.Update(war);
        EXPECT_EQ(overview.SquadsFor(war, 0).squads.front().at.x, x);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server::Kharu
