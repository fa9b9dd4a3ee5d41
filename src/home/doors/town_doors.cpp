#include "home/doors/town_doors.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "home/doors/building_door.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

Vec3 WorldOf(Vec2 cells) {
    return ZARN_W3DCity::Root()->ToWorld(ZARN_W3DCity::Current().PointOf(cells));
}

Door GateDoor(const CityHooks::MovableGate& gate, const DefPtr& def) {
    constexpr float kHalfDepth = 0.55f;
    const Vec2 toCore = gate.core - gate.site.door;
    Door door{.def = def, .site = gate.site, .center = gate.site.door, .halfD = kHalfDepth};
    if (gate.alongX) {
        door.tan = {1, 0};
        door.nIn = {0, Sign(toCore.y)};
        door.halfW = 0.5f * static_cast<float>(gate.site.foot.width);
    } else {
        door.tan = {0, 1};
        door.nIn = {Sign(toCore.x), 0};
        door.halfW = 0.5f * static_cast<float>(gate.site.foot.height);
    }
    return door;
}

}  // namespace

void DoorLeaves::Hang(Handle<Node> hinge, Vec3 edge, Vec3 toward) {
    const Vec3 turned = AngleAxis(90, kUp) * ProjectOnPlane(edge, kUp);
    leaves.push_back({.hinge = hinge,
                      .baseRot = hinge->Rotation(),
                      .sgn = Dot(toward, turned) > 0 ? 1.0f : -1.0f});
}

void DoorLeaves::Turn(float degrees) const {
    for (const Leaf& leaf : leaves) {
        if (leaf.hinge) {
            leaf.hinge->SetRotation(AngleAxis(leaf.sgn * degrees, kUp) * leaf.baseRot);
        }
    }
}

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
            const Vec3 edge = ProjectOnPlane(middle - node->Position(), kUp);
            leaves.Hang(node, edge, inward);
            door.leafLen = std::max(door.leafLen, Length(edge) / ZARN_W3DCity::MPC());
        }
    }
    if (!leaves.IsEmpty()) {
        Add(std::move(door), std::move(leaves));
    }
}

void TownDoors::RegisterBuildings() {
    if (!ZARN_ActionWorld::On()) {
        return;
    }
    for (const Site& site : ZARN_W3DCity::Sites()) {
        if (std::optional<HungDoor> hung = HangBuildingDoor(site)) {
            Add(std::move(hung->door), std::move(hung->leaves));
        }
    }
}

void TownDoors::Add(Door door, DoorLeaves leaves) {
    if (!world_) {
        world_ = std::make_shared<ZARN_ActionWorld>();
    }
    const Door& added = world_->Add(std::move(door));
    Log::Info("[AW] CUA #{} {} o {} tam {} rong {} o | canh dai {} o | nguong {}", added.id,
              added.def->key, added.site.type, Format::Vector(added.center, "0.0"),
              Format::Number(2 * added.halfW, "0.0"), Format::Number(added.leafLen, "0.00"),
              Format::Number(added.sill, "0.00"));
    leaves_.push_back(std::move(leaves));
}

void TownDoors::Pose() {
    for (std::size_t i = 0; i < leaves_.size(); ++i) {
        const Door& door = world_->Doors[i];
        leaves_[i].Turn(door.Swing() * SmoothStep(0, 1, door.OpenShare()));
    }
}

void TownDoors::Clear() {
    world_.reset();
    leaves_.clear();
}

}  // namespace Orvessa::Keepwright
