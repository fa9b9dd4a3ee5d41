/*
 * Checks when the hero's cast shadow exists and that scaling the unit leaves its extent alone,
 * putting the changed platform facts back after each test.
 */
#include "engine/platform/platform_facts.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

class CastShadow : public HeroTest {
protected:
    ~CastShadow() override { Platform() = platform_; }

    static Handle<MeshRenderer> ShadowOf(Hero hero) {
        // The lookup comes after two frames; a missing renderer gives an empty handle, which the
        // phone test reads as no shadow.
        RunFrames(2);
        return hero->GetNode()->Find<MeshRenderer>("~ZARN3D_Cast");
    }

private:
    const PlatformFacts platform_ = Platform();
};

TEST_F(CastShadow, APhoneDrawsItOnlyWhenAskedTo) {
    Platform().kind = PlatformKind::Android;
    for (const auto& [value, casts] : {std::pair{"0", false}, {"true", false}, {"1", true}}) {
        Launch({"-zarnherocast", value});
        EXPECT_EQ(static_cast<bool>(ShadowOf(Deploy())), casts) << value;
    }
}

TEST_F(CastShadow, ItKeepsItsSizeUnderAScaledUnit) {
    const Hero hero = Deploy();
    const Bounds plain = ShadowOf(hero)->WorldBounds();
    EXPECT_GT(plain.center.x, 0);
    EXPECT_LT(plain.center.y, 0);
    hero->GetNode()->SetLocalScale({2, 0.5f, 1});
    // This second lookup runs two more frames, in which the shadow can make up for the new scale.
    EXPECT_LT(Distance(ShadowOf(hero)->WorldBounds().Max(), plain.Max()), 0.001f);
}

}  // namespace
}  // namespace Orvessa::Testing
