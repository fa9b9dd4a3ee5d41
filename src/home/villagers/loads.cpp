/*
 * Makes the thing a villager carries and keeps it in place while they move. The constructor picks
 * either a wheeled barrow or a mesh joined from simple shapes, and sizes it by the bearer's
 * height. After that Hold does the work: it turns the wheels by the distance covered, or puts the
 * load at an offset from the spine. Meshes are kept by kind and shared between bearers, while the
 * node belongs to one load.
 */
#include "home/villagers/loads.hpp"

#include <map>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/drawn_bounds.hpp"
#include "home/villagers/props.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/dressing.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kCommonHeight = 1.7f;

constexpr Color kStraw{0.68f, 0.53f, 0.30f};
constexpr Color kGrain{0.92f, 0.80f, 0.46f};
constexpr Color kOre{0.55f, 0.47f, 0.30f};

struct Burden {
    std::vector<Prim> parts;
    Vec3 fromSpine{0.0f};
};

// Kinds without an entry get the ore, so a WORKER who has no barrow carries that. The references
// stay valid because the table and the ore are statics that are not changed later.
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
    // The order matters: TakeBarrow creates a node, so it must run last, when the other conditions
    // hold. If it finds no model, the burden fills node_ instead, which IsShown and SetShown rely
    // on.
    const bool hasBarrow = kind == "WORKER" && AmbientLifeOn() && TakeBarrow();
    if (!hasBarrow) {
        TakeBurden(kind);
    }
}

void CarriedLoad::Hold(Handle<Node> spine) {
    if (!wheels_.empty()) {
        RollWheels();
    } else if (spine) {
        const float metre = height_ / kCommonHeight;
        // The load hangs below the bearer, not the spine, so it follows the spine's position
        // without taking on its tilt.
        node_->SetPosition(spine->Position() + bearer_->Rotation() * (fromSpine_ * metre));
    }
}

/// It stands on the ground a little ahead, its wheel leading, and so follows by itself.
bool CarriedLoad::TakeBarrow() {
    node_ = LifeModel("W_WHEELBARROW", bearer_);
    if (!node_) {
        return false;
    }
    node_->SetName("~LIFE_barrow");
    for (const Handle<Node>& part : node_->Tree()) {
        if (part->Name().starts_with("WHEEL")) {
            wheels_.push_back(part);
        }
    }
    const Vec3 size = LocalBounds(node_).Size() * bearer_->WorldScale();
    const float length = std::max({size.x, size.z, 0.0001f});
    // Makes the longer horizontal side 0.9 of the bearer's height. For 1.7 m that is 1.53 m, so a
    // model 3.06 m long gets the scale 0.5.
    node_->SetLocalScale(0.9f * height_ / length);
    node_->SetPosition(bearer_->Position() + bearer_->Forward() * (0.32f * height_));
    // Taken after the barrow is placed, so that the first roll doesn't count the way from the
    // origin.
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
    fromSpine_ = burden.fromSpine;
    node_ = AddProp("load", bearer_, height_ / kCommonHeight, mesh);
}

void CarriedLoad::RollWheels() {
    constexpr float kJump = 1;  // metres: the bearer was put elsewhere
    const Vec3 position = node_->Position();
    const float moved = Distance(position, lastPosition_);
    // Stored before the jump check, so that after a jump the next call measures from the new
    // place.
    lastPosition_ = position;
    if (moved >= kJump) {
        return;
    }
    // Arc length over wheel radius, which is taken as 0.13 of the height. At 1.7 m the radius is
    // 0.221 m, and a move of 0.0221 m turns the wheel by 0.1 radians.
    const float radians = moved / std::max(0.13f * height_, 0.01f);
    for (const Handle<Node>& wheel : wheels_) {
        wheel->SetLocalRotation(wheel->LocalRotation() * AngleAxis(radians * kRadToDeg, kRight));
    }
}

}  // namespace Orvessa::Keepwright
