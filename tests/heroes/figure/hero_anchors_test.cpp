/*
 * Checks where HeroAnchors places halo effects and which right hand it reports, with a hook that
 * records each effect it is asked to play.
 */
#include "heroes/figure/hero_anchors.hpp"

#include "heroes/hooks.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class Anchors : public HeroTest {
protected:
    // The hook is shared and its handler captures a local of the test body by reference, so it
    // must not survive into the next test.
    ~Anchors() override { HeroHooks::playAuthoredEffect.Clear(); }
};

TEST_F(Anchors, AHaloIsPlayedBetweenTheFeetOrAtTheChest) {
    HeroRig& rig = Deploy()->Rig();
    for (const auto& [name, x] : {std::pair("rig:LeftFoot", 1), {"rig:RightFoot", 3}}) {
        Node::Create(name, rig.model)->SetPosition(rig.RoomGround() + Vec3(x, 1, 0));
    }
    HeroHooks::AuthoredEffect played;
    HeroHooks::playAuthoredEffect.Fill([&](const HeroHooks::AuthoredEffect& effect) {
        played = effect;
        return Node::Create(effect.name);
    });
    // Feet at x 1 and 3 give the middle 2, and their height of 1 gives way to 0.02 above the
    // ground. A_FOOT also shrinks the scale: 2 * 0.62 = 1.24.
    const struct {
        const char* name;
        Vec3 at;
        float scale;
    } cases[] = {
        {"A_SEAL", {2, 0.02f, 0}, 2}, {"A_FOOT", {2, 0.02f, 0}, 1.24f}, {"A", {0, 0.894f, 0}, 2}};
    for (const auto& c : cases) {
        EXPECT_TRUE(HeroAnchors(rig).EfkHeroHalo(c.name, 2));
        EXPECT_LT(Distance(played.position - rig.RoomGround(), c.at), 0.01f) << c.name;
        EXPECT_FLOAT_EQ(played.scale, c.scale) << c.name;
        EXPECT_EQ(played.layer, HeroRoom::LAYER);
    }
}

TEST_F(Anchors, OfTwoRightHandsTheLaterCounts) {
    HeroRig& rig = Deploy()->Rig();
    Node::Create("RightHand", rig.FindT("RightHand"))->SetPosition(rig.RoomGround() + kRight);
    EXPECT_NEAR(HeroAnchors(rig).RightHandWorld().value().x, rig.M, 0.01f);
    // Each call builds a new HeroAnchors, so the hand chosen first has to be remembered outside
    // it.
    Node::Create("RightHand", rig.model);
    EXPECT_NEAR(HeroAnchors(rig).RightHandWorld().value().x, rig.M, 0.01f) << "and it is kept";
}

}  // namespace
}  // namespace Orvessa::Testing
