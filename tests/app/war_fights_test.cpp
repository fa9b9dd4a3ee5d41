// What a player sees of a war's fights.
#include "engine/scene/registry.hpp"
#include "engine/ui/label.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/war/fights/bridge_hits.hpp"
#include "realtime/war/fights/fight_probes.hpp"
#include "sim/war/war_units.hpp"
#include "tests/support/app/battlefield_test.hpp"
#include "tests/support/app/war_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class WarFights : public Testing::WarTest {
protected:
    // The label has to be active, since the result of the search is used without a check.
    static std::string TextOf(const std::string& label) {
        return Node::FindActive(label)->Get<Label>()->Text();
    }
};

TEST_F(WarFights, CartsArePointedAtAlliesCallForHelpAndBridgesBreak) {
    EnterWar();
    ZARN_MpLab& lab = *ZARN_MpLab::I;
    const auto own = static_cast<std::uint8_t>(lab.link.myTeam);
    // The teams are 0 and 1, so the other one is the difference from 1.
    const auto foe = static_cast<std::uint8_t>(1 - own);
    std::vector<KvBridge>& bridges = War().kvBridges;
    KvBridge& bridge = bridges.front();

    // The place lies 5 beyond the bridge's end. With a half length of 10 it is 15 from the middle.
    const MpPoint bank = bridge.middle + bridge.along * (bridge.half + 5);
    LookAt(bank);
    // The team bit is set only for team 1, so the cart belongs to the player's side whichever that
    // is.
    Testing::BattlefieldTest::Tell(
        {.npcs = {{{.id = WarSoldierId::Of(WarKind::kCart, 7),
                    .kindAndTeam = static_cast<std::uint8_t>(BfCodes::BK_CART |
                                                             (own == 1 ? BfNpcState::kTeamBit : 0)),
                    .x = ToBfUnits(bank.x),
                    .z = ToBfUnits(bank.z),
                    .health = 200,
                    .yaw = 64}}}});
    RunFor(0.2f);
    Photograph("war_cart");

    // The server goes on telling that there are none yet.
    const std::string ownArrow = fmt::format("kvCartArrow{}Lbl", own);
    // The tail is told again inside the condition, so each look at the arrow follows the test's
    // words and not the server's.
    PlayUntil([&] {
        Tell(WarCartsTail{.carts = {{.at = bank, .team = own, .hp = 88},
                                    {.at = {400, 200}, .team = foe, .hp = 100}}});
        return bool(Node::FindActive(ownArrow));
    });
    // The own cart's arrow ends with its health, the foe's with its distance.
    EXPECT_TRUE(TextOf(ownArrow).ends_with("88% máu"));
    EXPECT_TRUE(TextOf(fmt::format("kvCartArrow{}Lbl", foe)).ends_with(" m"));

    const auto ally = std::ranges::find_if(Villages().villages, [&](const auto& entry) {
        return !entry.second.mine && War().land.kvG->PlotTeam[entry.first] == own;
    });
    // Halls are counted from one after CODE_BLD, so plot 3 is CODE_BLD + 4.
    const int hall = BfCodes::CODE_BLD + ally->first + 1;
    Testing::BattlefieldTest::Tell(
        {.events = {{.type = BfCodes::BE_HITB, .b = static_cast<std::int16_t>(hall)}}});
    RunFrames(2);
    EXPECT_TRUE(TextOf("kvToast").starts_with("Làng ")) << TextOf("kvToast");

    // Swapping the axis and negating one part turns it by 90 degrees, so this is 4.5 to the side
    // of the deck and misses it.
    const MpPoint beside = bridge.middle + MpPoint{-bridge.along.z, bridge.along.x} * 4.5f;
    EXPECT_FALSE(KvBridgeHit(lab, bridges, beside));
    LookAt(bridge.middle);
    // Each round strikes once, and the count afterwards must be exactly KV_BRIDGE_HITS.
    while (!bridge.fallen) {
        EXPECT_TRUE(KvBridgeHit(lab, bridges, bridge.middle));
        RunFor(0.3f);
        Photograph(fmt::format("war_bridge_{}", bridge.hits));
    }
    EXPECT_EQ(bridge.hits, KV_BRIDGE_HITS);
    EXPECT_GE(KvProbes::KvBridgeDown(), 1);
    RunFor(1.6f);
    Photograph("war_bridge_broken");
    EXPECT_FALSE(KvBridgeHit(lab, bridges, bridge.middle)) << "there is nothing to strike";
}

TEST_F(WarFights, ScenariosCanStageWhatTheyFilm) {
    using namespace KvProbes;
    // Without a war the probes answer with a dash or with nothing, and do not fail.
    EXPECT_EQ(KvStats(), "-");
    EXPECT_FALSE(KvFightSpot());
    EnterWar();
    RunFor(1);
    EXPECT_TRUE(KvStats().starts_with("kv=True npc="));
    EXPECT_TRUE(KvFightSpot());
    ASSERT_TRUE(KvTestSiegeShot());
    // The siege shot must still be in the air, so the last count may not be zero.
    EXPECT_FALSE(KvStats().ends_with("ten_bay=0")) << KvStats();
    EXPECT_TRUE(KvTestBlast());
    ASSERT_TRUE(KvTestHallBurn());
    LookAt(OnFloor(*KvTestHallBurn()));
    RunFor(6);
    Photograph("war_hall_burns");
    const std::optional<Vec3> shore = KvTestSeaView();
    ASSERT_TRUE(shore);
    LookAt(OnFloor(*shore));
    Photograph("war_sea");
    const std::optional<Vec3> ford = KvTestWade();
    ASSERT_TRUE(ford);
    // A ford lies below the level of the sea, which is what makes the soldiers wade.
    EXPECT_LT(War().land.kvG->HeightAt(ford->x, ford->z), War().land.kvG->SeaLevel);
    // The probe sends squads to the ford, and their orders show it.
    EXPECT_FALSE(War().orders.kvOrd.empty());
}

}  // namespace
}  // namespace Orvessa::Keepwright
