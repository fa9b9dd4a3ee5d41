// An order of the player, from the tap to what the server gets.
#include "realtime/war/command/command.hpp"

#include "tests/realtime/war/command/command_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class WarOrderTest : public WarCommandTest {
protected:
    WarOrderTest() {
        squads.kvSq = {{.at = {60, 50}, .team = 1}};
        // Both squads start at one place, so differences in their marches come from their armies
        // and orders, not from where they stand.
        squads.kvSqMine = {{.sid = 1, .at = {20, 50}}, {.sid = 2, .at = {20, 50}}};
        armies.AddArmy(WarRole::Foot).sids = {1};
        armies.AddArmy(WarRole::Horse).sids = {2};
    }
    // The orders outlive the call. A second order with append set therefore meets what the first
    // one left, as the test of the selection needs.
    WarCommanded Order(MpPoint at, bool append = false) {
        const std::map<int, BfB> none;
        return KvCommand(at, append, {.size = {480, 480}, .structures = none}, armies, squads,
                         orders);
    }

    WarSquads squads;
    WarArmies armies;
    WarOrders orders;
};

TEST_F(WarOrderTest, ReachesOnlyTheSelectedArmies) {
    EXPECT_EQ(Order({40, 50}).told, "") << "nobody is selected";
    EXPECT_TRUE(orders.kvOrd.empty());

    armies.SelectOnly(armies.kvArmies[1].id);
    const WarCommanded march = Order({40, 50});
    EXPECT_EQ(march.told, "Tiến quân — Đạo 2 · Kỵ binh");
    ASSERT_EQ(march.marches.size(), 1);
    EXPECT_EQ(march.marches[0].sid, 2);

    armies.SelectAll(true);
    const WarCommanded later = Order({40, 90}, true);
    EXPECT_EQ(later.told, "Thêm điểm đi qua — 2 đạo quân");
    // Army 2 is still under way to (40, 50), so the new point waits behind that one and nothing is
    // sent. Army 1 has no order, so its first point is sent at once.
    ASSERT_EQ(later.marches.size(), 1) << "the other has somewhere to be first";
    EXPECT_EQ(later.marches[0].sid, 1);
}

TEST_F(WarOrderTest, GoesToTheEnemyWhoIsNearThePoint) {
    armies.SelectAll(true);
    // The tap is 3 and 2 off the enemy, about 3.6 away, which is near enough to mean him.
    const WarCommanded attack = Order({57, 52});
    EXPECT_EQ(attack.told, "TẤN CÔNG — 2 đạo quân");
    EXPECT_EQ(attack.at, (MpPoint{60, 50}));
    // The order aims at the enemy himself, but the squad gets a place beside him: 3 further on and
    // 8 to the side, so the armies do not all march to one point.
    EXPECT_EQ(attack.marches[0].to, (MpPoint{63, 42}));
}

}  // namespace
}  // namespace Orvessa::Keepwright
