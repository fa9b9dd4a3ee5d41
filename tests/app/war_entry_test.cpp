// What a player sees of a war's land and villages.
#include <gmock/gmock.h>

#include "autopilot/steps/ui_audit.hpp"
#include "realtime/doors.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/control/village_targets.hpp"
#include "realtime/war/probes.hpp"
#include "tests/support/app/war_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using WarEntry = Testing::WarTest;

TEST_F(WarEntry, LeadsFromHomeToALandOfTwentyVillagesThatCanFall) {
    EnterWar();
    EXPECT_EQ(Villages().villages.size(), 20U);
    // Each ford carries one bridge.
    EXPECT_EQ(War().kvBridges.size(), War().land.kvG->Fords.size());
    EXPECT_FALSE(War().squads.kvSqMine.empty());
    ASSERT_NE(Villages().Mine(), nullptr);
    PhotographBoth("war_entry");

    // An enemy's village takes damage, and falls with its hall.
    auto& [plot, village] = *std::ranges::find_if(Villages().villages, [](const auto& entry) {
        return War().land.kvG->PlotTeam[entry.first] != ZARN_MpLab::I->link.myTeam;
    });
    LookAt(War().land.kvG->Plots[plot].Ground());
    Photograph("war_village");

    WarBuildingsTail told{.plot = static_cast<std::uint8_t>(plot)};
    // One byte holds both the health and the mark of a fresh hit. The health is read back below as
    // 30, without the mark.
    told.buildings.assign(village.blds.size(), 30 | WarBuildingsTail::kJustHit);
    Tell(WarWallsTail{.plot = told.plot, .fallen = {0, 1, 2}});
    Tell(told);
    EXPECT_EQ(village.blds.front().hp, 30);
    // The probe's line ends with the counts of damaged and of fallen buildings: all of them, and
    // none.
    EXPECT_THAT(KvProbes::KvBldInfo(),
                testing::EndsWith(fmt::format("bi_thuong {} sup 0", village.blds.size())));
    // The tail is repeated each tenth of a second for two seconds to keep the village burning.
    for (int i = 0; i < 20; ++i) {
        RunFor(0.1f);
        Tell(told);  // the server says that all is well
    }
    Photograph("war_village_burns");

    const auto hall =
        std::ranges::find(village.blds, Data::BuildingID::townhall, &ZARN_KvVillage::Bld::id);
    // Buildings are told by their position in blds, so the hall's distance from the beginning is
    // its index.
    told.buildings[hall - village.blds.begin()] = WarBuildingsTail::kDestroyed;
    Tell(told);
    RunFor(1.0f);
    Photograph("war_village_fallen");
    EXPECT_TRUE(village.kvFallen);
    // The last building was told with health 30 and dies all the same, because the hall takes the
    // whole village with it.
    EXPECT_TRUE(village.blds.back().dead);
    EXPECT_FALSE(village.base->ActiveSelf());

    // Whoever loses his village buys his troops in a neighbour's.
    const WarVillage* own = Villages().Mine();
    // While his own village stands, home and own village are the same.
    EXPECT_EQ(Villages().Home(), own);
    const int ownPlot = VillageTargets::OwnPlot(*ZARN_MpLab::I);
    const auto ownHall =
        std::ranges::find(own->blds, Data::BuildingID::townhall, &ZARN_KvVillage::Bld::id);
    WarBuildingsTail lost{.plot = static_cast<std::uint8_t>(ownPlot)};
    // The others are still told as standing, so the loss comes from the hall alone.
    lost.buildings.assign(own->blds.size(), 30);
    lost.buildings[ownHall - own->blds.begin()] = WarBuildingsTail::kDestroyed;
    Tell(lost);
    EXPECT_NE(Villages().Home(), own);
    EXPECT_FALSE(VillageTargets::OwnStanding(*ZARN_MpLab::I).empty());
}

TEST_F(WarEntry, TellsHowItEndedAndLeadsBackToTheTown) {
    EnterWar();
    // Taken while the lab is there, because the loop below polls it as the war ends.
    const Handle<Node> controls = ZARN_MpLab::I->Find<MpHud>()->controls->GetNode();
    Press("kvBuyQ");
    RunFor(0.5f);
    // The war ends while the shop is still open.
    EndWar();
    PlayUntil([&] { return !controls->ActiveSelf(); });
    RunFor(1.0f);
    PhotographBoth("war_end");
    EXPECT_TRUE(ShowsText("HÒA"));
    EXPECT_TRUE(ShowsText("HẾT GIỜ — Phá địch: 0% · Bị phá: 0%"));
    ZARN_MpLab::KeyOverride = "open@kv";  // not only arranged wars end so
    // Nobody calls Exit here. The lab has to close by itself.
    PlayUntil([] { return !ZARN_MpLab::I; });
    AwaitSync();
    RunFor(3.0f);
    Photograph("war_end_home");
}

TEST_F(WarEntry, LeavesNothingBehindAndTheTownAsItWas) {
    EnterWar();
    const auto goHome = [] {
        ZARN_MpLab::Exit();
        AwaitSync();
        RunFor(3.0f);
    };
    // One war is played before the first count, so whatever it leaves loaded for good belongs to
    // the baseline.
    goHome();
    const std::map<std::string, int> before = Census();
    for (int war = 0; war < 2; ++war) {
        // The keys "again0@kv" and "again1@kv" open two rooms of their own.
        EnterWorldRoom(fmt::format("again{}@kv", war));
        AwaitWar();
        goHome();
    }
    Photograph("war_home_again");
    // A war is made of thousands of objects. Less is a cache that went on filling.
    for (const auto& [type, count] : Census()) {
        // A type that was not there before counts from zero. With 400 before, 549 passes and 550
        // fails.
        const auto known = before.find(type);
        EXPECT_LT(count - (known != before.end() ? known->second : 0), 150) << type;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
