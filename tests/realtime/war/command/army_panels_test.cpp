// Organising armies, and the cards that show and select them.
#include "realtime/war/command/armies.hpp"
#include "realtime/war/command/army_cards.hpp"
#include "tests/realtime/war/command/command_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using testing::ElementsAre;

constexpr int kSwords = 0;
constexpr int kArchers = 1;
constexpr int kRiders = 4;
constexpr int kHealers = 8;

class WarOrganiserTest : public WarCommandTest {
protected:
    // The sync has to come first: it puts the three squads into the reserve, from which the
    // organiser draws. Opening then adds an empty army and makes it the one on show.
    WarOrganiserTest() {
        squads.kvSqMine = {{.sid = 1, .kind = kSwords, .men = 3},
                           {.sid = 2, .kind = kArchers, .men = 6},
                           {.sid = 3, .kind = kSwords, .men = 5}};
        armies.KvArmySync(squads, 0.0f);
        organiser.KvOpenOrg();
    }
    // Follows what Find gives without a test, so it may be called only while kvOrgArmy names an
    // army that exists, which is not so after Close.
    const std::vector<int>& Edited() { return armies.Find(armies.kvOrgArmy)->sids; }

    WarSquads squads;
    WarArmies armies;
    // Works on the two members above rather than on copies, so a test can change the squads or
    // merge the armies behind its back. They have to be declared before it.
    WarOrganiser organiser{armies, squads};
};

TEST_F(WarOrganiserTest, MovesTheLargestSquadFirst) {
    // True moves a squad of that kind from the reserve into the army on show, false moves one
    // back. Of squads 1 and 3, with 3 and 5 men, the larger goes first.
    EXPECT_TRUE(organiser.KvOrgMove(kSwords, true));
    EXPECT_THAT(Edited(), ElementsAre(3));
    const std::vector<WarMuster> rows = organiser.Muster();
    ASSERT_EQ(rows.size(), 2);
    EXPECT_EQ(rows[0].army.men, 5);
    EXPECT_EQ(rows[0].reserve.men, 3);
    EXPECT_EQ(rows[1].reserve.squads, 1);

    EXPECT_TRUE(organiser.KvOrgMove(kSwords, true));
    EXPECT_FALSE(organiser.KvOrgMove(kSwords, true)) << "the reserve has no more";
    // The way back follows the same rule: squad 3 with its 5 men leaves first, and squad 1 stays.
    EXPECT_TRUE(organiser.KvOrgMove(kSwords, false));
    EXPECT_THAT(Edited(), ElementsAre(1));
}

TEST_F(WarOrganiserTest, KeepsEveryRowInItsPlaceUntilItCloses) {
    const auto kinds = [this] {
        std::vector<int> shown;
        for (const WarMuster& row : organiser.Muster()) {
            shown.push_back(row.kind);
        }
        return shown;
    };
    EXPECT_THAT(kinds(), ElementsAre(kSwords, kArchers));
    // The swordsmen are gone and riders come first in the list, yet the rows already shown keep
    // their places and a new kind goes to the end.
    squads.kvSqMine = {{.sid = 4, .kind = kRiders, .men = 2}, {.sid = 2, .kind = kArchers}};
    EXPECT_THAT(kinds(), ElementsAre(kSwords, kArchers, kRiders));
    EXPECT_EQ(organiser.Muster()[0].reserve.squads, 0);
    organiser.Close();
    organiser.KvOpenOrg();
    // Opening again forgets the old rows: the kind without squads disappears, and the order is
    // that of the squads once more.
    EXPECT_THAT(kinds(), ElementsAre(kRiders, kArchers));
}

TEST_F(WarOrganiserTest, SurvivesWhatHappensWhileItIsOpen) {
    // Takes the whole reserve, so the next sync removes it while the panel is open.
    for (const int kind : {kSwords, kSwords, kArchers}) {
        organiser.KvOrgMove(kind, true);
    }
    armies.KvArmySync(squads, 1.0f);
    ASSERT_EQ(armies.kvArmies.size(), 1) << "the empty reserve is gone";
    // There is no reserve to move into at this point, so the move has to make one.
    EXPECT_TRUE(organiser.KvOrgMove(kArchers, false));
    EXPECT_EQ(armies.KvReserve().sids, std::vector{2});

    organiser.Add();
    // Squad 2 goes into the army just added, which the merge below then dissolves into the first.
    organiser.KvOrgMove(kArchers, true);
    armies.SelectAll(true);
    armies.KvMerge();
    // True although no squad leaves: all three are still in the army afterwards. The call only
    // brings the panel to an army that exists, and a further one would move a squad.
    EXPECT_TRUE(organiser.KvOrgMove(kSwords, false)) << "the merge took the army on show";
    EXPECT_EQ(Edited().size(), 3) << "the merged army is the only one left to show";
}

TEST_F(WarOrganiserTest, AddsUpToFourArmiesAndNoneBesideAnEmptyOne) {
    EXPECT_EQ(organiser.Add(), "Đạo đang sửa còn trống");
    for (const int kind : {kSwords, kSwords, kArchers}) {
        // Asks only about the number of armies. It is true in the first round too, when Add has
        // just refused because the army on show is empty.
        EXPECT_TRUE(organiser.MayAdd());
        EXPECT_TRUE(organiser.KvOrgMove(kind, true));
        EXPECT_EQ(organiser.Add(), "");
        EXPECT_TRUE(Edited().empty());
    }
    // The reserve and four armies make five. The reserve has no squads by now, but it counts until
    // a sync removes it.
    EXPECT_FALSE(organiser.MayAdd());
    // The army on show is empty as well; the limit is the reason given first.
    EXPECT_EQ(organiser.Add(), "Tối đa 5 đạo quân");
    // Has to come before the sync, which would otherwise keep the empty army on show. Then both it
    // and the reserve go, leaving 3.
    organiser.Close();
    armies.KvArmySync(squads, 1.0f);
    EXPECT_EQ(armies.kvArmies.size(), 3);
}

class WarCards : public WarCommandTest {};

TEST_F(WarCards, SumUpTheSquadsOfTheirArmy) {
    const WarSquads squads{
        .kvSqMine = {{.sid = 1, .kind = kSwords, .men = 2, .state = {.hp = 100, .level = 3}},
                     {.sid = 2, .kind = kArchers, .men = 6, .state = {.hp = 50, .state = 1}},
                     {.sid = 3, .kind = kRiders, .men = 0, .state = {.hp = 90}},
                     {.sid = 4, .kind = kSwords, .men = 6, .state = {.hp = 10, .state = 2}},
                     {.sid = 5, .kind = kHealers, .men = 4, .state = {.hp = 100}}}};
    const KvArmy army{.no = 2, .sids = {1, 2, 3, 5}};
    const WarCard card = KvCardOf(army, squads);
    EXPECT_EQ(card.MainKind(), kArchers);
    // Health is weighted by men: (2 x 100 + 6 x 50 + 4 x 100) / 12 = 75. A plain mean of the
    // squads would be higher.
    EXPECT_FLOAT_EQ(card.health, 0.75f);
    // Squad 2 has state 1, which makes the army fight. Squad 4 has state 2 but belongs to no army
    // here, so the card does not report a hit.
    EXPECT_TRUE(card.fights && !card.isHit);
    // The card names two kinds and counts the rest. The riders have no men left but are still one
    // of the 2 others.
    EXPECT_EQ(KvCardText(army, card),
              "ĐẠO 2  <color=#FFFFFF>12</color>\n<size=15><color=#E8DCC0>2 Đao binh c3\n6 Cung "
              "thủ\n+2 loại</color></size>");
    // Sums over all the squads, in armies or not: swordsmen are 2 + 6 = 8. The riders count among
    // the 5 squads but, with no men, are not named.
    EXPECT_EQ(KvArmyLine(squads),
              "QUÂN 18  ·  5/24 đội     <color=#FFD660>Đao binh 8</color>  <color=#FFD660>Cung thủ "
              "6</color>  <color=#FFD660>Y sư 4</color>");

    // With no men to divide by, health stays full and the main kind is 0.
    const WarCard none = KvCardOf({.role = WarRole::Reserve}, squads);
    EXPECT_EQ(none.MainKind(), kSwords);
    EXPECT_EQ(none.health, 1.0f);
}

TEST_F(WarCards, TapsSelectOneArmyAndHoldsSeveral) {
    WarArmies armies;
    const int foot = armies.AddArmy(WarRole::Foot).id;
    const int horse = armies.AddArmy(WarRole::Horse).id;
    const auto selected = [&] {
        return std::vector<bool>{armies.kvArmies[0].sel, armies.kvArmies[1].sel};
    };
    WarCardTaps taps(armies);
    EXPECT_FALSE(taps.Tap(foot, 10.0f).told.empty());
    EXPECT_THAT(selected(), ElementsAre(true, false));
    EXPECT_EQ(taps.Tap(foot, 10.5f).told, "Bỏ chọn") << "too late for a double tap";
    EXPECT_THAT(selected(), ElementsAre(false, false));
    // 0.4 seconds after the last tap is a double tap, 0.5 was not. It selects the army even though
    // the tap before had just let it go, so the view never moves to an unselected army.
    const WarCardTaps::Tapped second = taps.Tap(foot, 10.9f);
    EXPECT_TRUE(second.looks);
    EXPECT_TRUE(second.told.starts_with("Chọn Đạo 1")) << second.told;
    EXPECT_THAT(selected(), ElementsAre(true, false));
    EXPECT_FALSE(taps.Tap(horse, 11.0f).looks) << "another card";
    EXPECT_THAT(selected(), ElementsAre(false, true));
    // A hold adds to the selection, where a tap replaces it.
    EXPECT_EQ(taps.Hold(foot), "Thêm Đạo 1 · Bộ binh — đang chọn 2 đạo");
    // With all selected this clears the selection, otherwise it selects all.
    EXPECT_EQ(taps.All(), "Bỏ chọn");
    EXPECT_THAT(selected(), ElementsAre(false, false));
    taps.All();
    EXPECT_THAT(selected(), ElementsAre(true, true));
    EXPECT_EQ(taps.Tap(0, 20.0f).told + taps.Hold(0), "") << "nobody";
    armies.kvArmies.clear();
    EXPECT_EQ(taps.All(), "Bỏ chọn");
}

}  // namespace
}  // namespace Orvessa::Keepwright
