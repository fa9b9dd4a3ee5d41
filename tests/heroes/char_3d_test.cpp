/*
 * Checks how a 3D figure is attached to a unit, how it moves in a room of its own, and how the
 * picture of that room reaches the card seen in the world. A test either deploys a hero, whose rig
 * has a driver to follow, or attaches a figure to a bare node. It then lets frames pass and reads
 * the animation shares, the motion state, the card or a drawn picture. The frames matter:
 * blending, film size and clean-up are checked after simulated time has passed, not straight after
 * the call.
 */
#include "engine/render/light.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "stage/room.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

// The route matters as much as the sect: SECT_01 with SECT_01_R2 gives TLC, while SECT_01 with an
// empty route gives an empty code, meaning no sect model.
TEST_F(HeroTest, ASectAndItsRouteChooseTheModel) {
    const struct {
        const char *sect, *route, *code;
    } cases[] = {{"SECT_01", "", ""},
                 {"SECT_01", "SECT_01_R2", "TLC"},
                 {"SECT_02", "SECT_02_R1", "NM"},
                 {"SECT_12", "SECT_12_R2", "DTK"},
                 {"SECT_13", "", ""}};
    for (const auto& c : cases) {
        EXPECT_EQ(HeroModels::SectOf(c.sect, c.route), c.code) << c.sect << " " << c.route;
    }
    // A refusal comes back as an empty hero, so callers can test the result. The second code
    // starts with the known NM but contains a path step, and it is turned down as well.
    EXPECT_FALSE(ZARN_Char3D::AttachRemote(NodeAt({0, 0}), {}, 1, "SECT_13", "", ""));
    EXPECT_FALSE(ZARN_Char3D::AttachCode(NodeAt({0, 0}), 1, "NM_LOW/../SECT_NM"));
}

TEST_F(HeroTest, StandsOnItsUnitAndRoomPointsFallWhereThePictureShowsThem) {
    LookAtMeadow(4);
    const Hero hero = Deploy("", {1, -1});
    const HeroRig& rig = hero->Rig();
    // The uneven scale would expose a card or a room mapping that simply inherited the stretch of
    // its unit; a scale of 1 could not.
    rig.host->SetLocalScale({0.5f, 2, 1});
    RunFrames(2);

    EXPECT_FALSE(rig.driver->Renderer()->Enabled());
    EXPECT_EQ(rig.card.QuadOrder(), rig.driver->Renderer()->sortingOrder);
    const Vec3 head = rig.FindT("Head")->Position();
    const Vec2 inPicture(rig.room.GetCamera()->WorldToViewport(head));
    const Bounds quad = rig.card.Quad()->WorldBounds();
    // A viewport point runs from 0 to 1 across the film, so it is scaled by the quad's size from
    // its lower corner: (0.5, 0.5) is the middle of the quad. RoomToWorld must land on the same
    // spot.
    EXPECT_LT(
        Distance(Vec2(rig.RoomToWorld(head)), Vec2(quad.Min()) + inPicture * Vec2(quad.Size())),
        0.01f);
    EXPECT_EQ(rig.RoomToWorld(rig.RoomGround()), rig.Position());
    EXPECT_TRUE(ShowsFigure(Draw(), Vec2(rig.RoomToWorld(rig.FindT("Spine1")->Position()))));
    EXPECT_GT(Distance(HeroAnchors(rig).BladeTipWorld(), HeroAnchors(rig).BladeRootWorld()), 0.1f);
}

TEST_F(HeroTest, NoRoomComesToStandWhereAnotherStillDoes) {
    const HeroRoom lasting;
    for (int later = 0; later < 250; ++later) {
        // Each room dies at the end of its pass while the first one stays, so a place given out
        // again must never be the lasting one's.
        const HeroRoom room;
        ASSERT_NE(room.Ground(), lasting.Ground()) << later;
        RunFrames();
    }
}

TEST_F(HeroTest, WalksOnInARoomWhileABlowSlowsTheGame) {
    Stage::room.isOpen = true;
    const Hero hero = Deploy("NM");
    Time::SetScale(0.45f);
    March(hero, {1.5f, 0}, 0.6f);
    // The speed must be the real 1.5, not the 0.45 * 1.5 = 0.675 that slowed game time would give.
    EXPECT_NEAR(hero->Rig().motion.LocoMps, 1.5f, 0.1f);
}

TEST_F(HeroTest, WalksOrRunsByItsSpeedAndFacesItsWay) {
    LookAtMeadow(8);
    std::vector<Bitmap> pictures;
    for (const char* code : {"", "NM"}) {
        const Hero hero = Deploy(code, {-5, 0});
        const HeroRig& rig = hero->Rig();
        for (const auto [pace, slot] : {std::pair{1.5f, HeroSlot::WALK}, {4.0f, HeroSlot::RUN}}) {
            March(hero, {pace, 0}, 0.6f);
            // A share of exactly 1 means the blend from the previous slot has finished within the
            // 0.6 s march.
            EXPECT_EQ(rig.graph.Share(slot), 1) << code << pace;
            EXPECT_NEAR(DeltaAngle(rig.motion.yaw, 90), 0, 0.01f);
            pictures.push_back(Portrait(hero));
        }
        // Held against a wall, it does not walk on the spot.
        March(hero, {0, 0}, 1);
        EXPECT_EQ(rig.graph.Share(HeroSlot::IDLE), 1);
        pictures.push_back(Portrait(hero));
        rig.host->DestroyNow();
    }
    KeepPicture(Strip(pictures), "hero_paces");
}

TEST_F(HeroTest, WithoutADriverItFollowsItsNodeOrStepsOnTheSpotAsTold) {
    const Hero hero = ZARN_Char3D::AttachCode(NodeAt({0, 0}), 1, "DM");
    HeroRig& rig = hero->Rig();
    Walk(rig.host, {-rig.M, 0}, 0.6f);
    EXPECT_EQ(rig.graph.Share(HeroSlot::WALK), 1);
    EXPECT_NEAR(DeltaAngle(rig.motion.yaw, -90), 0, 0.01f);

    using Forced = HeroMotion::Forced;
    const struct {
        Forced state;
        int slot;
        float metres;
    } cases[] = {{Forced::None, HeroSlot::IDLE, 0},
                 {Forced::Walk, HeroSlot::WALK, 1.4f},
                 {Forced::Run, HeroSlot::RUN, 3.5f}};
    // The node now stands still, so distance can come from the forced state alone: in one second
    // 1.4 for a walk, 3.5 for a run and nothing for None.
    for (const auto& c : cases) {
        rig.motion.forcedState = c.state;
        const float before = rig.motion.walkDist;
        RunFor(1);
        EXPECT_EQ(rig.graph.Share(c.slot), 1) << c.slot;
        EXPECT_NEAR(rig.motion.walkDist - before, c.metres, 0.08f) << c.slot;
    }
}

TEST_F(HeroTest, ThePictureFollowsTheZoomInSteps) {
    const Handle<Camera> camera = LookAtMeadow(5);
    const Hero hero = Deploy();
    const auto sideAt = [&](float halfHeight) {
        camera->orthographicSize = halfHeight;
        RunFrames();
        return hero->Rig().room.Film()->Width();
    };
    const int first = sideAt(5);
    // A small zoom keeps the same film, while halving the view far enough needs a larger one. The
    // width is held between 128 and 1536 however extreme the zoom.
    EXPECT_EQ(sideAt(4.5f), first);
    EXPECT_GT(sideAt(3), first);
    EXPECT_EQ(sideAt(500), 128);
    EXPECT_EQ(sideAt(0.01f), 1536);
}

TEST_F(HeroTest, ALungeIsGivenUpAfterThreeSeconds) {
    const Hero hero = Deploy();
    HeroCard& card = hero->Rig().card;
    card.VisLunge = {2, 0, 0};
    RunFor(1);
    EXPECT_EQ(card.Feet(), Vec3(2, 0, 0));
    // This makes 3.5 s in all, past the limit of three, though nobody has reset VisLunge.
    RunFor(2.5f);
    EXPECT_EQ(card.Feet(), Vec3(0.0f));
}

TEST_F(HeroTest, AWrongSequenceLeavesAWholeFigure) {
    Launch({"-zarncoreseq", "D:1-25"});
    const Hero hero = Deploy();
    RunFrames(10);
    EXPECT_FALSE(hero->Rig().graph.core);
    EXPECT_TRUE(hero->Rig().room.Film());
}

TEST_F(HeroTest, ThePrewarmedFigureGoesThoughItsBattleEndsFirst) {
    ZARN_SliceClient::state = std::make_shared<ZarnState>(ZarnState{.sectId = "SECT_02"});
    // The light serves merely as a component that can run the prewarming, so destroying it stands
    // for the battle screen going away in the middle of the work.
    const Handle<Component> screen = NodeAt({0, 0})->Add<Light>();
    screen->Run(ZARN_Char3D::Prewarm());
    ASSERT_TRUE(RunUntil([] { return !ZARN_Char3D::All().empty(); }, 0.1f));
    EXPECT_EQ(ZARN_Char3D::All().front()->Rig().code, "NM");
    screen->DestroyNow();
    RunFrames(3);
    EXPECT_TRUE(ZARN_Char3D::All().empty());
}

TEST_F(HeroTest, ASecondHeroAddsNoLightAndNoneLeavesAnythingBehind) {
    const auto suns = [] {
        return std::ranges::count_if(FindAll<Light>(), [](const Handle<Light>& light) {
            return light->kind == LightKind::Directional;
        });
    };
    const Hero first = Deploy("NM");
    const auto alone = suns();
    const Hero second = Deploy("TV");
    // The directional light is shared. It must not be doubled by a second hero, nor vanish with
    // the first while the second still needs it.
    EXPECT_EQ(suns(), alone);
    first->GetNode()->Destroy();
    RunFrames(2);
    EXPECT_EQ(suns(), alone);

    second->GetNode()->Destroy();
    RunFrames(2);
    for (const Handle<Node>& root : Node::Roots()) {
        EXPECT_FALSE(root->Name().starts_with("~ZARN3D")) << root->Name();
    }
}

}  // namespace
}  // namespace Orvessa::Testing
