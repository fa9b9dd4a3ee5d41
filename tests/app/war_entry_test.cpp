// What a player sees of a war's land and villages.
#include "realtime/mp_lab.hpp"
#include "tests/support/app/war_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using WarEntry = Testing::WarTest;

TEST_F(WarEntry, LeadsFromHomeToALandOfTwentyVillagesThatCanFall) {
    EnterWar();
    EXPECT_EQ(Villages().villages.size(), 20U);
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
    told.buildings.assign(village.blds.size(), 30 | WarBuildingsTail::kJustHit);
    Tell(WarWallsTail{.plot = told.plot, .fallen = {0, 1, 2}});
    Tell(told);
    EXPECT_EQ(village.blds.front().hp, 30);
    EXPECT_FALSE(village.blds.front().dead);
    for (int i = 0; i < 20; ++i) {
        RunFor(0.1f);
        Tell(told);  // the server says that all is well
    }
    Photograph("war_village_burns");

    const auto hall =
        std::ranges::find(village.blds, Data::BuildingID::townhall, &ZARN_KvVillage::Bld::id);
    told.buildings[hall - village.blds.begin()] = WarBuildingsTail::kDestroyed;
    Tell(told);
    RunFor(1.0f);
    Photograph("war_village_fallen");
    EXPECT_TRUE(village.kvFallen);
    EXPECT_TRUE(village.blds.back().dead);
    EXPECT_FALSE(village.base->ActiveSelf());
}

}  // namespace
}  // namespace Orvessa::Keepwright
