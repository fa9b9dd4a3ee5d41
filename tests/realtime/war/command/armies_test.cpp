// The player's armies, as squads come, fall and are regrouped.
#include "realtime/war/command/armies.hpp"

#include "tests/realtime/war/command/command_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using testing::ElementsAre;

/// Where each kind of role has one: foot, horse, siege.
constexpr int kSwords = 0;
constexpr int kRiders = 4;
constexpr int kCatapults = 10;

class WarArmiesTest : public WarCommandTest {
protected:
    /// The next overview lists squads of these kinds, numbered from 1.
    void Tell(const std::vector<int>& kinds, float now = 0.0f) {
        squads.kvSqMine.clear();
        for (const int kind : kinds) {
            // Numbers follow the place in the list. Repeating the earlier kinds and adding one
            // keeps the same squads and brings a new one, while a shorter list makes the highest
            // numbers fall.
            const int sid = static_cast<int>(squads.kvSqMine.size()) + 1;
            squads.kvSqMine.push_back({.sid = sid, .kind = kind, .men = 6});
        }
        // The sync does the work under test: it takes fallen squads out of their armies, places
        // new ones and drops armies left empty. The time matters only to the automatic grouping.
        armies.KvArmySync(squads, now);
    }

    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (const KvArmy& army : armies.kvArmies) {
            names.push_back(KvArmyName(army));
        }
        return names;
    }

    WarSquads squads;
    WarArmies armies;
};

TEST_F(WarArmiesTest, NewSquadsWaitInTheReserve) {
    Tell({kSwords, kRiders, kCatapults});
    EXPECT_THAT(Names(), ElementsAre("Đạo 0 · Dự bị"));
    EXPECT_THAT(armies.kvArmies[0].sids, ElementsAre(1, 2, 3));
    Tell({kSwords});
    EXPECT_THAT(armies.kvArmies[0].sids, ElementsAre(1));
    // Even the reserve goes once it has no squads, so code that needs one can't count on finding
    // it in the list.
    Tell({});
    EXPECT_TRUE(armies.kvArmies.empty());
}

TEST_F(WarArmiesTest, AreLookedAtWhereSomebodyIs) {
    Tell({kSwords, kSwords, kSwords});
    EXPECT_EQ(KvArmyPlace({}, squads), std::nullopt);
    squads.kvSqMine[0].at = {0, 0};
    squads.kvSqMine[1].at = {100, 0};
    squads.kvSqMine[2].at = {110, 0};
    // The mean of 0, 100 and 110 is 70, where nobody stands. The answer is the place of a real
    // squad, here also the one nearest to that mean.
    EXPECT_EQ(KvArmyPlace(armies.kvArmies[0], squads), MpPoint(100, 0));
}

TEST_F(WarArmiesTest, GroupsTheFirstSquadsByRoleWhenAsked) {
    armies.KvAutoSplit = true;
    // An overview without squads does not start the clock. If it did, the time for grouping would
    // be over before the first squads come at 20.
    Tell({}, 1.0f);
    Tell({kSwords, kRiders, kCatapults}, 20.0f);
    Tell({kSwords, kRiders, kCatapults, kRiders}, 27.9f);
    // Squad 4, at 7.9 seconds after the first squads, is still grouped by role and joins the
    // riders. Squad 5 comes at 8 seconds and waits in the reserve like any later one.
    Tell({kSwords, kRiders, kCatapults, kRiders, kRiders}, 28.0f);
    EXPECT_THAT(Names(), ElementsAre("Đạo 0 · Dự bị", "Đạo 1 · Bộ binh", "Đạo 2 · Kỵ binh",
                                     "Đạo 3 · Công thành"));
    EXPECT_THAT(armies.kvArmies[0].sids, ElementsAre(5));
    EXPECT_THAT(armies.kvArmies[2].sids, ElementsAre(2, 4));
}

TEST_F(WarArmiesTest, ASquadJoinsTheSmallestArmyWhenThereAreFive) {
    Tell(std::vector(7, kSwords));
    // Takes the reserve away, so that the five armies made next fill the limit and squad 8 has
    // neither a reserve to wait in nor room for a new army.
    armies.kvArmies.clear();
    for (const std::vector<int>& sids : {std::vector{1, 2}, {3}, {4}, {5}, {6, 7}}) {
        armies.AddArmy(WarRole::Mixed).sids = sids;
    }
    Tell(std::vector(8, kSwords));
    EXPECT_EQ(armies.kvArmies.size(), 5);
    // Three armies have one squad each; the first of them in the list gets the newcomer.
    EXPECT_THAT(armies.kvArmies[1].sids, ElementsAre(3, 8));
}

TEST_F(WarArmiesTest, AnArmyStaysEmptyOnlyWhileItIsOrganised) {
    // The army under edit starts with no squads, and a sync would remove it in the player's hands
    // if kvOrgArmy did not name it. An id of 0 names none.
    armies.kvOrgArmy = armies.AddArmy(WarRole::Mixed).id;
    Tell({});
    EXPECT_NE(armies.Find(armies.kvOrgArmy), nullptr);
    armies.kvOrgArmy = 0;
    Tell({});
    EXPECT_TRUE(armies.kvArmies.empty());
}

TEST_F(WarArmiesTest, SplitsFromTheEndAndMergesIntoTheFirst) {
    Tell(std::vector(5, kSwords));
    EXPECT_EQ(armies.KvSplit(), "") << "nothing is selected";
    EXPECT_EQ(armies.KvMerge(), "");

    armies.SelectAll(true);
    // Half the squads leave, rounded down: 2 of 5, taken from the back, so 5 comes before 4. The
    // selection moves to the new army alone.
    EXPECT_EQ(armies.KvSplit(), "Tách ra Đạo 1 · Hỗn hợp (đang chọn)");
    EXPECT_THAT(armies.kvArmies[0].sids, ElementsAre(1, 2, 3));
    EXPECT_THAT(armies.kvArmies[1].sids, ElementsAre(5, 4));
    EXPECT_FALSE(armies.KvSqSelected(1));
    EXPECT_TRUE(armies.KvSqSelected(5));

    armies.SelectAll(true);
    // Squads are appended in the order of the armies and are not sorted again. The reserve that
    // takes them in becomes a mixed army.
    EXPECT_EQ(armies.KvMerge(), "Đã ghép thành Đạo 0 · Hỗn hợp");
    ASSERT_EQ(armies.kvArmies.size(), 1);
    EXPECT_THAT(armies.kvArmies[0].sids, ElementsAre(1, 2, 3, 5, 4));
}

TEST_F(WarArmiesTest, SplitsNoSingleSquadAndMakesNoSixthArmy) {
    Tell({kSwords});
    armies.SelectAll(true);
    EXPECT_EQ(armies.KvSplit(), "");
    Tell(std::vector(12, kSwords));
    for (int army = 2; army <= 5; ++army) {
        // The front army goes from 12 squads to 6, 3, 2 and 1, so each of the four splits still
        // has something to divide.
        armies.SelectOnly(armies.kvArmies.front().id);
        EXPECT_NE(armies.KvSplit(), "");
    }
    // The army selected by the last split has a single squad, which alone would give an empty
    // text; the limit is tested before that.
    EXPECT_EQ(armies.KvSplit(), "Tối đa 5 đạo quân");
    EXPECT_EQ(armies.kvArmies.size(), 5);
}

}  // namespace
}  // namespace Orvessa::Keepwright
