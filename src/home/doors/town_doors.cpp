/*
 * Gives the town's gates and houses doors that turn, and shows their state on the models. A gate
 * brings its own leaf nodes, while a house gets new ones, placed by the first definition that
 * yields an opening in its model. Both end in `Add`, which stores the door in a shared world and
 * its leaves in a parallel list. `Pose` then reads each door's angle and turns the leaves at the
 * same index. Openings are measured in world space and converted to cells for the walkers.
 */
#include "home/doors/town_doors.hpp"

#include <optional>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/assets/primitives.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- DoorLeaves

void DoorLeaves::Hang(Handle<Node> hinge, Vec3 edge, Vec3 toward) {
    // A quarter turn of the edge shows where positive degrees would carry the leaf. If that points
    // away from `toward`, the sign flips, so two leaves hinged on opposite sides both open the
    // same way.
    const Vec3 turned = AngleAxis(90, kUp) * ProjectOnPlane(edge, kUp);
    // The present rotation is kept as the closed pose, so a leaf must be shut when it is hung.
    leaves.push_back({.hinge = hinge,
                      .baseRot = hinge->Rotation(),
                      .sgn = Dot(toward, turned) > 0 ? 1.0f : -1.0f});
}

void DoorLeaves::Turn(float degrees) const {
    for (const Leaf& leaf : leaves) {
        if (leaf.hinge) {
            // Starts from the closed pose in each call, so angles do not add up over time.
            leaf.hinge->SetRotation(AngleAxis(leaf.sgn * degrees, kUp) * leaf.baseRot);
        }
    }
}

// ---- A building's door

namespace {

/// Hangs a door into a building whose model has none that moves.
struct HungDoor {
    Door door;
    DoorLeaves leaves;
    float width = 0;  ///< metres, as is its height
    float height = 0;
};

/// An opening in the world, seen from outside.
struct Opening {
    float Width() const { return Distance(left, right); }

    Vec3 left{0.0f};  ///< its lower corners
    Vec3 right{0.0f};
    float height = 0;
    // Level and of unit length, so it can be scaled directly to push parts clear of the wall.
    Vec3 out{0.0f};
};

/// The leaf of the first gate, which hangs in every door: its width along x, its height along z.
const Ref<Mesh>& LeafMesh() {
    // Looked up once. If the model or its leaf is not there, the mesh stays null from then on, and
    // `HangBuildingDoor` hangs nothing.
    static const Ref<Mesh> leafMesh = [] {
        const Ref<Model> model = ZARN_Res::Load<Model>("ZARN_W3DKIT/W_GATE_L1_AW");
        Ref<Mesh> found;
        for (const ModelNode& node : model ? model->nodes : std::vector<ModelNode>()) {
            found = node.name == "LEAF_L" ? node.mesh : found;
        }
        return found;
    }();
    return leafMesh;
}

/// The part of the model whose own corners the definition gives.
std::optional<Opening> OpeningInPart(const Site& site, const Def& def) {
    // Must not be empty, or the first LOD0 part would match whatever its name; `FindFitting` sees
    // to that.
    const std::string prefix = def.S("mesh", "");
    for (const Handle<MeshRenderer>& part :
         site.go->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        const Node& node = *part->GetNode();
        if (!node.Name().starts_with(prefix) || !node.Name().ends_with("LOD0")) {
            continue;
        }
        const float y = def.F("y", 0);
        // The corners are given in the part's own axes, with height along z. Measuring after the
        // change to world space takes the model's scale into account.
        const Vec3 left = node.ToWorld({def.F("x0", 0), y, def.F("z0", 0)});
        const Vec3 top = node.ToWorld({def.F("x0", 0), y, def.F("z1", 2)});
        // Flattened, so that a tilted part still gives a level direction.
        const Vec3 out = ProjectOnPlane(TransformVector(node.WorldMatrix(), -kUp), kUp);
        return Opening{.left = left,
                       .right = node.ToWorld({def.F("x1", 0), y, def.F("z0", 0)}),
                       .height = Distance(left, top),
                       .out = Normalized(out)};
    }
    return std::nullopt;
}

/// On the face of the box around the model, before the site's door.
std::optional<Opening> OpeningInFront(const Site& site, const Def& def) {
    constexpr float kProud = 0.03f;
    const std::optional<Bounds> box = ShownBounds(site.go);
    if (!box) {
        return std::nullopt;
    }
    const Handle<Node> root = ZARN_W3DCity::Root();
    const City& city = ZARN_W3DCity::Current();
    const Vec3 door = root->ToWorld(city.PointOf(site.door));
    // The cell outside the door gives the outward direction in the world, however the town's root
    // is turned.
    const Vec3 beyond = root->ToWorld(city.PointOf(site.door + OutDir(site.doorSide)));
    const Vec3 out = Normalized(ProjectOnPlane(beyond - door, kUp));
    // The distance from the door to the face of the box. If the door lies 1 m out from the centre
    // and the box reaches 3 m, that is -1 + 3 + 0.03 = 2.03 m, just proud of the wall.
    const float push = Dot(box->center - door, out) + Dot(box->extents, glm::abs(out)) + kProud;
    Vec3 foot = door + out * push;
    // The sill counts from the bottom of the model, not from the height of the site's door.
    foot.y = box->Min().y + def.F("sill", 0.15f);
    const Vec3 side = Normalized(Cross(kUp, out)) * (0.5f * def.F("w", 0.95f));
    return Opening{
        .left = foot - side, .right = foot + side, .height = def.F("h", 1.75f), .out = out};
}

struct Fitting {
    DefPtr def;
    Opening opening;
};

// The order of the definitions decides, as the first that yields an opening wins. One with `mesh`
// is tried on the site whatever its asset, while one without needs the exact asset name.
std::optional<Fitting> FindFitting(const Site& site) {
    for (const DefPtr& def : Definitions::World().All()) {
        if (def->kind != "ENTITY" || def->type != "DOOR") {
            continue;
        }
        std::optional<Opening> opening;
        if (!def->S("mesh", "").empty()) {
            opening = OpeningInPart(site, *def);
        } else if (def->S("asset", "") == site.asset) {
            opening = OpeningInFront(site, *def);
        }
        if (opening) {
            return Fitting{.def = def, .opening = *opening};
        }
    }
    return std::nullopt;
}

/// A leaf that reaches from its hinge along `edge`.
Handle<Node> AddLeaf(const Site& site, Vec3 hinge, Vec3 edge, const Opening& opening) {
    constexpr float kThickness = 0.6f;
    // Needs the leaf mesh, which `HangBuildingDoor` checks beforehand.
    const Vec3 size = LeafMesh()->LocalBounds().Size();
    const Handle<Node> node = AddWorldNode("~AW_DOOR", site.go);
    // Further out than the backing, which sits at 0.01, so the two surfaces do not coincide.
    node->SetPosition(hinge + opening.out * 0.04f);
    node->SetRotation(LookRotation(Cross(edge, kUp), kUp));
    // The size sits on a node below the hinge, so the hinge can turn without touching it. A 0.95 m
    // edge and a mesh 1.9 m wide give a factor of 0.5, and dividing by the world scale cancels
    // that of the house.
    const Handle<Node> scale = AddWorldNode("scale", node);
    scale->SetLocalScale(Vec3(Length(edge) / std::max(size.x, 0.001f),
                              opening.height / std::max(size.z, 0.001f), kThickness) /
                         node->WorldScale());
    const Handle<Node> leaf =
        AddWorldMesh("leaf", scale, LeafMesh(), KitLibrary::KitMaterial("W_GATE_L1"));
    // Stands the mesh up, so that its height along z follows the y of the scaled node.
    leaf->SetLocalRotation(Euler(-90, 0, 0));
    return node;
}

/// Behind the leaves it is dark.
void AddBacking(const Site& site, const Opening& opening) {
    constexpr Color kGloom{0.07f, 0.05f, 0.04f};
    const Handle<Node> quad =
        AddWorldMesh("backing", site.go, Primitives::Quad(), PlainMaterial(kGloom));
    quad->SetPosition((opening.left + opening.right) / 2.0f + kUp * (opening.height / 2) +
                      opening.out * 0.01f);
    quad->SetRotation(LookRotation(-opening.out, kUp));
    // Divided by the scale of the house, which the quad would otherwise inherit.
    quad->SetLocalScale(Vec3(opening.Width(), opening.height, 1) / site.go->WorldScale());
}

Door DoorIn(const Site& site, const Fitting& fitting) {
    constexpr float kHalfDepth = 0.3f;
    // World metres to cells: into the root's own axes first, then divided by the metres in a cell.
    const auto toCells = [](Vec3 point) {
        const Vec3 local = ZARN_W3DCity::Root()->ToLocal(point);
        return Vec2(local.x, local.z) / ZARN_W3DCity::MPC();
    };
    const Opening& opening = fitting.opening;
    const Vec3 middle = (opening.left + opening.right) / 2.0f;
    const Vec2 facade = toCells(middle);
    // Taken as the difference of two converted points, so that it follows the root's rotation.
    const Vec2 out = Normalized(toCells(middle + opening.out) - facade);
    const float ground = ZARN_W3DCity::Root()->Position().y;
    // The front is the outer edge of the door's area, which reaches 0.6 cells into the house. An
    // `out` of (0, -1) gives a `tan` of (1, 0) and an `nIn` of (0, 1). The sill stays in metres
    // and does not go below the ground.
    return {.def = fitting.def,
            .site = site,
            .building = true,
            .center = facade - out * kHalfDepth,
            .tan = {-out.y, out.x},
            .nIn = -out,
            .halfW = opening.Width() / ZARN_W3DCity::MPC() / 2,
            .halfD = kHalfDepth,
            .facade = facade,
            .sill = std::max(opening.left.y - ground, 0.0f)};
}

/// Nothing without a definition that fits the site's model, or without the kit's leaf.
std::optional<HungDoor> HangBuildingDoor(const Site& site) {
    const std::optional<Fitting> fitting = site.go && LeafMesh() ? FindFitting(site) : std::nullopt;
    if (!fitting) {
        return std::nullopt;
    }
    const Opening& opening = fitting->opening;
    const bool hasTwo = RoundToInt(fitting->def->F("leaves", 1)) >= 2;
    // With two leaves each spans half: an opening of 1.9 m gets 0.95 m from either corner, and
    // they meet in the middle. That is why the right one takes the negated edge.
    const Vec3 edge = (opening.right - opening.left) / (hasTwo ? 2.0f : 1.0f);

    HungDoor hung{
        .door = DoorIn(site, *fitting), .width = opening.Width(), .height = opening.height};
    // `toward` points into the house, so the leaves open inward.
    hung.leaves.Hang(AddLeaf(site, opening.left, edge, opening), edge, -opening.out);
    if (hasTwo) {
        hung.leaves.Hang(AddLeaf(site, opening.right, -edge, opening), -edge, -opening.out);
    }
    if (fitting->def->F("backing", 0) > 0) {
        AddBacking(site, opening);
    }
    return hung;
}

}  // namespace

// ---- TownDoors

namespace {

Vec3 WorldOf(Vec2 cells) {
    return ZARN_W3DCity::Root()->ToWorld(ZARN_W3DCity::Current().PointOf(cells));
}

Door GateDoor(const CityHooks::MovableGate& gate, const DefPtr& def) {
    constexpr float kHalfDepth = 0.55f;
    // The sign toward the core makes `nIn` point into the town, whichever side the gate is on.
    const Vec2 toCore = gate.core - gate.site.door;
    Door door{.def = def, .site = gate.site, .center = gate.site.door, .halfD = kHalfDepth};
    if (gate.alongX) {
        door.tan = {1, 0};
        door.nIn = {0, Sign(toCore.y)};
        // The footprint's extent along the doorway: 4 cells wide gives 2 to either side.
        door.halfW = 0.5f * static_cast<float>(gate.site.foot.width);
    } else {
        door.tan = {0, 1};
        door.nIn = {Sign(toCore.x), 0};
        door.halfW = 0.5f * static_cast<float>(gate.site.foot.height);
    }
    return door;
}

// Width and leaf length are in cells here, whereas `LogBuildingDoor` prints metres.
void LogGate(const Door& gate, int leaves) {
    Log::Info("[AW] CUA #{} {} tam ({},{}) rong {} o | canh {} dai {} o | quet vao trong ({},{})",
              gate.id, gate.def->key, Format::Number(gate.center.x, "0.0"),
              Format::Number(gate.center.y, "0.0"), Format::Number(2 * gate.halfW, "0.0"), leaves,
              Format::Number(gate.leafLen, "0.00"), Format::Number(gate.nIn.x),
              Format::Number(gate.nIn.y));
}

void LogBuildingDoor(const Door& door, float width, float height) {
    // The last word of the line tells whether the opening came from a part of the model or from
    // its front.
    const bool isInModel = !door.def->S("mesh", "").empty();
    Log::Info("[AW] CUA #{} {} o {} ({},{}) rong {} cao {} nguong {} | {}", door.id, door.def->key,
              door.site.type, Format::Number(door.facade.x, "0.0"),
              Format::Number(door.facade.y, "0.0"), Format::Number(width, "0.00"),
              Format::Number(height, "0.00"), Format::Number(door.sill, "0.00"),
              isInModel ? "theo mesh" : "theo mat tien");
}

}  // namespace

// A gate is left out if it has no definition, no model or no leaf nodes. The leaves have to be
// shut at this time, since `Hang` takes their rotation as the closed pose.
void TownDoors::RegisterGate(const CityHooks::MovableGate& gate) {
    const DefPtr def = Definitions::World().Get(gate.key);
    if (!def || !gate.site.go) {
        return;
    }
    Door door = GateDoor(gate, def);
    const Vec3 middle = WorldOf(door.center);
    const Vec3 inward = WorldOf(door.center + door.nIn) - middle;
    DoorLeaves leaves;
    for (const Handle<Node>& node : gate.site.go->Tree()) {
        if (node->Name() == "LEAF_L" || node->Name() == "LEAF_R") {
            // From the hinge to the middle of the gate, which is the leaf's reach when shut. The
            // longest one becomes `leafLen`, and `Passages` uses it to decide how far people step
            // back.
            const Vec3 edge = ProjectOnPlane(middle - node->Position(), kUp);
            leaves.Hang(node, edge, inward);
            door.leafLen = std::max(door.leafLen, Length(edge) / ZARN_W3DCity::MPC());
        }
    }
    // The count is taken before the leaves are moved away.
    if (const int count = leaves.Size(); count > 0) {
        LogGate(Add(std::move(door), std::move(leaves)), count);
    }
}

void TownDoors::RegisterBuildings() {
    if (!ZARN_ActionWorld::On()) {
        return;
    }
    for (const Site& site : ZARN_W3DCity::Sites()) {
        if (std::optional<HungDoor> hung = HangBuildingDoor(site)) {
            // Width and height are not moved, so they can still be logged.
            const Door& door = Add(std::move(hung->door), std::move(hung->leaves));
            LogBuildingDoor(door, hung->width, hung->height);
        }
    }
}

// The world comes into being with the first door, so a town without doors has none. Leaves and
// door are added together, because `Pose` pairs them by index.
const Door& TownDoors::Add(Door door, DoorLeaves leaves) {
    if (!world_) {
        world_ = std::make_shared<ZARN_ActionWorld>();
    }
    leaves_.push_back(std::move(leaves));
    return world_->Add(std::move(door));
}

void TownDoors::Pose() {
    for (std::size_t i = 0; i < leaves_.size(); ++i) {
        const Door& door = world_->Doors[i];
        // Eases the start and the end of the swing without changing the door's own angle. At a
        // quarter open the share becomes 0.156, so a swing of 95 degrees shows about 14.8 instead
        // of 23.75.
        leaves_[i].Turn(door.Swing() * SmoothStep(0, 1, door.OpenShare()));
    }
}

// Both go together: leaves left without a world would make `Pose` read through a null pointer.
void TownDoors::Clear() {
    world_.reset();
    leaves_.clear();
}

}  // namespace Orvessa::Keepwright
