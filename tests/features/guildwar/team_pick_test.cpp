/*
 * Checks how a team's selection stays within its size and follows the member list it is given, and
 * where a map slot lies for an index and a side.
 */
#include "features/guildwar/team_pick.hpp"

#include <gtest/gtest.h>

#include "features/guildwar/map_slots.hpp"

namespace Orvessa::Keepwright {
namespace {

TeamPick PickOf(int size, int picked) {
    TeamPick team;
    team.SetSize(size);
    // Toggle adds here because each id is new to an empty team; `picked` should not exceed `size`,
    // since a full team takes nobody.
    for (int member = 1; member <= picked; ++member) {
        team.Toggle(member);
    }
    return team;
}

TEST(TeamPick, AFullTeamTakesNobodyAndASmallerOneLetsTheSurplusGo) {
    TeamPick team = PickOf(15, 15);
    team.Toggle(99);
    EXPECT_FALSE(team.Has(99));
    team.SetSize(5);
    EXPECT_TRUE(team.IsFull());
    EXPECT_EQ(team.Ids(), "1,2,3,4,5");
    team.Toggle(2);
    EXPECT_FALSE(team.IsFull());
    EXPECT_EQ(team.Ids(), "1,3,4,5");
}

TEST(TeamPick, FollowsARegisteredTeamAndForgetsWhoMayNoLongerGo) {
    TeamPick team = PickOf(5, 3);
    team.Follow({.members = {{.id = 1, .eligible = true}, {.id = 2}, {.id = 4, .eligible = true}}});
    EXPECT_EQ(team.Ids(), "1") << "2 is too new again, and 3 has left the clan";

    // Once registered, the list's own marks decide: 1 goes although it was picked here, and 7
    // comes in.
    team.Follow(
        {.registered = true, .size = 10, .members = {{.id = 1}, {.id = 7, .picked = true}}});
    EXPECT_EQ(team.Ids(), "7");
    EXPECT_EQ(team.TeamSize(), 10);
}

TEST(MapSlots, EachSideZigzagsDownItsHalf) {
    // Two slots further is 140 lower, so slot 20 lies at 110 + 10 * 140 = 1510.
    const struct {
        int index;
        bool enemySide;
        Vec2 at;
    } cases[] = {
        {0, false, {170, 110}},   {0, true, {1030, 110}},   {1, false, {428, 188}},
        {20, false, {170, 1510}}, {21, false, {428, 1588}},
    };
    for (const auto& [index, enemySide, at] : cases) {
        EXPECT_EQ(SlotPos(index, enemySide), at) << index;
    }
    EXPECT_EQ(MapHeight(20, 5), 1560);
}

}  // namespace
}  // namespace Orvessa::Keepwright
