/*
 * Tests the mesh builder, the model file it leads to and the sprite studio by measuring results
 * instead of comparing stored ones. Shapes are judged by their enclosed volume, which is wrong as
 * soon as a face is missing or turned inward. A small two-node model is written as a file, loaded
 * by the engine and compared with the same mesh placed by the generator. Last, a cube is
 * photographed and its pixels are read back at known points in space.
 */
#include <gtest/gtest.h>

#include "content/generator/kit/mesh/builder.hpp"
#include "content/generator/kit/mesh/model.hpp"
#include "content/generator/kit/studio/lighting.hpp"
#include "content/generator/kit/studio/studio.hpp"
#include "core/files.hpp"
#include "core/numbers.hpp"
#include "engine/assets/resources.hpp"
#include "engine/render/assets/model.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

/// Right only for a closed mesh whose faces all look outward.
float Volume(const Mesh& mesh) {
    float volume = 0;
    // Each triangle forms a tetrahedron with the origin, whose volume is positive or negative by
    // the side it faces. Over a closed mesh the parts outside cancel, wherever the origin lies.
    for (const auto& [a, b, c] : TrianglesOf(mesh)) {
        volume += glm::dot(a.position, glm::cross(b.position, c.position)) / 6;
    }
    return volume;
}

Mesh Cube() {
    Mesh cube;
    Builder(cube).Box({.bottom = true});
    return cube;
}

TEST(MeshKit, ShapesAreClosedAndFaceOutwardEvenWhenMirrored) {
    // The volumes follow from the shapes. The pyramid's square base has corners at radius 1 and so
    // an area of 2, giving 2 * 3 / 3 = 2. The tube has the same cross-section along a path of
    // length 5, giving 10. The octahedron gives 4 / 3 * 1 * 3 * 1 = 4.
    const struct {
        const char* name;
        void (*build)(const Builder&);
        float volume;
    } cases[] = {
        {"box", [](const Builder& b) { b.Box({.size = {1, 2, 3}, .bottom = true}); }, 6},
        {"pyramid",
         [](const Builder& b) { b.Lathe({.profile = {{0, 0}, {1, 0}, {0, 3}}, .sides = 4}); }, 2},
        {"tube",
         [](const Builder& b) {
             b.Sweep({.path = {{0, 0, 0}, {0, 3, 4}}, .radius = 1, .capped = true});
         },
         10},
        {"octahedron",
         [](const Builder& b) { b.Blob({.radii = {1, 3, 1}, .sides = 4, .bands = 2}); }, 4},
    };
    for (const auto& c : cases) {
        for (const float mirror : {1.0f, -1.0f}) {
            Mesh mesh;
            // Moving and turning leave the volume alone, but a mirror reverses the winding; if the
            // builder did not make up for it, the box would measure -6.
            c.build(Builder(mesh).At({.at = {3, 1, 2}, .yaw = 30, .stretch = {mirror, 1, 1}}));
            EXPECT_NEAR(Volume(mesh), c.volume, 1e-3f) << c.name << " " << mirror;
        }
    }
}

using GlbWriter = Testing::SceneTest;

TEST_F(GlbWriter, TheEngineFindsEverythingWhereItWasModelled) {
    Model model;
    // Turns about three axes at once, so a different order of rotations in the engine would put
    // the hand elsewhere.
    const int arm = model.Add(
        {.name = "arm", .placement = {.at = {1, 2, 3}, .yaw = 40, .pitch = 25, .roll = 10}});
    Mesh hand;
    Builder(hand).Face({{0, 0, 1}, {0, 1, 2}, {1, 0, 1}},
                       {.colour = {1, 0.5f, 0}, .pattern = Pattern::Tiles, .material = "BARK"});
    const int leaf = model.Add(
        {.name = "hand", .parent = arm, .placement = {.at = {0, 0, 2}, .scale = 2}, .mesh = hand});
    const Testing::TemporaryFolder folder;
    ASSERT_TRUE(Files::Write(folder / "figure.glb", ToGlb(model)));
    Resources::SetFolder(folder.Path());

    const auto loaded = Resources::Load<Orvessa::Model>("figure");
    ASSERT_TRUE(loaded);
    const Handle<Node> node = loaded->Instantiate()->Find("arm/hand");
    // Uses the generator's index on the loaded model, so the file must keep the order of the
    // nodes.
    const MeshData& data = loaded->nodes[leaf].mesh->Data();
    Mesh inPlace;
    inPlace.Append(hand, model.ToModel(leaf));
    const SubMesh expected = inPlace.subMeshes.at(0);
    EXPECT_EQ(loaded->nodes[leaf].materials.at(0)->Name(), "BARK");
    EXPECT_EQ(data.indices, expected.indices);
    for (int i = 0; i < 3; ++i) {
        EXPECT_LT(glm::distance(node->ToWorld(data.positions[i]), expected.vertices[i].position),
                  1e-4f);
        // Normals are compared with the unplaced hand, because the loaded mesh stays in its node's
        // own space.
        EXPECT_LT(glm::distance(data.normals[i], hand.subMeshes[0].vertices[i].normal), 1e-5f);
        EXPECT_LT(glm::distance(data.uvs[i], expected.vertices[i].uv), 1e-5f);
        EXPECT_EQ(data.colors[i], (Color{1, 0.5f, 0, 1}));
    }
}

TEST(Studio, LightsTheFrontAndThrowsASoftShadowBehind) {
    constexpr float kPixelsPerUnit = 60;
    const Photo photo = RenderSprite(Cube(), kPixelsPerUnit);
    const auto seenAt = [&](glm::vec3 point) {
        // The pivot is a fraction of the picture, so multiplying it by the size gives the pixel of
        // the model's origin. The point is then turned into the view and added at 60 pixels per
        // unit.
        const glm::ivec2 pixel = photo.pivot * glm::vec2(photo.bitmap.Size()) +
                                 glm::vec2(ViewRotation(30, 45) * point) * kPixelsPerUnit;
        return photo.bitmap.At(pixel.x, pixel.y);
    };
    const glm::vec4 front = seenAt({0, 0.5f, -0.5f});
    const glm::vec4 side = seenAt({-0.5f, 0.5f, 0});
    EXPECT_EQ(front.w, 1);
    EXPECT_GT(front.x, side.x + 0.1f);
    // The shadow is kept as partial opacity on the ground, so alpha tells shade from sun.
    EXPECT_NEAR(seenAt({-0.45f, 0, 1}).w, 0.4f, 0.15f) << "in the shadow";
    EXPECT_LT(seenAt({0.7f, 0, -0.9f}).w, 0.1f) << "in the sun";
}

}  // namespace
}  // namespace Orvessa::Keepwright::Content::Models
