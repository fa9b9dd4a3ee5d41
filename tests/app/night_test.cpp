// A night in which the machine sleeps while the game is open.
#include <algorithm>

#include <gtest/gtest.h>

#include "core/clock.hpp"
#include "server/town/storage.hpp"
#include "session/player.hpp"
#include "tests/support/app/town_game_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

// Works on the server's own copy of the town, so the hours that pass are reckoned there and not by
// the client.
class NightTest : public Testing::TownGameTest {
protected:
    static constexpr double kHour = 3600;

    /// Its hall has three hours of an upgrade left, and its gold mine is empty.
    void BeginWork() {
        // The hall's end is set three hours ahead of the town's own time, with 10800 seconds as
        // the length of the work. Emptying the stores lets any later amount count as newly
        // produced.
        EditOnServer([](Server::Town& town) {
            for (Server::TownBuilding& building : town.buildings) {
                if (building.kind == BuildingID::townhall) {
                    building.work = {.end = town.time.AddSeconds(3 * kHour), .seconds = 10800};
                }
                building.produce = 0.0;
            }
        });
    }
};

TEST_F(NightTest, PassesForTheTownAndNotForTheRaid) {
    SignInToRaid();
    BeginWork();
    // Brings the edited town to the client before the hall's level is noted.
    AwaitSync();
    const int hallLevel = Player::instanse->townHallLevel;

    Search();
    Deploy(Data::UnitID::barbarian, {12, 12}, 5);
    FightFor(20);
    const float fought = Raid().field.battle->Time();
    // The calendar jumps eight hours in the middle of the fight, more than the three that the hall
    // still needs. The battle's clock must follow play alone: if it stood at 20, it has to be
    // below 30 after the next steps.
    Clock::MoveCalendar(8 * kHour);
    FightFor(20);
    EXPECT_LT(Raid().field.battle->Time(), fought + 10);
    PlayOut();
    // The result must still be accepted although the calendar has moved on since the raid began.
    EXPECT_FALSE(ShowsText("Chưa nhận được kết quả"));
    GoHomeBy("ButtonOk");

    AwaitSync();
    EXPECT_EQ(Player::instanse->townHallLevel, hallLevel + 1);
    server->Do([](Server::Realm& realm) {
        // Loaded from the server's storage, so the mine's amount is what the server itself has
        // reckoned.
        const Server::Town town = Server::LoadTown(realm, Player::instanse->data.id);
        const auto mine =
            std::ranges::find(town.buildings, BuildingID::goldmine, &Server::TownBuilding::kind);
        EXPECT_GT(mine->produce, 0.0);
    });
}

}  // namespace
}  // namespace Orvessa::Keepwright
