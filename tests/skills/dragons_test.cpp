/*
 * Checks the geometry of the dragons' flight paths by value, then plays whole casts at a target
 * under a fixed time step. What a cast does is read from the counters in ZARN_SkillBench::counts,
 * from the log and from the target's position. The counters run on from cast to cast, so a check
 * compares them with a copy taken before. ClearAll ends what still plays, so that one cast does
 * not reach into the next.
 */
#include "skills/voz_eved/dragons.hpp"

#include "base/building/building.hpp"
#include "core/format.hpp"
#include "engine/scene/time.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "skills/voz_eved/dragon_spine.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Keepwright::Skills;

TEST(FlightPath, ArchesFromTheHandToTheTargetAndRunsOn) {
    const Vec3 hand(1, 1.5f, 2);
    const Vec3 target(7, 1, 2);
    const FlightPath path = BuildPath(hand, target, {}, /*steep=*/false);
    EXPECT_EQ(path.PathAt(-1), hand);
    EXPECT_LT(Distance(path.PathAt(path.s1), target), 0.01f);
    EXPECT_NEAR(path.Length() - path.s1, 3, 0.1f);
    EXPECT_GT(path.PathAt(path.s1 / 2).y, 2);

    // Hand and target share z = 2, so an offset in z can only come from the path's own sideways
    // bow, and the other side must give the same offset with its sign turned.
    const FlightPath mirrored = BuildPath(hand, target, {.side = -1}, /*steep=*/false);
    const float aside = path.PathAt(path.s1 / 4).z - hand.z;
    EXPECT_GT(std::abs(aside), 0.2f);
    EXPECT_NEAR(mirrored.PathAt(path.s1 / 4).z - hand.z, -aside, 0.01f);
}

TEST(FlightPath, OfAnEruptionMeetsTheTargetOneMetreUp) {
    // The path starts more than 3 m under the ground, passes the target at s1 about 1 m up and
    // ends above 4 m.
    const FlightPath path = BuildPathErupt({4, 0, 5}, /*side=*/1, /*phase=*/90);
    EXPECT_NEAR(path.PathAt(path.s1).y, 1, 0.06f);
    EXPECT_LT(path.PathAt(0).y, -3);
    EXPECT_GT(path.PathAt(path.Length()).y, 4);
}

class Dragons : public SkillTest {};

TEST_F(Dragons, ComeInTheNumberOfTheirKindAndLetTheirTargetGo) {
    EnterWithEffects();
    const FixedStep pace(0.05f);
    // The number asked for is held within the bounds of the kind: a Palm asked for 0 sends 1 and
    // asked for 5 sends 3, while an Erupt asked for 1 sends 2.
    const struct {
        DragonKind kind;
        int asked;
        int come;
    } cases[] = {{DragonKind::Palm, 0, 1},
                 {DragonKind::Palm, 5, 3},
                 {DragonKind::Triple, 2, 2},
                 {DragonKind::Erupt, 1, 2},
                 {DragonKind::Erupt, 3, 3}};
    for (const auto& row : cases) {
        const SkillCounts before = ZARN_SkillBench::counts;
        CbDragon(CastAtTarget(), row.kind, row.asked);
        EXPECT_EQ(ZARN_SkillBench::counts.CbCasts, before.CbCasts) << "they begin with a frame";
        RunFrames(40);
        EXPECT_EQ(ZARN_SkillBench::counts.CbCasts, before.CbCasts + row.come);
        EXPECT_EQ(ZARN_SkillBench::counts.CbDragonShown, before.CbDragonShown + row.come);
        ZARN_SkillBench::ClearAll();
    }

    const FanTarget fan[] = {{targetAt}, {targetAt + kRight}, {targetAt - kRight, target}};
    CbDragonFan(hero, fan);
    RunFrames(22);
    Photograph("skill_dragon_fan");
    ZARN_SkillBench::ClearAll();

    EXPECT_EQ(HangLongCount(2), 1);
    EXPECT_EQ(HangLongCount(4), 2);
    EXPECT_EQ(HangLongCount(9), 3);
}

TEST_F(Dragons, StrikeABuildingInItsMiddle) {
    EnterWithEffects();
    const FixedStep pace(0.05f);
    const Handle<Building> hall = First(Data::BuildingID::townhall);
    SkillCast cast = CastAtTarget();
    cast.target = hall;
    CbDragon(cast, DragonKind::Palm, /*count=*/1);
    RunFrames(25);
    Photograph("skill_dragon_strikes");
    RunFrames(15);
    const Vec3 middle = Gd(ZARN_World3D::To3D(VisualCenter(*hall)).value(), 0.9f);
    EXPECT_TRUE(logs.Has("to " + Format::Vector(middle, "0.0")));
    ZARN_SkillBench::ClearAll();
}

TEST_F(Dragons, AndPalmsLeaveAStruckBuildingInItsPlace) {
    EnterWithEffects();
    const FixedStep pace(0.02f);
    const Vec3 home = target->Position();
    PlayEffects("SKILL_NM_96", CastAtTarget());
    // Stops at the first frame that finds the target pushed, within 2 s, so that ClearAll comes in
    // the middle of the blow and must itself put the target back.
    for (int i = 0; i < 100 && target->Position() == home; ++i) {
        RunFrames();
    }
    EXPECT_NE(target->Position(), home);
    ZARN_SkillBench::ClearAll();
    EXPECT_LT(Distance(target->Position(), home), 1e-4f);
}

}  // namespace
}  // namespace Orvessa::Testing
