#include "home/villagers/outfit.hpp"

#include "home/villagers/leaf_hat.hpp"
#include "home/villagers/props.hpp"

namespace Orvessa::Keepwright {
namespace {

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
