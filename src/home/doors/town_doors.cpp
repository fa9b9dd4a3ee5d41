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

void LogGate(const Door& gate, int leaves) {
    Log::Info("[AW] CUA #{} {} tam ({},{}) rong {} o | canh {} dai {} o | quet vao trong ({},{})",
              gate.id, gate.def->key, Format::Number(gate.center.x, "0.0"),
              Format::Number(gate.center.y, "0.0"), Format::Number(2 * gate.halfW, "0.0"), leaves,
              Format::Number(gate.leafLen, "0.00"), Format::Number(gate.nIn.x),
              Format::Number(gate.nIn.y));
}

void LogBuildingDoor(const Door& door, float width, float height) {
    const bool isInModel = !door.def->S("mesh", "").empty();
    Log::Info("[AW] CUA #{} {} o {} ({},{}) rong {} cao {} nguong {} | {}", door.id, door.def->key,
              door.site.type, Format::Number(door.facade.x, "0.0"),
              Format::Number(door.facade.y, "0.0"), Format::Number(width, "0.00"),
              Format::Number(height, "0.00"), Format::Number(door.sill, "0.00"),
              isInModel ? "theo mesh" : "theo mat tien");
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
            const Door& door = Add(std::move(hung->door), std::move(hung->leaves));
            LogBuildingDoor(door, hung->width, hung->height);
        }
    }
}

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
        leaves_[i].Turn(door.Swing() * SmoothStep(0, 1, door.OpenShare()));
    }
}

void TownDoors::Clear() {
    world_.reset();
    leaves_.clear();
}

}  // namespace Orvessa::Keepwright
