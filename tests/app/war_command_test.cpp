// A player of a war commands it with the mouse, against the real server.
#include "base/camera/camera_controller.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/input_field.hpp"
#include "net/client.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/minimap.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/war/control/war_camera.hpp"
#include "realtime/war/probes.hpp"
#include "tests/support/app/war_test.hpp"
#include "tests/support/engine/widget_input.hpp"

namespace Orvessa::Keepwright {
namespace {

/// From the gate, before which they muster.
constexpr MpPoint kBesideAllSquads{0, -13.5f};

class WarCommandTest : public Testing::WarTest {
protected:
    // Dereferenced without a check, so it is for use only while a war is open.
    static MpWarCamera& Camera() { return *ZARN_MpLab::I->Find<MpWarCamera>(); }
    /// Where a place of the map is on the screen.
    static Vec2 OnScreen(MpPoint place) {
        return Vec2(ZARN_MpLab::I->scene.ScreenOf(InRoom(place), 0));
    }
    static void ClickMap(MpPoint place) { Testing::ClickAt(OnScreen(place)); }

    static void DragZoomAndJump();
    static void SendTheGeneral();
    static void Talk();
};

void WarCommandTest::DragZoomAndJump() {
    const Vec2 middle = Vec2(Screen::Size()) / 2.0f;
    const Vec2 aside = middle + Vec2(200, 100);
    // The ground under the pointer is noted before the drag. It must follow the pointer, and so
    // lie under the other point afterwards.
    const MpPoint held = *Camera().GroundOf(middle);
    Testing::Drag(middle, aside);
    // The view is given time to come to rest.
    RunFor(1.0f);
    EXPECT_LT(Distance(*Camera().GroundOf(aside), held), 1.5f);

    const float zoom = CameraController::instanse->ZarnZoom();
    Testing::TurnWheel(middle, -2);
    // Two notches back make the zoom value 24 percent larger: 10 would become 12.4.
    EXPECT_NEAR(CameraController::instanse->ZarnZoom(), zoom * 1.24f, 0.01f);

    // Only with armies selected could a click on the minimap be mistaken for an order, which the
    // last check rules out.
    War().armies.SelectAll(true);
    Testing::Click(ZARN_MpLab::I->Find<MpMinimap>()->bfMini);
    const BfMap& map = ZARN_MpLab::I->Find<MpBattlefield>()->match.map;
    // The click falls on the middle of the minimap, so the view must go to half the length and
    // half the width of the map.
    EXPECT_LT(Distance(*Camera().KvView(), {map.bfL / 2, map.bfW / 2}), 5);
    EXPECT_TRUE(War().orders.kvOrd.empty()) << "it orders nobody to what lies behind the map";
}

void WarCommandTest::SendTheGeneral() {
    const auto hero = [] { return ZARN_MpLab::I->hero.pred.Place(); };
    Press("kvHero");
    RunFor(1.0f);
    ASSERT_TRUE(War().general.kvHeroSel);
    // The general and the armies exclude each other. Selecting him drops all armies, and selecting
    // them drops him below.
    EXPECT_EQ(War().armies.KvSelCount(), 0);
    const MpPoint start = hero();
    // The click has to meet bare ground, where it sends him off.
    ClickMap(start + kBesideAllSquads);
    PhotographBoth("war_general");
    PlayUntil([&] { return Distance(hero(), start) > 2; });

    War().armies.SelectAll(true);
    RunFrames(2);
    EXPECT_FALSE(War().general.kvHeroSel) << "an army takes his place";
}

void WarCommandTest::Talk() {
    KvProbes::KvTestChat(/*quick=*/true);
    RunFor(0.3f);
    PhotographBoth("war_chat");
    Press("quick/q2");
    EXPECT_TRUE(ShowsText("Bạn:</color> Phá tường!"));
    EXPECT_FALSE(Showing("kvChat/quick"));

    const Handle<InputField> field = Showing("kvChat/body/kvChatInput")->Get<InputField>();
    field->SetText("Giữ cầu bên trái");
    // A message that is refused stays in the field, and one that is sent empties it. That is how
    // the two presses are told apart.
    Press("kvChatSend");
    EXPECT_EQ(field->Text(), "Giữ cầu bên trái") << "too soon after the phrase";
    RunFor(1.0f);
    Press("kvChatSend");
    EXPECT_EQ(field->Text(), "");
    EXPECT_TRUE(ShowsText("Giữ cầu bên trái"));
}

TEST_F(WarCommandTest, BuysAnArmyAndSendsIt) {
    EnterWar();
    const std::size_t squads = War().squads.kvSqMine.size();
    PhotographBoth("war_hud");

    Press("kvBuyQ");
    RunFor(0.5f);
    PhotographBoth("war_shop");
    Press("kvBuy/u0");
    EXPECT_TRUE(ShowsText("Mua 6 Đao binh (-200 Vàng)"));
    // The new squad comes from the server, so it is not there right after the press.
    PlayUntil([&] { return War().squads.kvSqMine.size() == squads + 1; });
    Press("kvBuy/close");

    Press("kvOrg");
    RunFrames(2);
    Press("row0/plus");
    RunFor(0.5f);
    PhotographBoth("war_organiser");
    Press("kvOrg/x");
    Press("army1");
    RunFor(0.5f);
    // The army is looked up by its number next, which would throw if it had not been made.
    ASSERT_EQ(War().armies.KvSelCount(), 1);
    const KvArmy& army = War().armies.kvArmies.at(1);
    EXPECT_TRUE(army.sel);

    const MpPoint start = *KvArmyCenter(army, War().squads);
    ZARN_MpLab::I->Find<MpWarCamera>()->LookAt(start);
    RunFor(1.0f);
    ClickMap(start + kBesideAllSquads);
    // One click gives each squad of the army an order of its own.
    EXPECT_EQ(War().orders.kvOrd.size(), army.sids.size());
    RunFor(0.5f);
    PhotographBoth("war_orders");

    // A copy, because army refers into a map that may be filled anew after the cut.
    const std::vector<int> sids = army.sids;
    Client::instance()->Disconnect();
    RunFrames(2);
    // Emptied by hand, so that squads appearing again prove that the server has told them after
    // the reconnection.
    War().squads.kvSqMine.clear();
    PlayUntil([] { return !War().squads.kvSqMine.empty(); });
    EXPECT_EQ(War().armies.kvArmies.at(1).sids, sids) << "whoever was cut off still has it";

    // When the war is gone in the meantime, another begins.
    LookAt({0, 0});
    War().armies.SelectAll(true);
    // The client comes back to the room that this key names, which is a different war.
    ZARN_MpLab::KeyOverride = "another@kv";
    Client::instance()->Disconnect();
    // The link was already cut once above, so this is its second return.
    PlayUntil([] { return ZARN_MpLab::I->link.reconnects == 2; });
    EXPECT_EQ(War().armies.KvSelCount(), 0);
    // The view was put at the origin just before. The new war must show its own place instead.
    EXPECT_NE(Camera().KvView(), MpPoint());
}

/// One war for all of it: twenty villages take their time to build.
TEST_F(WarCommandTest, LooksRoundSendsTheGeneralAndTalks) {
    EnterWar();
    DragZoomAndJump();
    // All armies are still selected from the step before, and this step expects that choosing the
    // general drops them.
    SendTheGeneral();
    Talk();
}

}  // namespace
}  // namespace Orvessa::Keepwright
