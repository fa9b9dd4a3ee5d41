/*
 * Checks bandit raids: when they come, how a client learns of them and fights them, and whether
 * the fights turn out as the rules and tactics promise. The first tests go through BANDIT requests
 * and the realm's clock, with Villager unpacking the answers. The later ones call DefendVillage
 * directly on the realm and judge its result, or play its report again with Testing::Replay to see
 * what happened in the battle. FightOnAllSides and CountVictories add up such fights, so that no
 * single side decides a check.
 */
#include <map>
#include <set>

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "core/numbers.hpp"
#include "data/bandit_state.hpp"
#include "server/army/troops.hpp"
#include "server/bandits/defence.hpp"
#include "server/hero/defenders.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/seeds.hpp"
#include "server/town/storage.hpp"
#include "sim/battle.hpp"
#include "tests/support/server/books.hpp"
#include "tests/support/server/hero_player.hpp"
#include "tests/support/server/replays.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr BanditTactic kTactics[] = {BanditTactic::Intercept, BanditTactic::HoldHall};
constexpr int kSides = 4;

struct BanditAnswer {
    ZarnBanditStatus status;
    ZarnBanditResult result;
    std::optional<Data::BattleReport> report;
};

class Villager : public Testing::HeroPlayer {
public:
    using HeroPlayer::HeroPlayer;

    // Asks without naming a known raid, as an older client does, and reads the status behind the
    // operation.
    ZarnBanditStatus Look(BanditOperation operation = BanditOperation::Status) {
        Packet answer = Ask(RequestsID::BANDIT, operation, "", 0);
        answer.ReadInt();
        return ReadRecord<ZarnBanditStatus>(answer);
    }
    // Reads in wire order: operation, status, result, then the size of the compressed report and
    // its bytes. A size of 0 leaves report empty. The tactic is a plain int so that values outside
    // BanditTactic can be sent too.
    BanditAnswer Fight(std::string_view uid, int tactic) {
        Packet packet = Ask(RequestsID::BANDIT, BanditOperation::Fight, uid, tactic);
        packet.ReadInt();
        BanditAnswer answer;
        answer.status = ReadRecord<ZarnBanditStatus>(packet);
        answer.result = ReadRecord<ZarnBanditResult>(packet);
        if (const int bytes = packet.ReadInt(); bytes > 0) {
            answer.report =
                Data::Desrialize<Data::BattleReport>(Data::Decompress(packet.ReadBytes(bytes)));
        }
        return answer;
    }
};

TEST(Bandits, ComeByTheClockAndGoAwayAgainAFewTimesADay) {
    Testing::TestServer server;
    Villager loner(server, "");
    server.SkipSeconds(3600);
    EXPECT_FALSE(loner.Look().active) << "nobody raids a hero without a sect";

    Villager player(server);
    const int wait = player.Look().nextInSeconds;
    EXPECT_GT(wait, 0);
    EXPECT_LE(wait, 600);
    server.SkipSeconds(wait + 1);
    const ZarnBanditStatus first = player.Look();
    EXPECT_TRUE(first.active);
    EXPECT_GT(first.bandits, 0);
    server.Restart();

    std::set<std::string> raids = {first.uid};
    int fought = 0;
    server.Do([&](Realm& realm) {
        const BanditRules& rules = BanditRulesOf(realm);
        EXPECT_EQ(BanditRaids(realm, player.Account()).Current()->uid, first.uid);
        // Left alone for its whole stay, the raid goes away by itself.
        realm.clock.Skip(rules.staySeconds);
        realm.clock.Tick();
        EXPECT_FALSE(BanditRaids(realm, player.Account()).Current());
        // Twice as many gaps are tried as raids are needed, because a gap need not bring one. Each
        // raid found must have a new uid, and is ended before the clock moves on.
        for (int raid = 0; raid < 2 * Count(rules.powerByRaid); ++raid) {
            realm.clock.Skip(rules.gapSeconds);
            realm.clock.Tick();
            BanditRaids now(realm, player.Account());
            if (now.Current()) {
                EXPECT_TRUE(raids.insert(now.Current()->uid).second);
                now.End({});
                ++fought;
            }
        }
        EXPECT_GE(fought, Count(rules.powerByRaid));
    });
}

TEST(Bandits, StillComeAfterANightBeforeAnOpenGame) {
    constexpr int kHour = 3600;
    constexpr int kPoll = 60;
    Testing::TestServer server;
    Villager player(server);
    server.Do([&](Realm& realm) {
        const BanditRules& rules = BanditRulesOf(realm);
        // Looks once a minute and returns the seconds waited. After a day without a raid it gives
        // up and returns that large number, so the check fails instead of looping forever.
        const auto next = [&] {
            for (int waited = 0;; waited += kPoll) {
                if (BanditRaids(realm, player.Account()).Current() || waited > 24 * kHour) {
                    return waited;
                }
                realm.clock.Skip(kPoll);
            }
        };
        const auto ignore = [&] { realm.clock.Skip(rules.staySeconds); };
        next();
        ignore();
        EXPECT_NEAR(next(), rules.gapSeconds, kPoll);
        // After the first ignored raid the usual gap still holds; from the second on it is two
        // hours. Twelve such rounds cover about a day, so ignored raids must not use up a daily
        // number.
        for (int gang = 0; gang < 12; ++gang) {
            ignore();
            EXPECT_NEAR(next(), 2 * kHour, kPoll);
        }
        // Ending a raid stops the slow pace: the next one ignored is again followed by the usual
        // gap, not by two hours.
        BanditRaids(realm, player.Account()).End({});
        next();
        ignore();
        EXPECT_NEAR(next(), rules.gapSeconds, kPoll) << "whoever is back waits no longer";
    });
}

TEST(Bandits, AreCalledByTestersOnlyAndByNobodyElseInAQuietWorld) {
    Testing::TestServer server({.seeds = {"quiet"}});
    Villager player(server);
    player.Look();
    server.SkipSeconds(3600);
    EXPECT_FALSE(player.Look().active);
    EXPECT_FALSE(player.Look(BanditOperation::RaidNow).active);
    server.Do([](Realm& realm) { realm.seeds.Plant("testers"); });
    const std::string uid = player.Look(BanditOperation::RaidNow).uid;
    // A second call brings a raid with a new uid although the first was not fought.
    EXPECT_NE(player.Look(BanditOperation::RaidNow).uid, uid);
}

TEST(Bandits, PayAVictoryOnceAndCostTheVillageNothing) {
    Testing::TestServer server({.seeds = {"quiet", "testers"}});
    Villager player(server);
    const Data::Player before = player.Sync();
    const int silver = player.State().silver;
    const std::string uid = player.Look(BanditOperation::RaidNow).uid;

    // The valid tactics are 0 and 1, so 2 and -1 lie just outside. A refusal has to leave the raid
    // standing, which is why the status must still carry its uid.
    const struct {
        std::string uid;
        int tactic;
    } refused[] = {{uid, 2}, {uid, -1}, {"", 0}, {uid + "0", 0}};
    for (const auto& [wrongUid, tactic] : refused) {
        const BanditAnswer answer = player.Fight(wrongUid, tactic);
        EXPECT_FALSE(answer.result.ok);
        EXPECT_FALSE(answer.result.message.empty());
        EXPECT_FALSE(answer.report);
        EXPECT_EQ(answer.status.uid, uid);
    }

    // Filled inside Do because it needs the realm, and kept outside so that it can be compared
    // after the fight.
    std::optional<Testing::Books> books;
    server.Do([&](Realm& realm) { books.emplace(realm); });
    // A hero with a full bag has to wait for what he wins.
    player.ArrangeHero([](Hero& hero) {
        while (!hero.IsBagFull()) {
            hero.Give("ITEM_DAO_T1");
        }
    });
    const BanditAnswer won = player.Fight(uid, 1);
    ASSERT_TRUE(won.result.victory);
    EXPECT_GT(won.result.silver, 0);
    // With a full bag, an item or a stone that was won has to be pending; with neither, nothing
    // is.
    EXPECT_EQ(won.result.itemPending, won.result.item.has_value() || won.result.stoneTier > 0);
    EXPECT_FALSE(won.status.active);
    EXPECT_EQ(won.status.usedToday, 1);
    // The second try must pay nothing, which the silver checked next confirms.
    EXPECT_FALSE(player.Fight(uid, 1).result.ok);
    EXPECT_EQ(player.State().silver, silver + won.result.silver);
    server.Do([&](Realm&) { EXPECT_EQ(books->Found(), books->Expected()) << "by the journal"; });

    const Data::Player after = player.Sync();
    EXPECT_EQ(after.units.size(), before.units.size());
    EXPECT_EQ(after.buildings.size(), before.buildings.size());
}

TEST(Bandits, AreToldOfUntilTheClientKnowsHowTheFightEnded) {
    Testing::TestServer server({.seeds = {"quiet", "testers"}});
    Villager player(server);
    const std::string uid = player.Look(BanditOperation::RaidNow).uid;
    const ZarnBanditResult fought = player.Fight(uid, 0).result;
    EXPECT_EQ(player.Ask(RequestsID::BANDIT, BanditOperation::Status, "", 0).ReadInt(),
              static_cast<int>(BanditOperation::Status))
        << "an older client only looks for raids";
    // The order of the rows matters. Until the client names this uid as known, it is told the
    // result at each look; once it has, even an empty knownUid gets a plain status.
    const struct {
        std::string knownUid;
        BanditOperation answered;
    } looks[] = {{"", BanditOperation::Fight},
                 {"an earlier raid", BanditOperation::Fight},
                 {uid, BanditOperation::Status},
                 {"", BanditOperation::Status}};
    for (const auto& [knownUid, answered] : looks) {
        SCOPED_TRACE(knownUid);
        Packet answer = player.Ask(RequestsID::BANDIT, BanditOperation::Status, "", 0, knownUid);
        ASSERT_EQ(answer.ReadInt(), static_cast<int>(answered));
        ReadRecord<ZarnBanditStatus>(answer);
        if (answered == BanditOperation::Fight) {
            const auto told = ReadRecord<ZarnBanditResult>(answer);
            EXPECT_EQ(Data::ToJson(told), Data::ToJson(fought));
        }
    }
}

TEST(Bandits, EndTheReplayOfEachFightAsTheServerSaw) {
    Testing::TestServer server;
    Testing::HeroPlayer player(server);
    server.Do([&](Realm& realm) {
        for (int side = 0; side < kSides; ++side) {
            // Holds one entry for each outcome that differs. If the tactic changed nothing, both
            // fights would give the same three numbers and the set would end with one entry
            // instead of two.
            std::set<std::vector<int>> fights;
            for (const BanditTactic tactic : kTactics) {
                const auto [result, report] =
                    DefendVillage(realm, player.Account(), {.side = side, .bandits = 9}, tactic);
                // The replay is given nothing but the report, so kills and destruction agree only
                // if the report holds what decided the fight.
                const auto battle = Testing::Replay(report);
                EXPECT_EQ(std::ranges::count_if(battle->_units,
                                                [](const auto& unit) { return !unit.IsAlive(); }),
                          result.killed);
                EXPECT_EQ(RoundToInt(battle->percentage * 100), result.destructionPct);
                fights.insert({result.seconds, result.heroDamagePct, result.destructionPct});
            }
            EXPECT_EQ(fights.size(), std::size(kTactics)) << "side " << side;
        }
    });
}

/// Of one fight on each side.
struct Tally {
    int victories = 0;
    // Both percentages are sums over the fights, not averages, so they only make sense against
    // another Tally.
    int heroDamagePct = 0;
    int destructionPct = 0;
};

// Fights one raid from each side, its size taken from the rules for the town's own hall level. The
// number of bandits thus follows the hall and not the strength of the other buildings.
Tally FightOnAllSides(Realm& realm, AccountId player, BanditTactic tactic, int powerPct = 100) {
    Tally tally;
    for (int side = 0; side < kSides; ++side) {
        const BanditRaid raid{
            .side = side,
            .bandits = WholeAt(BanditRulesOf(realm).bandits, LoadTown(realm, player).HallLevel()),
            .powerPct = powerPct};
        const ZarnBanditResult result = DefendVillage(realm, player, raid, tactic).result;
        tally.victories += result.victory ? 1 : 0;
        tally.heroDamagePct += result.heroDamagePct;
        tally.destructionPct += result.destructionPct;
    }
    return tally;
}

// Out of eight: four sides with each of two tactics.
int CountVictories(Realm& realm, AccountId player) {
    return FightOnAllSides(realm, player, BanditTactic::Intercept).victories +
           FightOnAllSides(realm, player, BanditTactic::HoldHall).victories;
}

// Not a hall level: it tells GrowTo to leave the town as it was created.
constexpr int kStarterTown = 0;

/// To a town of that hall with a hero who fits it.
void GrowTo(int hall, Testing::TestServer& server, Testing::HeroPlayer& player) {
    if (hall != kStarterTown) {
        player.Grow(hall);
        server.Do([&](Realm& realm) { GrowHero(realm, player.Account(), "SECT_01_R1"); });
    }
}

// A tower is whatever kind has weapon damage, so no list of kinds has to be kept here.
void TakeTowers(Realm& realm, AccountId player) {
    EditTown(realm, player, [&](Town& town) {
        std::erase_if(town.buildings, [&](const TownBuilding& building) {
            return !KindOf(realm, building.kind).weapon.damage.empty();
        });
    });
}

void SendTroopsAway(Realm& realm, AccountId player) {
    for (const Data::Unit& troop : TroopsOf(realm, player)) {
        TakeTroop(realm, player, troop.databaseID);
    }
}

TEST(Bandits, MostlyLoseToATownThatFitsItsHallEvenWithItsTroopsAway) {
    Testing::TestServer server;
    for (const int hall : {kStarterTown, 2, 3, 5, 8, 11}) {
        SCOPED_TRACE(hall);
        Testing::HeroPlayer player(server);
        GrowTo(hall, server, player);
        server.Do([&](Realm& realm) {
            // At most two of the eight fights may be lost. The round with troops has to come
            // first, since they do not return.
            EXPECT_GE(CountVictories(realm, player.Account()), 6);
            SendTroopsAway(realm, player.Account());
            EXPECT_GE(CountVictories(realm, player.Account()), 6);
        });
    }
}

TEST(Bandits, LoseToABeginnerWhoRaisedTheHallFirst) {
    Testing::TestServer server;
    Testing::HeroPlayer player(server);
    server.Do([&](Realm& realm) {
        // Only the hall goes up, so the raid is sized for level 2 while the other buildings stay
        // as they were. Still, all eight fights must be won.
        EditTown(realm, player.Account(), [](Town& town) {
            std::ranges::find(town.buildings, Data::BuildingID::townhall, &TownBuilding::kind)
                ->level = 2;
        });
        EXPECT_EQ(CountVictories(realm, player.Account()), 8);
    });
}

TEST(Bandits, AreBeatenOnceTheLastHasFallenOrWithoutAStarWhenTheTimeIsUp) {
    Testing::TestServer server;
    Testing::HeroPlayer player(server);
    // These prove that the 32 fights reach both cases: costly counts wins by killing all although
    // a star was lost, unfinished counts defeats.
    int costly = 0;
    int unfinished = 0;
    server.Do([&](Realm& realm) {
        for (int power = 50; power <= 400; power += 50) {
            for (int side = 0; side < kSides; ++side) {
                const auto [result, report] = DefendVillage(
                    realm, player.Account(), {.side = side, .bandits = 12, .powerPct = power},
                    BanditTactic::Intercept);
                const bool hasAll = result.killed == result.total;
                const int stars = Testing::Replay(report)->stars();
                // For example, 12 of 12 killed with one star lost is a victory, and so is 11 of 12
                // with no star, but 11 of 12 with one star is a defeat.
                EXPECT_EQ(result.victory, hasAll || stars == 0);
                costly += hasAll && stars > 0 ? 1 : 0;
                unfinished += result.victory ? 0 : 1;
            }
        }
    });
    EXPECT_GT(costly, 0);
    EXPECT_GT(unfinished, 0);
}

TEST(Bandits, AreHuntedByShootersToo) {
    Testing::TestServer server;
    Testing::HeroPlayer player(server, "");  // nobody without a sect has a hero who fights
    player.Grow(6);
    server.Do([&](Realm& realm) {
        // Without troops, towers or a hero who fights, the 30 archers have to win alone.
        SendTroopsAway(realm, player.Account());
        TakeTowers(realm, player.Account());
        GiveTroops(realm, player.Account(), Data::UnitID::archer, 30);
        for (int side = 0; side < kSides; ++side) {
            EXPECT_TRUE(DefendVillage(realm, player.Account(),
                                      {.side = side, .bandits = 8, .powerPct = 60},
                                      BanditTactic::Intercept)
                            .result.victory)
                << "side " << side;
        }
    });
}

TEST(Bandits, MeetEachTacticAsItsDescriptionPromises) {
    Testing::TestServer server;
    for (int hall = kStarterTown; hall <= kTopLevel; ++hall) {
        Testing::HeroPlayer player(server);
        GrowTo(hall, server, player);
        server.Do([&](Realm& realm) {
            for (const int power : {100, 130}) {
                SCOPED_TRACE(fmt::format("hall {}, {} %", hall, power));
                const auto fight = [&](BanditTactic tactic) {
                    return FightOnAllSides(realm, player.Account(), tactic, power);
                };
                const Tally outside = fight(BanditTactic::Intercept);
                const Tally hold = fight(BanditTactic::HoldHall);
                EXPECT_GT(outside.heroDamagePct, hold.heroDamagePct);
                // Holding the hall spares the hero at each level. In a small village it also wins
                // at least as often and loses less, while above level 4 it costs more destruction
                // than going out.
                if (hall <= 4) {  // a small village
                    EXPECT_GE(hold.victories, outside.victories);
                    EXPECT_LT(hold.destructionPct, outside.destructionPct);
                } else {
                    EXPECT_GT(hold.destructionPct, outside.destructionPct);
                }
            }
        });
    }
}

/// For how many seconds of a fight the hero, and the average soldier, only looked on.
struct LookingOn {
    double hero = 0.0;
    double soldier = 0.0;
};

// A bandit counts once it has a target and no path to follow, so one still on its way does not
// make a defender idle.
bool IsFightNear(const Battle& battle, Sim::BattleVector2 place) {
    constexpr float kNear = 20.0f;  // cells: on one screen
    return std::ranges::any_of(battle._units, [place](const Battle::Unit& bandit) {
        return bandit.IsAlive() && bandit.target >= 0 && !bandit.path &&
               bandit.position.DistanceTo(place) < kNear * Sim::kCell;
    });
}

LookingOn LookOnIn(const Data::BattleReport& report) {
    LookingOn seconds;
    // Where each defender stood in the frame before, by databaseID. On its first frame the entry
    // is a default vector, which can affect that one frame only.
    std::map<std::int64_t, Sim::BattleVector2> places;
    Testing::Replay(report, [&](const Battle& battle) {
        int soldiers = 0;
        int idle = 0;
        for (const Battle::Building& defender : battle._buildings) {
            if (!defender.IsZarnMaster() || !defender.IsStanding()) {
                continue;
            }
            const Sim::BattleVector2 place = defender.worldCenterPosition;
            // exchange stores the new place and returns the old one, so one expression measures
            // the step and prepares the next frame. A step of up to a hundredth of a cell counts
            // as standing still.
            const bool moves =
                std::exchange(places[defender.building.databaseID], place).DistanceTo(place) >
                0.01f * Sim::kCell;
            // The index is tested first because a negative one must not reach _units. The 0.05
            // cell leaves a small margin at the edge of the range.
            const bool strikes = defender.target >= 0 &&
                                 battle._units[defender.target].position.DistanceTo(place) <=
                                     (defender.building.zarnAttackRange + 0.05f) * Sim::kCell;
            // Standing still counts as looking on only with a fight close by; waiting for bandits
            // who are far off does not.
            const bool looksOn = !moves && !strikes && IsFightNear(battle, place);
            if (defender.building.zarnTag == Data::BuildingTag::kDefendingMaster) {
                // battleFrameRate is used here as the seconds one frame lasts, not as frames per
                // second.
                seconds.hero += looksOn ? Data::battleFrameRate : 0.0;
            } else {
                ++soldiers;
                idle += looksOn ? 1 : 0;
            }
        }
        // With 3 idle out of 12, a frame adds a quarter of its length. The max keeps a frame
        // without soldiers from dividing by zero.
        seconds.soldier += Data::battleFrameRate * idle / std::max(soldiers, 1);
    });
    return seconds;
}

// Runs 96 fights: six halls, two tactics, two strengths and four sides. Each is judged alone, so a
// long wait in one cannot hide in an average.
TEST(Bandits, KeepTheDefendersBusy) {
    constexpr double kMoment = 5.0;  // seconds of a fight
    Testing::TestServer server;
    for (const int hall : {kStarterTown, 2, 4, 6, 8, 11}) {
        Testing::HeroPlayer player(server);
        GrowTo(hall, server, player);
        for (const BanditTactic tactic : kTactics) {
            for (const int power : {100, 130}) {
                for (int side = 0; side < kSides; ++side) {
                    SCOPED_TRACE(fmt::format("hall {}, tactic {}, {} %, side {}", hall,
                                             static_cast<int>(tactic), power, side));
                    server.Do([&](Realm& realm) {
                        // kStarterTown is 0, so the max turns it into hall level 1 for the lookup.
                        const int bandits =
                            WholeAt(BanditRulesOf(realm).bandits, std::max(hall, 1));
                        const LookingOn fight = LookOnIn(
                            DefendVillage(realm, player.Account(),
                                          {.side = side, .bandits = bandits, .powerPct = power},
                                          tactic)
                                .report);
                        EXPECT_LT(fight.hero, kMoment);
                        EXPECT_LT(fight.soldier, kMoment);
                    });
                }
            }
        }
    }
}

TEST(Bandits, FindTheHeroWhoHoldsTheHallBesideIt) {
    constexpr int kBeside = 6;
    Testing::TestServer server;
    Testing::HeroPlayer player(server);
    player.Grow(8);
    server.Do([&](Realm& realm) {
        for (int side = 0; side < kSides; ++side) {
            const auto buildings =
                DefendVillage(realm, player.Account(), {.side = side, .bandits = 1},
                              BanditTactic::HoldHall)
                    .report.buildings;
            const auto hero = std::ranges::find(buildings, Data::BuildingTag::kDefendingMaster,
                                                &Data::Building::zarnTag);
            ASSERT_NE(hero, buildings.end());
            // The distance adds the cells along both axes: 4 across and 2 down is within 6, while
            // 4 and 3 is not.
            const Cell hall = HeartOf(buildings);
            EXPECT_LE(std::abs(hero->x - hall.x) + std::abs(hero->y - hall.y), kBeside)
                << "side " << side;
        }
    });
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
