/*
 * Plays the effects of a war into one scene node and checks that they appear, lie where they
 * should and go away again. Living() counts that node's children, so a test sees an effect come
 * and go without knowing its parts. Most tests also place a camera and take pictures at chosen
 * moments. The last one plays many hits without letting time pass, to reach the limit on how many
 * are shown.
 */
#include "engine/scene/registry.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"
#include "realtime/war/effects/kv_impact_fx.hpp"
#include "tests/support/realtime/war_scene_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class WarEffectsTest : public Testing::WarSceneTest {
protected:
    WarSpot At(float x, float z) { return {scene, OnGround(x, z), 1}; }
    int Living() const { return Count(scene->Children()); }

    // This is set up right after the base class is constructed, so root has to exist by then.
    Handle<Node> scene = Node::Create("effects", root);
};

TEST_F(WarEffectsTest, EachShowsOnTheGroundAndLeavesNothingBehind) {
    ShowGround();
    const WarSpot land = At(128, 70);
    // The river spot has its height written out as 0, since OnGround() would give the height of
    // the land there.
    const WarSpot river{scene, {253, 0, 142}, 1};
    const struct {
        const char* name;
        WarSpot spot;
        float distance;
        std::function<void(const WarSpot&)> play;
    } effects[] = {
        {"blast", land, 16, [](const WarSpot& s) { ZARN_KvFireFx::Blast(s, 1); }},
        {"magic", land, 6, [](const WarSpot& s) { ZARN_KvFireFx::MagicHit(s, false); }},
        {"heal", land, 6, [](const WarSpot& s) { ZARN_KvFireFx::MagicHit(s, true); }},
        {"melee", land, 6, [](const WarSpot& s) { ZARN_KvImpactFx::MeleeHit(s, true); }},
        {"arrow", land, 5, [](const WarSpot& s) { ZARN_KvImpactFx::ArrowHit(s); }},
        {"building_hit", land, 14, [](const WarSpot& s) { ZARN_KvImpactFx::BuildingHit(s, 4); }},
        {"collapse", land, 26, [](const WarSpot& s) { ZARN_KvImpactFx::BuildingCollapse(s, 7); }},
        {"splash", river, 16, [](const WarSpot& s) { ZARN_KvFireFx::Splash(s, 1, true); }},
    };
    for (const auto& effect : effects) {
        // The direction is about one unit long, so distance is close to the real distance of the
        // camera: 16 gives 16.1.
        LookFrom(effect.spot.at + Vec3(0.3f, 0.6f, -0.75f) * effect.distance, effect.spot.at);
        effect.play(effect.spot);
        EXPECT_GT(Living(), 0);
        // The waits add up, so the pictures show the effect after 0.15, 0.5 and 1.7 seconds.
        for (const auto& [moment, seconds] : {std::pair("1", 0.15f), {"2", 0.35f}, {"3", 1.2f}}) {
            RunFor(seconds);
            Photograph(fmt::format("war_fx_{}_{}", effect.name, moment));
        }
        // The scene must be empty before the next effect, or its remains would satisfy the check
        // that something is living.
        RunFor(41);
        EXPECT_EQ(Living(), 0) << effect.name;
    }
}

TEST_F(WarEffectsTest, AMarkLiesOnASlopeAndNeverOnWater) {
    constexpr float kWidth = 4.5f;
    ShowGround();
    const auto crack = [&](float x, float z) -> Handle<Node> {
        WarSpot spot = At(x, z);
        spot.at += kUp * 0.3f;  // as high as a stone bursts
        spot.land = ground.get();
        ZARN_KvImpactFx::Crack(spot, kWidth, 40);
        // The newest child is taken to be the mark. This holds only while a refused mark leaves
        // the scene empty, which is why the ford is tried before the hill.
        return Living() > 0 ? scene->Children().back() : Handle<Node>();
    };
    EXPECT_FALSE(crack(251, 124)) << "a ford";

    constexpr MpPoint kHill{162, 286};
    const Handle<Node> mark = crack(kHill.x, kHill.z);
    // The spot lies 0.3 above the land, so a mark within 0.15 of it has been brought down to the
    // ground.
    EXPECT_NEAR(mark->Position().y, ground->HeightAt(kHill.x, kHill.z), 0.15f);
    const Bounds shown = mark->Get<Renderer>()->WorldBounds();
    LookFrom(shown.center + Vec3(1, 6, -8), shown.center);
    Photograph("war_fx_mark_on_slope");
    // A level mark would have almost no height; more than 1 shows that it follows the slope.
    EXPECT_GT(shown.Size().y, 1);
}

TEST_F(WarEffectsTest, AShotCarriesItsFireAndItsGlow) {
    ShowGround();
    const WarSpot land = At(128, 70);
    const Handle<Node> shots[] = {Node::Create("stone", scene), Node::Create("magic", scene),
                                  Node::Create("healing", scene)};
    // The stone gets a fireball as well as a comet, which together make three particle systems;
    // the other two shots have one each.
    ZARN_KvFireFx::Fireball(shots[0], 1);
    ZARN_KvFireFx::Comet(shots[0], 1, CometKind::Stone);
    ZARN_KvFireFx::Comet(shots[1], 1, CometKind::Magic);
    ZARN_KvFireFx::Comet(shots[2], 1, CometKind::Healing);
    LookFrom(land.at + Vec3(0, 12, -22), land.at + kUp * 4.0f);
    for (int frame = 0; frame < 40; ++frame) {
        for (int i = 0; i < 3; ++i) {
            const float along = static_cast<float>(frame) / 40;
            // The shots fly side by side at heights 2, 5 and 8. Each goes from x = -6 to 5.7 and
            // rises by almost 2, a little every frame, so that the trails have a path to follow.
            shots[i]->SetPosition(land.at + Vec3(12 * along - 6, 2 + 3 * i + 2 * along, 0));
        }
        RunFrames();
    }
    Photograph("war_fx_shots");
    for (const Handle<Node>& shot : shots) {
        const auto trails = shot->GetAllInTree<ParticleSystem>();
        EXPECT_EQ(trails.size(), shot == shots[0] ? 3 : 1) << "fire and smoke go with the stone";
        for (const Handle<ParticleSystem>& trail : trails) {
            EXPECT_GT(trail->ParticleCount(), 0) << shot->Name();
        }
        EXPECT_TRUE(shot->Find("kvGlow")) << shot->Name();
    }
}

TEST_F(WarEffectsTest, SmokeStaysAndMenWade) {
    ShowGround();
    const WarSpot land = At(128, 70);
    const Handle<ParticleSystem> smoke = ZARN_KvImpactFx::DamageSmoke(land, 4);
    RunFor(20);
    LookFrom(land.at + Vec3(4, 8, -14), land.at + kUp * 3.0f);
    Photograph("war_fx_smoke");
    EXPECT_TRUE(smoke->IsEmitting());

    const Vec3 ford{251, 0, 124};
    ZARN_KvFireFx::Wade(ford, 1, 1, 3);  // nothing is there to wade with yet
    ZARN_KvFireFx::WadeInit(scene, 1);
    const int living = Living();
    // The second call must add nothing: the count taken after the first still has to hold at the
    // end, after the wading too.
    ZARN_KvFireFx::WadeInit(scene, 1);
    LookFrom(ford + Vec3(3, 6, -8), ford);
    for (int step = 0; step < 6; ++step) {
        // A step of 0.3 every 0.12 seconds is a walk of 2.5 units a second.
        ZARN_KvFireFx::Wade(ford + kRight * (0.3f * step), 1, 1.6f, 3);
        RunFor(0.12f);
    }
    Photograph("war_fx_wade");
    EXPECT_EQ(Living(), living);
}

TEST_F(WarEffectsTest, TheFortyFirstHitInASecondIsDropped) {
    RunFor(1);
    const WarSpot spot = At(128, 70);
    const auto countShown = [&](int hits) {
        const int before = Living();
        for (int i = 0; i < hits; ++i) {
            ZARN_KvImpactFx::ArrowHit(spot);
        }
        // No frame runs between the two counts, so nothing can die in the meantime and the
        // difference is purely what was added.
        return (Living() - before) / 2;  // dust and chips
    };
    ZARN_KvImpactFx::Crack(spot, 1, 1);
    ZARN_KvImpactFx::Crack(spot, 1, 1);
    // The two cracks count towards the same limit of 40 a second, which leaves room for 38 of the
    // 50 arrows.
    EXPECT_EQ(countShown(50), 38);
    const int before = Living();
    ZARN_KvImpactFx::BuildingHit(spot, 4);
    EXPECT_GT(Living(), before) << "what befalls a building is always shown";
    // Just over a second empties the count, and a single hit shows again.
    RunFor(1.02f);
    EXPECT_EQ(countShown(1), 1);
}

}  // namespace
}  // namespace Orvessa::Keepwright
