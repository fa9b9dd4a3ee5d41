#include <set>

#include <gtest/gtest.h>

#include "data/release_table.hpp"
#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/hero/health.hpp"
#include "server/hero/seeds.hpp"
#include "server/hero/strongholds.hpp"
#include "sim/battle.hpp"
#include "tests/support/server/hero_player.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::HeroPlayer;
using Testing::TestServer;

/// Where a player puts the hero down; the troops stand in rows behind.
constexpr Cell kApproach{22, 10};

/// Fought out with nobody at the controls.
void Storm(Battle& battle, Realm& realm, AccountId account, const Stronghold& stronghold) {
    battle.Initialize(Data::BuildingsToBattleBuildings(
        OpponentOf(realm, stronghold).buildings.value(), Data::BattleType::quest));
    EXPECT_TRUE(battle.CanAddUnit(kApproach.x, kApproach.y));
    battle.AddUnit(HeroUnit(realm, account).value(), kApproach.x, kApproach.y);
    int placed = 0;
    for (const Data::Unit& troop : TroopsOf(realm, account)) {
        battle.AddUnit(troop, kApproach.x - 3 + placed % 6, kApproach.y - 1 - placed / 6 % 6);
        ++placed;
    }
    do {
        battle.ExecuteFrame();
    } while (battle.CanBattleGoOn() && battle.IsAliveUnitsOnGrid());
}

TEST(HeroTables, EverySkillWithAReleaseTimeCanBeLearnedAndEveryTargetModeIsUsed) {
    TestServer().Do([](Realm& realm) {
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
        EXPECT_EQ(learnable.size(), AllSkills(realm).size());
        EXPECT_EQ(modes.size(), Data::ZarnTarget::NAME.size());
    });
}

TEST(HeroTables, AKeyTellsWhoseClothesTheyAre) {
    TestServer().Do([](Realm& realm) {
        for (const ItemKind* kind : AllItemKinds(realm)) {
            if (kind->IsGear()) {
                EXPECT_EQ(IsForWomen(kind->key), kind->family->gender == "F") << kind->key;
            }
        }
    });
}

TEST(HeroTables, ANewcomerOfEveryRouteTakesTheFirstStrongholdAndCastsThere) {
    TestServer server;
    std::vector<Sect> sects;
    server.Do([&](Realm& realm) { sects = AllSects(realm); });
    for (const Sect& sect : sects) {
        for (const Route& route : sect.routes) {
            const HeroPlayer player(server, sect.id + "|" + route.id);
            server.Do([&](Realm& realm) {
                Battle battle;
                Storm(battle, realm, player.Account(), AllStrongholds(realm).at(0));
                EXPECT_GT(battle.stars(), 0) << route.id;
                EXPECT_GT(battle.stats.zarnHitsBySlot[0], 0) << route.id;
            });
        }
    }
}

TEST(HeroTables, EveryStrongholdFallsToAPlayerWhoHasGrownUpToItAndDropsKnownItems) {
    TestServer server;
    const HeroPlayer player(server);
    server.Do([&](Realm& realm) {
        for (const Stronghold& stronghold : AllStrongholds(realm)) {
            GrowAccount(realm, player.Account(), stronghold.sectLevel);
            GrowHero(realm, player.Account(), "SECT_01_R1");
            Battle battle;
            Storm(battle, realm, player.Account(), stronghold);
            EXPECT_GT(battle.stars(), 0) << stronghold.id;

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

}  // namespace
}  // namespace Orvessa::Keepwright::Server
