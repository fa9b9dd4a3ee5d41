// What a player sees of a battle.
#include "core/strings.hpp"
#include "engine/scene/registry.hpp"
#include "realtime/mp_lab.hpp"
#include "tests/support/app/battlefield_test.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kMiddleGate = 4;

class BattlefieldScene : public Testing::BattlefieldTest {
protected:
    // Looks at the direct children of the scene's root and matches part of a name, so numbered or
    // suffixed nodes count too. Nodes that are switched off do not.
    static int CountShown(std::string_view name) {
        return static_cast<int>(std::ranges::count_if(
            ZARN_MpLab::I->scene.root->Children(), [&](const Handle<Node>& node) {
                return node->ActiveSelf() && Strings::Contains(node->Name(), name);
            }));
    }
    // State and event must name the same gate: the state by its bare id, the event by that id on
    // top of CODE_BLD. Two more frames let the scene follow.
    static void TellGate(std::uint8_t flags, BfCodes::Event event) {
        Tell({.structures = {{{.id = kMiddleGate, .flags = flags}}},
              .events = {{.type = event, .b = BfCodes::CODE_BLD + kMiddleGate}}});
        RunFrames(2);
    }

    // The gates are counted while all of them stand, and that number is the measure for the rest:
    // 6 before, 5 beside one heap of rubble, then 6 and no heap once the flags are 0 again.
    static void SeeAGateFallAndRise() {
        LookAt({Match().bfB.at(kMiddleGate).place.x, 0, Match().bfB.at(kMiddleGate).place.z});
        Photograph("battlefield_gate");
        const int gates = CountShown("CỔNG");
        EXPECT_EQ(gates, 6);
        for (int i = 0; i < 2; ++i) {  // told twice, it leaves one heap of rubble
            TellGate(BfStructureState::DEAD, BfCodes::BE_BDOWN);
            EXPECT_EQ(CountShown("CỔNG"), gates - 1);
            EXPECT_EQ(CountShown("P_ROCKS"), 1);
        }
        RunFor(0.5f);
        Photograph("battlefield_ruin");
        TellGate(0, BfCodes::BE_HITB);
        EXPECT_EQ(CountShown("CỔNG"), gates);
        EXPECT_EQ(CountShown("P_ROCKS"), 0);
    }

    static void SeeAFight() {
        const Vec3 middle(Match().map.bfL / 2, 0, Match().map.bfW / 2);
        const std::int16_t x = ToBfUnits(middle.x);
        const std::int16_t z = ToBfUnits(middle.z);
        LookAt(middle);
        const int rings = CountShown("bfNpcRing");
        Tell({.npcs = {{{.id = 20500, .kindAndTeam = BfCodes::BK_CART, .x = x, .z = z}}},
              .sacks = {{.id = 1, .x = x, .z = z}},
              .events = {{.type = BfCodes::BE_GTELE, .value = 35, .x = x, .z = z}}});
        Gather(40, middle, 9);
        RunFor(0.3f);
        Photograph("battlefield_fight");
        // Forty gathered soldiers and the cart make 41 new rings. More are allowed, because the
        // battle goes on and others may come along.
        EXPECT_GE(CountShown("bfNpcRing"), rings + 41);
        EXPECT_EQ(CountShown("~bf_cart_20500"), 1);
        // The one BE_GTELE event shows up as two nodes.
        EXPECT_EQ(CountShown("bfTele"), 2);

        RunFor(2.0f);  // the server lists none of them
        EXPECT_EQ(CountShown("~bf_cart_20500"), 0);
        EXPECT_EQ(CountShown("bfTele"), 0);
        EXPECT_EQ(CountShown("bfSack"), 0);
    }
};

TEST_F(BattlefieldScene, ShowsWhatTheServerTells) {
    EnterBattlefield();
    SeeAGateFallAndRise();
    SeeAFight();
}

}  // namespace
}  // namespace Orvessa::Keepwright
