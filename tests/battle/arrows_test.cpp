// 3D arrows in a raid.
#include "effects/install.hpp"
#include "effects/shots/arrow_3d.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/registry.hpp"
#include "stage/raid.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "world3d/install.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// Checks that arrows shot in a raid are drawn in 3D in place of their flat sprites, follow a
// moving target, stick for a while and are gone when the raid is over. First it fires four shots
// by hand at an empty node and reads the counters. Then it lands archers and waits for a real
// volley to photograph. The counters run on through the test, so the checks depend on their order.
class Arrows : public Testing::RaidTest {
protected:
    void InstallModules() override {
        // The raid's own modules go in first, then the 3D world, and last the effects, whose
        // arrows are drawn in it.
        RaidTest::InstallModules();
        InstallWorld3D();
        InstallEffects();
    }

    /// A flat shot from the origin, which takes about half a second.
    static Handle<Renderer> Fire(std::string name, Shot shot) {
        const Handle<Node> node = Node::Create(std::move(name));
        shot.projectile = node->Add<UI_Projectile>();
        shot.speed = 4;
        shot.projectile->Initialize(Vec3(0), shot.aim, shot.speed);
        // The sprite has to be on the node before the shot is announced, because a 3D arrow takes
        // over by switching it off. The caller reads from it which of the two is drawn.
        const Handle<Renderer> sprite = node->Add<SpriteRenderer>();
        UI_Projectile::fired.Raise(shot);
        return sprite;
    }
};

TEST_F(Arrows, TakeThePlaceOfFlatOnesFollowTheirTargetAndStickInBuildings) {
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/3);
    Search();
    const Handle<Node> target = Node::Create("target");
    target->SetPosition({2, 0, 0});
    // The stone and the arrow of a thuatsi keep their flat sprites; the other two, one of them
    // from a tower, are replaced.
    EXPECT_TRUE(Fire("Shot_stone", {.aim = target})->Enabled());
    EXPECT_TRUE(Fire("Shot_arrow", {.aim = target, .kind = Data::UnitID::thuatsi})->Enabled());
    EXPECT_FALSE(Fire("Shot_Arrow", {.aim = target})->Enabled());
    EXPECT_FALSE(Fire("Shot_arrow", {.aim = target, .fromTower = true})->Enabled());

    RunFor(0.2f);
    // The target moves after 0.2 of the half second of flight, so an arrow aimed only once would
    // miss it.
    target->SetPosition({2, 1, 0});
    RunFor(1);
    EXPECT_EQ(ZARN_Arrow3D::Line(), "[ARROW3D] made 2 (thap 1) impacts 2 stuck 1 skipped 1");
    ASSERT_EQ(ZARN_Arrow3D::Live().size(), 1u);
    const Vec3 tip = ZARN_Arrow3D::Live().front()->GetNode()->Position();
    // The arrow left sticking must be near where the target is now, not where it was when the shot
    // was fired.
    EXPECT_LT(Length(Vec2(ZARN_World3D::To2D(tip) - target->Position())), 0.3f);
    RunFor(1.3f);
    EXPECT_TRUE(ZARN_Arrow3D::Live().empty());

    constexpr Int2 kLanding{12, 14};
    LookAt(kLanding, 6);
    RunFor(1);
    Deploy(Data::UnitID::archer, kLanding, 6);
    // Waits for arrows both stuck and in the air, so that the picture shows the two together.
    FightUntil([] { return ZARN_Arrow3D::Stuck > 6 && std::ranges::any_of(ZARN_Arrow3D::Live(), &ArrowFlight::InFlight); });
    LookAt(kLanding, 2.5f);
    Photograph("arrows");

    Stage::RaidHooks::surrender();
    Stage::RaidHooks::closeBattle();
    RunFrames();
    // Closing the battle must clear the arrows still flying or stuck, without waiting for their
    // time to run out.
    EXPECT_TRUE(ZARN_Arrow3D::Live().empty());
}

}  // namespace
}  // namespace Orvessa::Keepwright
