// A player of a war commands it with the mouse, against the real server.
#include "base/camera/camera_controller.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/input_field.hpp"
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

class WarCommandTest : public Testing::WarTest {
protected:
    static MpWarCamera& Camera() { return *ZARN_MpLab::I->Find<MpWarCamera>(); }
    /// Where a place of the map is on the screen.
    static Vec2 OnScreen(MpPoint place) {
        return Vec2(ZARN_MpLab::I->scene.ScreenOf(InRoom(place), 0));
    }
    static void ClickMap(MpPoint place) { Testing::ClickAt(OnScreen(place)); }
};

TEST_F(WarCommandTest, BuysAnArmyAndSendsIt) {
    EnterWar();
    const int gold = War().squads.kvGold;
    const std::size_t squads = War().squads.kvSqMine.size();
    PhotographBoth("war_hud");

    Press("kvBuyQ");
    RunFor(0.5f);
    PhotographBoth("war_shop");
    Press("kvBuy/u0");
    EXPECT_LT(War().squads.kvGold, gold);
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
    ASSERT_EQ(War().armies.KvSelCount(), 1);
    const KvArmy& army = War().armies.kvArmies.at(1);
    EXPECT_TRUE(army.sel);

    const MpPoint start = *KvArmyCenter(army, War().squads);
    ZARN_MpLab::I->Find<MpWarCamera>()->LookAt(start);
    RunFor(1.0f);
    ClickMap(start + MpPoint{0, 7});
    EXPECT_EQ(War().orders.kvOrd.size(), army.sids.size());
    RunFor(0.5f);
    PhotographBoth("war_orders");
}

TEST_F(WarCommandTest, TheMouseMovesTheView) {
    EnterWar();
    const MpPoint home = *Camera().KvView();
    const Vec2 middle = Vec2(Screen::Size()) / 2.0f;
    const MpPoint held = *Camera().GroundOf(middle);
    Testing::Drag(middle, middle + Vec2(200, 100));
    RunFor(1.0f);
    EXPECT_LT(Distance(*Camera().GroundOf(middle + Vec2(200, 100)), held), 1.5f);
    EXPECT_EQ(War().armies.KvSelCount(), 0);

    const float zoom = CameraController::instanse->ZarnZoom();
    Testing::TurnWheel(middle, -2);
    EXPECT_GT(CameraController::instanse->ZarnZoom(), zoom);

    const Handle<LayoutRect> minimap = ZARN_MpLab::I->Find<MpMinimap>()->bfMini;
    War().armies.SelectAll(true);
    Testing::Click(minimap);
    const BfMap& map = ZARN_MpLab::I->Find<MpBattlefield>()->match.map;
    EXPECT_LT(Distance(*Camera().KvView(), {map.bfL / 2, map.bfW / 2}), 5);
    EXPECT_TRUE(War().orders.kvOrd.empty()) << "it orders nobody";
    EXPECT_GT(Distance(*Camera().KvView(), home), 20);
}

TEST_F(WarCommandTest, TheGeneralGoesWhereHeIsSent) {
    EnterWar();
    const auto hero = [] { return ZARN_MpLab::I->hero.pred.Place(); };
    Press("kvHero");
    RunFor(1.0f);
    ASSERT_TRUE(War().general.kvHeroSel);
    const MpPoint start = hero();
    ClickMap(start + MpPoint{6, 0});
    PhotographBoth("war_general");
    PlayUntil([&] { return Distance(hero(), start) > 4; });

    War().armies.SelectAll(true);
    RunFrames(2);
    EXPECT_FALSE(War().general.kvHeroSel) << "an army takes his place";
}

TEST_F(WarCommandTest, AlliesTalk) {
    EnterWar();
    KvProbes::KvTestChat(/*quick=*/true);
    RunFor(0.3f);
    PhotographBoth("war_chat");
    Press("quick/q2");
    EXPECT_TRUE(ShowsText("Bạn:</color> Phá tường!"));
    EXPECT_FALSE(Showing("kvChat/quick"));

    const Handle<InputField> field = Showing("kvChat/body/kvChatInput")->Get<InputField>();
    field->SetText("Giữ cầu bên trái");
    Press("kvChatSend");
    EXPECT_EQ(field->Text(), "Giữ cầu bên trái") << "too soon after the phrase";
    RunFor(1.0f);
    Press("kvChatSend");
    EXPECT_EQ(field->Text(), "");
    EXPECT_TRUE(ShowsText("Giữ cầu bên trái"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
