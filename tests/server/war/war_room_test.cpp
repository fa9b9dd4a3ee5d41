// The war as a room, played without a connection.
#include "server/war/war_room.hpp"

#include <gtest/gtest.h>

#include "core/numbers.hpp"
#include "net/wire/rooms/joined.hpp"
#include "net/wire/rooms/war.hpp"
#include "server/accounts/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/rooms/identity.hpp"
#include "server/rooms/room.hpp"
#include "server/town/storage.hpp"
#include "server/war/simulation/steps.hpp"
#include "tests/server/war/war_screen.hpp"
#include "tests/support/server/test_server.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;

// Link number under which the player joins, and the key of that player's screen. Tests that need
// more links count on from it: `kPeer + 1` for the partner, `kPeer + 2` for the player's second
// link.
constexpr int kPeer = 3;

// Each test seats players with `Enter`, lets time pass with `Play`, and gives orders with `Send`.
// What a client would know is then read from `screens`, and what the simulation holds from
// `mode->TheWar()`. Some tests also write into the simulation through `mode` to set up a fight, so
// those changes reach a screen once a later `Play` has sent them.
class WarRoomTest : public testing::Test {
protected:
    WarRoomTest() {
        server.Do([this](Realm& realm) {
            player = IdentityOf(realm, PlantPlayer(realm));
            NewRoom opened = WarRoom::Open(realm, {});
            // Taken before `opened` is moved into the room, as the moved-from pointer would give
            // null afterwards.
            mode = dynamic_cast<WarRoom*>(opened.mode.get());
            room = std::make_unique<Room>(std::move(opened),
                                          RoomSettings{.number = 1,
                                                       .graceTicks = ToInt(45 / ZarnMpCore::DT),
                                                       .bots = BotIdentities(realm)});
        });
    }

    /// What the answer says of the map.
    BfMap Enter(const HeroIdentity& who, int peer) {
        // The room has to expect the account before `Join` is called for it.
        server.Do([&](Realm& realm) { room->Expect(realm, who.account); });
        Packet joined = room->Joined(room->Join(who, peer));
        joined.ReadInt();
        ReadLayout<RoomJoined>(joined);
        EXPECT_EQ(ReadRoomArena(joined).value().grid.N, 621);
        EXPECT_EQ(joined.ReadByte(), WarMapHead::kTag);
        EXPECT_EQ(ReadLayout<WarMapHead>(joined).active, 10);
        const BfMap map = ReadBfMap(joined);
        // Catches a field added to the answer without a reader for it here.
        EXPECT_EQ(joined.UnreadLength(), 0);
        return map;
    }

    // Plays whole ticks and hands each letter to the screen of its peer, which the map creates
    // with the first letter. Snapshot numbers start at 0 again with each call.
    void Play(double seconds) {
        for (int tick = 0; tick < ToInt(seconds / ZarnMpCore::DT); ++tick) {
            room->Advance();
            for (Room::Letter& letter : room->Snapshots({.number = tick})) {
                bytes += letter.message.Length();
                Packet snapshot(letter.message.ToArray());
                // The message id, which `WarScreen::Read` expects to be gone.
                snapshot.ReadInt();
                screens[letter.peer].Read(std::move(snapshot));
            }
        }
    }

    // Needs an earlier `Enter`, since the seat is dereferenced without a check.
    void Send(int operation, std::int32_t value) {
        room->Command(*room->SeatOf(player.account), {.operation = operation, .value = value});
    }

    // Declared before the room, so it is destroyed after it.
    Testing::TestServer server{{.seeds = {"warlord", "partner:midgame"}}};
    HeroIdentity player;
    std::unique_ptr<Room> room;
    // Points into what `room` was given, and is not an owner.
    WarRoom* mode = nullptr;
    std::map<int, WarScreen> screens;  ///< by peer
    // Summed over all peers until a test sets it back.
    int bytes = 0;                     ///< that the players were sent
};

TEST_F(WarRoomTest, APlayerFindsTheOwnTownAmongTwentyVillages) {
    const BfMap map = Enter(player, kPeer);
    EXPECT_EQ(map.structures.size(), 20U);
    // `villages` is sorted by plot, so `begin()` is the lowest plot received so far, not the
    // earliest to arrive. Hence the look after a tenth of a second, before the rest of the
    // villages are awaited.
    Play(0.1);
    EXPECT_TRUE(screens[kPeer].villages.begin()->second.mine) << "it comes first";
    EXPECT_TRUE(screens[kPeer].health.empty()) << "nothing is built yet";
    Play(3);

    const WarScreen& screen = screens[kPeer];
    EXPECT_EQ(screen.villages.size(), 20U);
    EXPECT_EQ(screen.entities.size(), 20U);
    std::vector<WarPlotTail> own;
    for (const auto& [plot, village] : screen.villages) {
        // Walls have no entry in `health`. Their fall is told by a tail of its own, so a village
        // with 12 buildings of which 5 are walls must have 7 health values.
        const auto isHealthTold = [](const WarPlotTail::Building& building) {
            return building.id != static_cast<int>(BuildingID::wall);
        };
        EXPECT_EQ(screen.health.at(plot).size(),
                  std::ranges::count_if(village.buildings, isHealthTold));
        EXPECT_FALSE(village.name.empty());
        if (village.mine) {
            own.push_back(village);
        }
    }
    ASSERT_EQ(own.size(), 1U);
    for (const BuildingID kind : {BuildingID::wall, BuildingID::barracks, BuildingID::armycamp,
                                  BuildingID::voduong, BuildingID::darkbarracks}) {
        const std::vector<WarPlotTail::Building>& buildings = own.front().buildings;
        EXPECT_NE(std::ranges::find(buildings, static_cast<int>(kind), &WarPlotTail::Building::id),
                  buildings.end())
            << Data::ToString(kind);
    }

    const auto ownSquads = std::ranges::count_if(
        screen.squads.squads, [](const auto& squad) { return squad.own.has_value(); });
    EXPECT_GT(ownSquads, 4);
    const auto& plots = mode->TheWar().map.Plots;
    const MpPoint view = plots.at(own.front().plot).Ground() + WarPlot::kFirstView;
    // The camera's first view has to show the player's army: more than half of the own squads must
    // stand within 12 of it.
    const auto inView = std::ranges::count_if(screen.squads.squads, [&](const auto& squad) {
        return squad.own && Distance(squad.at, view) < 12;
    });
    EXPECT_GT(inView, ownSquads / 2);
    EXPECT_LT(ownSquads, screen.army.value().sqMax) << "there is room to buy";
    EXPECT_EQ(screen.field.state.bfPhase, BfCodes::PREPARING);
    for (const Kharu::Lord& lord : mode->TheWar().lords) {
        EXPECT_EQ(lord.gold, mode->TheWar().rules.gold.atStart) << "however rich the town";
    }
}

// The troops are taken from the realm before the player joins, yet squads of the player's own must
// still be there after three seconds.
TEST_F(WarRoomTest, ATownWhoseArmyHasFallenCallsUpItsMilitia) {
    server.Do([this](Realm& realm) {
        for (const Data::Unit& troop : TroopsOf(realm, player.account)) {
            TakeTroop(realm, player.account, troop.databaseID);
        }
    });
    Enter(player, kPeer);
    Play(3);
    EXPECT_TRUE(std::ranges::any_of(screens[kPeer].squads.squads,
                                    [](const auto& squad) { return squad.own.has_value(); }));
}

TEST_F(WarRoomTest, CommandsReachTheArmyAndAnswersComeWithTheNextOverview) {
    Enter(player, kPeer);
    Play(11);
    // A copy, because the next snapshot overwrites the screen. `after` can be a reference, as
    // nothing is played once it is taken.
    const WarOverviewTail before = screens[kPeer].squads;
    Send(WarCommand::Buy, 0);
    const MpPoint to{200, 200};
    // A command carries a single 32-bit value, so squad and target are packed together. `value()`
    // throws if they do not fit.
    Send(WarCommand::March, WarMarch{.sid = before.squads.front().sid, .to = to}.Pack().value());
    Send(WarCommand::View, WarView{.at = {480, 0}}.Pack());
    // An operation that none of these tests knows by name. The checks after it show that the room
    // plays on.
    Send(99, 0);
    Play(20);
    const WarOverviewTail& after = screens[kPeer].squads;
    // Twenty seconds are a third of a minute's income. With 300 a minute and 500 before, an idle
    // player would hold 600, and the check asks for less than 500, so more than 100 must have been
    // spent.
    const int earned = ToInt(mode->TheWar().rules.gold.perMinute / 3);
    EXPECT_LT(after.gold, before.gold + earned - 100) << "it was paid for";
    const auto sent =
        std::ranges::find(after.squads, before.squads.front().sid, &WarOverviewTail::Squad::sid);
    ASSERT_NE(sent, after.squads.end());
    EXPECT_LT(Distance(sent->at, to), Distance(before.squads.front().at, to) - 15);
    // The view was sent to x = 480, so soldiers beyond x = 400 show that the choice of soldiers
    // follows it.
    const std::vector<BfNpcState>& soldiers = screens[kPeer].field.npcs.value();
    EXPECT_TRUE(std::ranges::any_of(soldiers, [](const BfNpcState& soldier) {
        return FromBfUnits(soldier.x) > 400;
    })) << "those near the point that the player looks at";

    // Drops what was sent while joining and marching, so that the limit applies to ten seconds of
    // steady play, as bytes per second for one player.
    bytes = 0;
    Play(10);
    EXPECT_LT(bytes / 10, 100'000);
}

TEST_F(WarRoomTest, TheLargestArmySentOffAtOnceObeysAtOnce) {
    Enter(player, kPeer);
    Play(11);
    Kharu::War& war = mode->TheWar();
    Seat& seat = *room->SeatOf(player.account);
    Send(WarCommand::Buy, 0);
    // The squad just bought is the last of `living`, which tells the player's number among the
    // lords. This relies on `Buy` taking effect without a tick in between.
    const int number = war.troops.squads[war.troops.living.back()].lord;
    Kharu::Lord& lord = war.lords[number];
    lord.gold = lord.cap = 1'000'000;
    const MpPoint to{200, 200};
    std::vector<int> army;
    // Asks for the full number although some squads exist already. The surplus purchases must be
    // refused, so that the army ends exactly at the limit.
    for (int bought = 0; bought < war.rules.squads; ++bought) {
        Send(WarCommand::Buy, 0);
    }
    std::ranges::copy_if(war.troops.living, std::back_inserter(army),
                         [&](int squad) { return war.troops.squads[squad].lord == number; });
    EXPECT_EQ(Count(army), war.rules.squads);
    // All marches are handed to the seat before the next tick, so the whole army's orders are
    // waiting at once.
    for (const int squad : army) {
        seat.commands.Take({.operation = WarCommand::March,
                            .value = WarMarch{.sid = squad, .to = to}.Pack().value()});
    }
    Play(0.2);
    // Looks at the squad's post, not at where its soldiers are, so 0.2 seconds are enough. The
    // squads need not share one spot, just lie within 40 of the target.
    for (const int squad : army) {
        EXPECT_LT(Distance(war.troops.squads[squad].post, to), 40) << squad;
    }
}

TEST_F(WarRoomTest, WhoeverComesBackSeesWhatTheOthersSee) {
    HeroIdentity partner;
    server.Do([&](Realm& realm) {
        // The partner is the account with the highest id, so an account added later would take
        // this place.
        partner =
            IdentityOf(realm, realm.db.Rows("SELECT max(id) AS id FROM accounts")[0].Long("id"));
    });
    Enter(player, kPeer);
    Enter(partner, kPeer + 1);
    Play(2);
    const int ent = room->SeatOf(player.account)->ent;
    // The seat stays for the grace time of 45 seconds, well beyond the three played below. What
    // falls in between is news that this player has missed.
    room->LinkLost(kPeer);

    Kharu::War& war = mode->TheWar();
    const Kharu::Village& village = war.villages.all[5];
    // `Hurt` takes the index of a house in the whole war, while the screen names a wall by its
    // position within the village. Hence the lookup here, and plain 0, 3 and 7 in the check below.
    for (const int wall : {0, 3, 7}) {
        Kharu::Hurt(war, {.what = Kharu::Target::What::House, .index = village.walls[wall]}, 1e6f,
                    {.team = 1});
    }
    Kharu::Hurt(war, {.what = Kharu::Target::What::House, .index = village.buildings[2]}, 1e6f,
                {.team = 1});
    Play(3);
    // An empty screen for the new link, so whatever it shows was sent after the return.
    screens[kPeer + 2] = {};
    Enter(player, kPeer + 2);
    EXPECT_EQ(room->SeatOf(player.account)->ent, ent);
    Play(3);

    const WarScreen& back = screens[kPeer + 2];
    const WarScreen& stayed = screens[kPeer + 1];
    EXPECT_EQ(back.fallenWalls, (std::map<int, std::set<int>>{{5, {0, 3, 7}}}));
    EXPECT_EQ(back.fallenWalls, stayed.fallenWalls);
    EXPECT_EQ(back.health, stayed.health);
    EXPECT_EQ(back.health.at(5).at(2), WarBuildingsTail::kDestroyed);
    EXPECT_EQ(back.villages.size(), 20U);
    EXPECT_TRUE(back.army);
}

TEST_F(WarRoomTest, AHallThatFallsPaysOnlyTheOtherSide) {
    Enter(player, kPeer);
    Play(11);
    Kharu::War& war = mode->TheWar();
    const int own = room->TheField().Find(room->SeatOf(player.account)->ent)->Team();
    // One village of each side, as the check below wants a payment for both keys. The blow comes
    // from the side that does not own the hall.
    for (const int village : {3, 13}) {
        const Kharu::Village& fallen = war.villages.all[village];
        Kharu::Hurt(war, {.what = Kharu::Target::What::House, .index = fallen.hall}, 1e9f,
                    {.team = 1 - fallen.team});
    }
    Play(1);
    std::map<bool, int> pay;
    for (const BfEvent& event : screens[kPeer].events) {
        if (event.type == BfCodes::BE_BDOWN) {
            // The event counts plots from one: plot 3 arrives as `CODE_BLD + 4`.
            const int plot = event.b - BfCodes::CODE_BLD - 1;
            pay[war.map.PlotTeam[plot] == own] = event.value;
        }
    }
    // The key tells whether the hall belonged to the player's side. An own hall brings the player
    // 0, a hostile one the full price.
    EXPECT_EQ(pay, (std::map<bool, int>{{true, 0}, {false, war.rules.gold.perHall}}));
}

TEST_F(WarRoomTest, AGeneralFightsTroopsFallsAndComesBackHome) {
    Enter(player, kPeer);
    Play(11);
    Kharu::War& war = mode->TheWar();
    const auto lord = std::ranges::find(war.lords, room->SeatOf(player.account)->ent,
                                        [](const Kharu::Lord& each) { return each.general.ent; });
    // Lords and villages share their order, so the lord's index also finds the village.
    const MpPoint gate = war.villages.all[lord - war.lords.begin()].gate;
    const MpPoint home = lord->general.at;
    EXPECT_LT(Distance(home, gate), 1);
    for (Kharu::Soldier& soldier : war.troops.soldiers) {
        soldier.health = 0;  // nobody comes to help
    }
    const Kharu::Figures strong{.health = 1e6f, .damage = 400, .reload = 1, .speed = 3};
    // Raised right where the general stands, so the fight starts without a march.
    war.troops.Raise({.men = 6, .team = 1}, strong, home);
    Play(5);
    EXPECT_TRUE(screens[kPeer].own.dead);
    EXPECT_GT(screens[kPeer].field.state.bfDeadT, 0);
    const auto& events = screens[kPeer].events;
    EXPECT_NE(std::ranges::find(events, BfCodes::BE_HURT, &BfEvent::type), events.end());
    // Twenty seconds after the attackers came, the general must be alive again and at the gate.
    Play(15);
    EXPECT_FALSE(screens[kPeer].own.dead);
    EXPECT_LT(Distance(screens[kPeer].own.mover.Place(), gate), 1);
}

TEST_F(WarRoomTest, AGeneralWhomTheMachinePlaysAimsHisSkillsAtWhoeverStandsBehindHim) {
    Enter(player, kPeer);
    Play(11);
    Kharu::War& war = mode->TheWar();
    const auto lord = std::ranges::find_if(war.lords, &Kharu::Lord::isBot);
    for (Kharu::Soldier& soldier : war.troops.soldiers) {
        soldier.health = 0;
    }
    const RoomHero& general = *room->TheField().Find(lord->general.ent);
    const MpPoint facing{general.mover.fx, general.mover.fz};
    // Neither damage nor speed, and health to outlast any blow: the target stays where it is put,
    // half a unit behind the general.
    const Kharu::Figures still{.health = 1e6f, .reload = 1};
    war.troops.Raise({.men = 1, .team = 1 - lord->team}, still, general.Place() - facing * 0.5f);
    // Advances tick by tick without snapshots, to stop in the very tick in which the skill starts.
    // The assertion ends the loop if that does not happen.
    while (general.mover.sk1 == 0) {  // the skill that strikes along a line
        room->Advance();
        ASSERT_LT(war.seconds, 60);
    }
    // `facing` is a copy from before, `general` is live. From (0, 1) to an enemy behind at (0, -1)
    // the product is -1; anything below 0 means that the general has turned to the rear.
    EXPECT_LT(Dot(facing, {general.mover.fx, general.mover.fz}), 0);
}

TEST_F(WarRoomTest, AGeneralWhoReturnsBlowsFeelsHalfOfEvenTheSmallest) {
    // Set before `Enter`, which passes the identity to the room.
    player.skills[0] = {.id = "HELP",
                        .cast = {.targetMode = Data::ZarnTarget::SELF, .alahanSec = 60}};
    Enter(player, kPeer);
    Play(11);
    Seat& seat = *room->SeatOf(player.account);
    seat.inputs.Take({.seq = 1, .btn = ZarnMpCore::Button::Skill(0)});
    Play(2);
    const RoomHero& general = *room->TheField().Find(seat.ent);
    ASSERT_TRUE(general.help.Reflects());
    Kharu::War& war = mode->TheWar();
    const auto lord = std::ranges::find(war.lords, general.ent,
                                        [](const Kharu::Lord& each) { return each.general.ent; });
    const int before = general.health;
    // Twenty wounds of 1 must cost 10 together. Halving each by itself in whole numbers would cost
    // 0 or 20, depending on the rounding.
    war.wounds.assign(20, {.lord = static_cast<int>(lord - war.lords.begin()), .damage = 1});
    room->Advance();
    EXPECT_EQ(general.health, before - 10);
}

TEST_F(WarRoomTest, EveryBlowIsOneSwing) {
    Enter(player, kPeer);
    Play(11);
    Kharu::War& war = mode->TheWar();
    const MpPoint hall = war.villages.houses[war.villages.all[0].hall].At();
    for (Kharu::Soldier& soldier : war.troops.soldiers) {
        soldier.health = 0;
    }
    const Kharu::Figures enduring{.health = 1e6f, .damage = 1, .reload = 1, .speed = 3};
    const int squad = war.troops.Raise({.men = 1, .team = 1}, enduring, hall + MpPoint{4, 0});
    const int id = war.troops.soldiers[war.troops.squads[squad].men.front()].id;
    // Soldiers are sent by what the player looks at, so the view has to be at the hall for this
    // one to be found in each snapshot.
    Send(WarCommand::View, WarView{.at = hall}.Pack());
    int swings = 0;
    int lastAct = 0;
    screens[kPeer].events.clear();
    for (int tick = 0; tick < 300; ++tick) {
        // A hundredth more than one tick, so that the division in `Play` cannot fall below 1. Each
        // snapshot is seen, and no swing slips by between two looks.
        Play(1.01 * ZarnMpCore::DT);
        const std::vector<BfNpcState>& soldiers = screens[kPeer].field.npcs.value();
        const auto soldier = std::ranges::find(soldiers, id, &BfNpcState::id);
        ASSERT_NE(soldier, soldiers.end());
        // Counts where `act` turns from 0 to 1, so a swing that lasts several ticks counts once:
        // 0, 1, 1, 0, 1 are two swings.
        swings += soldier->act == 1 && lastAct == 0 ? 1 : 0;
        lastAct = soldier->act;
    }
    const auto blows = std::ranges::count_if(screens[kPeer].events, [&](const BfEvent& event) {
        return event.type == BfCodes::BE_NATK && event.a == BfCodes::CODE_NPC + id;
    });
    // Without this, no swings and no blows would also pass as equal.
    EXPECT_GT(blows, 3);
    EXPECT_EQ(swings, blows);
}

TEST_F(WarRoomTest, AWarWithoutPeopleEndsAfterFiveMinutes) {
    Enter(player, kPeer);
    Play(1);
    room->StepOut(player.account);
    // 290 seconds without people are still within the five minutes, 305 are past them.
    Play(290);
    EXPECT_FALSE(room->IsAbandoned());
    Play(15);
    EXPECT_TRUE(room->IsAbandoned());
}

TEST_F(WarRoomTest, WhoeverComesBackSoonFindsGoldAndArmyAsTheyWere) {
    Enter(player, kPeer);
    Play(11);
    Kharu::War& war = mode->TheWar();
    const int ent = room->SeatOf(player.account)->ent;
    // Found while the player still has a seat, and kept as an index for the time after `StepOut`.
    const int lord = static_cast<int>(
        std::ranges::find(war.lords, ent,
                          [](const Kharu::Lord& each) { return each.general.ent; }) -
        war.lords.begin());
    // Squad number to the x of its post. Compared exactly later, so a squad that is lost, added or
    // posted elsewhere in x shows up.
    const auto posts = [&] {
        std::map<int, float> found;
        for (const int number : war.troops.living) {
            if (war.troops.squads[number].lord == lord) {
                found[number] = war.troops.squads[number].post.x;
            }
        }
        return found;
    };
    const auto before = posts();
    const double gold = war.lords[lord].gold;
    room->StepOut(player.account);
    Play(60);
    EXPECT_GE(war.lords[lord].gold, gold + war.rules.gold.perMinute - 1);
    EXPECT_EQ(posts(), before);
    // Stops five seconds before the wait is over, counting the 60 already played. If the wait is
    // 300 seconds, 295 have passed, which is more than the four minutes of income asked for.
    Play(war.rules.awaitedSeconds - 60 - 5);
    EXPECT_GE(war.lords[lord].gold, gold + 4 * war.rules.gold.perMinute);
}

TEST_F(WarRoomTest, TheTownItselfLosesNothing) {
    // Reads the stock from the realm anew with each call, so the second call sees anything the war
    // has written there.
    const auto townOf = [&] {
        Goods stock;
        server.Do([&](Realm& realm) { stock = LoadTown(realm, player.account).stock; });
        return stock.gold;
    };
    const int before = townOf();
    Enter(player, kPeer);
    Play(11);
    Send(WarCommand::Buy, 0);
    Play(1);
    // The squad is paid for with the war's gold. The town's stock may grow meanwhile, but not
    // shrink.
    EXPECT_GE(townOf(), before);
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
