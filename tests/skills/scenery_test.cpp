// What blows do to the 3D town.
#include "engine/render/assets/properties.hpp"
#include "engine/scene/time.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/scenery/world_reaction.hpp"
#include "skills/scenery/wr_obj.hpp"
#include "skills/skill_bench.hpp"
#include "stage/room.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Keepwright::Skills;
using enum WorldImpact::El;
using enum WorldImpact::Force;

class Scenery : public SkillTest {
protected:
    void Enter() {
        SignIn({.options = {"-zarnbench", "1", "-zarnworldreact", "1", "-zarnlightpool", "1"}});
        ASSERT_TRUE(ZARN_WorldReact::On());
    }

    // The radius is the same for all blows here, so tests differ by element, place and force.
    static void Strike(WorldImpact::El element, Vec3 at, WorldImpact::Force force = HEAVY) {
        ZARN_WorldReact::Impact(
            {.element = element, .force = force, .position = at, .radius = 0.8f});
    }

    /// Of the building's walls: frost, poison, wetness or dust, and cracks.
    static Vec4 WallsOf(Handle<Node> model) {
        // Takes the first renderer that carries the value, inactive ones included. A model without
        // one gives zero, which reads the same as clean walls.
        for (const auto& part : model->GetAllInTree<Renderer>(Inactive::Include)) {
            if (part->Overrides().Has("_React")) {
                return part->Overrides().GetVector("_React");
            }
        }
        return Vec4(0);
    }

    // Compares the trees by their distance to the point. There must be at least one, as the
    // minimum of an empty range is undefined.
    static Handle<Node> NearestTree(Vec3 to) {
        return std::ranges::min(ZARN_W3DCity::VegGos(), {}, [to](const Handle<Node>& tree) {
            return Distance(tree->Position(), to);
        });
    }

    Vec3 HallInWorld() const { return *ZARN_World3D::To3D(targetAt); }
};

TEST_F(Scenery, EachElementMarksAHouseAndATree) {
    Enter();
    const FixedStep pace(0.05f);
    const Vec3 tree = NearestTree(HallInWorld())->Position();
    constexpr std::pair<WorldImpact::El, const char*> kElements[] = {
        {HOA, "fire"},  {BANG, "ice"},  {THUY, "water"}, {DOC, "poison"},
        {KIM, "metal"}, {THO, "earth"}, {LOI, "thunder"}};
    for (const auto& [element, name] : kElements) {
        // The counter keeps running through the whole loop, so each element is measured against
        // its value just before its own blows.
        const int writes = ZARN_WorldReact::StateWrites;
        for (int blow = 0; blow < 4; ++blow) {
            Strike(element, HallInWorld());
            Strike(element, tree);
            RunFrames(4);
        }
        EXPECT_GT(ZARN_WorldReact::StateWrites, writes) << name;
        Photograph(fmt::format("scenery_{}", name));
        // Clears the marks and lets 3 seconds pass, so that one element's traces don't show in the
        // next one's picture.
        ZARN_WorldReact::ResetAll();
        RunFrames(60);
    }
}

TEST_F(Scenery, FrostMeltsIntoWetnessAndATreeStandsUpAgain) {
    Enter();
    const FixedStep pace(0.05f);
    const Handle<Node> tree = NearestTree(HallInWorld());
    const Quat upright = tree->LocalRotation();
    Strike(BANG, HallInWorld());
    // This blow lands half a unit beside the tree, not on it. The tree must then lean by more than
    // 1 degree, but by no more than about 18.
    Strike(BANG, tree->Position() + kRight * 0.5f);
    RunFrames(4);
    // Finds the site that holds the target's building. The result is read without a look at the
    // end of the range, so the target must be one of the town's sites.
    const Handle<Node> hall =
        std::ranges::find(ZARN_W3DCity::Sites(), target->Get<Building>(), &Site::bld)->go;
    EXPECT_GT(WallsOf(hall).x, 0.1f);
    EXPECT_GT(Angle(tree->LocalRotation(), upright), 1);
    EXPECT_LE(Angle(tree->LocalRotation(), upright), 18.1f);

    // After 3 more seconds some wetness must show, and after another 5 the walls must be back at
    // exactly zero and the tree upright.
    RunFrames(20 * 3);
    EXPECT_GT(WallsOf(hall).z, 0);
    RunFrames(20 * 5);
    EXPECT_EQ(WallsOf(hall), Vec4(0));
    EXPECT_LT(Angle(tree->LocalRotation(), upright), 0.1f);

    Strike(KIM, tree->Position() + kRight * 0.5f);
    RunFrames(4);
    // No frame runs between the reset and the checks, so the reset itself must put the tree
    // upright and drop its objects, without leaving that to a later update.
    ZARN_WorldReact::ResetAll();
    EXPECT_LT(Angle(tree->LocalRotation(), upright), 0.01f);
    EXPECT_EQ(WrObjCount(), 0);
}

TEST_F(Scenery, AWarLeavesNoMarks) {
    Enter();
    Stage::room.isWar = true;
    Strike(HOA, HallInWorld());
    EXPECT_EQ(WrActiveDecals(), 0);
    // The room is shared state. Putting it back to its defaults ends the war, and the same blow
    // must now leave a mark.
    Stage::room = {};
    Strike(HOA, HallInWorld());
    EXPECT_GT(WrActiveDecals(), 0);
}

TEST_F(Scenery, MarksStayFewAndLightsGoOutHoweverTheyEnd) {
    Enter();
    const FixedStep pace(0.05f);
    // Reads the value that shaders are given, not a counter of the effects, so it tells whether
    // the light would still be drawn.
    const auto anyLight = [] { return ShaderGlobals().GetFloat("_ZarnFxOn") > 0; };
    // All 70 blows fall within one frame, before anything can fade. That is more than both limits:
    // 56 marks and 8 lights must remain.
    for (int blow = 0; blow < 70; ++blow) {
        Strike(THUY, HallInWorld(), LIGHT);
    }
    EXPECT_EQ(WrActiveDecals(), 56);
    EXPECT_EQ(ZARN_SkillBench::counts.LightPools, 8);
    RunFrames(2);
    EXPECT_TRUE(anyLight());
    // Together with the 2 frames before, this makes 0.7 seconds, by which time the lights must
    // have gone out by themselves.
    RunFrames(12);
    EXPECT_FALSE(anyLight());

    Strike(HOA, HallInWorld(), SIGNATURE);
    RunFrames(2);
    EXPECT_TRUE(anyLight());
    // Stopping everything must put the light out at once, as no frame runs before the check.
    ZARN_SkillBench::ClearAll();
    EXPECT_FALSE(anyLight());
}

TEST(WrLevels, RiseByTheBlowAndFadeByThemselves) {
    constexpr auto kStone = SceneryKind::Stone;
    WrLevels wall;
    // A strength of 0.667 leaves 0.133, a fifth of it. Nine full blows then end at 0.45, where
    // fire on stone stops rising.
    wall.WrApplyElement(HOA, 0.667f, kStone);
    EXPECT_NEAR(wall.scorch, 0.133f, 0.001f);
    for (int blow = 0; blow < 9; ++blow) {
        wall.WrApplyElement(HOA, 1, kStone);
    }
    EXPECT_FLOAT_EQ(wall.scorch, 0.45f);
    // Scorch holds its level through the first 5 seconds and must have begun to fade by the ninth.
    wall.Fade(5);
    EXPECT_FLOAT_EQ(wall.scorch, 0.45f);
    wall.Fade(2);
    wall.Fade(2);
    EXPECT_LT(wall.scorch, 0.45f);

    // Sets a level above what an earth blow gives by itself, to show that the blow doesn't pull it
    // down. Unlike scorch, which reaches exactly zero, the crack must outlast the minute of
    // fading.
    wall.CrackAtLeast(0.85f);
    wall.WrApplyElement(THO, 1, kStone);
    EXPECT_FLOAT_EQ(wall.crack, 0.85f) << "earth closes no cracks";
    for (int second = 0; second < 60; ++second) {
        wall.Fade(1);
    }
    EXPECT_FLOAT_EQ(wall.crack, 0.85f);
    EXPECT_EQ(wall.scorch, 0);
}

}  // namespace
}  // namespace Orvessa::Testing
