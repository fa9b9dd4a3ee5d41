// What the sects of ice and of water do beyond an effect of each skill.
#include "engine/scene/time.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Keepwright::Skills;

// Shares the strip of pictures between the plain tests and those that run once for each Variant.
class IceAndWater : public SkillTest {
protected:
    // Runs 4 frames before each picture, so the eight cover 32 frames, or 1.6 s at the step of
    // 0.05 s that its caller sets.
    void KeepStrip(const std::string& name) {
        std::vector<Bitmap> moments;
        for (int i = 0; i < 8; ++i) {
            RunFrames(4);
            const Bitmap screen = Draw();
            moments.push_back(
                screen.Cropped({screen.Width() / 2 - 200, screen.Height() / 2 - 200, 400, 400}));
        }
        KeepPicture(Strip(moments, 4), name);
    }
};

/// Another look of a skill, behind options.
struct Variant {
    // Goes into the name of the picture and into that of the test, where GoogleTest takes only
    // letters, digits and underscores and no name twice.
    const char* name;
    const char* skill;
    std::vector<std::string> options;
};

class IceAndWaterVariants : public IceAndWater, public testing::WithParamInterface<Variant> {};

TEST_P(IceAndWaterVariants, AreDrawnAndLeaveNothing) {
    EnterWithEffects(GetParam().options);
    const FixedStep pace(0.05f);
    PlayEffects(GetParam().skill, CastAtTarget(2));
    // The first play is only there to make what stays for good. The nodes are counted after it,
    // and the second play must come back to that number.
    AwaitTheEnd();
    const std::size_t nodes = Node::Roots().size();
    PlayEffects(GetParam().skill, CastAtTarget(2));
    KeepStrip(fmt::format("skill_variant_{}", GetParam().name));
    AwaitTheEnd();
    EXPECT_EQ(Node::Roots().size(), nodes);
}

INSTANTIATE_TEST_SUITE_P(
    Skills, IceAndWaterVariants,
    testing::Values(Variant{"flat_wave", "SKILL_TY_114", {"-zarntywave3d", "0"}},
                    Variant{"curling_rings", "SKILL_NM_99", {"-zarnnmwave", "2"}},
                    Variant{
                        "plain_rings", "SKILL_NM_99", {"-zarnnmwave", "2", "-zarnnmwavev", "A"}},
                    Variant{"holy_light", "SKILL_NM_110", {"-zarnguanyin", "0"}}),
    [](const auto& variant) { return std::string(variant.param.name); });

TEST_F(IceAndWater, OnlyWetGroundFreezesAndSteams) {
    EnterWithEffects({"-zarnrnd01", "1", "-zarnlightpool", "0"});
    const FixedStep pace(0.05f);
    const Vec3 at = *ZARN_World3D::To3D(targetAt);
    // Gives the number of effects that one impact begins, as the difference of a counter that runs
    // on. No frame runs between the strikes below, and each meets the ground as the strikes before
    // left it, so their order is part of the test: dry, wetted, frozen, frozen still, thawed.
    const auto strike = [at](WorldImpact::El element) {
        const int effects = ZARN_SkillBench::counts.SeqCasts;
        ZARN_WorldReact::Impact({.element = element, .position = at, .radius = 1});
        return ZARN_SkillBench::counts.SeqCasts - effects;
    };
    EXPECT_EQ(strike(BANG), 0);
    EXPECT_EQ(strike(THUY), 0);
    EXPECT_GT(strike(BANG), 0) << "crystals grow";
    EXPECT_EQ(strike(BANG), 0) << "it is frozen already";
    EXPECT_GT(ZARN_RndSurface::Live(), 0);
    strike(HOA);
    EXPECT_EQ(strike(BANG), 0) << "it has thawed";
    AwaitTheEnd();
}

}  // namespace
}  // namespace Orvessa::Testing
