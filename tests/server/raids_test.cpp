/*
 * Checks raids from the search to the settled result: what a search costs, which offers may be
 * started, what the server accepts from the attacker, and how loot, trophies, shields, reports and
 * revenge follow. A raider finds a town, starts with the offer's match id, sends his troops and
 * commands by frame and ends the battle; the server fights it itself and files a report that can
 * be replayed. Requests travel over connections, while server.Do works on the realm directly, so a
 * Sync often stands between them to make sure that earlier messages have been handled. Clocks are
 * moved by hand.
 */
#include "server/battle/raids.hpp"

#include <chrono>
#include <future>

#include <gmock/gmock.h>

#include "core/clock.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "core/verbatim.hpp"
#include "data/hero_state.hpp"
#include "data/player_text.hpp"
#include "net/wire/battle.hpp"
#include "server/accounts/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/battle/bots.hpp"
#include "server/battle/encounter.hpp"
#include "server/battle/reports.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/receipts.hpp"
#include "server/hero/seeds.hpp"
#include "server/hero/state.hpp"
#include "server/town/storage.hpp"
#include "sim/battle.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/server/clansman.hpp"
#include "tests/support/server/replays.hpp"
#include "tests/support/server/town_player.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::Raider;
using Testing::Replay;

// Holds one raider who is online and, after AddVictim, one town that can be raided. The victim has
// to be added by each test, since some need a search that finds nothing or a bot instead.
class Raids : public testing::Test {
protected:
    /// A player with the starter town who has gone away. Gives the token to come back with.
    std::string AddVictim() {
        Testing::TownPlayer player(server, "Nạn Nhân");
        victim = player.Account();
        // A hundred trophies leave room for a loss, so that a later 70 or 107 shows the whole
        // change.
        player.Arrange([](Town& town) { town.trophies = 100; });
        // A town is offered to raiders only while its owner is away, so without this the search
        // would find nobody.
        player.GoAway();
        return player.Tables().password;
    }

    // Loads the town within the realm and hands out a copy of its state at that moment. Call it
    // again after a battle to see what has changed.
    Town TownOf(AccountId account) {
        std::optional<Town> town;
        server.Do([&](Realm& realm) { town.emplace(LoadTown(realm, account)); });
        return *town;
    }

    // Reports are listed with the newest first, so entry 0 belongs to the battle just ended. There
    // must be at least one; a battle in which nothing was deployed leaves none.
    Data::BattleReport LatestReplay() {
        Packet answer = raider.Ask(RequestsID::BATTLEREPORT, raider.Reports().at(0).id);
        EXPECT_EQ(answer.ReadInt(), 1);
        return ReadRecord<Data::BattleReport>(answer);
    }

    // Gives every army a hero with three skills: slot 0 works on himself, slot 1 needs an enemy,
    // and slot 2 costs more than he can pay. The handler runs when a battle is armed, so call this
    // before Start.
    void ArmWithHero() {
        server.Do([](Realm& realm) {
            realm.State<BattleEvents>().arming.Add(
                [](Realm&, AccountId, const Encounter&, Army& army) {
                    army.hero = Samples::Hero({
                        {.skillId = "A",
                         .targetMode = Data::ZarnTarget::SELF,
                         .buffPct = 90,
                         .buffSec = 60},
                        {.skillId = "B", .targetMode = Data::ZarnTarget::TARGET_ENEMY},
                        {.skillId = "C", .targetMode = Data::ZarnTarget::SELF, .cost = 9999},
                    });
                    army.hero->databaseID = Data::zarnHeroDatabaseID;
                    // Without automatic casting, the skills are used only when a command asks for
                    // them, and the verdicts can be foreseen.
                    for (Data::ZarnHeroSlot& slot : army.hero->zarnSlots) {
                        slot.autoCast = false;
                    }
                });
        });
    }

    Testing::TestServer server;
    Raider raider{server};
    AccountId victim = 0;
};

TEST_F(Raids, ASearchCostsGoldOnlyWhenItFindsATownThatIsOpen) {
    const Testing::TownPlayer online(server);
    EXPECT_FALSE(raider.Find().opponent);
    AddVictim();
    // The argument names a town to pass over. As the victim's is the only one open, nothing is
    // left to find.
    EXPECT_FALSE(raider.Find(victim).opponent);
    const int gold = raider.Stock().gold;

    const Raider::Found found = raider.Find();
    EXPECT_EQ(found.opponent.value().id, victim);
    EXPECT_EQ(found.charged, 10);
    EXPECT_EQ(raider.Stock().gold, gold - 10);

    // One gold short of the price of 10, which gives a status of its own rather than an empty
    // result.
    raider.Arrange([](Town& town) { town.stock.gold = 9; });
    EXPECT_EQ(raider.Find().status, 3);
}

TEST_F(Raids, ASearchIsPaidOnceThoughItsAnswerWasLostOrItsTownHasClosed) {
    const std::string token = AddVictim();
    const int gold = raider.Stock().gold;
    raider.Find();
    raider.Find();
    EXPECT_EQ(raider.Stock().gold, gold - 20) << "he has seen two towns";

    // The third search is charged as well, but its offer is never fought. Signing in again gives
    // those 10 gold back and makes the offer void.
    const Raider::Found shown = raider.Find();
    Clock::MoveCalendar(8 * 3600);  // a night with the lid closed
    Testing::TestClient returned(server.Port());
    ASSERT_TRUE(returned.SignIn(raider.Tables().password));
    EXPECT_EQ(raider.Stock().gold, gold - 20) << "he may need it for the next";
    EXPECT_FALSE(raider.Start(shown)) << "it is not paid any more";
    // The bot gives the search a second town to choose from. That the victim comes up all the same
    // shows that the unused offer is shown again, not replaced by another.
    server.Do([](Realm& realm) { CreateBot(realm, "Lão Tám", {.maturity = 0.3}); });
    const Raider::Found found =
        Raider::ReadFound(returned.Ask(RequestsID::BATTLEFIND, std::int64_t{0}));
    EXPECT_EQ(found.opponent.value().id, victim);
    EXPECT_EQ(raider.Stock().gold, gold - 30);

    const Raider::Found last = raider.Find();
    Testing::TestClient owner(server.Port());
    ASSERT_TRUE(owner.SignIn(token));
    EXPECT_FALSE(raider.Start(last));
    // The owner has come home and closed the town, so the last offer cannot be used. In the end
    // only the first two searches stay paid, 2 × 10 gold.
    EXPECT_EQ(raider.Stock().gold, gold - 20);
}

TEST_F(Raids, ARestartGivesTheSearchBackAndTellsOfTheRaidThatItVoids) {
    AddVictim();
    const int gold = raider.Stock().gold;
    ASSERT_TRUE(raider.Start(raider.Find()));
    // The restart cuts off a running raid. It does not count, and the raider reads so once he is
    // back.
    server.Restart();
    Clock::Advance(3600);  // before he comes back
    Testing::TestClient returned(server.Port());
    ASSERT_TRUE(returned.SignIn(raider.Tables().password));
    server.Do([&](Realm& realm) {
        EXPECT_THAT(TakeMissed(realm, raider.Account()),
                    testing::ElementsAre(testing::HasSubstr("không được tính")));
    });
    returned.Ask(RequestsID::BATTLEFIND, std::int64_t{0});
    // The 10 gold of the voided raid were returned and the new search took 10 again, so just one
    // search is missing from the stock.
    server.Do(
        [&](Realm& realm) { EXPECT_EQ(LoadTown(realm, raider.Account()).stock.gold, gold - 10); });
}

TEST_F(Raids, WhoeverFightsFasterThanTheClockHasToWait) {
    // A bot, because the loop raids the same town again and again; a beaten player's town would be
    // under a shield after the first victory.
    server.Do([&](Realm& realm) { victim = CreateBot(realm, "Lão Tám", {.maturity = 0.3}); });
    constexpr double kAllowed = 600;
    double fought = 0;
    // Adds up the time fought in the battles, frames times the seconds per frame, while the clock
    // hardly moves. Each round needs new archers, since a raid spends its troops.
    while (fought <= kAllowed) {
        server.Do(
            [&](Realm& realm) { GiveTroops(realm, raider.Account(), Data::UnitID::archer, 12); });
        ASSERT_TRUE(raider.Start(raider.Find()));
        raider.DeployAll();
        fought += raider.End().frames * Data::battleFrameRate;
    }
    const Raider::Found found = raider.Find();
    // The start is not refused but held back, so it has to wait on another thread. No answer
    // within 300 milliseconds counts as waiting.
    auto start = std::async(std::launch::async, [&] { return raider.Start(found); });
    EXPECT_EQ(start.wait_for(std::chrono::milliseconds(300)), std::future_status::timeout);
    // Moves the clock by just the excess: with 640 seconds fought and 600 allowed, 40 would
    // release the start.
    Clock::Advance(fought - kAllowed);
    EXPECT_TRUE(start.get());
}

TEST_F(Raids, WhoeverSendsNothingShieldsATownOnlyOnceAndNotForLong) {
    AddVictim();
    Raider friendly(server);
    Raider other(server);
    ASSERT_TRUE(friendly.Start(friendly.Find()));
    EXPECT_FALSE(other.Find().opponent);
    // One second more than preparation and battle can last together. From then on a battle without
    // troops no longer hides the town from others.
    Clock::Advance(Data::battlePrepDuration + Data::battleDuration + 1);
    EXPECT_TRUE(other.Find().opponent);
    const auto isFighting = [&] {
        bool answer = false;
        server.Do([&](Realm& realm) { answer = realm.isFighting(friendly.Account()); });
        return answer;
    };
    EXPECT_TRUE(isFighting()) << "a full server keeps his place, though he only watches";
    friendly.End();
    EXPECT_FALSE(isFighting());
    // The same town was already held once by an empty battle, so a second one does not hide it,
    // not even at its beginning. Only troops do that.
    ASSERT_TRUE(friendly.Start(friendly.Find()));
    EXPECT_TRUE(other.Find().opponent);

    friendly.DeployAll();
    friendly.Sync();  // the server has heard of the troops by then
    EXPECT_FALSE(other.Find().opponent) << "now he fights";
}

TEST_F(Raids, OfAllWhoWaitBeforeATownOnlyTheFirstToPutTroopsDownTakesAnything) {
    AddVictim();
    ASSERT_TRUE(raider.Start(raider.Find()));
    // This battle without troops uses up the protection that an empty battle gives a town once.
    // Without it the three raiders below could not all stand before the same town.
    raider.End(1);
    std::array<Raider, 3> raiders{Raider(server), Raider(server), Raider(server)};
    auto& [first, second, third] = raiders;
    const int gold = second.Stock().gold;
    for (Raider& each : raiders) {
        ASSERT_TRUE(each.Start(each.Find())) << "the last one had only watched";
    }
    // Expects that the late raider's battle is called off when he puts troops down: a second,
    // negative answer to his start and a message with the reason. His gold and his 12 troops must
    // be untouched.
    const auto expectTooLate = [&](Raider& late, std::string_view why) {
        late.DeployAll();
        late.Receive(RequestsID::STATE);  // his hero is home again
        EXPECT_FALSE(late.Receive(RequestsID::BATTLESTART).ReadBool());
        Packet news = late.Receive(RequestsID::STATE);
        EXPECT_THAT(ReadRecord<ZarnState>(news).message, testing::HasSubstr(why));
        EXPECT_EQ(late.Stock().gold, gold);
        EXPECT_EQ(late.Sync().units.size(), 12U);
    };
    first.DeployAll();
    first.Sync();  // the server has heard of the troops by then
    // While first is fighting, the reason is the running attack. After his victory it is the
    // shield that his loot has left on the town.
    expectTooLate(second, "đang bị người khác đánh");
    EXPECT_GT(first.End().loot.gold, 0);
    expectTooLate(third, "đang có khiên bảo hộ");
}

TEST_F(Raids, OnlyTheLastOfferStartsAndOnlyOnce) {
    AddVictim();
    // Without a match id from a search nothing starts, even if the town is open.
    EXPECT_FALSE(raider.Start(victim, Data::BattleType::normal, ""));
    const Raider::Found stale = raider.Find();
    const Raider::Found late = raider.Find();
    // Each search replaces the offer before it. The newer one is in turn bound to its kind of
    // battle and void after ten minutes.
    EXPECT_FALSE(raider.Start(stale));
    EXPECT_FALSE(raider.Start(victim, Data::BattleType::war, late.matchId));
    Clock::Advance(601);
    EXPECT_FALSE(raider.Start(late));

    Raider rival(server);
    const Raider::Found second = rival.Find();
    const Raider::Found forgotten = raider.Find();
    // The failed sign-in takes the raider out of his account, and with that his offer is gone,
    // though he comes right back.
    raider.SignIn("nobody's token");
    ASSERT_TRUE(raider.SignIn(raider.Tables().password));
    EXPECT_FALSE(raider.Start(forgotten)) << "he had left";
    const Raider::Found found = raider.Find();
    EXPECT_TRUE(raider.Start(found));
    EXPECT_FALSE(raider.Start(found));
    // The rival's offer was good until the raider started first; an empty battle holds the town
    // for the first time here.
    EXPECT_FALSE(rival.Start(second));
}

TEST_F(Raids, AVictoryMovesLootAndTrophiesSpendsTroopsAndReplaysAlike) {
    AddVictim();
    raider.Grow(3);
    raider.Arrange([](Town& town) { town.trophies = 100; });
    ASSERT_TRUE(raider.Start(raider.Find()));
    // Taken after the search, whose price is already paid, so that the stock afterwards is exactly
    // this plus the loot.
    const Goods own = raider.Stock();
    const Goods theirs = TownOf(victim).stock;
    raider.DeployAll();
    const Raider::Result result = raider.End();

    EXPECT_EQ(result.stars, 3);
    EXPECT_EQ(result.trophies, 30);
    EXPECT_GE(result.loot.gold, 399);
    EXPECT_EQ(raider.Stock(), own + result.loot);
    EXPECT_TRUE(raider.Sync().units.empty());
    EXPECT_EQ(raider.Sync().trophies, 130);
    // The victim loses a fifth of his gold; the 2 allow for rounding. The 30 trophies move from
    // him to the raider, 100 to 70 and 100 to 130.
    EXPECT_NEAR(TownOf(victim).stock.gold, theirs.gold * 0.8, 2);
    EXPECT_EQ(TownOf(victim).trophies, 70);
    EXPECT_FALSE(raider.Find().opponent) << "the loser is under a shield";

    // Fights the battle again from the stored report alone. Stars, length and loot must agree,
    // which holds only if the report contains everything that influenced the battle.
    const std::unique_ptr<Battle> replay = Replay(LatestReplay());
    EXPECT_EQ(replay->stars(), 3);
    EXPECT_EQ(replay->frameCount, result.frames);
    EXPECT_EQ(replay->GetlootedResources().lootedGold, result.loot.gold);
    // A report can be opened by those it concerns, not by a stranger who knows its number.
    EXPECT_EQ(Raider(server).Status(RequestsID::BATTLEREPORT, raider.Reports()[0].id), 0);
}

TEST_F(Raids, TheResultTellsWhatTheStoresHaveTaken) {
    AddVictim();
    raider.Grow(3);
    ASSERT_TRUE(raider.Start(raider.Find()));
    // Done after the search on purpose: its 10 gold would otherwise make room for 15 instead of 5.
    raider.Arrange([](Town& town) { town.stock.gold = town.Capacity().gold - 5; });
    raider.DeployAll();
    const Raider::Result result = raider.End();
    EXPECT_EQ(result.loot.gold, 5);
    EXPECT_GT(raider.Reports().at(0).gold, 5) << "the victim has lost more";
}

TEST_F(Raids, WhoeverIsBeatenPaysNoMoreThanHeHasAndLeavesAShieldForWhatHeTook) {
    AddVictim();
    raider.Arrange([](Town& town) { town.trophies = 7; });
    ASSERT_TRUE(raider.Start(raider.Find()));
    const std::int64_t soldier = raider.Sync().units.at(0).databaseID;
    // A single soldier is enough for the battle to count, and too few to win a star. With no
    // troops at all it would cost no trophies.
    raider.Send(RequestsID::BATTLEFRAME, Data::BattleFrame{.frame = 1, .units = {{.id = soldier}}});
    const Raider::Result result = raider.End();
    ASSERT_EQ(result.stars, 0);
    // The loss stops at the 7 trophies the raider has, and the victim gains those 7, not the full
    // amount.
    EXPECT_EQ(result.trophies, -7);
    EXPECT_EQ(raider.Sync().trophies, 0);
    const Town town = TownOf(victim);
    EXPECT_EQ(town.trophies, 107);
    const double minutes = (town.shieldEnd - town.time).TotalSeconds() / 60;
    // A lost raid gives a shield only if gold was taken, and then one of less than three hours.
    EXPECT_EQ(minutes > 0, result.loot.gold > 0);
    EXPECT_LT(minutes, 180);
}

TEST_F(Raids, AResearchThatEndsWhileATownIsOnShowRaisesTheTroopsFromTheNextRaidOn) {
    AddVictim();
    raider.Grow(2);
    raider.Arrange([](Town& town) { town.stock.elixir = 5000; });
    ASSERT_EQ(raider.Status(RequestsID::RESEARCH, 1, "barbarian"), 1);
    // Fights one frame with a single soldier and reads his level from the report, which shows the
    // unit the server used rather than what the client believed.
    const auto levelIn = [&](const Raider::Found& raid, const Data::Unit& soldier) {
        EXPECT_TRUE(raider.Start(raid));
        raider.Send(RequestsID::BATTLEFRAME,
                    Data::BattleFrame{.frame = 1, .units = {{.id = soldier.databaseID}}});
        raider.End(1);
        return LatestReplay().frames.at(0).units.at(0).unit->level;
    };
    const Data::Unit synced = raider.Sync().units.at(0);
    const Raider::Found shown = raider.Find();
    // The research ends between the search and the start. The raid already on show is still fought
    // with the old level, as the client has it, and the next one with the raised level.
    server.SkipSeconds(30);
    EXPECT_EQ(levelIn(shown, synced), synced.level);
    const Data::Unit raised = raider.Sync().units.at(0);
    EXPECT_EQ(raised.level, synced.level + 1);
    EXPECT_EQ(levelIn(raider.Find(), raised), raised.level);
}

TEST_F(Raids, WhoeverCommandsAHeroWhoIsNotThereHasOnlyLookedOn) {
    AddVictim();
    // With 50 trophies a penalty would be visible; with none, the result would be 0 in either
    // case.
    raider.Arrange([](Town& town) { town.trophies = 50; });
    ASSERT_TRUE(raider.Start(raider.Find()));
    // No hero was armed, so the command has nobody to obey it. It must not make a battle of mere
    // watching, and so there is neither a loss nor a report.
    raider.Send(RequestsID::BATTLEFRAME,
                Data::BattleFrame{.frame = 1, .cmds = {{.type = Data::ZarnCmdType::kSteer}}});
    EXPECT_EQ(raider.End().trophies, 0);
    EXPECT_TRUE(raider.Reports().empty());
}

TEST_F(Raids, WhatThePlayerLacksOrMayNotPlaceIsDropped) {
    AddVictim();
    const std::int64_t foreign = Raider(server).Sync().units[0].databaseID;
    const std::vector<Data::Unit> troops = raider.Sync().units;
    const Data::Unit giant{.health = 99999, .damage = 9999.0f};
    ASSERT_TRUE(raider.Start(raider.Find()));
    // Only the first entry passes, and without the strength it claims. The others fail in turn as
    // a repeated soldier, two places where none may be put, a soldier of somebody else and a hero
    // the raider lacks; the spell names a soldier.
    raider.Send(RequestsID::BATTLEFRAME,
                Data::BattleFrame{.frame = 5,
                                  .units = {{.id = troops[0].databaseID, .unit = giant},
                                            {.id = troops[0].databaseID},
                                            {.id = troops[1].databaseID, .x = 21, .y = 21},
                                            {.id = troops[2].databaseID, .x = 47},
                                            {.id = foreign},
                                            {.id = Data::zarnHeroDatabaseID}},
                                  .spells = {{.id = troops[3].databaseID}}});
    const Raider::Result result = raider.End(40);

    EXPECT_EQ(result.deployed, 1);
    EXPECT_EQ(result.frames, 40);
    EXPECT_EQ(raider.Sync().units.size(), troops.size() - 1);
    // The report holds the health from the server's own list, not the 99,999 that were sent.
    EXPECT_EQ(LatestReplay().frames.at(0).units.at(0).unit->health, troops[0].health);
}

TEST(Fights, TakeATroopWhereADefendingHeroStandsForTheClientMayHaveHimElsewhere) {
    constexpr std::int64_t kOnHero = 1;
    constexpr std::int64_t kInHouse = 2;
    std::vector<Data::Unit> troops(2, Samples::Bystander());
    troops[0].databaseID = kOnHero;
    troops[1].databaseID = kInHouse;
    // Both troops are put down right on top of something. The hero can move, so the server's and
    // the client's idea of his place may differ and the troop is let in; a house stands still, so
    // the troop on it stays in reserve.
    Fight fight({.buildings = {Samples::Master(10, 10),
                               Samples::House(Data::BuildingID::barracks, 20, 20, 1)}},
                {.troops = troops});
    fight.Play({.frame = 1,
                .units = {{.id = kOnHero, .x = 10, .y = 10}, {.id = kInHouse, .x = 20, .y = 20}}});
    ASSERT_EQ(fight.Reserve().troops.size(), 1U);
    EXPECT_EQ(fight.Reserve().troops[0].databaseID, kInHouse);
}

TEST_F(Raids, EveryCastGetsAVerdictAndTheReportKeepsOnlyTheAccepted) {
    AddVictim();
    ArmWithHero();
    ASSERT_TRUE(raider.Start(raider.Find()));
    // Sends one frame with two commands and gives the verdict on the second. The stun is a
    // developer's command and this raider is no tester, so it gets no answer; if it were obeyed,
    // the casts would fail for being stunned.
    const auto cast = [&](int frame, int slot, std::vector<Data::BattleFrameUnit> units = {}) {
        const Data::ZarnCmd command{.type = 1, .slot = slot, .b = 0, .seq = frame};
        const Data::ZarnCmd stun{.type = Data::ZarnCmdType::kDeveloperStatus, .slot = 1, .b = 200};
        raider.Send(RequestsID::BATTLEFRAME,
                    Data::BattleFrame{.frame = frame, .units = units, .cmds = {stun, command}});
        Packet answer = raider.Receive(RequestsID::CMDACK);
        EXPECT_EQ(answer.ReadInt(), 1);
        EXPECT_EQ(answer.ReadInt(), frame);
        EXPECT_EQ(answer.ReadInt(), slot);
        return answer.ReadInt();
    };

    // The steps build on each other: no hero yet, then he is put down with frame 2 and finds no
    // enemy in range, then lacks the means, then is asked for a slot he does not have. Frame 5
    // succeeds and so causes the cooldown met at frame 50.
    EXPECT_EQ(cast(1, 0), Battle::ZARN_REJ_NOHERO);
    EXPECT_EQ(cast(2, 1, {{.id = Data::zarnHeroDatabaseID}}), Battle::ZARN_REJ_RANGE);
    EXPECT_EQ(cast(3, 2), Battle::ZARN_REJ_RESOURCE);
    EXPECT_EQ(cast(4, 7), Battle::ZARN_REJ_SLOT);
    EXPECT_EQ(cast(5, 0), 0);
    EXPECT_EQ(cast(50, 0), Battle::ZARN_REJ_COOLDOWN);
    const Raider::Result result = raider.End(900);

    const Data::BattleReport report = LatestReplay();
    // Of six frames two remain: frame 2, which brought the hero, and frame 5 with the accepted
    // cast. Its one command shows that the stun was not stored either.
    ASSERT_EQ(report.frames.size(), 2U);
    EXPECT_EQ(report.frames[1].frame, 5);
    EXPECT_EQ(report.frames[1].cmds.size(), 1U);
    const std::unique_ptr<Battle> replay = Replay(report);
    EXPECT_EQ(replay->stats.zarnCastOk, 1);
    EXPECT_GT(result.percentage, 0);
    EXPECT_EQ(RoundToInt(replay->percentage * 100), result.percentage);
}

TEST_F(Raids, ATestersHeroTakesTheDevelopersCommands) {
    AddVictim();
    ArmWithHero();
    // The seed has to be planted before the raider is created, as the one from the fixture has no
    // such rights.
    server.Do([](Realm& realm) { realm.seeds.Plant("testers"); });
    Raider tester(server);
    ASSERT_TRUE(tester.Start(tester.Find()));
    // The commands of a frame are carried out in order. The first stuns the hero, so the cast
    // after it is refused because he is under control.
    tester.Send(RequestsID::BATTLEFRAME,
                Data::BattleFrame{.frame = 1,
                                  .units = {{.id = Data::zarnHeroDatabaseID}},
                                  .cmds = {{.type = 9, .slot = 1, .b = 20}, {.type = 1}}});
    Packet answer = tester.Receive(RequestsID::CMDACK);
    // Skips the number of answers, the sequence and the slot, three ints, to get to the verdict.
    answer.ReadBytes(3 * sizeof(int));
    EXPECT_EQ(answer.ReadInt(), Battle::ZARN_REJ_CONTROLLED);
}

TEST_F(Raids, ALostConnectionSettlesTheBattleAndTheVictimMayAvengeIt) {
    const std::string token = AddVictim();
    server.Do(
        [this](Realm& realm) { EditTown(realm, victim, [](Town& town) { town.trophies = 1; }); });
    raider.Grow(3);
    ASSERT_TRUE(raider.Start(raider.Find()));
    raider.DeployAll();
    // The raider leaves without ending the battle. The server fights it to the end with the troops
    // it knows of and files it like any other.
    raider.GoAway();

    Testing::TestClient returned(server.Port());
    ASSERT_TRUE(returned.SignIn(token));
    Packet answer = returned.Ask(RequestsID::STATE);
    const auto state = ReadRecord<ZarnState>(answer);
    EXPECT_EQ(state.awayAtk, 1);
    EXPECT_EQ(state.awayWin, 0);
    EXPECT_GT(state.awayGold, 0);
    EXPECT_EQ(Data::DecodeString(state.awayFoe), "Tester");
    Packet list = returned.Ask(RequestsID::BATTLEREPORTS);
    ASSERT_EQ(list.ReadInt(), 1);
    EXPECT_EQ(ReadRecord<std::vector<Data::BattleReportItem>>(list).at(0).trophies, -1)
        << "that is all he had";

    // Only the victim may avenge the raid. His request is followed by a pushed offer, as if he had
    // searched, with the raider's town in it.
    EXPECT_EQ(Raider(server).Status(RequestsID::REVENGE, 1, state.awayFoeBattle), 0);
    EXPECT_EQ(returned.Ask(RequestsID::REVENGE, 1, state.awayFoeBattle).ReadInt(), 1);
    const Raider::Found found = Raider::ReadFound(returned.Receive(RequestsID::BATTLEFIND));
    EXPECT_EQ(found.opponent.value().id, raider.Account());
    returned.Send(RequestsID::BATTLESTART, *found.opponent, 1, found.matchId);
    // Ends the battle without having sent any troops, so the right to revenge remains and can be
    // used again.
    returned.Ask(RequestsID::BATTLEEND, true, 1, 0);
    EXPECT_EQ(returned.Ask(RequestsID::REVENGE, 1, state.awayFoeBattle).ReadInt(), 1)
        << "looking is no revenge";

    Testing::TestClient nextDay(server.Port());
    ASSERT_TRUE(nextDay.SignIn(token));
    answer = nextDay.Ask(RequestsID::STATE);
    EXPECT_EQ(ReadRecord<ZarnState>(answer).awayAtk, 0) << "it is news only once";
}

TEST_F(Raids, WhoeverComesHomeDuringARaidHearsWhatItTook) {
    const std::string token = AddVictim();
    raider.Grow(3);
    ASSERT_TRUE(raider.Start(raider.Find()));
    raider.DeployAll();
    Testing::TestClient home(server.Port());
    // Coming home does not stop a raid that is under way. It changes how the owner learns of it:
    // by a message at the end instead of in the summary of his absence.
    home.SignIn(token);
    const Raider::Result result = raider.End();

    Packet pushed = home.Receive(RequestsID::STATE);
    const auto state = ReadRecord<ZarnState>(pushed);
    EXPECT_EQ(state.message,
              fmt::format("{} vừa cướp của bạn: {} Vàng, {} Lương.", Verbatim("Tester"),
                          Written(result.loot.gold), Written(result.loot.elixir)));
    EXPECT_EQ(state.awayAtk, 0) << "he was there";
    EXPECT_FALSE(home.HasReceived(RequestsID::BATTLEREPORTS)) << "nobody has asked for the list";
}

TEST_F(Raids, ClanMatesAreNeitherFoundNorRaided) {
    AddVictim();
    const Raider::Found found = raider.Find();
    ASSERT_TRUE(found.opponent);
    // The clan is formed after the search, so the ban has to be checked again at the start, not
    // only when towns are picked.
    Testing::ArrangeClan(server, Testing::ClanForm("Rồng"), {raider.Account(), victim});
    EXPECT_FALSE(raider.Start(found)) << "he has joined since";
    EXPECT_FALSE(raider.Find().opponent);
    EXPECT_TRUE(Raider(server).Find().opponent);
}

TEST_F(Raids, AVictimHearsWhyARaiderCannotBeAvengedNow) {
    const std::string token = AddVictim();
    raider.Grow(3);
    ASSERT_TRUE(raider.Start(raider.Find()));
    raider.DeployAll();
    raider.End();
    Raider rival(server);
    Testing::TestClient home(server.Port());
    home.SignIn(token);
    // Asks for the news and for revenge each time. The news must not offer a battle that the
    // request would refuse, so both are checked against the same situation.
    const auto refusal = [&] {
        Packet news = home.Ask(RequestsID::STATE);
        const auto state = ReadRecord<ZarnState>(news);
        EXPECT_EQ(state.awayAtk, 1);
        EXPECT_EQ(state.awayFoeBattle, 0)
            << "the report calls for revenge only where it can be had";
        Packet answer = home.Ask(RequestsID::REVENGE, 1, std::int64_t{1});
        EXPECT_EQ(answer.ReadInt(), 0);
        return answer.ReadString();
    };
    const std::string name = Verbatim("Tester");
    EXPECT_EQ(refusal(), name + " đang ở trong thành. Hãy thử lại khi họ vắng nhà.");
    raider.GoAway();
    // The victim is at home, so the only town the rival can find is that of the absent raider.
    ASSERT_TRUE(rival.Start(rival.Find()));
    EXPECT_EQ(refusal(), name + " đang bị người khác đánh. Hãy thử lại sau ít phút.");
    // The reasons pile up from here: the rival is still there when the shield is added, and the
    // shield when the clan is. The lasting reason is named before the passing one.
    raider.Arrange([](Town& town) { town.shieldEnd = town.time.AddSeconds(60); });
    EXPECT_EQ(refusal(), name + " đang có khiên bảo hộ. Hãy thử lại khi khiên hết.");
    Testing::ArrangeClan(server, Testing::ClanForm("Rồng"), {raider.Account(), victim});
    EXPECT_EQ(refusal(), name + " nay là người cùng bang, nên không đánh được.");
}

TEST_F(Raids, TheHeaviestRaiderIsCalledForOrNobody) {
    const std::string token = AddVictim();
    Raider lighter(server);
    server.Do([&](Realm& realm) {
        for (const auto& [attacker, stars, gold] :
             {std::tuple(raider.Account(), 0, 500), std::tuple(lighter.Account(), 1, 100)}) {
            // Written straight into the table to fix the numbers: report 1 took 500 gold without a
            // star, report 2 took 100 with one. The weight lies in the loot, not in the stars.
            realm.db.Run(R"(INSERT INTO reports
                (attacker, defender, time, stars, trophies, gold, elixir, dark, replay)
                VALUES (?, ?, ?, ?, 0, ?, 0, 0, ''))",
                         attacker, victim, realm.clock.Now(), stars, gold);
        }
    });
    lighter.GoAway();
    Testing::TestClient home(server.Port());
    home.SignIn(token);
    const auto foe = [&] {
        Packet news = home.Ask(RequestsID::STATE);
        return ReadRecord<ZarnState>(news).awayFoeBattle;
    };
    // The lighter raider is away and could be attacked, but he is not offered in place of the
    // heavier one.
    EXPECT_EQ(foe(), 0) << "the heaviest is at home";
    raider.GoAway();
    EXPECT_EQ(foe(), 1);
}

TEST(RaidSizes, TheFullestTownThatAClientSendsBackIsWellWithinTheLimits) {
    Testing::TestServer server({.seeds = {"fulltown"}});
    server.Do([](Realm& realm) {
        // A client returns the whole town with its start message, so the size matters on the way
        // in as well. The bounds are 40 KiB packed and 2 MiB unpacked.
        const std::string town =
            Data::Serialize(OpponentFor(realm, PlantPlayer(realm), Data::BattleType::normal));
        const std::size_t packed = Data::Compress(town).size();
        EXPECT_LT(packed, 40 << 10);
        EXPECT_LT(town.size(), 2 << 20);
        Log::Info("the fullest town: {} bytes, packed {}", town.size(), packed);
    });
}

TEST_F(Raids, SigningOutSettlesTheBattle) {
    AddVictim();
    const Raider other(server);
    ASSERT_TRUE(raider.Start(raider.Find()));
    ASSERT_TRUE(raider.SignIn(other.Tables().password));
    // Changing to another account on the same connection must end the battle of the first, or the
    // victim's town would stay under attack with nobody fighting.
    server.Do([this](Realm& realm) { EXPECT_FALSE(IsUnderAttack(realm, victim)); });
}

TEST_F(Raids, ABattlesInputIsUnpackedOnlyInABattleAndOnlySoFar) {
    const Testing::LogCapture logs;
    Packet bomb(RequestsID::BATTLEFRAME);
    // 200 KiB of spaces shrink to a small message, so only the limit on unpacking can catch it,
    // not the size of the packet.
    WritePayload(bomb, Data::Compress(std::string(200 << 10, ' ')));
    const auto complaints = [&] {
        raider.SendMessage(bomb);
        // The answer to the Sync proves that the packet before it has been handled, so the log can
        // be counted. The counts run on from call to call.
        raider.Sync();
        return logs.Count("payload inflates beyond the limit") + logs.Count("XML");
    };
    EXPECT_EQ(complaints(), 0);
    AddVictim();
    ASSERT_TRUE(raider.Start(raider.Find()));
    // One complaint in all: unpacking stopped at the limit, and no half of the content went on to
    // the XML reader. Outside a battle the packet was not even unpacked.
    EXPECT_EQ(complaints(), 1);
    EXPECT_TRUE(logs.Has("payload inflates beyond the limit"));
}

TEST_F(Raids, OnlyTheNewestThirtyReplaysOfAnAttackerAreKept) {
    AddVictim();
    server.Do([this](Realm& realm) {
        Fight fight(BlankReport(raider.Account(), {.defender = victim}), {});
        const Outcome outcome{.attacker = raider.Account(), .defender = victim, .fight = fight};
        for (int i = 0; i < 31; ++i) {
            FileReport(realm, outcome);
        }
        // The list shows no more than thirty, unless some have been lost.
        realm.db.Run("DELETE FROM reports WHERE id = 2");
    });
    const auto reports = raider.Reports();
    ASSERT_EQ(reports.size(), 30);
    // Reports 1 to 31 were filed and 2 was deleted, which leaves 30 in the list. The newest thirty
    // were 2 to 31, so 29 of those shown have a replay, and the oldest, number 1, has lost his.
    EXPECT_EQ(std::ranges::count(reports, true, &Data::BattleReportItem::hasReply), 29);
    EXPECT_FALSE(reports.back().hasReply);
    EXPECT_EQ(raider.Status(RequestsID::BATTLEREPORT, reports.back().id), 0);
    EXPECT_EQ(raider.Status(RequestsID::BATTLEREPORT, reports.front().id), 1);
}

TEST_F(Raids, ANewSearchSettlesTheBattleThatWasLeftAndABotLosesNothing) {
    const auto missed = [this] {
        std::vector<std::string> lines;
        server.Do([&](Realm& realm) { lines = TakeMissed(realm, raider.Account()); });
        return lines;
    };
    server.Do([&](Realm& realm) { victim = CreateBot(realm, "Lão Tám", {.maturity = 0.3}); });
    const Goods theirs = TownOf(victim).stock;
    server.Do([&](Realm& realm) {
        // One point of experience short of the next level, so that whatever the battle brings
        // lifts the hero to level 2 and the message has to say so.
        EditHero(realm, raider.Account(),
                 [](Hero& hero) { hero.xp = HeroRulesOf(hero.realm).XpToPass(hero.level) - 1; });
    });
    const Raider::Found shown = raider.Find();
    // Filled after the search, so that its price leaves no room and none of the looted gold fits.
    raider.Arrange([](Town& town) { town.stock.gold = town.Capacity().gold; });
    ASSERT_TRUE(raider.Start(shown));
    raider.DeployAll();

    // The new search settles the battle left behind before it takes its 10 gold. The other way
    // round 10 of the loot would have fitted, and the message below could not say +0.
    EXPECT_TRUE(raider.Start(raider.Find()));
    const Data::BattleReportItem left = raider.Reports().at(0);
    EXPECT_GT(left.gold, 0);
    EXPECT_EQ(TownOf(victim).stock, theirs);
    Packet pushed = raider.Receive(RequestsID::STATE);  // when the battle was settled
    // The result is kept as a line to be read later, so the state pushed at the settlement carries
    // no message of its own.
    EXPECT_EQ(ReadRecord<ZarnState>(pushed).message, "") << "he would read of his finds twice";
    std::string found;
    server.Do([&](Realm& realm) {
        const std::vector<OwnedItem> items = LoadHero(realm, raider.Account()).items;
        found = Strings::Join(NamesOf(realm, {items.begin(), items.end()}), ", ");
    });
    EXPECT_THAT(missed(),
                testing::ElementsAre(fmt::format(
                    "Trận vừa rồi: {} sao, mất 12 lính, +0 Vàng, +{} Lương (kho đầy, mất {} Vàng), "
                    "nhặt được {}, nhân vật lên cấp 2, Uy Danh {:+}",
                    left.stars, Written(left.elixir), Written(left.gold), found, left.trophies)));

    // A battle without troops ends without a result worth telling, so no line is kept for it.
    EXPECT_EQ(raider.End(20).trophies, 0) << "nothing was deployed";
    raider.Receive(RequestsID::STATE);
    EXPECT_THAT(missed(), testing::IsEmpty());
}

TEST_F(Raids, WhoeverIsGoneBeforeHisResultReadsItOnHisReturn) {
    AddVictim();
    ASSERT_TRUE(raider.Start(raider.Find()));
    raider.DeployAll();
    raider.Sync();
    server.Do([&](Realm& realm) {
        Packet end = MakeMessage(RequestsID::BATTLEEND, /*surrendered=*/true, 2, 1);
        // The request carries its id apart from the packet, so the id at the front is read off
        // before the packet is handed on.
        end.ReadInt();
        Peer& peer = *std::ranges::find(realm.peers.Everyone(), raider.Account(),
                                        [](const Peer& each) { return each.signIn.account; });
        // Marking the peer as gone and serving his request happen in one go on the realm. The
        // result can no longer be sent to him and has to be kept for his return.
        peer.hasLeft = true;  // and his last request is still to be served
        Request request{.realm = realm,
                        .id = RequestsID::BATTLEEND,
                        .packet = std::move(end),
                        .peer = peer.id,
                        .account = peer.signIn.account};
        realm.router.Dispatch(request);
        EXPECT_THAT(TakeMissed(realm, raider.Account()),
                    testing::ElementsAre(testing::StartsWith("Trận vừa rồi: ")));
    });
}

TEST_F(Raids, WhoeverAsksAgainForALostResultReadsItAtHomeOnce) {
    const auto start = [this] {
        // Each battle gets a new victim, as the one before may be under a shield.
        AddVictim();
        ASSERT_TRUE(raider.Start(raider.Find()));
    };
    start();
    raider.DeployAll();
    raider.End();
    Testing::TestClient returned(server.Port());
    ASSERT_TRUE(returned.SignIn(raider.Tables().password));
    // Asks for the end of a battle that is already settled, as a client does whose answer was
    // lost. The State request after it makes sure that the server is done before the kept lines
    // are taken.
    const auto missedAfterAsking = [&] {
        returned.Send(RequestsID::BATTLEEND, /*surrendered=*/true, 0, 0);
        returned.Ask(RequestsID::STATE);
        std::vector<std::string> missed;
        server.Do([&](Realm& realm) { missed = TakeMissed(realm, raider.Account()); });
        return missed;
    };
    EXPECT_THAT(missedAfterAsking(), testing::ElementsAre(testing::StartsWith("Trận vừa rồi: ")));
    EXPECT_THAT(missedAfterAsking(), testing::IsEmpty());

    server.Do([&](Realm& realm) { GiveTroops(realm, raider.Account(), Data::UnitID::archer, 1); });
    start();
    raider.DeployAll();
    raider.End();
    // With a new battle begun, the question can no longer be about the old one, so its result is
    // not brought up again.
    start();
    EXPECT_THAT(missedAfterAsking(), testing::IsEmpty()) << "a later battle has begun";
}

TEST_F(Raids, ARefusalNamesItsBattleAndLeavesALaterOneAlone) {
    AddVictim();
    server.Do([&](Realm& realm) { GrowHero(realm, raider.Account(), "SECT_01_R1"); });
    const Raider::Found found = raider.Find();
    // Opening the stronghold takes the place of the town that was on offer, which is why the older
    // match id is refused.
    ASSERT_EQ(raider.Status(RequestsID::PVEOPEN, 1), 1);
    Packet refusal = raider.Ask(RequestsID::BATTLESTART, *found.opponent, Data::BattleType::normal,
                                found.matchId);
    EXPECT_FALSE(refusal.ReadBool());
    EXPECT_FALSE(refusal.ReadBool());
    // The refusal repeats the kind and the match id, so a client can tell which of its starts was
    // meant. The stronghold opened in between can still be started.
    EXPECT_EQ(refusal.ReadInt(), static_cast<int>(Data::BattleType::normal));
    EXPECT_EQ(refusal.ReadString(), found.matchId);
    EXPECT_TRUE(raider.Start(-1, Data::BattleType::quest, ""));
}

TEST_F(Raids, ABattleIsFoughtByTheNewestRulesThatItsAttackerKnows) {
    server.Do([](Realm& realm) { CreateBot(realm, "Lão Tám", {.maturity = 0.3}); });
    // Starts a battle with whatever the client says it knows at the end of its message, and gives
    // the rules by which it was fought. The battle needs troops, or there would be no report to
    // read them from.
    const auto rulesFor = [&](const auto&... known) {
        const Raider::Found found = raider.Find();
        Packet answer = raider.Ask(RequestsID::BATTLESTART, *found.opponent,
                                   Data::BattleType::normal, found.matchId, known...);
        EXPECT_TRUE(answer.ReadBool() && answer.ReadBool());
        raider.DeployAll();
        raider.End(1);
        const int rules = LatestReplay().zarnMoveLock;
        const Bytes& bytes = answer.ToArray();
        // The rules are the last int of the answer. They have to match the report, or the client
        // and a later replay would compute different battles.
        EXPECT_EQ(Packet(Bytes(bytes.end() - 4, bytes.end())).ReadInt(), rules);
        server.Do(
            [&](Realm& realm) { GiveTroops(realm, raider.Account(), Data::UnitID::archer, 1); });
        return rules;
    };
    EXPECT_EQ(rulesFor(), 1) << "a client of another make names none";
    EXPECT_EQ(rulesFor(kNewestBattleRules), kNewestBattleRules);
    // A client ahead of the server gets the newest rules that the server has, not the number it
    // named.
    EXPECT_EQ(rulesFor(kNewestBattleRules + 1), kNewestBattleRules);
}

TEST_F(Raids, ARaidIsAvengedOnceEvenByABattleThatWasLeft) {
    // Lets a bot raid the player directly in the realm: the town is taken as an opponent, the
    // fight is stormed with all troops and then settled. That gives the player a report to avenge.
    server.Do([&](Realm& realm) {
        const AccountId bot = CreateBot(realm, "Lão Tám", {.maturity = 0.3});
        const Encounter raid =
            RaidOn(realm, bot, OpponentFor(realm, raider.Account(), Data::BattleType::normal));
        Fight fight(BlankReport(bot, raid), {.troops = TroopsOf(realm, bot)});
        StormWithAll(fight);
        Outcome outcome{.attacker = bot, .defender = raider.Account(), .fight = fight};
        raid.settle(realm, outcome);
    });
    const std::int64_t report = raider.Reports().at(0).id;
    ASSERT_EQ(raider.Status(RequestsID::REVENGE, 1, report), 1);
    ASSERT_TRUE(raider.Start(Raider::ReadFound(raider.Receive(RequestsID::BATTLEFIND))));
    raider.DeployAll();
    // The raider never ended his battle. Asking for revenge again settles it first, and since
    // troops were put down the revenge is used up.
    EXPECT_EQ(raider.Status(RequestsID::REVENGE, 1, report), 0);
}

TEST_F(Raids, AFloodOfHeroCommandsIsNotStored) {
    AddVictim();
    ArmWithHero();
    ASSERT_TRUE(raider.Start(raider.Find()));
    const Data::ZarnCmd steer{.type = Data::ZarnCmdType::kSteer, .dx = 1000};
    constexpr std::size_t kCommands = 300;
    raider.Send(RequestsID::BATTLEFRAME,
                Data::BattleFrame{.frame = 1,
                                  .units = {{.id = Data::zarnHeroDatabaseID}},
                                  .cmds = std::vector(kCommands, steer)});
    // Sixty frames with 300 commands each make 18,000. Fewer than 10,000 may be kept, but some
    // must be, so that ordinary steering still gets into the report.
    for (int frame = 2; frame <= 60; ++frame) {
        raider.Send(RequestsID::BATTLEFRAME,
                    Data::BattleFrame{.frame = frame, .cmds = std::vector(kCommands, steer)});
    }
    raider.End(80);
    std::size_t stored = 0;
    for (const Data::BattleFrame& frame : LatestReplay().frames) {
        stored += frame.cmds.size();
    }
    EXPECT_GT(stored, 0);
    EXPECT_LT(stored, 10'000);
}

TEST_F(Raids, AStrongholdIsFoughtWithTheHeroAndItsResultIsPushed) {
    // The stronghold has no town behind it, hence the -1 and the empty match id. It has to be
    // opened before it can be started.
    EXPECT_FALSE(raider.Start(-1, Data::BattleType::quest, ""));
    server.Do([&](Realm& realm) { GrowHero(realm, raider.Account(), "SECT_01_R1"); });
    ASSERT_EQ(raider.Status(RequestsID::PVEOPEN, 1), 1);
    ASSERT_TRUE(raider.Start(-1, Data::BattleType::quest, ""));
    raider.DeployAll();
    // The hero is sent by hand in a frame after the troops. His damage in the pushed result proves
    // that he fought.
    raider.Send(
        RequestsID::BATTLEFRAME,
        Data::BattleFrame{.frame = 2, .units = {{.id = Data::zarnHeroDatabaseID, .x = 22}}});
    EXPECT_EQ(raider.End().trophies, 0);

    Packet push = raider.Receive(RequestsID::PVERESULT);
    const auto result = ReadRecord<ZarnBattleResult>(push);
    EXPECT_TRUE(result.victory);
    EXPECT_GT(result.heroDamage, 0);
    EXPECT_TRUE(raider.Sync().units.empty());
}

TEST_F(Raids, AScoutSeesTheTownButNotWhatIsPrivate) {
    AddVictim();
    Packet answer = raider.Ask(RequestsID::SCOUT, victim, Data::BattleType::war);
    EXPECT_EQ(answer.ReadInt(), 1);
    EXPECT_EQ(answer.ReadInt(), 2);
    const auto player = ReadRecord<Data::Player>(answer);
    EXPECT_FALSE(player.buildings.empty());
    EXPECT_EQ(player.gems, 0);
    EXPECT_TRUE(player.units.empty());
    // The largest amount in any storage is 0, so no single building gives away how much gold the
    // town holds.
    EXPECT_EQ(std::ranges::max(player.buildings, {}, &Data::Building::goldStorage).goldStorage, 0);
    // There is no player with this number, so the scout gets a plain refusal instead of a town.
    EXPECT_EQ(raider.Status(RequestsID::SCOUT, victim + 9, 1), 0);
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
