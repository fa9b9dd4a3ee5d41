/*
 * Runs a swing with the trail and spark effects and checks what they draw and when. The fixture
 * launches with chosen options, deploys a hero and starts its action; the tests then move
 * simulated time to a moment of the swing and read the trail mesh, the spark emitter, the flash or
 * the struck building. The options put the contact at 0.64 s, and the waits in the tests are
 * measured against that moment.
 */
#include "heroes/blade/legacy_fx.hpp"

#include "figures/hits/sprite_reactions.hpp"
#include "heroes/blade/building_contact.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class LegacyBlow : public HeroTest {
protected:
    /// The modular hero stands in for a model of the second motion set.
    static Hero Attacker(const std::string& fxMode) {
        Launch({"-zarn3dmotion", "m2", "-zarncoreseq", "", "-zarn3dcontact", "0.64", "-zarn3dfx",
                fxMode});
        const Hero hero = Deploy();
        RunFrames(2);
        hero->Rig().action.Start();
        return hero;
    }

    static Handle<MeshRenderer> Part(Hero hero, std::string_view name) {
        return hero->Rig().room.GetNode()->Find<MeshRenderer>(name);
    }
};

TEST_F(LegacyBlow, TheOptionDecidesWhenTheTrailIsDrawnAndWhetherSparksFly) {
    const struct {
        const char* fxMode;
        bool trailsInWindup, trailsInStrike, sparks;
    } cases[] = {{"", true, true, false}, {"0", false, false, false}, {"1", false, true, true}};
    for (const auto& c : cases) {
        const Hero hero = Attacker(c.fxMode);
        const Ref<Mesh> trail = Part(hero, "~ZARN3D_Trail")->mesh;
        // The counter is static and goes on from hero to hero, so the case looks at its growth
        // from here.
        const int contacts = LegacyFx::FxContacts;
        RunFor(0.44f);
        EXPECT_EQ(trail->VertexCount() > 0, c.trailsInWindup) << c.fxMode;
        // 0.44 + 0.22 = 0.66 s, just past the contact, so sparks that were thrown are still alive.
        RunFor(0.22f);
        EXPECT_EQ(trail->VertexCount() > 0, c.trailsInStrike) << c.fxMode;
        const Handle<ParticleSystem> sparks = hero->Layers().legacyFx->fxSpark;
        EXPECT_EQ(sparks && sparks->ParticleCount() == 20, c.sparks) << c.fxMode;
        RunFor(0.6f);
        EXPECT_EQ(trail->VertexCount(), 0) << c.fxMode;
        EXPECT_EQ(LegacyFx::FxContacts - contacts, c.sparks ? 1 : 0) << c.fxMode;
    }
}

TEST_F(LegacyBlow, TheStruckBuildingFlashesWithTheBladeUnlessItsHitIsStale) {
    const Hero hero = Attacker("1");
    // With the swing cut, the contact under test is the one called by hand below.
    hero->Rig().action.Cut();
    // The two waits lie on either side of 1.5 s, the age from which an expected hit is stale.
    for (const float delay : {1.4f, 1.6f}) {
        const Handle<Node> building = Node::Create("Building");
        building->Add<SpriteRenderer>();
        PendingHit::Expect(building);
        RunFor(delay);
        hero->Layers().legacyFx->Contact();
        EXPECT_EQ(static_cast<bool>(building->Get<HitFlash>()), delay < 1.5f);
        RunFor(0.1f);
        EXPECT_TRUE(Part(hero, "~ZARN3D_Flash")->Enabled());
        RunFor(0.06f);
        EXPECT_FALSE(Part(hero, "~ZARN3D_Flash")->Enabled());
    }
}

TEST_F(LegacyBlow, SparksFlyTheWayThatTheBladeSwings) {
    const Hero hero = Attacker("1");
    const HeroRig& rig = hero->Rig();
    Vec3 swing(0);
    for (int frame = 0; frame < 60 && !rig.action.contactDone; ++frame) {
        const Vec3 before = rig.marks.tipT->Position();
        RunFrames();
        // Keeps the last step before the contact frame; the contact frame itself is left out.
        swing = rig.action.contactDone ? swing : rig.marks.tipT->Position() - before;
    }
    Vec3 flight(0);
    for (const Particle& spark : hero->Layers().legacyFx->fxSpark->Particles()) {
        flight += spark.velocity;
    }
    // 0.7 is about the cosine of 45 degrees, the widest angle allowed between the sparks' mean
    // flight and the blade's path.
    EXPECT_GT(Dot(Normalized(flight), Normalized(swing)), 0.7f);
}

TEST_F(LegacyBlow, AWeaponWithoutItsRootMarkLeavesNoTrailButStillSparks) {
    const Hero hero = Attacker("1");
    hero->Rig().marks.rootT->DestroyNow();
    RunFor(0.66f);
    EXPECT_EQ(Part(hero, "~ZARN3D_Trail")->mesh->VertexCount(), 0);
    EXPECT_GT(hero->Layers().legacyFx->fxSpark->ParticleCount(), 0);
}

}  // namespace
}  // namespace Orvessa::Testing
