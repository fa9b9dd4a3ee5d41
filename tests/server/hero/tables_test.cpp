/*
 * Compares the hero tables with one another and with the results of simulated battles. The table
 * tests gather ids and modes through a Realm and match them against the release times, target
 * names and item keys. The battle tests take a player, let Storm fight a Battle to its end, and
 * read the stars, the statistics or the result made from it. Storm and FillCamps work on what the
 * realm holds for the account at that moment, so the account and the hero must be grown before
 * either is called.
 */
#include <algorithm>
#include <limits>
#include <set>

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "core/numbers.hpp"
#include "data/release_table.hpp"
#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/hero/health.hpp"
#include "server/hero/seeds.hpp"
#include "server/hero/strongholds.hpp"
#include "server/town/storage.hpp"
#include "sim/battle.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::HeroPlayer;
using Testing::TestServer;

/// Where a player puts the hero down; the troops stand in rows behind.
constexpr Cell kApproach{22, 10};

/// Fought out with nobody at the controls, by the hero and as many troops as that.
void Storm(Battle& battle, Realm& realm, AccountId account, const Stronghold& stronghold,
           int mostTroops = std::numeric_limits<int>::max()) {
    battle.Initialize(Data::BuildingsToBattleBuildings(
        OpponentOf(realm, stronghold).buildings.value(), Data::BattleType::quest));
    // A failure here is recorded but does not stop the fight. It means that the stronghold leaves
    // no room at the landing cell, and later failures of the same battle may follow from that.
    EXPECT_TRUE(battle.CanAddUnit(kApproach.x, kApproach.y));
    battle.AddUnit(HeroUnit(realm, account).value(), kApproach.x, kApproach.y);
    int placed = 0;
    std::vector<Data::Unit> troops = TroopsOf(realm, account);
    // The smaller number is taken so that resize can only cut. Without it, a limit above the count
    // would append default units. With the limit 0 the hero fights alone.
    troops.resize(std::min(Count(troops), mostTroops));
    for (const Data::Unit& troop : troops) {
        // Fills rows of six, from x 19 to 24, going away from the hero from y 9 to 4. Troop 13
        // gets column 13 % 6 = 1 and row 13 / 6 = 2, so cell (20, 7). Troop 36 starts again at
        // (19, 9), so cells are shared in a big army.
        battle.AddUnit(troop, kApproach.x - 3 + placed % 6, kApproach.y - 1 - placed / 6 % 6);
        ++placed;
    }
    // One frame runs before either condition is asked, and the loop ends as soon as one of them
    // fails.
    do {
        battle.ExecuteFrame();
    } while (battle.CanBattleGoOn() && battle.IsAliveUnitsOnGrid());
}

TEST(HeroTables, EverySkillWithAReleaseTimeCanBeLearnedAndEveryTargetModeIsUsed) {
    TestServer().Do([](Realm& realm) {
        // Sets, because a skill met on more than one route must count once for the sizes below to
        // be comparable.
        std::set<std::string> learnable;
        std::set<int> modes;
        for (const Sect& sect : AllSects(realm)) {
            for (const Route& route : sect.routes) {
                for (const Skill* skill : SkillsOfRoute(realm, route.id)) {
                    learnable.insert(skill->id);
                    modes.insert(skill->cast.targetMode);
                }
            }
        }
        for (const auto& [id, seconds] : ZarnReleaseTable::SKILL) {
            EXPECT_TRUE(learnable.contains(std::string(id))) << id;
        }
        // Only the numbers are compared, here and for the modes. A skill that no route teaches
        // makes the left side smaller.
        EXPECT_EQ(learnable.size(), AllSkills(realm).size());
        EXPECT_EQ(modes.size(), Data::ZarnTarget::NAME.size());
    });
}

TEST(HeroTables, AKeyTellsWhoseClothesTheyAre) {
    TestServer().Do([](Realm& realm) {
        for (const ItemKind* kind : AllItemKinds(realm)) {
            if (kind->IsGear()) {
                // Works both ways: a key taken for women's with another gender in its family
                // fails, and so does an "F" whose key does not show it.
                EXPECT_EQ(IsForWomen(kind->key), kind->family->gender == "F") << kind->key;
            }
        }
    });
}

TEST(HeroTables, ANewcomerOfEveryRouteTakesTheFirstStrongholdAndCastsThere) {
    TestServer server;
    // Copied out, because each player is made between two calls of Do and not inside one.
    std::vector<Sect> sects;
    server.Do([&](Realm& realm) { sects = AllSects(realm); });
    for (const Sect& sect : sects) {
        for (const Route& route : sect.routes) {
            const HeroPlayer player(server, sect.id + "|" + route.id);
            server.Do([&](Realm& realm) {
                Battle battle;
                Storm(battle, realm, player.Account(), AllStrongholds(realm).at(0));
                EXPECT_GT(battle.stars(), 0) << route.id;
                // Troops could win the stars alone, so hits from the first slot are asked for as
                // well.
                EXPECT_GT(battle.stats.zarnHitsBySlot[0], 0) << route.id;
            });
        }
    }
}

/// A grown town's camps have room left.
void FillCamps(Realm& realm, AccountId account) {
    for (const Data::Unit& troop : TroopsOf(realm, account)) {
        // The town is loaded anew for each troop, since the gift before has used up housing. A
        // troop too big for the rest is passed over, and a smaller one after it may still fit.
        // Each gets one copy at most, so the army can no more than double.
        if (troop.hosing <= FreeHousing(LoadTown(realm, account))) {
            GiveTroops(realm, account, troop.id, 1);
        }
    }
}

TEST(HeroTables, MastersWhoSallyStrikeEveryAttackerAndBossesSlamTheWholeArmyOfTheirHall) {
    TestServer server;
    std::vector<Stronghold> strongholds;
    server.Do([&](Realm& realm) { strongholds = AllStrongholds(realm); });
    std::erase_if(strongholds, [](const Stronghold& each) { return !each.master.sallies; });
    // Also keeps the loop below from passing on an empty list.
    EXPECT_EQ(strongholds.size(), 5U);
    for (const Stronghold& stronghold : strongholds) {
        // One fights at arm's length, and one shoots.
        for (const std::string_view route : {"SECT_01_R1", "SECT_04_R1"}) {
            SCOPED_TRACE(fmt::format("{} against {}", route, stronghold.name));
            const HeroPlayer player(server);
            server.Do([&](Realm& realm) {
                GrowAccount(realm, player.Account(), stronghold.sectLevel);
                GrowHero(realm, player.Account(), route);
                FillCamps(realm, player.Account());
                // Counted after the camps are filled, so that it includes the gifts.
                const int wholeArmy = Count(TroopsOf(realm, player.Account()));
                for (const int troops : {0, 12, wholeArmy}) {
                    Battle battle;
                    Storm(battle, realm, player.Account(), stronghold, troops);
                    const ZarnBattleResult result =
                        ResultOf(LoadHero(realm, player.Account()), stronghold, battle);
                    EXPECT_GT(result.masterDamage, 0) << troops;
                    // Three slams need at least three hits in total.
                    EXPECT_GE(result.masterSkillHits, battle.stats.zarnSlamCount);
                    // Reads as "a boss must slam"; a master who is no boss passes without one.
                    EXPECT_TRUE(battle.stats.zarnSlamCount > 0 || !stronghold.master.IsBoss())
                        << troops;
                    // The hero alone or with a part of the army may lose; only the whole army has
                    // to win.
                    EXPECT_TRUE(result.victory || troops < wholeArmy);
                }
            });
        }
    }
}

TEST(HeroTables, EveryStrongholdFallsToAPlayerWhoHasGrownUpToItAndDropsKnownItems) {
    TestServer server;
    // One player serves for all strongholds and keeps what the earlier rounds gave, unlike in the
    // tests that make a new one for each battle.
    const HeroPlayer player(server);
    server.Do([&](Realm& realm) {
        for (const Stronghold& stronghold : AllStrongholds(realm)) {
            GrowAccount(realm, player.Account(), stronghold.sectLevel);
            GrowHero(realm, player.Account(), "SECT_01_R1");
            Battle battle;
            Storm(battle, realm, player.Account(), stronghold);
            EXPECT_GT(battle.stars(), 0) << stronghold.id;

            // The key of a drop depends on the hero as well as on the drop, so the grown hero is
            // loaded first.
            const Hero hero = LoadHero(realm, player.Account());
            for (const auto& drops :
                 {stronghold.firstWin, stronghold.secondWin, stronghold.laterWins}) {
                for (const Drop& drop : drops) {
                    EXPECT_NE(FindItemKind(realm, KeyOfDrop(hero, drop).value()), nullptr);
                }
            }
        }
    });
}

TEST(HeroTables, EveryRouteTakesTheFifthStrongholdWithItsArmy) {
    TestServer server;
    std::vector<Sect> sects;
    server.Do([&](Realm& realm) { sects = AllSects(realm); });
    for (const Sect& sect : sects) {
        for (const Route& route : sect.routes) {
            const HeroPlayer player(server);
            server.Do([&](Realm& realm) {
                // Counted from zero, so 4 is the fifth; at() throws if there are fewer.
                const Stronghold& stronghold = AllStrongholds(realm).at(4);
                GrowAccount(realm, player.Account(), stronghold.sectLevel);
                GrowHero(realm, player.Account(), route.id);
                FillCamps(realm, player.Account());
                Battle battle;
                Storm(battle, realm, player.Account(), stronghold);
                EXPECT_GT(battle.stars(), 0) << route.id;
            });
        }
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
