/*
 * Builds a small glTF flag in memory and checks what the importer makes of it: geometry, bones,
 * clips, levels of detail and refusals. FlagFile holds the JSON text and appends the binary data
 * that the JSON refers to by index, so the order of its calls is part of the format. The tests
 * import its bytes directly or edit its json first, then compare drawn pixels, node poses or error
 * texts. The fixture supplies light and a camera under which one unit is one pixel.
 */
#include "engine/render/assets/model.hpp"

#include "engine/assets/resources.hpp"
#include "engine/render/assets/gltf_importer.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/light.hpp"
#include "engine/render/lod_group.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/render_counters.hpp"
#include "tests/support/engine/content_files.hpp"
#include "tests/support/engine/gltf_file.hpp"
#include "tests/support/engine/pixel_test.hpp"

namespace Orvessa::Testing {
namespace {

using Json = nlohmann::json;

/// A file with a flag of 20 by 20 that faces -z. Its top edge follows the bone "Hip/Arm".
class FlagFile : public GltfFile {
public:
    // The calls number the accessors that kFlag refers to: positions 0, texture coordinates 1,
    // indices 2, joints 3, weights 4, inverse bind matrices 5, key times 6, rotations 7. The
    // picture then becomes buffer view 8. A call moved or inserted shifts those numbers.
    FlagFile() : GltfFile(kFlag) {
        // x runs from 0 to -20 here; the import mirrors it, so the flag is drawn from 0 to 20.
        Add<float>({0, 0, 0, -20, 0, 0, -20, 20, 0, 0, 20, 0}, "VEC3", 4);
        Add<float>({0, 1, 1, 1, 1, 0, 0, 0}, "VEC2", 4);
        Add<std::uint16_t>({0, 1, 2, 0, 2, 3}, "SCALAR", 6);
        // The lower two vertices follow joint 0 (Hip) through their first slot, the upper two
        // joint 1 (Arm) through their second, and the weights below are placed to match.
        Add<std::uint16_t>({0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0}, "VEC4", 4);
        Add<float>({1, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0}, "VEC4", 4);
        // The second matrix undoes the Arm's rest position: (0, -20, 3) against (0, 20, -3). At
        // rest the bones thus leave the flag where it is.
        Add<float>({1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0,   0, 1,  //
                    1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -20, 3, 1},
                   "MAT4", 2);
        // The keys start at 4, so the clip has to be shifted to begin at 0 and lasts 5.5 - 4 = 1.5
        // seconds.
        Add<float>({4, 5.5f}, "SCALAR", 2);
        Add<float>({0, 0, 0, 1, 0, 0.70710678f, 0, 0.70710678f}, "VEC4", 2);
        Bitmap redOverBlue(1, 2, Color32::From(kBlue));
        redOverBlue.At(0, 1) = Color32::From(kRed);
        AddView(redOverBlue.EncodePng());
    }

private:
    static constexpr std::string_view kFlag = R"({
        "asset": {"version": "2.0"},
        "scenes": [{"nodes": [0, 1]}],
        "nodes": [{"name": "Flag", "mesh": 0, "skin": 0},
                  {"name": "Hip", "children": [2]},
                  {"name": "Arm", "translation": [0, 20, -3]}],
        "meshes": [{"primitives": [{"indices": 2, "material": 0, "attributes":
            {"POSITION": 0, "TEXCOORD_0": 1, "JOINTS_0": 3, "WEIGHTS_0": 4}}]}],
        "skins": [{"joints": [1, 2], "inverseBindMatrices": 5}],
        "materials": [{"name": "Cloth", "pbrMetallicRoughness": {"baseColorTexture": {"index": 0}}}],
        "textures": [{"source": 0, "sampler": 0}],
        "samplers": [{"magFilter": 9728}],
        "images": [{"bufferView": 8, "mimeType": "image/png"}],
        "animations": [{"name": "Wave", "extras": {"loop": true, "frameRate": 24},
                        "samplers": [{"input": 6, "output": 7}],
                        "channels": [{"sampler": 0, "target": {"node": 2, "path": "rotation"}}]}]
    })";
};

class Models : public PixelTest {
protected:
    // Full white ambient shows the texture's own colours without a light in the scene.
    Models() { Ambient() = {kWhite, kWhite, kWhite}; }

    Handle<Camera> camera = AddPixelCamera();
};

TEST_F(Models, AreMirroredIntoOurSpaceAndFollowTheirOwnBones) {
    const Ref<Model> model = Gltf::Import(FlagFile().Bytes());
    const Handle<Node> first = model->Instantiate();
    EXPECT_EQ(first->Find("Hip/Arm")->Position(), Vec3(0, 20, -3));
    EXPECT_EQ(model->nodes[0].materials[0]->Name(), "Cloth");
    EXPECT_EQ(model->nodes[0].mesh->Data().skin[2].bones[0], 1) << "the heaviest comes first";

    const Handle<Node> second = first->Copy();
    second->SetPosition({32, 0, 0});
    // The Arm rises by 40 from its rest height of 20, and the top edge with it. The flag now spans
    // y 0 to 60, blue up to 30 and red above.
    second->Find("Hip/Arm")->SetLocalPosition({0, 60, -3});
    const auto stretched = second->Find<SkinnedMeshRenderer>("Flag");
    EXPECT_EQ(stretched->mesh, model->nodes[0].mesh);
    // x is 32 + 20; z stays 0 because the bone's -3 cancels the bind matrix's 3.
    EXPECT_EQ(stretched->WorldBounds().Max(), Vec3(52, 60, 0));

    const Bitmap picture = Draw();
    EXPECT_TRUE(Shows(picture, 10, 5, kBlue));
    EXPECT_TRUE(Shows(picture, 10, 15, kRed));
    EXPECT_TRUE(Shows(picture, 10, 25, kBlack));
    EXPECT_TRUE(Shows(picture, 42, 25, kBlue));
    EXPECT_TRUE(Shows(picture, 42, 55, kRed));
    // Two figures in different poses, but with one mesh and one material, fit into one draw.
    EXPECT_EQ(GetRenderCounters().lastFrame.draws, 1);

    // More bones than one draw can take: the last copy still has its own.
    for (int copy = 0; copy < 400; ++copy) {
        first->Copy();
    }
    // Copied before the original is hidden, so the red at (42, 55) has to come from this last
    // copy. 402 active figures with two bones each need 804 bones, which take three draws.
    second->Copy();
    second->SetActive(false);
    EXPECT_TRUE(Shows(Draw(), 42, 55, kRed));
    EXPECT_EQ(GetRenderCounters().lastFrame.draws, 3);
}

TEST_F(Models, AFigureAndItsWeaponFarOutDrawAsTheyDoAtTheOrigin) {
    const Handle<Node> room = Node::Create("Room");
    const Handle<Node> figure = Gltf::Import(FlagFile().Bytes())->Instantiate(room);
    // So small that one step of a float out there is six pixels.
    constexpr float kScale = 1.0f / 1536;
    figure->SetLocalScale(kScale);
    camera->GetNode()->SetParent(room);
    camera->GetNode()->SetLocalPosition({0, 0, -4});
    // The view is 64 flag units high, so one of them is again one pixel despite the scale.
    camera->orthographicSize = 32 * kScale;
    const Handle<Node> weapon = Node::Create("Weapon", figure->Find("Hip/Arm"));
    weapon->SetLocalPose({-15, 0, 0}, Quat(), Vec3(6));
    weapon->Add<MeshRenderer>(Primitives::Quad(), Material::DefaultSprite())->color = kGreen;

    // The reaches are not whole pixels, so a small error in a pose can move an edge across a
    // pixel's centre.
    for (const float reach : {21.3f, 23.4f, 25.2f}) {
        figure->Find("Hip/Arm")->SetLocalPosition({reach - 20, reach, -3});
        room->SetPosition({0, 0, 0});
        const Bitmap atOrigin = Draw();
        // Camera and figure move together, so nothing but rounding could change the picture. At
        // 50000 floats step by 1/256, and 1536 / 256 = 6 pixels.
        room->SetPosition({50000, 50000, 0});
        // Two empty pictures would be equal as well, so flag and weapon must be seen first.
        ASSERT_GT(CountPixels(atOrigin, kRed), 150);
        ASSERT_GT(CountPixels(atOrigin, kGreen), 0);
        EXPECT_TRUE(std::ranges::equal(Draw().Pixels(), atOrigin.Pixels())) << reach;
    }
}

TEST_F(Models, ClipsLoadByTheModelsPathAndADamagedFileIsALoggedMiss) {
    std::ignore = Shader::Lit();  // while the real content is there
    const std::string bytes = FlagFile().Bytes();
    const TemporaryContent content(
        {{"flag.glb", bytes}, {"cut.glb", bytes.substr(0, bytes.size() / 2)}});
    const std::vector<Ref<AnimationClip>> clips = Resources::LoadAll<AnimationClip>("flag");
    EXPECT_EQ(Resources::Load<Model>("flag")->clips, clips);
    EXPECT_FALSE(Resources::Load<Model>("cut"));
    EXPECT_TRUE(logs.Has("cut.glb is damaged"));

    ASSERT_EQ(clips.size(), 1u);
    const AnimationClip& clip = *clips[0];
    EXPECT_EQ(std::tuple(clip.Name(), clip.length, clip.frameRate, clip.loops),
              std::tuple("Wave", 1.5f, 24, true));
    EXPECT_EQ(clip.tracks.at(0).path, "Hip/Arm");
    EXPECT_EQ(clip.tracks[0].rotation.times, (std::vector<float>{0, 1.5f}));
    // Mirroring x turns the file's 90 degrees about y into -90.
    EXPECT_NEAR(Angle(clip.tracks[0].rotation.values.at(1), Euler(0, -90, 0)), 0, 0.1f);
}

TEST_F(Models, HostileFilesAreRefused) {
    Json nested = 0;
    for (int i = 0; i < 200; ++i) {
        nested = Json::array({nested});
    }
    // Each case changes one value and gives words that the error must contain. 1 << 62 positions
    // of 12 bytes come to 3 * 2^64, which wraps to 0 in 64 bits; the offset ~0 - 8 plus 48 bytes
    // wraps to 39. A plain check of the sum would accept both. With 3 vertices left, index 3
    // points past the end, and child 1 of node 2 makes Hip and Arm each other's parent.
    const struct {
        const char* where;
        Json value;
        const char* reason;
    } cases[] = {
        {"/accessors/0/count", 5, "past its buffer"},
        {"/accessors/0/count", 1ull << 62, "past its buffer"},
        {"/accessors/0/byteOffset", ~0ull - 8, "past its buffer"},
        {"/accessors/0/count", 3, "past the vertices"},
        {"/accessors/0/type", "MAT4", "wrong type"},
        {"/accessors/7/count", 1, "differ in number"},
        {"/bufferViews/8/byteLength", 1 << 30, "past its buffer"},
        {"/bufferViews/0/buffer", 7, "outside its list"},
        {"/nodes/2/children", {1}, "its own ancestor"},
        {"/nodes/0/mesh", 9, "outside its list"},
        {"/nodes/2/translation", {1, 2}, "malformed"},
        {"/nodes/2/translation", {1e300, 0, 0}, "not finite"},
        {"/nodes/2/extras", nested, "nested too deeply"},
        {"/skins/0/joints", std::vector<int>(kMaxBones + 1, 1), "256 bones"},
        {"/skins/0/joints", {1}, "past the vertices or bones"},
        {"/skins/0/joints", {1, 40}, "outside its list"},
        {"/buffers/0/uri", "/etc/passwd", "not found"},
    };
    for (const auto& c : cases) {
        FlagFile file;
        // A fresh file carries just this one change. The pointer also creates keys that the JSON
        // lacks, such as "extras".
        file.json[Json::json_pointer(c.where)] = c.value;
        try {
            Gltf::Import(file.Bytes());
            ADD_FAILURE() << c.where << " was accepted";
        } catch (const std::exception& error) {
            EXPECT_NE(std::string_view(error.what()).find(c.reason), std::string::npos)
                << c.where << ": " << error.what();
        }
    }
}

TEST_F(Models, LevelsOfDetailGoByNameAndSizeUntilTheGroupIsGone) {
    FlagFile file;
    // Both nodes show the mesh without a skin. The second takes the place of Hip, so Arm no longer
    // hangs in the scene.
    file.json["nodes"][0] = {{"name", "Flag_LOD0"}, {"mesh", 0}};
    file.json["nodes"][1] = {{"name", "Flag_LOD1"}, {"mesh", 0}};
    const Handle<Node> model = Gltf::Import(file.Bytes())->Instantiate();
    // Visibility comes out of a drawn frame, so frames must run before it is read.
    const auto shown = [&] {
        RunFrames(3);
        return std::pair(model->Find<Renderer>("Flag_LOD0")->IsVisible(),
                         model->Find<Renderer>("Flag_LOD1")->IsVisible());
    };
    EXPECT_EQ(shown(), std::pair(true, false));
    // At half scale the flag falls from 20 to 10 of the picture's 64 pixels, and the switch lies
    // between the two.
    model->SetLocalScale(0.5f);
    EXPECT_EQ(shown(), std::pair(false, true));
    model->Get<LodGroup>()->Destroy();
    EXPECT_EQ(shown(), std::pair(true, true));
}

}  // namespace
}  // namespace Orvessa::Testing
