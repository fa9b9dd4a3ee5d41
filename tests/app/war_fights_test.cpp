// What a player sees of a war's fights.
#include "engine/scene/registry.hpp"
#include "engine/ui/label.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/fights/bridge_hits.hpp"
#include "tests/support/app/battlefield_test.hpp"
#include "tests/support/app/war_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class WarFights : public Testing::WarTest {
protected:
    static std::string TextOf(const std::string& label) {
        return Node::FindActive(label)->Get<Label>()->Text();
    }
};

TEST_F(WarFights, CartsArePointedAtAlliesCallForHelpAndBridgesBreak) {
    EnterWar();
    ZARN_MpLab& lab = *ZARN_MpLab::I;
    const auto own = static_cast<std::uint8_t>(lab.link.myTeam);
    const auto foe = static_cast<std::uint8_t>(1 - own);
    const MpPoint home = War().land.kvG->Plots[Villages().Mine() != nullptr ? 0 : 1].Ground();
    Tell(WarCartsTail{.carts = {{.at = home, .team = own, .hp = 88},
                                {.at = {400, 200}, .team = foe, .hp = 100}}});
    RunFrames(2);
    EXPECT_TRUE(TextOf(fmt::format("kvCartArrow{}Lbl", own)).ends_with("88% máu"));
    EXPECT_TRUE(TextOf(fmt::format("kvCartArrow{}Lbl", foe)).ends_with(" m"));

    const auto ally = std::ranges::find_if(Villages().villages, [&](const auto& entry) {
        return !entry.second.mine && War().land.kvG->PlotTeam[entry.first] == own;
    });
    const int hall = BfCodes::CODE_BLD + ally->first + 1;
    Testing::BattlefieldTest::Tell(
        {.events = {{.type = BfCodes::BE_HITB, .b = static_cast<std::int16_t>(hall)}}});
    RunFrames(2);
    EXPECT_TRUE(TextOf("kvToast").starts_with("Làng ")) << TextOf("kvToast");

    std::vector<KvBridge>& bridges = War().kvBridges;
    KvBridge& bridge = bridges.front();
    const MpPoint beside = bridge.middle + MpPoint{-bridge.along.z, bridge.along.x} * 4.5f;
    EXPECT_FALSE(KvBridgeHit(lab, bridges, beside));
    LookAt(bridge.middle);
    for (int stone = 1; stone <= KV_BRIDGE_HITS; ++stone) {
        EXPECT_FALSE(bridge.fallen) << stone;
        EXPECT_TRUE(KvBridgeHit(lab, bridges, bridge.middle));
        RunFor(0.3f);
        Photograph(fmt::format("war_bridge_{}", stone));
    }
    EXPECT_TRUE(bridge.fallen);
    RunFor(1.6f);
    Photograph("war_bridge_broken");
    EXPECT_FALSE(KvBridgeHit(lab, bridges, bridge.middle)) << "there is nothing to strike";
}

}  // namespace
}  // namespace Orvessa::Keepwright
