/*
 * Pins down how a unit's drawn figure picks its action, direction, frame and sorting order. The
 * first test drives the sprite driver directly; the next two put a unit skin and a guard skin on
 * top and look at the result through the same driver. The last one concerns the hero slot's layout
 * alone. Frames are stepped by hand, so each check depends on the time run before it.
 */
#include "engine/ui/canvas.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "sprites/skins/hero_slot.hpp"
#include "sprites/skins/unit_skin.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/sim/builders.hpp"
#include "tests/support/sprites/sprite_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Driver = Testing::SpriteTest;

const std::string kSoldier = "TEMP_TROOP_DAO_01";

TEST_F(Driver, AOneShotPlaysOutBeforeTheNewLoopAndACorpseKeepsItsLastFrame) {
    const Handle<Node> host = NodeAt({0, 2});
    host->SetLocalScale({2, 0.5f, 1});
    // An unknown visual yields an empty handle and must not leave a half-built child under the
    // host.
    EXPECT_FALSE(ZARN_DirSprite::Attach(host, "NOBODY"));
    EXPECT_EQ(host->ChildCount(), 0);

    const auto driver = ZARN_DirSprite::Attach(host, kSoldier);
    // The host's y scale of 0.5 does not show in the figure's world height. The order comes from
    // the height on screen: 5000 - 100 * 2 = 4800.
    EXPECT_NEAR(driver->GetNode()->WorldScale().y, 1.56f * 0.95f, 1e-4f);
    EXPECT_EQ(driver->Renderer()->sortingOrder, 4800);

    driver->PlayOnce("sk01");
    // A one-shot that does not start still counts as a request, but neither as a one-shot nor as
    // playing.
    EXPECT_TRUE(driver->RequestCount == 1 && driver->OnceCount == 0 && !driver->PlayingOnce());

    driver->FaceScreen({1, 0});
    // A zero direction has no sector, so the figure keeps facing right, sector 6.
    driver->FaceScreen({0, 0});
    driver->PlayOnceFrom("at01", 2);
    driver->SetLoop("wlk");
    RunFrames();
    // Frames lie direction by direction, eight to each here: sector 6 from frame 2 is index 50.
    // The loop set meanwhile has to wait for the one-shot.
    EXPECT_EQ(driver->CurFrameIndex(), 6 * 8 + 2);
    EXPECT_EQ(driver->RequestCount, 1);
    RunFor(0.44f);
    EXPECT_EQ(driver->Current(), "at01");
    RunFor(0.08f);
    EXPECT_EQ(driver->Current(), "wlk");

    driver->destroyAfterOnce = true;
    driver->PlayOnce("die");
    RunFor(2);
    // The last frame of sector 6 is 6 * 8 + 7 = 55. The driver switches itself off, while the
    // renderer stays on to show the corpse.
    EXPECT_EQ(driver->CurFrameIndex(), 6 * 8 + 7);
    EXPECT_TRUE(!driver->Enabled() && driver->Renderer()->Enabled());
}

TEST_F(Driver, AUnitWalksOnlyWhenItMeansToAndShrugsOffHitsWhileItAttacks) {
    const Handle<Node> unit = NodeAt({0, 0});
    const auto driver = ZARN_DirSprite::Attach(unit, kSoldier);
    const auto skin = unit->Add<ZARN_UnitSkin>();
    bool isMoving = false;
    skin->Setup([&] { return isMoving; }, driver, kSoldier);

    Walk(unit, {-1, 0}, 0.1f);
    // The node is pushed left, but the callback denies moving, so neither action nor direction
    // follows.
    EXPECT_TRUE(driver->Current() == "st01" && driver->Dir() == 5);
    isMoving = true;
    Walk(unit, {-1, 0}, 0.1f);
    EXPECT_TRUE(driver->Current() == "wlk" && driver->Dir() == 2);

    skin->Attack({0, -9, 0});
    RunFor(0.5f);
    skin->Hit();
    // The hit comes 0.5 s into the attack and is dropped; the one 0.3 s later finds the attack
    // over and plays.
    EXPECT_TRUE(driver->Current() == "at01" && driver->Dir() == 0);
    RunFor(0.3f);
    skin->Hit();
    skin->Flash();
    RunFrames();
    EXPECT_TRUE(driver->Current() == "bat" && driver->Renderer()->color != kWhite);
    RunFor(0.5f);
    // The callback still says moving, but the node stands still, and so the figure rests.
    EXPECT_TRUE(driver->Current() == "st01" && driver->Renderer()->color == kWhite);
}

TEST_F(Driver, AMasterFollowsItsBuildingWithItsNameAndHealthBar) {
    const std::shared_ptr<Battle> battle = Samples::StartBattle({Samples::Master(20, 20)});
    Sim::Building& master = battle->_buildings.at(0);
    Stage::ShowBattle({.battle = battle, .simToWorld = [](Sim::BattleVector2 point) {
                           return Vec3(point.x, point.y, 0);
                       }});
    const Handle<Node> building = NodeAt({1, 1});
    const auto driver = ZARN_DirSprite::Attach(building, kSoldier);
    const auto skin = building->Add<ZARN_GuardSkin>();
    skin->Setup(driver, kSoldier, 1, 0);
    skin->Label("Lê Lợi");
    Vec3 bar;
    skin->placeHealthBar = [&](Vec3 point) { bar = point; };
    RunFrames();

    master.zarnMoving = true;
    master.worldCenterPosition.x += 2;
    RunFor(0.1f);
    EXPECT_TRUE(driver->Current() == "wlk" && skin->Dir() == 6);
    RunFor(1);
    EXPECT_EQ(driver->Current(), "st01");
    // The node started at x 1 and the simulation moved by 2, so bar and name end at x 3.
    EXPECT_LT(Distance(bar, {3, 2.7f, 0}), 0.01f);
    EXPECT_LT(Distance(building->Find("~ZARN_Name")->Position(), {3, 2.9f, 0}), 0.01f);

    const Handle<Node> figure = driver->GetNode();
    figure->SetPosition(figure->Position() - kUp * 0.5f);
    RunFrames(3);
    EXPECT_NEAR(figure->Position().y, 0.5f, 0.01f) << "a skill that pulls it down was undone";

    Stage::CloseBattle();
    RunFor(0.5f);
    EXPECT_NEAR(figure->Position().x, 3, 0.01f);
}

TEST_F(Driver, TheHeroSlotPushesItsBarOntoTheScreenAndBlanksPlainLabels) {
    const Handle<Canvas> canvas = Node::Create("Canvas")->Add<Canvas>();
    const Handle<LayoutRect> bar = AddRect(canvas, "Bar");
    bar->SetAnchoredPosition({-700, 0});
    const auto slot = AddWidget<ZARN_HeroSlot>(bar, "Slot");
    const Handle<LayoutRect> frame = AddRect(slot, "~ZARN_HeroFrame");
    const auto count = AddWidget<Label>(slot, "Count", {}, "x1");
    const auto name = AddWidget<Label>(slot, "~ZARN_HeroLbl", {}, "Hero");
    RunFrames(3);
    // The bar starts 700 left of its anchor; it is shifted until the frame's left edge is 6 inside
    // the screen.
    EXPECT_NEAR(frame->WorldRect().x, 6, 0.01f);
    EXPECT_EQ(count->Text() + name->Text(), "Hero");
}

}  // namespace
}  // namespace Orvessa::Keepwright
