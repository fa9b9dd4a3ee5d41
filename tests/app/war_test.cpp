// What a player sees of a war's land and villages.
#include "tests/support/app/war_test.hpp"

#include <gmock/gmock.h>

#include "autopilot/steps/ui_audit.hpp"
#include "base/camera/camera_controller.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/label.hpp"
#include "net/client.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/minimap.hpp"
#include "realtime/doors.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/fights/bridge_hits.hpp"
#include "realtime/war/fights/fight_probes.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/probes.hpp"
#include "realtime/war/village_targets.hpp"
#include "realtime/war/war_camera.hpp"
#include "realtime/war/war_commander.hpp"
#include "sim/war_units.hpp"
#include "tests/support/app/battlefield_test.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {
namespace {

using WarEntry = Testing::WarTest;

TEST_F(WarEntry, LeadsFromHomeToALandOfTwentyVillagesThatCanFall) {
    EnterWar();
    EXPECT_EQ(Villages().villages.size(), 20U);
    // Each ford of the land carries one bridge.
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

    // Kept for the whole test and changed step by step, so later tails still hold what earlier
    // ones have destroyed.
    WarBuildingsTail told{.plot = static_cast<std::uint8_t>(plot)};
    // Health and the mark of a fresh hit share one byte, and the check below reads the health back
    // as a plain 30.
    told.buildings.assign(village.blds.size(), 30 | WarBuildingsTail::kJustHit);
    Tell(WarWallsTail{.plot = told.plot, .fallen = {0, 1, 2}});
    Tell(told);
    EXPECT_EQ(village.blds.front().hp, 30);
    // The probe's line ends with how many are damaged and how many have fallen.
    EXPECT_THAT(KvProbes::KvBldInfo(),
                testing::EndsWith(fmt::format("bi_thuong {} sup 0", village.blds.size())));
    // Told again each tenth of a second for two seconds, long enough for the fires to be seen.
    for (int i = 0; i < 20; ++i) {
        RunFor(0.1f);
        Tell(told);  // the server says that all is well
    }
    Photograph("war_village_burns");

    // The iterator serves twice: for the tower's place, and for its index in the tail, which lists
    // buildings in the order of blds.
    const auto tower =
        std::ranges::find(village.blds, Data::BuildingID::archertower, &ZARN_KvVillage::Bld::id);
    // The tower's position is one of the scene, so it is first brought into the room's root and
    // then to the floor.
    LookAt(OnFloor(ZARN_MpLab::I->scene.root->ToLocal(tower->t->Position())));
    told.buildings[tower - village.blds.begin()] = WarBuildingsTail::kDestroyed;
    // A single building falls here. Its own node goes, but the village must not count as fallen.
    Tell(told);
    RunFor(0.4f);
    Photograph("war_tower_falls");
    EXPECT_FALSE(tower->t->ActiveSelf());
    EXPECT_FALSE(village.kvFallen);

    const auto hall =
        std::ranges::find(village.blds, Data::BuildingID::townhall, &ZARN_KvVillage::Bld::id);
    // The hall joins the tower, which is still marked as destroyed in the same tail.
    told.buildings[hall - village.blds.begin()] = WarBuildingsTail::kDestroyed;
    Tell(told);
    RunFor(1.0f);
    Photograph("war_village_fallen");
    EXPECT_TRUE(village.kvFallen);
    // This one was told with health 30. It is dead only because the hall fell.
    EXPECT_TRUE(village.blds.back().dead);
    EXPECT_FALSE(village.base->ActiveSelf());

    // Whoever loses his village buys his troops in a neighbour's.
    const WarVillage* own = Villages().Mine();
    // Home is the player's own village as long as its hall stands.
    EXPECT_EQ(Villages().Home(), own);
    const int ownPlot = VillageTargets::OwnPlot(*ZARN_MpLab::I);
    const auto ownHall =
        std::ranges::find(own->blds, Data::BuildingID::townhall, &ZARN_KvVillage::Bld::id);
    WarBuildingsTail lost{.plot = static_cast<std::uint8_t>(ownPlot)};
    // The rest is told as standing, so the hall alone costs him the village.
    lost.buildings.assign(own->blds.size(), 30);
    lost.buildings[ownHall - own->blds.begin()] = WarBuildingsTail::kDestroyed;
    Tell(lost);
    EXPECT_NE(Villages().Home(), own);
    // There must still be villages of his side left to turn to.
    EXPECT_FALSE(VillageTargets::OwnStanding(*ZARN_MpLab::I).empty());
}

TEST_F(WarEntry, TellsHowItEndedAndLeadsBackToTheTown) {
    // The rain is asked for from the start. It must pause during the war and be back once the town
    // is shown, which the last line checks.
    EnterWar({"-zarnweather", "rain"});
    EXPECT_FALSE(worldWeather.Raining) << "it would be heard, but fall on the town";
    // Held from before the end, so the loop can poll it while the war closes.
    const Handle<Node> controls = ZARN_MpLab::I->Find<MpHud>()->controls->GetNode();
    Press("kvBuyQ");
    RunFor(0.5f);
    // The shop is open at this moment, and the end has to show nevertheless.
    EndWar();
    PlayUntil([&] { return !controls->ActiveSelf(); });
    RunFor(1.0f);
    PhotographBoth("war_end");
    EXPECT_TRUE(ShowsText("HÒA"));
    EXPECT_TRUE(ShowsText("HOÀ"));
    ZARN_MpLab::KeyOverride = "open@kv";  // not only arranged wars end so
    // The lab goes away without a call of Exit.
    PlayUntil([] { return !ZARN_MpLab::I; });
    AwaitSync();
    RunFor(3.0f);
    Photograph("war_end_home");
    EXPECT_TRUE(worldWeather.Raining);
}

TEST_F(WarEntry, LeavesNothingBehindAndTheTownAsItWas) {
    EnterWar();
    const auto goHome = [] {
        ZARN_MpLab::Exit();
        AwaitSync();
        RunFor(3.0f);
    };
    // The first war's lasting caches are counted into the baseline this way. Without this round
    // trip they would look like a leak.
    goHome();
    const std::map<std::string, int> before = Census();
    for (int war = 0; war < 2; ++war) {
        // Each round gets a key of its own and therefore a fresh room.
        EnterWorldRoom(fmt::format("again{}@kv", war));
        AwaitWar();
        goHome();
    }
    Photograph("war_home_again");
    // A war is made of thousands of objects. Less is a cache that went on filling.
    for (const auto& [type, count] : Census()) {
        const auto known = before.find(type);
        // Types that were missing before count from zero. The limit holds for the growth over both
        // wars together: from 400, 549 passes and 550 fails.
        EXPECT_LT(count - (known != before.end() ? known->second : 0), 150) << type;
    }
}

/// From the gate, before which they muster.
constexpr MpPoint kBesideAllSquads{0, -13.5f};

class WarCommandTest : public Testing::WarTest {
protected:
    // Needs an open war, as neither the lab nor the layer is checked.
    static MpWarCamera& Camera() { return *ZARN_MpLab::I->Find<MpWarCamera>(); }
    /// Where a place of the map is on the screen.
    static Vec2 OnScreen(MpPoint place) {
        // The point is taken at the height of the ground, with nothing added.
        return Vec2(ZARN_MpLab::I->scene.ScreenOf(InRoom(place), 0));
    }
    static void ClickMap(MpPoint place) { Testing::ClickAt(OnScreen(place)); }

    static void DragZoomAndJump();
    static void SteerByKeys();
    static void SendTheGeneral();
    static void FightOutOfView();
    static void Destroy(Data::BuildingID kind);
    static void Talk();
    static void SettleOnAHill();
};

void WarCommandTest::DragZoomAndJump() {
    const Vec2 middle = Vec2(Screen::Size()) / 2.0f;
    const Vec2 aside = middle + Vec2(200, 100);
    constexpr MpPoint kMountains{60, 290};
    const MpPoint bridge = War().kvBridges.front().middle;
    // The list is built before the first LookAt, so its last entry is the view as it was on entry,
    // and the camera ends where it began. The three places test the drag on different ground.
    for (const MpPoint place : {kMountains, bridge, *Camera().KvView()}) {
        Camera().LookAt(place);
        RunFor(1.0f);
        // The ground under the pointer is noted here and must have come along to the pointer's new
        // place after the drag, within 0.2.
        const MpPoint held = *Camera().GroundOf(middle);
        Testing::Drag(middle, aside);
        RunFor(1.0f);
        // The z of the place tells which of the three has failed.
        EXPECT_LT(Distance(*Camera().GroundOf(aside), held), 0.2f) << place.z;
    }

    const float zoom = CameraController::instanse->ZarnZoom();
    Testing::TurnWheel(middle, -2);
    // Two notches back multiply the zoom by 1.24, so 10 would become 12.4.
    EXPECT_NEAR(CameraController::instanse->ZarnZoom(), zoom * 1.24f, 0.01f);

    // An order could only slip through with armies selected, so they are all selected before the
    // click.
    War().armies.SelectAll(true);
    Testing::Click(ZARN_MpLab::I->Find<MpMinimap>()->bfMini);
    const BfMap& map = ZARN_MpLab::I->Find<MpBattlefield>()->match.map;
    // The middle of the minimap stands for the middle of the map, half its length and half its
    // width.
    EXPECT_LT(Distance(*Camera().KvView(), {map.bfL / 2, map.bfW / 2}), 5);
    EXPECT_TRUE(War().orders.kvOrd.empty()) << "it orders nobody to what lies behind the map";
}

void WarCommandTest::SteerByKeys() {
    const auto hero = [] { return ZARN_MpLab::I->hero.pred.Place(); };
    const MpPoint start = hero();
    // The view is put 60 to the side of the hero, so a camera that followed him would give itself
    // away.
    LookAt(start + MpPoint{60, 0});
    const MpPoint view = *Camera().KvView();
    Input::Inject(KeyEvent{.key = Key::S, .down = true});
    RunFor(1.5f);
    Input::Inject(KeyEvent{.key = Key::S, .down = false});
    EXPECT_GT(Distance(hero(), start), 1);
    // Compared exactly. Even a small drift while he walks would fail.
    EXPECT_EQ(*Camera().KvView(), view) << "it is the player's own";
}

void WarCommandTest::SendTheGeneral() {
    const auto hero = [] { return ZARN_MpLab::I->hero.pred.Place(); };
    // The button works in turns. The first press selects him and brings the view to him, the
    // second lets him go, and the third selects him again for the march below.
    Press("kvHero");
    EXPECT_LT(Distance(*Camera().KvView(), hero()), 1);
    Press("kvHero");
    EXPECT_FALSE(War().general.kvHeroSel);
    EXPECT_EQ(TextOf("kvToast"), "Bỏ chọn");
    Press("kvHero");
    ASSERT_TRUE(War().general.kvHeroSel);
    // Choosing him leaves no army selected, and the reverse is checked at the end.
    EXPECT_EQ(War().armies.KvSelCount(), 0);
    const MpPoint start = hero();
    ClickMap(start + kBesideAllSquads);
    PhotographBoth("war_general");
    // Waits until he has really moved, since the order has to go by way of the server.
    PlayUntil([&] { return Distance(hero(), start) > 2; });

    War().armies.SelectAll(true);
    RunFrames(2);
    EXPECT_FALSE(War().general.kvHeroSel) << "an army takes his place";
}

/// The general's blows stop the clock only before the player's eyes.
void WarCommandTest::FightOutOfView() {
    ZARN_MpLab& lab = *ZARN_MpLab::I;
    // The player's own entity both strikes and is struck, so no second fighter is needed.
    const RoomEvent blow{.kind = MpCodes::EV_HIT,
                         .source = static_cast<std::uint8_t>(lab.link.myEnt),
                         .target = static_cast<std::uint8_t>(lab.link.myEnt),
                         .a = 30};
    // With the view 60 away from him there must be no stop, and with the view on him exactly one.
    for (const auto& [away, stops] : {std::pair(60.0f, 0), {0.0f, 1}}) {
        LookAt(lab.hero.pred.Place() + MpPoint{away, 0});
        // The counter runs on for the whole game, so only its growth is compared.
        const int before = ZARN_HitStop::Stops;
        lab.AnyLayer([&](MpLayer& layer) {
            layer.Happened(blow, 0);
            // No layer claims the blow, so the others hear of it as well.
            return false;
        });
        EXPECT_EQ(ZARN_HitStop::Stops - before, stops) << away;
    }
}

/// In the player's own village.
void WarCommandTest::Destroy(Data::BuildingID kind) {
    for (const auto& [plot, village] : Villages().villages) {
        // Mine() gives a village without its plot number, so the plot is found by comparing
        // addresses.
        if (&village == Villages().Mine()) {
            WarBuildingsTail told{.plot = static_cast<std::uint8_t>(plot)};
            // The tail needs an entry for each building in the order of blds, so those that stay
            // are listed too, with 100.
            for (const ZARN_KvVillage::Bld& building : village.blds) {
                told.buildings.push_back(building.id == kind ? WarBuildingsTail::kDestroyed : 100);
            }
            return Tell(told);
        }
    }
}

void WarCommandTest::Talk() {
    KvProbes::KvTestChat(/*quick=*/true);
    RunFor(0.3f);
    PhotographBoth("war_chat");
    Press("quick/q2");
    EXPECT_TRUE(ShowsText("Bạn:</color> Phá tường!"));
    EXPECT_FALSE(Showing("kvChat/quick"));

    const Handle<InputField> field = Showing("kvChat/body/kvChatInput")->Get<InputField>();
    // The field tells the outcome: it keeps a text that was refused and is emptied by one that was
    // sent. The second press works because a second has passed since the phrase.
    field->SetText("Giữ cầu bên trái");
    Press("kvChatSend");
    EXPECT_EQ(field->Text(), "Giữ cầu bên trái") << "too soon after the phrase";
    RunFor(1.0f);
    Press("kvChatSend");
    EXPECT_EQ(field->Text(), "");
    EXPECT_TRUE(ShowsText("Giữ cầu bên trái"));
}

/// A town whose corners lie beyond the level ground of its plot.
void WarCommandTest::SettleOnAHill() {
    constexpr int kHighest = 3;
    WarPlotTail told{.plot = kHighest, .name = "Ai"};
    for (const Data::BuildingID id : {Data::BuildingID::goldmine, Data::BuildingID::wall}) {
        // Three corners of the town, each with a mine and a wall, make six entries. Mines take 3
        // by 3 cells, walls a single one.
        for (const auto& [x, y] : {std::pair<std::uint8_t, std::uint8_t>(1, 1), {41, 1}, {1, 41}}) {
            const std::uint8_t size = id == Data::BuildingID::wall ? 1 : 3;
            told.buildings.push_back({static_cast<std::uint8_t>(id), 4, x, y, size, size});
        }
    }
    Tell(told);
    // The village is put up again from the new plan, and its pieces may be looked at only when
    // that is done.
    PlayUntil([] { return Villages().AreBuilt(); });

    const WarVillage& village = Villages().villages.at(kHighest);
    // Walls are kept apart from blds, so their pieces are fetched first and the three mines are
    // added to them.
    std::vector<Handle<Node>> pieces = village.walls.Pieces();
    EXPECT_EQ(pieces.size(), 3U);
    for (const ZARN_KvVillage::Bld& building : village.blds) {
        pieces.push_back(building.t);
    }
    float steepest = 0;
    for (const Handle<Node>& piece : pieces) {
        const Vec3 at = ZARN_MpLab::I->scene.root->ToLocal(piece->Position());
        // Each piece must stand on the ground under itself and not at the level of the plot.
        EXPECT_NEAR(at.y, War().land.kvG->HeightAt(at.x, at.z), 0.05f) << piece->Name();
        steepest = std::max(steepest, std::abs(at.y - War().land.kvG->Plots[kHighest].y));
    }
    // Without a real slope the check above would prove nothing, so at least one piece has to lie
    // more than 2 above or below the plot.
    EXPECT_GT(steepest, 2);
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
    // The squad is there only when the server has told of it.
    PlayUntil([&] { return War().squads.kvSqMine.size() == squads + 1; });
    // Troops depend on the building that makes them. With the barracks gone, u1 is refused and the
    // toast says why.
    Destroy(Data::BuildingID::barracks);
    Press("kvBuy/u1");
    EXPECT_EQ(TextOf("kvToast"), "Nhà làm Cung thủ đã sập");
    Press("kvBuy/close");

    Press("kvOrg");
    RunFrames(2);
    Press("row0/plus");
    RunFor(1);  // a card that has just changed still means the army that it showed before
    PhotographBoth("war_organiser");
    Press("kvOrg/x");
    Press("army1");
    RunFor(0.5f);
    // Checked before army 1 is looked up, which would throw if it did not exist.
    ASSERT_EQ(War().armies.KvSelCount(), 1);
    const KvArmy& army = War().armies.kvArmies.at(1);
    EXPECT_TRUE(army.sel);
    Press("kvBuyQ");
    // The shop is open above a selected army, and Escape must close only the shop.
    Input::InjectKeyStroke(Key::Escape);
    RunFrames(2);
    EXPECT_FALSE(Showing("kvBuy"));
    EXPECT_TRUE(army.sel) << "the key was for what lay on top";

    const MpPoint start = *KvArmyCenter(army, War().squads);
    ZARN_MpLab::I->Find<MpWarCamera>()->LookAt(start);
    RunFor(1.0f);
    // A press that is abandoned instead of released must not count as a click, so no order may
    // follow.
    Testing::PressMouse(OnScreen(start + kBesideAllSquads));
    Testing::AbandonMouse(OnScreen(start + kBesideAllSquads));
    RunFrames();
    EXPECT_TRUE(War().orders.kvOrd.empty());
    for (int click = 0; click < 2; ++click) {
        // Each frame takes 0.6 seconds here, so a quick click looks as if the button had been
        // held. It must still give a plain order.
        const FixedStep slow(0.6f);
        ClickMap(start + kBesideAllSquads);
        ASSERT_EQ(War().orders.kvOrd.size(), army.sids.size());
        // One point in the way after the second click, too: it replaces the first order and does
        // not add to it.
        EXPECT_EQ(War().orders.kvOrd.begin()->second.way.size(), 1U) << "no finger has rested";
    }
    RunFor(0.5f);
    PhotographBoth("war_orders");

    // A copy, since the lab and its armies are gone for a while below.
    const std::vector<int> sids = army.sids;
    // The phrases are opened before the cut, so that one can be pressed without a connection.
    Press("kvChatQ");
    Client::instance()->Disconnect();
    RunFrames(2);
    EXPECT_EQ(TextOf("kvTop"), "ĐANG NỐI LẠI…");
    Press("quick/q2");
    EXPECT_TRUE(Showing("kvChat/quick")) << "nobody has heard the phrase";
    // Cleared by the test, so the wait below ends only when the server has told the squads again.
    War().squads.kvSqMine.clear();
    PlayUntil([] { return !War().squads.kvSqMine.empty(); });
    EXPECT_EQ(War().armies.kvArmies.at(1).sids, sids) << "whoever was cut off still has it";

    // Copied before Exit, for it has to lead back to the very same war.
    const std::string key = *ZARN_MpLab::KeyOverride;
    const BfMap& map = ZARN_MpLab::I->Find<MpBattlefield>()->match.map;
    // Mirrored along the length of the map: from 10 on a map of 100 it would be 90. The march is
    // so long that it is still under way after the return.
    const MpPoint far{map.bfL - start.x, start.z};
    ZARN_MpLab::I->Find<MpWarCommander>()->KvOrder(sids.front(), far);
    ZARN_MpLab::Exit();
    AwaitSync();
    RunFor(3.0f);
    EnterWorldRoom(key);
    AwaitWar();
    EXPECT_EQ(War().armies.kvArmies.at(1).sids, sids) << "whoever left and came back, too";
    // The order is looked up next and has to be there.
    ASSERT_TRUE(War().orders.kvOrd.contains(sids.front()));
    EXPECT_EQ(War().orders.kvOrd.at(sids.front()).to, far) << "the march goes on";

    // When the war is gone in the meantime, another begins.
    LookAt({0, 0});
    War().armies.SelectAll(true);
    const int plot = VillageTargets::OwnPlot(*ZARN_MpLab::I);
    // A wall of his own is told as fallen, as a trace of the old war that the new one must not
    // take over.
    Tell(WarWallsTail{.plot = static_cast<std::uint8_t>(plot), .fallen = {0}});
    // The reconnection follows this key and so ends in another room.
    ZARN_MpLab::KeyOverride = "another@kv";
    Client::instance()->Disconnect();
    // Leaving and coming back has made a new lab, whose count starts at zero, so the earlier cut
    // is not in it.
    PlayUntil([] { return ZARN_MpLab::I->link.reconnects == 1; });
    EXPECT_TRUE(Villages().villages.at(plot).kvWallDown.empty());
    EXPECT_EQ(War().armies.KvSelCount(), 0);
    // The origin was the view set just before, so any other place means that the new war has
    // chosen its own.
    EXPECT_NE(Camera().KvView(), MpPoint());
}

/// One war for all of it: twenty villages take their time to build.
TEST_F(WarCommandTest, LooksRoundSendsTheGeneralAndTalks) {
    EnterWar();
    DragZoomAndJump();
    SteerByKeys();
    // Armies are still selected from the jump on the minimap, which gives this step something to
    // drop.
    SendTheGeneral();
    FightOutOfView();
    Talk();
    // It replaces the town on plot 3 and therefore comes last.
    SettleOnAHill();
}

class WarFights : public Testing::WarTest {
protected:
    // Expects an active label of this name and does not check for it.
    static std::string TextOf(const std::string& label) {
        return Node::FindActive(label)->Get<Label>()->Text();
    }
};

TEST_F(WarFights, CartsArePointedAtAlliesCallForHelpAndBridgesBreak) {
    EnterWar();
    ZARN_MpLab& lab = *ZARN_MpLab::I;
    const auto own = static_cast<std::uint8_t>(lab.link.myTeam);
    const auto foe = static_cast<std::uint8_t>(1 - own);
    std::vector<KvBridge>& bridges = War().kvBridges;
    KvBridge& bridge = bridges.front();

    // Along the bridge, 5 beyond its end, so the cart stands on the land.
    const MpPoint bank = bridge.middle + bridge.along * (bridge.half + 5);
    LookAt(bank);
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
    // Telling it within the condition puts the carts back before each look for the arrow.
    PlayUntil([&] {
        Tell(WarCartsTail{.carts = {{.at = bank, .team = own, .hp = 88},
                                    {.at = {400, 200}, .team = foe, .hp = 100}}});
        return bool(Node::FindActive(ownArrow));
    });
    EXPECT_TRUE(TextOf(ownArrow).ends_with("88% máu"));
    EXPECT_TRUE(TextOf(fmt::format("kvCartArrow{}Lbl", foe)).ends_with(" m"));

    const auto isAllys = [&](const auto& entry) {
        return !entry.second.mine && War().land.kvG->PlotTeam[entry.first] == own;
    };
    const auto& villages = Villages().villages;
    // Each search starts behind the last find, so the three allied villages differ. The test
    // relies on the side having that many besides the player's own.
    const auto ally = std::ranges::find_if(villages, isAllys);
    const auto another = std::find_if(std::next(ally), villages.end(), isAllys);
    const int third = std::find_if(std::next(another), villages.end(), isAllys)->first;
    const auto attack = [&](int plot) {
        // The code of a hall counts plots from one: plot 3 is CODE_BLD + 4.
        const int hall = BfCodes::CODE_BLD + plot + 1;
        Testing::BattlefieldTest::Tell(
            {.events = {{.type = BfCodes::BE_HITB, .b = static_cast<std::int16_t>(hall)}}});
        RunFrames(2);
    };
    // True when the attack has put up the warning with the village's health.
    const auto isAttacked = [&](int plot) {
        attack(plot);
        return ShowsText("ĐANG BỊ ĐÁNH! (100%)");
    };
    EXPECT_TRUE(isAttacked(ally->first));
    const std::string alarm = TextOf("kvToast");
    EXPECT_TRUE(alarm.starts_with("Làng ")) << alarm;
    attack(another->first);
    EXPECT_EQ(TextOf("kvToast"), alarm) << "a tap leads to the village that was read";
    // By now the line is empty, yet a click on it must still lead to the village that it named.
    RunFor(2.6f);
    EXPECT_EQ(TextOf("kvToast"), "");
    Testing::Click(Node::FindActive("kvToast"));
    EXPECT_LT(
        Distance(*lab.Find<MpWarCamera>()->KvView(), War().land.kvG->Plots[ally->first].Ground()),
        5)
        << "a click that comes an instant late";
    // About six seconds after the first alarm the same village is still kept quiet. The other
    // one's alarm was held back before, so it may sound now.
    RunFor(3.5f);
    EXPECT_FALSE(isAttacked(ally->first)) << "not again so soon";
    EXPECT_TRUE(isAttacked(another->first));
    // The view is moved to the bridge, so that a jump to the village can be seen.
    lab.Find<MpWarCamera>()->LookAt(bridge.middle);
    const MpPoint elsewhere = *lab.Find<MpWarCamera>()->KvView();
    // The new line replaces the alarm just before the click. Right after the change, the click
    // still goes to the alarm's village.
    lab.Find<MpWarToast>()->KvToast("Bỏ chọn");
    Testing::Click(Node::FindActive("kvToast"));
    EXPECT_GT(Distance(*lab.Find<MpWarCamera>()->KvView(), elsewhere), 5)
        << "it was meant for the alarm";
    // After this time the click belongs to the new line, which leads nowhere and so must let the
    // press through to the map.
    RunFor(0.6f);
    ASSERT_EQ(TextOf("kvToast"), "Bỏ chọn");
    const Vec2 line = Testing::CenterOf(Node::FindActive("kvToast"));
    Testing::PressMouse(line);
    EXPECT_FALSE(EventSystem::TookPress(kMousePointer)) << "it is meant for the map";
    Testing::ReleaseMouse(line);

    // Shown afresh, so that its time to be read starts again.
    lab.Find<MpWarToast>()->KvToast("Bỏ chọn");
    attack(third);
    EXPECT_EQ(TextOf("kvToast"), "Bỏ chọn") << "it has yet to be read";
    // Each attack runs two frames, so time passes in the loop until the alarm for his own village
    // takes over.
    while (TextOf("kvToast") == "Bỏ chọn") {
        attack(VillageTargets::OwnPlot(lab));
    }
    EXPECT_TRUE(TextOf("kvToast").starts_with("LÀNG CỦA BẠN")) << "this does not wait so long";

    // The bridge's axis turned by 90 degrees, 4.5 to the side, is beyond the deck, where a blow
    // does nothing.
    const MpPoint beside = bridge.middle + MpPoint{-bridge.along.z, bridge.along.x} * 4.5f;
    EXPECT_FALSE(KvBridgeHit(lab, bridges, beside));
    LookAt(bridge.middle);
    // Measures on the screen how far a point 2 above the feet lies over them. It must come out the
    // same in the middle of the deck and 1.5 towards its edge.
    const auto risesBy = [&](float towardTheEdge) {
        const Vec3 feet = InRoom(bridge.middle) + kForward * towardTheEdge;
        return lab.scene.ScreenOf(feet, 2).y - lab.scene.ScreenOf(feet, 0).y;
    };
    EXPECT_NEAR(risesBy(1.5f), risesBy(0), 1) << "a name leaps up where the deck ends";
    // One strike a round. The number needed is checked against KV_BRIDGE_HITS afterwards.
    while (!bridge.IsBroken()) {
        EXPECT_TRUE(KvBridgeHit(lab, bridges, bridge.middle));
        RunFor(0.3f);
        Photograph(fmt::format("war_bridge_{}", bridge.hits));
    }
    EXPECT_EQ(bridge.hits, KV_BRIDGE_HITS);
    EXPECT_GE(KvProbes::KvBridgeDown(), 1);
    RunFor(1.4f);
    std::vector<BfNpcState> crossing;
    for (int i = 0; i < 9; ++i) {
        // The factor runs from -1 to 1 in steps of 0.25, so nine soldiers are spread from one end
        // of the bridge to the other, with i = 4 in the middle.
        const MpPoint at = bridge.middle + bridge.along * (bridge.half * (0.25f * i - 1));
        crossing.push_back({.id = static_cast<std::int16_t>(WarSoldierId::Of(0, 40 + i)),
                            .kindAndTeam = BfCodes::BK_MELEE,
                            .x = ToBfUnits(at.x),
                            .z = ToBfUnits(at.z),
                            .health = 200});
    }
    // Told before each frame, so they are still there when the picture is taken.
    for (int i = 0; i < 10; ++i) {
        Testing::BattlefieldTest::Tell({.npcs = crossing});  // the server says that nobody is there
        RunFrames();
    }
    Photograph("war_bridge_broken");
    EXPECT_FALSE(KvBridgeHit(lab, bridges, bridge.middle)) << "there is nothing to strike";
}

TEST_F(WarFights, ScenariosCanStageWhatTheyFilm) {
    using namespace KvProbes;
    // Outside a war the probes must answer harmlessly, with a dash or an empty result.
    EXPECT_EQ(KvStats(), "-");
    EXPECT_FALSE(KvFightSpot());
    EnterWar();
    RunFor(1);
    EXPECT_TRUE(KvStats().starts_with("kv=True npc="));
    EXPECT_TRUE(KvFightSpot());
    ASSERT_TRUE(KvTestSiegeShot());
    // The shot has to be in flight still, so the count at the end of the line is not zero.
    EXPECT_FALSE(KvStats().ends_with("ten_bay=0")) << KvStats();
    EXPECT_TRUE(KvTestBlast());
    ASSERT_TRUE(KvTestHallBurn());
    LookAt(OnFloor(*KvTestHallBurn()));
    RunFor(6);
    Photograph("war_hall_burns");
    const std::optional<Vec3> shore = KvTestSeaView();
    // The place is read on the next line, which needs a value.
    ASSERT_TRUE(shore);
    LookAt(OnFloor(*shore));
    Photograph("war_sea");
    const std::optional<Vec3> ford = KvTestWade();
    ASSERT_TRUE(ford);
    // The ford's ground lies under the level of the sea, so whoever crosses there wades.
    EXPECT_LT(War().land.kvG->HeightAt(ford->x, ford->z), War().land.kvG->SeaLevel);
    // Staging the crossing gives orders to squads, which must be on record.
    EXPECT_FALSE(War().orders.kvOrd.empty());
}

}  // namespace

}  // namespace Orvessa::Keepwright
