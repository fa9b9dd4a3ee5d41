// Effects on land that lies above the level ground by which they count.
#include "engine/math/directions.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/scenery/cells.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/skill_bench.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Keepwright::Skills;

class EffectsOnHills : public SkillTest {
protected:
    ~EffectsOnHills() override { ZARN_World3D::GroundH = nullptr; }

    /// A slope about the hero, far above level ground.
    static void RaiseTheLand() {
        ZARN_World3D::GroundH = [](Vec3 at) { return 8 + 0.2f * at.x; };
    }

    /// Between where two points of the 3D world show, in metres.
    static float ShownApart(Vec3 a, Vec3 b) {
        return Distance(Vec2(ZARN_World3D::To2D(a)), Vec2(ZARN_World3D::To2D(b))) /
               ZARN_World3D::WorldPerM();
    }
    static float AboveLand(Vec3 at) { return at.y - ZARN_World3D::GroundH(at); }
};

TEST_F(EffectsOnHills, PlayWhereTheirHeroStandsAndMarkTheLand) {
    constexpr float kLittle = 0.1f;  // metres
    constexpr float kBefore = 0.4f;  // by which marks may lie before the land
    EnterWithEffects();
    const HeroRig& rig = hero->Rig();
    const auto metre = [&rig] {
        return Distance(*rig.To3DRoom(rig.RoomGround()), *rig.To3DRoom(rig.RoomGround() + kUp));
    };
    const float metreOnLevelGround = metre();
    RaiseTheLand();
    EXPECT_NEAR(metre(), metreOnLevelGround, 0.01f) << "or the glow of palms would grow";

    const Vec3 feet = *ZARN_World3D::To3D(hero->GetNode()->Position());
    ASSERT_LT(std::abs(AboveLand(feet)), kLittle);
    const Aim aim = *Aim::Of({.hero = hero, .to2 = hero->GetNode()->Position()});
    EXPECT_LT(ShownApart(aim.g, feet), kLittle);
    EXPECT_LT(ShownApart(aim.from, feet), kLittle);

    constexpr float kCloud = 1.5f;  // metres at which a flat quad may hang
    const float heights[] = {Aim::kGroundLift, kCloud};
    for (const float height : heights) {
        LiveQuads::Clear();
        LiveQuads::Add(FK::GROUND, W_CRATER,
                       {.at = Gd(aim.g, height), .life = 5, .size = Metres(1), .fin = 0});
        LiveQuads::Emit({});
        const auto& mark = AtlasSheet::Of(*W_CRATER.atlas)->Batch(false, QuadPlane::Ground);
        ASSERT_EQ(mark.vertices.size(), 4U);
        for (const Vertex& corner : mark.vertices) {
            EXPECT_NEAR(AboveLand(corner.position), height, kBefore);
            EXPECT_LT(ShownApart(corner.position, feet + kUp * height), 1.5f);
        }
    }

    Crater(aim.g, /*diameter=*/2, /*life=*/5);
    const Vec3 crater = Node::FindActive("~TLW_crater")->Position();
    EXPECT_NEAR(AboveLand(crater), 0, kBefore);
    EXPECT_LT(ShownApart(crater, feet), kLittle);
}

}  // namespace
}  // namespace Orvessa::Testing
