#include "home/villagers/outfit.hpp"

#include "engine/render/material.hpp"
#include "engine/render/mesh.hpp"
#include "engine/render/painting.hpp"
#include "home/villagers/props.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::uint32_t kRimPoints = 16;
constexpr float kRadius = 0.36f;  // metres
constexpr float kHeight = 0.32f;

MeshData Cone() {
    MeshData mesh;
    for (std::uint32_t i = 0; i < kRimPoints; ++i) {
        const float angle = 2 * kPi * static_cast<float>(i) / kRimPoints;
        const Vec2 toward(std::cos(angle), std::sin(angle));
        mesh.positions.push_back({kRadius * toward.x, 0, kRadius * toward.y});
        mesh.normals.push_back(Normalized(Vec3(toward.x, 1.2f, toward.y)));
        mesh.uvs.push_back(0.5f + 0.48f * toward);
    }
    const std::uint32_t tip = kRimPoints;
    const std::uint32_t middle = tip + 1;
    mesh.positions.insert(mesh.positions.end(), {{0, kHeight, 0}, {0, 0, 0}});
    mesh.normals.insert(mesh.normals.end(), {kUp, -kUp});
    mesh.uvs.insert(mesh.uvs.end(), 2, Vec2(0.5f));
    for (std::uint32_t i = 0; i < kRimPoints; ++i) {
        const std::uint32_t next = (i + 1) % kRimPoints;
        for (const std::uint32_t apex : {tip, middle}) {
            mesh.indices.insert(mesh.indices.end(), {i, apex, next, next, apex, i});
        }
    }
    return mesh;
}

Color WovenLeaf(Vec2 point) {
    const float distance = Length(point) / 0.96f;
    const float rings = std::pow(std::abs(std::cos(9 * kPi * distance)), 3.0f);
    const float ribs = std::cos(20 * std::atan2(point.y, point.x));
    const float middle = 1 + 0.18f * Clamp01(1 - 3 * distance);
    const float edge = distance > 0.9f ? 0.68f : 1;
    const float light = middle * edge * (0.86f + 0.14f * rings) * (0.94f + 0.06f * ribs);
    return {0.95f * light, 0.82f * light, 0.52f * light};
}

/// Its rim lies around the origin. Both sides show.
const Ref<Mesh>& ConeMesh() {
    static const Ref<Mesh> _cone = std::make_shared<Mesh>(Cone(), "non_la");
    return _cone;
}

/// Rings and ribs of woven leaf, as seen from above.
const Ref<Material>& HatMat() {
    static const Ref<Material> _hat = [] {
        auto material = std::make_shared<Material>(
            ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DLit"), "LIFE_NON_LA");
        material->SetMainTexture(PaintColor(Int2(128), WovenLeaf, {.mipmaps = true}));
        return material;
    }();
    return _hat;
}

constexpr Color kApron{0.36f, 0.24f, 0.16f};

const std::map<std::string, std::vector<Prim>>& Tools() {
    using namespace Primitives;
    static const std::map<std::string, std::vector<Prim>> tools = {
        {"WORKER",
         {{.shape = Cylinder,
           .color = kPropWood,
           .at = {0, 0.05f, 0},
           .size = {0.035f, 0.42f, 0.035f}},
          {.color = kPropIron, .at = {0, 0.46f, 0}, .size = {0.05f, 0.05f, 0.42f}}}},
        {"BLACKSMITH",
         {{.shape = Cylinder,
           .color = kPropWood,
           .at = {0, 0.04f, 0},
           .size = {0.03f, 0.2f, 0.03f}},
          {.color = kPropIron, .at = {0, 0.24f, 0}, .size = {0.07f, 0.07f, 0.14f}}}},
        {"FARMER",
         {{.shape = Cylinder,
           .color = kPropWood,
           .at = {0, 0.02f, 0},
           .size = {0.025f, 0.14f, 0.025f}},
          {.color = kPropIron,
           .at = {0, 0.17f, 0.08f},
           .size = {0.01f, 0.02f, 0.22f},
           .turn = {-35, 0, 0}}}}};
    return tools;
}

void WearHat(const CivBones& bones, float metre) {
    constexpr float kOverBrow = 0.16f;
    if (!bones.head) {
        return;
    }
    const Handle<Node> hat = AddProp("non_la", bones.head, metre, ConeMesh(), HatMat());
    hat->SetPosition(bones.head->Position() - kUp * (kOverBrow * metre));
    hat->SetRotation(Quat());
}

void WearApron(Handle<Node> model, const CivBones& bones, float metre) {
    if (!bones.waist) {
        return;
    }
    static const Ref<Mesh> apron =
        Joined("apron", std::array{Prim{.color = kApron, .size = {0.3f, 0.5f, 0.03f}}});
    const Handle<Node> node = AddProp("apron", bones.waist, metre, apron);
    node->SetPosition(bones.waist->Position() + metre * (model->Forward() * 0.2f - kUp * 0.1f));
    node->SetRotation(model->Rotation());
}

}  // namespace

CivBones CivBones::Of(Handle<Node> model) {
    CivBones bones;
    for (const Handle<Node>& node : model->Tree()) {
        const std::string& name = node->Name();
        if (name.ends_with("HeadTop_End") || (name.ends_with("Head") && !bones.head)) {
            bones.head = node;
        } else if (name.ends_with("Spine2")) {
            bones.spine = node;
        } else if (name.ends_with("Spine")) {
            bones.waist = node;
        } else if (name.ends_with("LeftHand")) {
            bones.handL = node;
        } else if (name.ends_with("RightHand")) {
            bones.handR = node;
        } else if (name == "TOOL_GRIP") {
            bones.grip = node;
        }
    }
    bones.grip = bones.grip ? bones.grip : bones.handR;
    return bones;
}

Handle<Node> Dress(const std::string& kind, Handle<Node> model, const CivBones& bones,
                   float metre) {
    if (kind == "FARMER") {
        WearHat(bones, metre);
    } else if (kind == "BLACKSMITH") {
        WearApron(model, bones, metre);
    }
    const auto parts = Tools().find(kind);
    if (parts == Tools().end() || !bones.grip) {
        return {};
    }
    static std::map<std::string, Ref<Mesh>> meshes;
    Ref<Mesh>& mesh = meshes[kind];
    mesh = mesh ? mesh : Joined("tool", parts->second);
    return AddProp("tool", bones.grip, metre, mesh);
}

}  // namespace Orvessa::Keepwright
