/*
 * Drives one troop figure through the change from the layout editor, where it has no place in the
 * 3D scene, to the live world. The fixture adds the figure modules to those of the world test. The
 * test then flips two switches, walks the figure and checks its place, heading, layer and posing.
 * The phases build on each other, so their order matters.
 */
#include "figures/install.hpp"
#include "figures/troops/npc_3d.hpp"
#include "figures/troops/npc_3d_atlas.hpp"
#include "figures/troops/troop_motion.hpp"
#include "figures/troops/troop_reports.hpp"
#include "sprites/look.hpp"
#include "sprites/temp_art.hpp"
#include "stage/stage.hpp"
#include "tests/support/world3d/world_test.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

class TroopWorldTest : public Testing::WorldTest {
protected:
    void InstallModules() override {
        WorldTest::InstallModules();
        InstallFigures();
    }
};

TEST_F(TroopWorldTest, AFigureMovesIntoThe3DWorldOnceThatIsUp) {
    SignIn();
    // Under the layout editor there is no 3D scene.
    UI_Main::instanse->SetStatus(false);
    Stage::SetShowing(Stage::View::WarLayout, true);
    RunFrames();

    constexpr auto kKind = Data::UnitID::barbarian;
    const Handle<Node> unit = Node::Create("unit");
    const Handle<ZARN_Npc3D> figure = ZARN_Npc3D::Attach(
        unit, ZARN_DirSprite::Attach(unit, ZARN_TempArt::TROOP_VISUAL.ValueOr(kKind)), kKind);
    figure->side = 1;
    RunFrames();
    EXPECT_FALSE(figure->InWorld());

    Stage::SetShowing(Stage::View::WarLayout, false);
    UI_Main::instanse->SetStatus(true);
    constexpr int kSteps = 60;
    for (int step = 1; step <= kSteps; ++step) {
        // Step 30 of 60 stands one cell along and step 60 exactly two, which the distance check
        // below relies on. Walking along x is also what gives the heading of 90 degrees.
        unit->SetPosition(Grid().PointToWorld({2.0f * static_cast<float>(step) / kSteps, 0}));
        RunFrames();
    }
    EXPECT_TRUE(figure->InWorld());
    EXPECT_LT(Distance(figure->WorldPos(), {2 * ZARN_World3D::Mpc(), 0, 0}), 0.001f);
    EXPECT_NEAR(figure->Motion().Heading().Yaw(), 90, 0.1f);
    EXPECT_EQ(figure->BodyRenderers().front()->GetNode()->Layer(), ZARN_Look::CHAR_LAYER);
    EXPECT_FALSE(figure->GetNode()->Find("~ZARN_Npc3DQuad"));
    EXPECT_EQ(ZARN_Npc3DAtlas::Get()->Alloc(), 0);

    // Out of sight it is seldom posed; from afar it has a ring.
    troopStats.EvalSkipped = 0;
    RunFrames(16);
    // Of 16 frames 14 are skipped, so two are posed, one in eight.
    EXPECT_EQ(troopStats.EvalSkipped, 14);
    LookAt({22, 22}, 8);
    RunFor(1);
    EXPECT_TRUE(Node::FindActive("~ZoomRing"));

    figure->Hide();
    EXPECT_FALSE(figure->BodyRenderers().front()->IsActive());
}

}  // namespace
}  // namespace Orvessa::Keepwright
