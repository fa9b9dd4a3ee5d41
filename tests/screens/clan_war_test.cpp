/*
 * Follows a clan war from choosing the team through preparation and battle to the report, and then
 * checks the town layout kept for wars. OpenWar signs in with a seeded state and stops at the war
 * panel; EnlistFive picks a team that can be confirmed. Time passes by skipping seconds on the
 * server, and the map follows its answers. Some tests raise altered records on the answer events,
 * to show results or faults that the seeds lack.
 */
#include "base/ui_build.hpp"
#include "engine/scene/registry.hpp"
#include "screens/clan/ui_war_layout.hpp"
#include "server/town/town.hpp"
#include "session/answers/clan.hpp"
#include "session/requests.hpp"
#include "tests/support/screens/clan_screens_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;
using Testing::Click;

constexpr double kDay = 24 * 3600;

class ClanWar : public Testing::ClanScreensTest {
protected:
    static WarMapPanel& Map() { return *Screen()._warPanel->_warMapPanel; }
    static WarTeamPanel& Team() { return *Screen()._warPanel->_warMembersPanel; }

    void OpenWar(std::string seed) {
        SignIn({.seeds = {"midgame", std::move(seed)}, .login = "hero_99"});
        OpenOwnClan();
        Press("ButtonWar");
        AwaitShowing("Body/War");
    }

    // Leaves exactly five members chosen. Rows are picked from the end of the list, so it is
    // scrolled there first. A fifth choice enables the confirm button and a sixth disables it
    // again, which is why the sixth is taken out at the end.
    static void EnlistFive() {
        Press("ButtonStart");
        RunFrames();
        const auto& rows = Team().warMembersSelect;
        Testing::TurnWheel(Testing::CenterOf(rows.list), -20);  // to the leader, who comes last
        for (int chosen = 1; chosen <= 6; ++chosen) {
            Click(rows.at(rows.size() - chosen)->_in);
            EXPECT_EQ(Team()._warConfirm->interactable, chosen == 5) << chosen;
        }
        Click(rows.at(rows.size() - 6)->_out);
    }

    // The member must be on the map, since the search result is dereferenced without a check.
    static Handle<UI_WarMember> MarkerOf(std::int64_t memberID) {
        return *std::ranges::find(Map().warMembers, memberID, [](auto m) { return m->_data.id; });
    }
};

TEST_F(ClanWar, StartsAWarAndFollowsItIntoTheHistory) {
    OpenWar("clanwar");
    PhotographBoth("war_peace");
    EnlistFive();
    PhotographBoth("war_team");
    Press("Team/ButtonConfirm");
    AwaitShowing("WarMap");
    AwaitSync();
    ASSERT_EQ(Map().warMembers.size(), 10u);
    Click(MarkerOf(Account().id)->button);
    EXPECT_FALSE(Showing("ButtonAttack") || Map()._warSelectedScout->interactable) << "own town";
    PhotographBoth("war_preparation");
    // A second click on the same marker clears the selection.
    Click(MarkerOf(Account().id)->button);
    EXPECT_FALSE(Showing("Selection"));

    Press("ButtonEnemy");
    // Halfway through the move to the other side neither button is shown; after 1.1 seconds in
    // all, the way home is.
    RunFor(0.5f);
    EXPECT_FALSE(Showing("ButtonEnemy") || Showing("ButtonHome"));
    RunFor(0.6f);
    EXPECT_TRUE(Showing("ButtonHome"));
    Click(Map().warMembers.at(5)->button);
    EXPECT_FALSE(Map()._warSelectedAttack->interactable);

    // The first day is for preparation: the enemy cannot be attacked and the layout can still be
    // changed. The second day is the battle, and when it is over without a single attack the
    // report calls it a draw.
    server->SkipSeconds(kDay);
    PlayUntil([] { return !Showing("ButtonLayout"); });
    Map().SelectWarMember(Map().warMembers.at(5));
    EXPECT_TRUE(Map()._warSelectedAttack->interactable);

    server->SkipSeconds(kDay);
    PlayUntil([] { return ShowsText("Trận chiến đã kết thúc"); });
    EXPECT_FALSE(Showing("Controls"));
    Press("WarMap/ButtonBack");
    AwaitShowing("Profile");
    Press("ButtonHistory");
    AwaitShowing("UI_WarReportItem");
    Press("ButtonReport");
    AwaitShowing("WarMap/Report");
    EXPECT_EQ(Map()._reportTitle->Text(), "Hoà");
    PhotographBoth("war_report");
    Press("Report/Card/ButtonConfirm");
    EXPECT_TRUE(Showing("ButtonResults") && Showing("WarMap/ButtonBack"));
}

TEST_F(ClanWar, SearchesAndCancelsWhileNobodyElseDoes) {
    OpenWar("clanwar");
    // With another clan searching, the war would start at once, as in the test before. Emptying
    // the table keeps this search waiting so that it can be cancelled.
    server->Do([](Server::Realm& realm) { realm.db.Run("DELETE FROM war_searches"); });
    EnlistFive();
    Press("Team/ButtonConfirm");
    AwaitShowing("Searching");
    EXPECT_EQ(TextOf("Searching/Count"), "5 VS 5");
    PhotographBoth("war_search");
    ZARN_I18N::Set("en");
    Requests::OpenWar();
    Await([] { return ShowsText("Search started by Lý Thường"); });
    Press("Searching/ButtonCancel");
    AwaitShowing("Peace");

    OpenOwnClan();
    Press("ButtonHistory");
    AwaitShowing("History/Panel/Body/Empty");
    PhotographBoth("war_history_empty");
    // One war for each outcome: won by the player's clan, won by another, and with no winner set,
    // which counts as a draw.
    std::vector<Data::ClanWarData> wars(3);
    wars[0].winnerID = Account().clanID;
    wars[0].clan1Stars = 12;
    wars[0].hasReport = true;
    wars[1].winnerID = Account().clanID + 1;
    Answers::warHistoryListed.Raise(wars);
    const auto& rows = Screen()._profileHistoryPanel->warHistoryItems;
    EXPECT_TRUE(rows.at(0)->_victory->ActiveSelf() && rows.at(1)->_defeate->ActiveSelf() &&
                rows.at(2)->_draw->ActiveSelf());
    PhotographBoth("war_history");
}

TEST_F(ClanWar, MarksAttacksAndDropsWhatARecordGetsWrong) {
    OpenWar("clanbattle");
    Data::ClanWarData war = Map().warData.value();
    const std::int64_t foe = war.clan2->members.at(0).id;
    // Of two attacks on the same foe the better counts, so 2 stars are lit and the third is not.
    // The foe himself has attacked once, hence a single attack mark on his marker.
    for (const int stars : {2, 1}) {
        war.clan1->war.attacks.push_back(
            {.start = {}, .attacker = Account().id, .defender = foe, .stars = stars});
    }
    war.clan2->war.attacks.push_back({.start = {}, .attacker = foe, .defender = Account().id});
    // No place on the map belongs to this position. The member is left out and logged once, so 9
    // of 10 markers remain.
    war.clan2->members.back().warPos = 20;
    Answers::warOpened.Raise(war, false);
    EXPECT_EQ(Map().warMembers.size(), 9u);
    EXPECT_EQ(logs.Count("There is somthing wrong with positions."), 1);

    const UI_WarMember& beaten = *MarkerOf(foe);
    EXPECT_TRUE(beaten.attack1->ActiveSelf() && !beaten.attack2->ActiveSelf());
    EXPECT_TRUE(beaten.bestAttackStars[1]->ActiveSelf() &&
                !beaten.bestAttackStars[2]->ActiveSelf());
    Press("ButtonEnemy");
    RunFor(1.1f);
    Click(beaten.button);
    PhotographBoth("war_battle_day");
    // The record already holds two attacks by the player, so this press sends nothing and the
    // button stays as it was.
    Press("ButtonAttack");
    EXPECT_TRUE(Map()._warSelectedAttack->interactable) << "no third attack is sent";

    // A record without the second clan is refused as a whole, and the map keeps the 9 markers it
    // had.
    war.clan2.reset();
    Answers::warOpened.Raise(war, false);
    EXPECT_TRUE(logs.Has("lacks a clan"));
    EXPECT_EQ(Map().warMembers.size(), 9u);
}

TEST_F(ClanWar, LaysOutTheTownForWarAndLeavesItAsItWasAtHome) {
    OpenWar("clanwar");
    // Without war positions the whole town is on offer in the editor and its grid starts out
    // empty.
    EditOnServer([](Server::Town& town) {
        for (auto& building : town.buildings) {
            building.war.reset();
        }
    });
    AwaitSync();
    const Int2 hallAtHome = CellOf(First(BuildingID::townhall));
    EnlistFive();
    Press("Team/ButtonConfirm");
    AwaitShowing("WarMap");
    AwaitSync();
    Press("ButtonLayout");
    UI_WarLayout& editor = *UI_WarLayout::instanse;
    const int unplaced = editor.buildingItems.size();
    EXPECT_TRUE(Grid().AllBuildings().empty());

    const Handle<UI_WarLayoutBuilding> hall = editor.buildingItems.at(0);
    ASSERT_EQ(hall->globalID, BuildingID::townhall);
    Click(editor.buildingItems.at(1)->_button);
    Click(hall->_button);
    EXPECT_TRUE(editor.buildingItems.at(1)->IsActive()) << "the first drop is cancelled";
    LookAt(CellOf(Building::buildInstanse), 7);
    DragCell(CellOf(Building::buildInstanse), CellOf(Building::buildInstanse) + Int2(-5, 0));
    const Int2 hallAtWar = CellOf(Building::buildInstanse);
    ASSERT_NE(hallAtWar, hallAtHome);
    // Puts another building on the chosen cell behind the client's back, so the server refuses the
    // hall. It must leave the grid and return to the offer, this time as the last entry.
    EditOnServer([&](Server::Town& town) {
        town.buildings.back().war = Server::Cell{hallAtWar.x, hallAtWar.y};
    });
    Press("Build/Shown/ButtonConfirm");
    Await([&] { return editor.buildingItems.size() == unplaced; });
    EXPECT_TRUE(Grid().unidentifiedBuildings.empty()) << "refused, it is on offer again";

    ASSERT_EQ(editor.buildingItems.at(unplaced - 1)->globalID, BuildingID::townhall);

    // Frees the cell again. The editor is then left and reopened, so that it starts from the
    // synced town.
    EditOnServer([](Server::Town& town) { town.buildings.back().war.reset(); });
    Press("WarLayout/Elements/ButtonBack");
    AwaitSync();
    editor.SetStatus(true);
    EXPECT_TRUE(Grid().AllBuildings().empty());
    editor.buildingItems.at(0)->PlaceWall(hallAtWar.x, hallAtWar.y);
    Press("Build/Shown/ButtonConfirm");

    const auto tree = std::ranges::find(editor.buildingItems, BuildingID::obstacle,
                                        [](const auto& tile) { return tile->globalID; });
    ASSERT_NE(tree, editor.buildingItems.end());
    (*tree)->Clicked();
    Press("Build/Shown/ButtonConfirm");

    editor.FirstWall()->Clicked();
    // Each confirmation offers the next wall by itself. With the hall and the obstacle, three
    // walls make 5 buildings placed and 5 fewer on offer.
    for (int wall = 0; wall < 3; ++wall) {
        Press("Build/Shown/ButtonConfirm");
    }
    AwaitSync();
    EXPECT_EQ(editor.buildingItems.size(), unplaced - 5);
    EXPECT_EQ(Grid().buildings.size(), 5u);
    EXPECT_TRUE(Grid().unidentifiedBuildings.empty());
    PhotographBoth("war_layout");

    ASSERT_TRUE(Building::buildInstanse) << "the fourth wall is on offer";
    // The fourth wall is not confirmed and must vanish on leaving, or the home town would show one
    // building more than the account has.
    Press("WarLayout/Elements/ButtonBack");
    AwaitSync();
    EXPECT_EQ(FindAll<Building>().size(), Account().buildings.size());
    EXPECT_EQ(CellOf(First(BuildingID::townhall)), hallAtHome);

    editor.SetStatus(true);
    EXPECT_EQ(CellOf(First(BuildingID::townhall)), hallAtWar);
    Select(First(BuildingID::townhall));
    DragCell(hallAtWar, hallAtWar + Int2(0, -6));
    // The tap beside the hall ends the move. It may change the war position alone; the position at
    // home has to stay the same.
    TapCell(hallAtWar + Int2(0, 6));
    AwaitSync();
    const auto record =
        std::ranges::find(Account().buildings, BuildingID::townhall, &Data::Building::id);
    EXPECT_EQ(Int2(record->warX, record->warY), hallAtWar + Int2(0, -6));
    EXPECT_EQ(Int2(record->x, record->y), hallAtHome);
}

}  // namespace
}  // namespace Orvessa::Keepwright
