// What is drawn with the scene: effects, the grade, weather light, rings, tags and the grid.
#include "base/building/floating_widgets.hpp"
#include "base/home/ui_main.hpp"
#include "tests/support/world3d/world_test.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/hooks.hpp"
#include "world3d/post.hpp"
#include "world3d/view/cameras.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"
#include "world3d/zoom/zoom_read.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

/// Looks at open grass.
class WorldViewTest : public WorldTest {
protected:
    static constexpr Int2 kCell{12, 12};

    // Signs in first, since the view can only be aimed at a running game, then lets a second pass
    // so that the tests measure a view at rest.
    void LookAtGrass(Start start = {}) {
        SignIn(std::move(start));
        LookAt(kCell, 4);
        RunFor(1);
    }

    static Vec3 Spot() { return ZARN_World3D::Mapping().Logical3D(kCell); }

    /// A plain, level square of two metres.
    static Handle<MeshRenderer> AddSlab(Handle<Node> parent, Vec3 at, Color color) {
        // The unlit shader keeps the slab's colour free of sun and weather, so a test can look for
        // that exact colour in the picture.
        const auto material = std::make_shared<Material>(Shader::BuiltIn("Engine/Unlit"));
        material->SetMainColor(color);
        const Handle<Node> slab =
            AddWorldMesh("slab", parent, FlatQuad({-1, -1, 2, 2}, 0), material);
        slab->SetPosition(at);
        return slab->Get<MeshRenderer>();
    }

    // Draws a new picture on each call and adds up the three channels of its middle pixel, so the
    // result runs from 0 for black to 3 for white.
    static float Brightness() {
        const Color middle = Draw().At(640, 360).ToColor();
        return middle.r + middle.g + middle.b;
    }

    /// The light of a whole row of a picture.
    static float LightOf(const Bitmap& picture, int row) {
        // This is a sum and not a mean, so it grows with the width. Compare it only between
        // pictures of the same size.
        float light = 0;
        for (int x = 0; x < picture.Width(); ++x) {
            const Color color = picture.At(x, row).ToColor();
            light += color.r + color.g + color.b;
        }
        return light;
    }
};

// The blue slab lies between the camera and the red effect. Whether it hides the effect depends on
// the depth that is announced for the effects, which the two cases set on either side of the slab.
TEST_F(WorldViewTest, AnEffectIsHiddenOnlyByWhatStandsInFrontOfIt) {
    LookAtGrass();
    EXPECT_FALSE(ZARN_World3D::FxCam());
    ZARN_W3DCity::Current().cityRoot->SetActive(false);
    AddSlab(ZARN_W3DCity::Root(), Spot() + ZARN_World3D::TowardCam() * 5.0f, kBlue);
    const Vec3 effectAt = Spot() + kUp * 0.1f;
    Handle<Node>(AddSlab({}, effectAt, kRed))->SetLayer(ZARN_World3D::FX_LAYER);

    const Vec3 seen = ZARN_World3D::To2D(effectAt);
    EffectCamera::FxScreenRects = {Rect{seen.x, seen.y, 0, 0}.Expanded(1)};
    // With the farthest effect at seen.z + 1 the slab is nearer than that, so the scene's depth is
    // drawn once and hides the red. At seen.z - 20 even the slab lies beyond the limit, so the
    // depth pass is skipped and the red shows through.
    for (const auto& [farthest, hidden] : {std::pair(seen.z + 1, true), {seen.z - 20, false}}) {
        EffectCamera::FxDepthMax = {farthest};
        ZARN_World3D::FxWant();
        EXPECT_EQ(bool(Shows(Draw(), 640, 360, kRed)), !hidden);
        EXPECT_EQ(EffectCamera::DepthDraws, hidden ? 1 : 0);
    }
    EffectCamera::FxScreenRects.clear();

    // A request from FxWant wears off. After 0.3 seconds without a new one the camera still exists
    // but is switched off.
    RunFor(0.3f);
    EXPECT_FALSE(ZARN_World3D::FxCam()->Enabled());
}

TEST_F(WorldViewTest, AFlashFadesAndAPunchInBringsBars) {
    LookAtGrass();
    const float plain = Brightness();
    ZARN_Post::Flash(kWhite, 0.5f);
    // The flash adds about 0.16 to each channel, and Brightness sums three of them, hence 0.48 in
    // all.
    EXPECT_NEAR(Brightness() - plain, 3 * 0.16f, 0.05f);
    RunFor(0.5f);
    EXPECT_EQ(Brightness(), plain);

    const Bitmap unlit = Draw();
    ZARN_Post::Flash(kBlack, 0.5f);
    EXPECT_TRUE(std::ranges::equal(Draw().Pixels(), unlit.Pixels())) << "black light adds none";
    RunFor(0.5f);

    WorldHooks::cinePunch.Fill([] { return WorldHooks::CinePunch{.weight = 1}; });
    const Bitmap punched = Draw();
    // The hook must be empty again before the next picture, which serves as the measure without
    // bars.
    WorldHooks::cinePunch.Clear();
    const Bitmap still = Draw();
    // Dividing by the same row of the still picture cancels what the scene itself shows there,
    // leaving the share of light that the bars let through.
    const auto left = [&](int y) { return LightOf(punched, y) / LightOf(still, y); };
    EXPECT_LT(left(25), 0.55f) << "under a bar";
    EXPECT_GT(left(25), 0.25f) << "which the world shines through";
    EXPECT_GT(left(67), 0.7f) << "below it";
}

TEST_F(WorldViewTest, TheInkStyleTakesMostOfTheColourOut) {
    LookAtGrass({.options = {"-zarnink", "1", "-zarnbloomq", "1"}});
    // The y of the HSV colour is its saturation, which plain grass would exceed.
    EXPECT_LT(Draw().At(640, 360).ToColor().ToHsv().y, 0.45f);
    LookAt({22, 22});
    RunFor(1);
    Photograph("world_ink");
}

TEST_F(WorldViewTest, WeatherDimsTheGroundAndKeepsTheSunsBearing) {
    LookAtGrass();
    const Handle<Node> sun = Node::FindActive("~ZARN_W3D_sun");
    // The sun's direction is flattened onto the ground before it is turned into a screen
    // direction, so its height drops out and only the compass bearing is compared.
    const auto bearing = [&] {
        return Normalized(ZARN_World3D::ScreenDir(ProjectOnPlane(sun->Forward(), kUp)));
    };
    const float clear = Brightness();
    worldWeather = {.SunElev = 16, .EnvTint = {0.6f, 0.6f, 0.8f}};
    ZARN_World3D::WeatherLight();
    EXPECT_LT(Brightness(), clear * 0.7f);
    EXPECT_LT(Distance(bearing(), Vec2(0.884f, -0.468f)), 0.05f);
    // The weather is a global, so it is put back for the tests that follow.
    worldWeather = {};
}

TEST_F(WorldViewTest, WindowsAreLitOnlyWhileTheDayIsDark) {
    SignIn({.seeds = {"midgame"}});
    // Counts pixels close to the warm yellow of a lit window. Other things may have that colour
    // too, so the test compares with the count by day instead of expecting none.
    const auto litPixels = [] { return CountPixels(Draw(), {1, 0.79f, 0.3f}, /*tolerance=*/16); };
    LookAt(CellOf(First(Data::BuildingID::townhall)), 2.5f);
    RunFor(1);
    const int byDay = litPixels();
    // Only the tint changes here and SunElev keeps its default, so the tint alone is enough to
    // light the windows.
    worldWeather = {.EnvTint = {0.62f, 0.68f, 0.88f}};
    ZARN_World3D::WeatherLight();
    EXPECT_GT(litPixels(), byDay + 2000);
    Photograph("world_lit_windows");
    worldWeather = {};
}

TEST_F(WorldViewTest, RingsFadeInAsTheViewMovesOut) {
    LookAtGrass();
    const Handle<Node> unit = Node::Create("guard");
    unit->SetPosition(Grid().CellToWorld(kCell.x, kCell.y));
    ZARN_ZoomRead::Track(unit, 1, 1);
    // Tracking the same unit again replaces its entry: further down there is one ring, and it has
    // the size 0.65 from this call.
    ZARN_ZoomRead::Track(unit, 2, 0.65f);
    RunFrames();
    EXPECT_FALSE(Node::FindActive("~ZoomRing"));

    LookAt(kCell, 6);
    RunFor(2);
    const auto rings = Node::FindActive("~ZARN_ZoomRead")->GetAllInTree<MeshRenderer>();
    ASSERT_EQ(rings.size(), 1u);
    EXPECT_NEAR(ZARN_ZoomRead::UnitK(), 1.15f, 0.001f);
    EXPECT_NEAR(rings[0]->color.a, 0.6375f, 0.002f);
    EXPECT_EQ(rings[0]->color.r, 1);
    // Extents are half the width, so this is the ring's radius: 0.65 scaled by UnitK of 1.15 gives
    // 0.7475.
    EXPECT_NEAR(rings[0]->WorldBounds().extents.x, 0.65f * 1.15f, 0.001f);

    unit->DestroyNow();
    RunFrames();
    // The ring's renderer outlives the unit and is only switched off, which is why the handle can
    // still be asked.
    EXPECT_FALSE(rings[0]->Enabled());
}

TEST_F(WorldViewTest, OfTwoTagsThatOverlapTheEarlierIsShown) {
    LookAtGrass();
    // Copies a cannon that already stands in the town and gives the copy another kind, level and
    // cell, so the original stays as it was.
    const auto standing = [](Data::BuildingID kind, int level, Int2 cell) {
        const Handle<Building> building = First(Data::BuildingID::cannon)->Instantiate();
        building->data().id = kind;
        building->level() = level;
        building->PlacedOnGrid(cell.x, cell.y, true);
        return WorldBuilding{.building = building};
    };
    using enum Data::BuildingID;
    // The first two share a cell, so their tags collide and the order in this list decides. The
    // cannon stands four cells away, where its tag has room.
    const WorldBuildings town = {standing(donthu, 3, kCell), standing(donthu, 2, kCell),
                                 standing(cannon, 7, kCell + Int2(4, 0))};
    ZARN_W3DCity::Build(
        {.parent = ZARN_W3DCity::Root(), .metresPerCell = ZARN_World3D::Mpc(), .buildings = town});
    Photograph("world_tags");
    EXPECT_TRUE(ShowsText("Đồn Thủ 3") && ShowsText("Nỏ Lớn 7"));
    EXPECT_FALSE(ShowsText("Đồn Thủ 2"));
    EXPECT_EQ(ZARN_W3DCity::Sites().back().asset, "W_FORGE");
    EXPECT_FALSE(ShowsText("Doanh Trại 1")) << "decor has no tag";
}

TEST_F(WorldViewTest, NoNameLiesBehindTheBubbleOverAMine) {
    SignIn({.seeds = {"ripe"}, .login = "hero_99"});
    const Handle<Building> paddies = First(Data::BuildingID::elixirmine);
    LookAt(Int2(paddies->currentX(), paddies->currentY()), 4);
    RunFor(1);
    // The bubble has to be showing first, or the missing name below would prove nothing.
    ASSERT_TRUE(paddies->collectButton->GetNode()->ActiveInHierarchy());
    EXPECT_FALSE(ShowsText("Ruộng"));
    paddies->Collect();
    RunFrames(2);
    EXPECT_TRUE(ShowsText("Ruộng"));
}

TEST_F(WorldViewTest, TheBuildGridOutlinesTheSelectedBuilding) {
    SignIn();
    EXPECT_FALSE(Node::FindActive("~ZARN_W3D_overlay"));
    WorldHooks::homeGrid.Fill([] { return WorldHooks::HomeGrid{.alpha = 0.2f}; });
    const Handle<Building> mine = First(Data::BuildingID::goldmine);
    Select(mine);
    Photograph("world_grid");
    const Bounds outline = Node::FindActive("~ZARN_W3D_units")->Get<Renderer>()->WorldBounds();
    // Divided by the metres per cell, the outline starts 0.15 cells outside the building: for a
    // mine at x = 10 that is 9.85.
    EXPECT_NEAR(outline.Min().x / ZARN_World3D::Mpc(), mine->currentX() - 0.15f, 0.001f);
    WorldHooks::homeGrid.Clear();
}

}  // namespace
}  // namespace Orvessa::Keepwright
