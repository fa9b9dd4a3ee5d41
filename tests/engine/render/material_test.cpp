/*
 * Checks materials from shader text to finished pixels: compiling and error places, the order in
 * which values override each other, instancing, extra slots, edited meshes, lights and mip bias.
 * Most tests place unit shapes under a pixel camera, draw, and compare chosen pixels or counts.
 * Several draw repeatedly while changing one thing, so later expectations rest on what earlier
 * steps left behind.
 */
#include "engine/assets/resources.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/light.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/render_counters.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

class Materials : public PixelTest {
protected:
    // The primitives used here are one unit wide, so the size is their width in pixels and the
    // default covers 8 by 8.
    static Handle<MeshRenderer> Add(const Ref<Mesh>& mesh, const Ref<Material>& material, Vec2 at,
                                    float size = 8) {
        const Handle<Node> node = Node::Create("Shape");
        node->SetLocalPose({at, 0}, Quat(), Vec3(size));
        return node->Add<MeshRenderer>(mesh, material);
    }

    Handle<Camera> camera = AddPixelCamera();
    Ref<Material> unlit = std::make_shared<Material>(Shader::Unlit());
};

TEST_F(Materials, EveryShaderOfTheContentCompiles) {
    const std::vector<Ref<Shader>> shaders = Resources::LoadAll<Shader>("");
    // Without a least number, a search that found nothing would let the loop pass with no shader
    // tested.
    ASSERT_GE(shaders.size(), 5u);
    for (const Ref<Shader>& shader : shaders) {
        EXPECT_TRUE(shader->IsSupported()) << shader->Name();
    }
    EXPECT_EQ(logs.Lines(Log::Level::Warning), std::vector<std::string>());
}

TEST_F(Materials, AShaderErrorNamesItsFileAndLine) {
    const std::map<std::string, std::string> files{
        {"a.inc", "// sound\n#include \"b.inc\"\n"},
        {"b.inc", "#include \"a.inc\"\n#ifdef NEVER\n#pragma cull Off\n#endif\nvec3 x = wrong;"}};
    const auto read = [&](const std::string& path) {
        return files.contains(path) ? std::optional(files.at(path)) : std::nullopt;
    };
    Shader shader(ParseShader("main.glsl", "#include \"a.inc\"\nvoid main() { bad; }", read));
    EXPECT_FALSE(shader.IsSupported());
    EXPECT_TRUE(logs.Has("b.inc:5:"));
    EXPECT_TRUE(logs.Has("main.glsl:2:"));

    for (const char* line : {"#pragma blend One", "#pragma cull Sideways", "#pragma shine",
                             "#include \"c.inc\"", "property float _A = high;"}) {
        EXPECT_FALSE(Guarded([&] { ParseShader("bad.glsl", fmt::format("\n\n{}", line), read); }));
    }
    // Tells the fixture that these five exceptions were provoked on purpose.
    expectedExceptions = 5;
    EXPECT_EQ(logs.Count("bad.glsl:3:"), 5);
}

TEST_F(Materials, SlotOverridesBeatTheRenderersWhichBeatTheMaterialAndGlobals) {
    const auto material = std::make_shared<Material>(Shader::FromText("paint", R"(
        #pragma keywords DIM
        #include "Engine/textured.inc"
        uniform vec4 _Paint;
        uniform vec4 _Added[3];
        #ifdef FRAGMENT
        void main() {
            outColor = _Paint + _Added[1];
        #ifdef DIM
            outColor *= 0.5;
        #endif
        }
        #endif)"));
    const auto quad = Add(Primitives::Quad(), material, {8, 8});
    Add(Primitives::Quad(), material, {24, 8});
    // The material has no paint of its own yet, so the global value is used. The next steps each
    // add a stronger source and leave the weaker ones in place.
    ShaderGlobals().SetColor("_Paint", kWhite);
    EXPECT_TRUE(Shows(Draw(), 8, 8, kWhite));
    material->SetColor("_Paint", kRed);
    EXPECT_TRUE(Shows(Draw(), 8, 8, kRed));
    quad->Overrides().SetColor("_Paint", kGreen);
    EXPECT_TRUE(Shows(Draw(), 8, 8, kGreen));

    quad->Overrides(0).SetColor("_Paint", kBlue);
    // Two values go into an array of three, and the shader reads the second. Blue from the slot
    // plus green from here is (0, 1, 1), which DIM halves.
    quad->Overrides().SetVectorArray("_Added", std::array{Vec4(0), kGreen.ToVec4()});
    material->SetKeyword("DIM", true);
    // A second frame shows that values set for one draw are not left over for the next.
    for (int frame = 0; frame < 2; ++frame) {
        const Bitmap picture = Draw();
        EXPECT_TRUE(Shows(picture, 8, 8, {0, 0.5f, 0.5f}));
        EXPECT_TRUE(Shows(picture, 24, 8, {0.5f, 0, 0})) << "nothing leaks to the other renderer";
    }
}

TEST_F(Materials, EqualMeshesAreInstancedEachWithItsOwnTint) {
    for (int i = 0; i < 8; ++i) {
        // The two meshes alternate, so two draws are possible only if equal ones are gathered
        // across the others. The shape at i = 3 stands at x = 28 with three eighths of red, which
        // its instance must carry.
        const Ref<Mesh>& mesh = i % 2 == 0 ? Primitives::Cube() : Primitives::Sphere();
        Add(mesh, unlit, {4 + 8 * i, 8})->color = kRed.Shaded(static_cast<float>(i) / 8);
    }
    const Bitmap picture = Draw();
    EXPECT_EQ(GetRenderCounters().lastFrame.draws, 2);
    for (int i = 0; i < 8; ++i) {
        EXPECT_TRUE(Shows(picture, 4 + 8 * i, 8, kRed.Shaded(static_cast<float>(i) / 8)));
    }
}

TEST_F(Materials, AnExtraSlotDrawsTheWholeMeshAgainAndAStencilShadesOnlyOnce) {
    // With scale 8 the square covers 24 to 40 both ways. The first three indices form its upper
    // left half and the next three the lower right.
    MeshData halves{.positions = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}},
                    .subMeshes = {{0, 3}, {3, 3}}};
    halves.AddQuad(0, 1, 2, 3);
    const auto shade = std::make_shared<Material>(Shader::FromText("shade", R"(
        #include "Engine/Sprite.glsl"
        #pragma stencil NotEqual 1 Replace)"));
    shade->SetMainColor(kBlack.WithAlpha(0.5f));
    const Ref<Material> green = unlit->Clone();
    green->SetMainColor(kGreen);
    // There are four materials for two parts, so the last two each draw the whole mesh. The first
    // shade writes 1 to the stencil and the second is refused there, which gives half brightness
    // and not a quarter.
    Add(std::make_shared<Mesh>(halves), {}, {32, 32})->materials = {unlit, green, shade, shade};

    const Bitmap picture = Draw();
    EXPECT_TRUE(Shows(picture, 26, 38, kWhite.Shaded(0.5f)));
    EXPECT_TRUE(Shows(picture, 38, 26, kGreen.Shaded(0.5f)));
}

TEST_F(Materials, ARefilledMeshIsDrawnAnewAndAnInconsistentOneNotAtAll) {
    // The mesh is built from a copy of the data, since the primitive itself is shared with other
    // tests.
    const auto mesh = std::make_shared<Mesh>(Primitives::Quad()->Data(), "Ribbon");
    Add(mesh, unlit, {-32, 32});
    EXPECT_EQ(CountPixels(Draw(), kWhite), 0);
    for (Vec3& position : mesh->Edit().positions) {
        // Positions are in mesh units and the scale is 8, so 8 units move it by 64 pixels, from x
        // = -32 to 32. It appears only if its bounds are renewed as well as its vertices.
        position.x += 8;
    }
    EXPECT_EQ(CountPixels(Draw(), kWhite), 64);
    mesh->Edit().colors.assign(4, kRed);
    EXPECT_EQ(CountPixels(Draw(), kRed), 64);

    // The four vertices are numbered 0 to 3, so index 4 points past the end. The mesh is left out
    // of both frames but reported once.
    mesh->Edit().indices[1] = 4;
    Draw();
    EXPECT_EQ(CountPixels(Draw(), kBlack), 64 * 64);
    EXPECT_EQ(logs.Count("\"Ribbon\" is not drawn"), 1);
}

TEST_F(Materials, AShaderOfPositionsAloneShowsTheWholeMeshAndItsChanges) {
    const auto outline = std::make_shared<Material>(Shader::FromText("outline", R"(
        #include "Engine/common.inc"
        #ifdef VERTEX
        void main() { gl_Position = ClipPosition(); }
        #endif
        #ifdef FRAGMENT
        void main() { outColor = vec4(1.0, 0.0, 0.0, 1.0); }
        #endif)"));
    const auto cube = std::make_shared<Mesh>(Primitives::Cube()->Data());
    const auto shown = Add(cube, unlit, {32, 32});
    // The count from an ordinary shader is the measure for the outline, which reads no normals,
    // colours or texture coordinates.
    const int pixels = CountPixels(Draw(), kWhite);
    shown->materials = {outline};
    EXPECT_EQ(CountPixels(Draw(), kRed), pixels);
    for (Vec3& position : cube->Edit().positions) {
        // Halving the width must halve the count, so data kept for drawing positions alone has to
        // follow the edit too.
        position.x /= 2;
    }
    EXPECT_EQ(CountPixels(Draw(), kRed), pixels / 2);
}

TEST_F(Materials, LightsReachOnlyTheirLayersAndAmbientGoesByTheNormal) {
    const auto lit = std::make_shared<Material>(Shader::Lit());
    // The cubes' visible faces point level at the viewer and take the equator's black, so any
    // light on them comes from a lamp.
    Ambient() = {.sky = kGreen, .equator = kBlack, .ground = kBlue};
    Add(Primitives::Cube(), lit, {8, 8});
    Add(Primitives::Cube(), lit, {24, 8})->GetNode()->SetLayer(25);
    Add(Primitives::Sphere(), lit, {32, 40}, 32);
    const Handle<Light> sun = Node::Create("Sun")->Add<Light>();
    // Turned by 60 degrees, the sun meets the front faces at cos 60° = 0.5, hence half red on the
    // cube in layer 25.
    sun->GetNode()->SetRotation(Euler(0, 60, 0));
    sun->color = kRed;
    sun->layers = LayerBit(25);
    Bitmap picture = Draw();
    EXPECT_TRUE(Shows(picture, 8, 8, kBlack));
    EXPECT_TRUE(Shows(picture, 24, 8, kRed.Shaded(0.5f), 8));
    // The sphere has radius 16 around y = 40. The middle of row 54 is 14.5 above that, where the
    // normal points up by 14.5 / 16, about 0.9; row 25 is the same below.
    EXPECT_TRUE(Shows(picture, 32, 54, kGreen.Shaded(0.9f), 8));
    EXPECT_TRUE(Shows(picture, 32, 25, kBlue.Shaded(0.9f), 8));

    lit->SetKeyword("_PER_PIXEL", true);
    const Handle<Light> torch = Node::Create("Torch")->Add<Light>();
    torch->kind = LightKind::Point;
    // Puts the torch straight before the middle of pixel (8, 8), 5 units from the cube's front at
    // z = -4. The other cube is 16 units to the side.
    torch->GetNode()->SetPosition({8.5f, 8.5f, -9});
    picture = Draw();
    EXPECT_TRUE(Shows(picture, 8, 8, kWhite.Shaded(0.25f)));
    EXPECT_TRUE(Shows(picture, 24, 8, kRed.Shaded(0.5f), 8)) << "beyond its range";

    Graphics::Settings().pointLights = 0;
    picture = Draw();
    EXPECT_TRUE(Shows(picture, 8, 8, kBlack));
    EXPECT_TRUE(Shows(picture, 24, 8, kRed.Shaded(0.5f), 8)) << "the sun is not counted";
}

TEST_F(Materials, ALitSurfaceTakesItsTexturesMipBias) {
    Bitmap stripes(16, 16);
    for (int i = 0; i < 16 * 16; ++i) {
        // The width 16 is a multiple of 4, so the pattern starts alike in each row and forms
        // upright stripes two texels wide.
        stripes.Pixels()[i] = Color32::From(i % 4 < 2 ? kWhite : kBlack);
    }
    const auto texture = std::make_shared<Texture>(stripes, Sampling{.mipmaps = true});
    const auto lit = std::make_shared<Material>(Shader::Lit());
    lit->SetMainTexture(texture);
    // Equal light from all directions leaves the texture as the only source of difference.
    Ambient() = {kWhite, kWhite, kWhite};
    Add(Primitives::Quad(), lit, {8, 8});
    EXPECT_TRUE(Shows(Draw(), 4, 8, kWhite));
    // 16 texels on 8 pixels select the level where each stripe is one texel wide, and pixel 4 is
    // white. One level further mixes white with black into half.
    texture->sampling.mipBias = 1;
    EXPECT_TRUE(Shows(Draw(), 4, 8, kWhite.Shaded(0.5f)));
}

TEST(Primitives, HaveTheirSizesAndFaceOutwards) {
    const std::pair<Ref<Mesh>, Vec3> cases[] = {
        {Primitives::Quad(), {1, 1, 0}},    {Primitives::Cube(), {1, 1, 1}},
        {Primitives::Sphere(), {1, 1, 1}},  {Primitives::Cylinder(), {1, 2, 1}},
        {Primitives::Capsule(), {1, 2, 1}},
    };
    for (const auto& [mesh, size] : cases) {
        EXPECT_LT(Distance(mesh->LocalBounds().Size(), size), 1e-5f) << mesh->Name();
        const MeshData& data = mesh->Data();
        for (std::size_t i = 0; i < data.indices.size(); i += 3) {
            const auto corner = [&](int n) { return data.positions[data.indices[i + n]]; };
            const Vec3 face = Cross(corner(1) - corner(0), corner(2) - corner(0));
            // The cross product follows the winding and must agree with the normal of the first
            // corner. The small negative limit lets a triangle without area pass, where the
            // product is about zero.
            ASSERT_GT(Dot(face, data.normals[data.indices[i]]), -1e-6f) << mesh->Name();
        }
    }
}

}  // namespace
}  // namespace Orvessa::Testing
