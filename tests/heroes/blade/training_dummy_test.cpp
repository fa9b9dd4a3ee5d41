/*
 * Hits, raises and cuts a training dummy and checks where its parts end up. The fixture builds and
 * places the dummy, and its Tick stands in for frames by calling the dummy with fixed steps. A
 * blow goes through OnHitStart and then OnHitRelease, after which ticks must bring the dummy back
 * to rest.
 */
#include "heroes/blade/target/training_dummy.hpp"

#include "engine/render/primitives.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class TrainingDummy : public HeroTest {
protected:
    // The upward part of the facing must be dropped: the first test expects the dummy to face
    // exactly -kRight.
    TrainingDummy() { dummy.Place(kBase, -kRight + kUp); }

    Handle<Node> Upper() const { return dummy.Root()->Find("~DEV_TrainingDummyUpper"); }
    void Tick(float seconds, float step = 0.01f) {
        // The number of steps is rounded: 30 s in steps of 0.33 s make 91 ticks.
        for (int left = RoundToInt(seconds / step); left > 0; --left) {
            dummy.Tick(step);
        }
    }

    static constexpr Vec3 kBase{3, 0, 2};
    ZarnTrainingDummy dummy{Node::Create("Room"), 0, Primitives::Quad()};
};

TEST_F(TrainingDummy, ARaisedBodyStaysOnItsPost) {
    dummy.SetStandRaise(0.3f);
    EXPECT_TRUE(IsNear(dummy.Root()->Forward(), -kRight));
    EXPECT_TRUE(IsNear(Upper()->Position(), kBase + kUp * 1.2f));
    EXPECT_NEAR(dummy.Root()->Find<MeshRenderer>("Post")->WorldBounds().Max().y, 1.24f, 1e-3f);
    EXPECT_NEAR(Upper()->Find<MeshRenderer>("Head")->WorldBounds().Max().y, dummy.Height(), 0.02f);
    EXPECT_EQ(dummy.BodyRadius(1.9f), 0.13f);
}

TEST_F(TrainingDummy, LeansAlongTheBlowAndSlidesOnlyFromAHeavyOne) {
    for (const ZarnHitTier tier : {ZarnHitTier::Flinch, ZarnHitTier::Stagger}) {
        dummy.OnHitStart(kForward - kUp, 0, tier);
        Tick(0.04f);
        EXPECT_TRUE(dummy.Busy());
        dummy.OnHitRelease(tier);
        Tick(0.1f);
        EXPECT_GT(Upper()->Up().z, 0.1f);
        // Only a stagger moves the root, by 0.03 along z; the downward part of the blow must not
        // show.
        const float slide = tier == ZarnHitTier::Stagger ? 0.03f : 0;
        EXPECT_TRUE(IsNear(dummy.Root()->Position(), kBase + kForward * slide));
        Tick(1.2f);
        EXPECT_FALSE(dummy.Busy());
        EXPECT_TRUE(IsNear(dummy.Root()->Position(), kBase));
    }
}

TEST_F(TrainingDummy, SettlesEvenWhenFramesAreLong) {
    for (const float step : {0.1f, 0.33f}) {
        dummy.OnHitRelease(ZarnHitTier::Stagger);
        Tick(30, step);
        EXPECT_TRUE(IsNear(Upper()->Up(), kUp)) << step;
    }
}

TEST_F(TrainingDummy, ACutLiesOnItsSurfaceAlongTheSwingAndFades) {
    dummy.AddCutMark(kBase + kUp * 1.3f, kForward);
    const Handle<MeshRenderer> cut = Upper()->Find<MeshRenderer>("~DEV_Cut");
    // The dummy faces -x, so the surface that takes the cut lies 0.15 from the axis on that side.
    EXPECT_TRUE(IsNear(cut->GetNode()->Position(), kBase + Vec3(-0.15f, 1.3f, 0)));
    EXPECT_TRUE(IsNear(cut->GetNode()->Right(), kForward));
    Tick(1.3f);
    EXPECT_NEAR(cut->color.a, 0.45f, 0.01f);
    Tick(0.3f);
    EXPECT_FALSE(cut->Enabled());
    dummy.ClearMarks();
    RunFrames();
    EXPECT_FALSE(cut);
}

}  // namespace
}  // namespace Orvessa::Testing
