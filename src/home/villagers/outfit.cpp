/*
 * Dresses villagers and gives them tools and loads, mostly from simple shapes put together in
 * code. A list of Prims goes through Joined to become one mesh with vertex colours, and AddProp
 * hangs it below a bone at a size in metres. CivBones::Of must find the bones first; Dress then
 * uses them for hat, apron and tool. CarriedLoad stands apart from the bones: its constructor
 * creates the load, and later calls to Hold keep it with the bearer. Meshes and materials sit in
 * static caches shared by all villagers, so changing one changes it for everyone who uses it.
 */
#include "home/villagers/outfit.hpp"

#include <map>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/renderer.hpp"
#include "services/resources/res.hpp"
#include "sprites/look.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- Plain things

namespace {

// Appends one shape, scaled first, then turned, then moved to its place. The order matters, since
// scaling after the turn would stretch the shape along the wrong axes.
void AddPart(MeshData& mesh, const Prim& part) {
    const MeshData& shape = part.shape()->Data();
    const Quat turn = Euler(part.turn);
    // Must be read before the vertices are added: the shape's indices count from 0 and have to be
    // shifted past those already in the mesh.
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (std::size_t i = 0; i < shape.positions.size(); ++i) {
        mesh.positions.push_back(part.at + turn * (shape.positions[i] * part.size));
        // Normals are divided by the size, where positions are multiplied, to stay square to a
        // surface that is stretched unevenly. No component of the size may be zero.
        mesh.normals.push_back(turn * Normalized(shape.normals[i] / part.size));
        mesh.uvs.push_back(shape.uvs[i]);
        mesh.colors.push_back(part.color);
    }
    for (const std::uint32_t index : shape.indices) {
        mesh.indices.push_back(first + index);
    }
}

}  // namespace

Ref<Mesh> Joined(std::string name, std::span<const Prim> parts) {
    MeshData mesh;
    for (const Prim& part : parts) {
        AddPart(mesh, part);
    }
    return std::make_shared<Mesh>(std::move(mesh), std::move(name));
}

// A single vertex with a colour other than white is enough for the stronger light of 1.4. Alpha is
// set to 1 before comparing, so transparent white still counts as white.
Color FigureLight(const Model& figure) {
    constexpr Color kStronger{1.4f, 1.4f, 1.4f};
    // Some programs write white for every vertex that has no colour.
    const auto isColored = [](Color color) { return color.WithAlpha(1) != kWhite; };
    const bool hasColors = std::ranges::any_of(figure.nodes, [&](const ModelNode& node) {
        return node.mesh && std::ranges::any_of(node.mesh->Data().colors, isColored);
    });
    return hasColors ? kStronger : kWhite;
}

// Materials are kept by red, green and blue, so equal tints give the same object. Setting a colour
// on the result would recolour all props that share it.
Ref<Material> PropMaterial(Color tint) {
    static std::map<std::array<float, 3>, Ref<Material>> materials;
    Ref<Material>& material = materials[{tint.r, tint.g, tint.b}];
    if (!material) {
        material = std::make_shared<Material>(ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DLit"),
                                              "LIFE_PROP");
        material->SetColor("_Tint", tint);
    }
    return material;
}

void PaintAsProp(Handle<Node> model, Color light) {
    for (const Handle<Renderer>& part : model->GetAllInTree<Renderer>(Inactive::Include)) {
        for (Ref<Material>& material : part->materials) {
            // Puts another material in the slot instead of changing the old one, which other
            // copies of the model may use. The slot must be filled, as its colour is read first.
            material = PropMaterial(material->MainColor() * light);
        }
    }
}

Handle<Node> AddProp(std::string name, Handle<Node> parent, float metre, Ref<Mesh> mesh,
                     Ref<Material> material) {
    constexpr float kLeastScale = 0.001f;
    const Handle<Node> prop = Node::Create(std::move(name), parent);
    prop->SetLayer(ZARN_Look::CHAR_LAYER);
    // Cancels the bone's scale: below a bone with world scale 0.01, a metre of 1 gives the local
    // scale 100. Only x is read, so the bone is taken to be scaled evenly. The lower limit keeps a
    // bone scaled to zero from causing a division by zero.
    prop->SetLocalScale(metre / std::max(parent->WorldScale().x, kLeastScale));
    prop->Add<MeshRenderer>(std::move(mesh), std::move(material));
    return prop;
}

// Returns an empty handle for a missing parent as well as a missing model, so callers need one
// check for both.
Handle<Node> LifeModel(std::string_view name, Handle<Node> parent) {
    const Ref<Model> model = ZARN_Res::Load<Model>("ZARN_LIFE/" + std::string(name));
    if (!model || !parent) {
        return {};
    }
    const Handle<Node> copy = model->Instantiate(parent);
    copy->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
    return copy;
}

namespace {

// ---- The leaf hat

constexpr std::uint32_t kRimPoints = 16;
constexpr float kRadius = 0.22f;  // metres
constexpr float kHeight = 0.19f;

// Vertices 0 to 15 form the rim, 16 is the tip and 17 the middle of the underside. Each rim edge
// makes one triangle to the tip and one to the middle, both in two windings, which comes to 16 * 2
// * 6 = 192 indices.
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
        // Wraps around, so the last edge runs from point 15 back to point 0 and closes the cone.
        const std::uint32_t next = (i + 1) % kRimPoints;
        for (const std::uint32_t apex : {tip, middle}) {
            mesh.indices.insert(mesh.indices.end(), {i, apex, next, next, apex, i});
        }
    }
    return mesh;
}

// Multiplies a lighter middle, a dark edge, rings and ribs into one brightness. At distance 1
// along the x axis, rings and ribs are both 1 and the edge is 0.68, so red becomes 0.74 * 0.68 =
// 0.50. The middle's extra light fades out at a third of the distance.
Color WovenLeaf(Vec2 point) {
    const float distance = Length(point) / 0.96f;
    const float rings = std::pow(std::abs(std::cos(9 * kPi * distance)), 3.0f);
    const float ribs = std::cos(20 * std::atan2(point.y, point.x));
    const float middle = 1 + 0.18f * Clamp01(1 - 3 * distance);
    const float edge = distance > 0.9f ? 0.68f : 1;
    const float light = middle * edge * (0.86f + 0.14f * rings) * (0.94f + 0.06f * ribs);
    return {0.74f * light, 0.62f * light, 0.40f * light};
}

/// The conical hat of palm leaves that farmers wear. Its rim lies around the origin. Both sides
/// show.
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

// ---- Clothes and tools

constexpr Color kPropIron{0.35f, 0.36f, 0.38f};
constexpr Color kPropWood{0.42f, 0.30f, 0.18f};

// Laid out in the space of the grip, with the handle along y and the edge toward z. Parts that
// name no shape are cubes, the default of Prim. A kind without an entry here works with empty
// hands.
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

// Sets the hat upright in the world for the pose the model has at this moment. From then on it
// hangs below the head bone and tilts with it, so the model should be dressed while its head is
// level.
void WearHat(const CivBones& bones) {
    constexpr float kBelowCrown = 0.035f;
    if (!bones.head) {
        return;
    }
    const Handle<Node> hat = AddProp("non_la", bones.head, 1, ConeMesh(), HatMat());
    hat->SetPosition(bones.head->Position() - kUp * kBelowCrown);
    hat->SetRotation(Quat());
}

void WearApron(Handle<Node> model, const CivBones& bones) {
    constexpr Color kApron{0.30f, 0.22f, 0.16f};
    if (!bones.spine) {
        return;
    }
    static const Ref<Mesh> apron =
        Joined("apron", std::array{Prim{.color = kApron, .size = {0.34f, 0.72f, 0.03f}}});
    const Handle<Node> node = AddProp("apron", bones.spine, 1, apron);
    // The apron is 0.72 m long and its middle lies 0.38 m below the bone, so its top edge is 0.02
    // m below the bone and its bottom edge 0.74 m.
    node->SetPosition(bones.spine->Position() + model->Forward() * 0.13f - kUp * 0.38f);
    node->SetRotation(model->Rotation());
}

}  // namespace

// Compares the ends of names, so a prefix from the modelling program does no harm, and finger
// bones such as LeftHandIndex1 don't match.
CivBones CivBones::Of(Handle<Node> model) {
    CivBones bones;
    for (const Handle<Node>& node : model->Tree()) {
        const std::string& name = node->Name();
        // The end of the head is preferred, since the hat is placed from the crown. It replaces a
        // Head found earlier, and a Head found later doesn't replace it.
        if (name.ends_with("HeadTop_End") || (name.ends_with("Head") && !bones.head)) {
            bones.head = node;
        } else if (name.ends_with("Spine2")) {
            bones.spine = node;
        } else if (name.ends_with("LeftHand")) {
            bones.handL = node;
        } else if (name.ends_with("RightHand")) {
            bones.handR = node;
        } else if (name == "TOOL_GRIP") {
            bones.grip = node;
        }
    }
    // Falling back to the hand makes grip equal to handR, which is how Dress recognises a bare
    // hand.
    bones.grip = bones.grip ? bones.grip : bones.handR;
    return bones;
}

// Hat and apron come before the check for a tool, so a farmer without a grip still gets the hat
// while the returned handle is empty.
Handle<Node> CivBones::Dress(const std::string& kind, Handle<Node> model) const {
    if (kind == "FARMER") {
        WearHat(*this);
    } else if (kind == "BLACKSMITH") {
        WearApron(model, *this);
    }
    const auto parts = Tools().find(kind);
    if (parts == Tools().end() || !grip) {
        return {};
    }
    static std::map<std::string, Ref<Mesh>> meshes;
    // A reference into the map, so the mesh joined below is stored for the next villager of this
    // kind.
    Ref<Mesh>& mesh = meshes[kind];
    mesh = mesh ? mesh : Joined("tool", parts->second);
    const Handle<Node> tool = AddProp("tool", grip, 1, mesh);
    if (grip == handR) {
        tool->SetLocalRotation(YawTurn(90));  // a bare hand has the edge along its x
    }
    return tool;
}

// ---- CarriedLoad

namespace {

constexpr float kCommonHeight = 1.7f;

constexpr Color kStraw{0.40f, 0.33f, 0.21f};
constexpr Color kGrain{0.52f, 0.44f, 0.30f};
constexpr Color kOre{0.55f, 0.47f, 0.30f};

struct Burden {
    std::vector<Prim> parts;
    Vec3 fromSpine{0.0f};
};

// The offsets are in metres for a person of 1.7 m, measured from the spine. The porter's pole is a
// cylinder along y that the turn of 90 about z lays from side to side, with a basket 0.68 m out
// and 0.55 m down at either end.
const Burden& BurdenOf(const std::string& kind) {
    using namespace Primitives;
    static const std::map<std::string, Burden> burdens = {
        {"PORTER",
         {.parts = {{.shape = Cylinder,
                     .color = kPropWood,
                     .size = {0.03f, 0.75f, 0.03f},
                     .turn = {0, 0, 90}},
                    {.shape = Cylinder,
                     .color = kStraw,
                     .at = {-0.68f, -0.55f, 0},
                     .size = {0.32f, 0.13f, 0.32f}},
                    {.shape = Sphere,
                     .color = kGrain,
                     .at = {-0.68f, -0.43f, 0},
                     .size = {0.28f, 0.1f, 0.28f}},
                    {.shape = Cylinder,
                     .color = kStraw,
                     .at = {0.68f, -0.55f, 0},
                     .size = {0.32f, 0.13f, 0.32f}},
                    {.shape = Sphere,
                     .color = kGrain,
                     .at = {0.68f, -0.43f, 0},
                     .size = {0.28f, 0.1f, 0.28f}}},
          .fromSpine = {0, 0.3f, 0}}},
        {"FARMER",
         {.parts = {{.shape = Capsule,
                     .color = kGrain,
                     .size = {0.17f, 0.26f, 0.17f},
                     .turn = {0, 0, 80}}},
          .fromSpine = {0.13f, 0.26f, 0}}}};
    static const Burden ore = {
        .parts = {{.shape = Sphere, .color = kOre, .size = {0.36f, 0.3f, 0.3f}},
                  {.shape = Sphere,
                   .color = kPropIron,
                   .at = {0.05f, 0.1f, 0.02f},
                   .size = {0.12f, 0.1f, 0.1f}}},
        .fromSpine = {0.13f, 0.26f, 0}};
    const auto found = burdens.find(kind);
    return found == burdens.end() ? ore : found->second;
}

}  // namespace

CarriedLoad::CarriedLoad(const std::string& kind, Handle<Node> bearer, float height)
    : bearer_(bearer), height_(height) {
    // TakeBarrow is tried last because it creates a node. When it fails, TakeBurden has to supply
    // one, as the other methods use node_ without a check.
    const bool hasBarrow = kind == "WORKER" && AmbientLifeOn() && TakeBarrow();
    if (!hasBarrow) {
        TakeBurden(kind);
    }
}

void CarriedLoad::Hold(Handle<Node> spine) {
    // An empty offset marks a barrow. The wheels can't tell, because a barrow model may have no
    // part whose name starts with WHEEL, and it must still stay on the ground.
    if (!fromSpine_) {
        RollWheels();
    } else if (spine) {
        const float metre = height_ / kCommonHeight;
        node_->SetPosition(spine->Position() + bearer_->Rotation() * (*fromSpine_ * metre));
    }
}

/// It stands on the ground a little ahead, its wheel leading, and so follows by itself.
bool CarriedLoad::TakeBarrow() {
    node_ = LifeModel("W_WHEELBARROW", bearer_);
    if (!node_) {
        return false;
    }
    node_->SetName("~LIFE_barrow");
    // White leaves the model's own colours as they are and only changes the surface.
    PaintAsProp(node_, kWhite);
    for (const Handle<Node>& part : node_->Tree()) {
        if (part->Name().starts_with("WHEEL")) {
            wheels_.push_back(part);
        }
    }
    const Vec3 size = LocalBounds(node_).Size() * bearer_->WorldScale();
    const float length = std::max({size.x, size.z, 0.0001f});
    // Height is left out of the measure, so the barrow's length over the ground becomes 0.9 of the
    // bearer's height, 1.53 m for a person of 1.7 m.
    node_->SetLocalScale(0.9f * height_ / length);
    const Vec3 ahead = bearer_->Forward();
    node_->SetPosition(bearer_->Position() + ahead * (0.32f * height_));
    // A negative product means the first wheel lies behind the barrow's origin, so the model faces
    // the bearer and is turned round. The check needs the barrow in its final position but not yet
    // turned.
    if (!wheels_.empty() && Dot(ahead, wheels_[0]->Position() - node_->Position()) < 0) {
        node_->SetLocalRotation(YawTurn(180));
    }
    // The starting point for RollWheels; left at zero, it would make the first distance that from
    // the world's origin.
    lastPosition_ = node_->Position();
    Log::Info("[LIFE] xe cut kit: co {} | nguoi cao {} | renderer {}",
              Format::Vector(DrawnBounds(node_).Size(), "0.000"), Format::Number(height_, "0.000"),
              node_->GetAllInTree<Renderer>().size());
    return true;
}

void CarriedLoad::TakeBurden(const std::string& kind) {
    static std::map<std::string, Ref<Mesh>> meshes;
    const Burden& burden = BurdenOf(kind);
    Ref<Mesh>& mesh = meshes[kind];
    mesh = mesh ? mesh : Joined("load", burden.parts);
    // Filling the offset is what makes Hold treat this as a load on the shoulders.
    fromSpine_ = burden.fromSpine;
    node_ = AddProp("load", bearer_, height_ / kCommonHeight, mesh);
}

void CarriedLoad::RollWheels() {
    constexpr float kJump = 1;  // metres: the bearer was put elsewhere
    const Vec3 position = node_->Position();
    const float moved = Distance(position, lastPosition_);
    // Updated even when the move is too long to roll, or a single jump would stop the wheels for
    // good.
    lastPosition_ = position;
    if (moved >= kJump) {
        return;
    }
    const float radians = moved / std::max(0.13f * height_, 0.01f);
    // Turns about the bearer's right in world space, so the wheels roll forward whichever way
    // their own axes point, even after the barrow was turned round. Distance has no sign, so
    // walking backward rolls them forward too.
    const Quat turn = AngleAxis(radians * kRadToDeg, bearer_->Right());
    for (const Handle<Node>& wheel : wheels_) {
        wheel->SetRotation(turn * wheel->Rotation());
    }
}

}  // namespace Orvessa::Keepwright
