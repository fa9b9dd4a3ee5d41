/*
 * Boils a weapon down to a box in its own space and reads shaft, grip and length from that box.
 * `MeasureWeapon` and `MeasureShaft` first gather points, as corners of plain meshes and, in the
 * former, also as skinned vertices; `ShapeOf` then sets them against the palm's place in the
 * world. Nothing is kept between calls, but the palm's place beside the weapon depends on the
 * pose, so the model has to be posed before measuring.
 */
#include "heroes/gait/weapon_shape.hpp"

#include "core/strings.hpp"
#include "engine/render/skinned_mesh_renderer.hpp"
#include "heroes/look/model_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kPalmShare = 0.55f;

using Meshes = std::vector<Handle<MeshRenderer>>;
using Points = std::vector<Vec3>;

/// From the space of one node to that of another.
Mat4 Between(const Node& from, const Node& to) {
    // The rooms are so far out that going through the world would round to millimetres.
    return &from == &to ? Mat4(1) : Between(*from.Parent(), to) * from.LocalMatrix();
}

Meshes PlainMeshes(const Node& weapon) {
    Meshes meshes = weapon.GetAllInTree<MeshRenderer>();
    std::erase_if(meshes, [](const Handle<MeshRenderer>& part) {
        return !part->mesh || part.As<SkinnedMeshRenderer>();
    });
    return meshes;
}

void AddCorners(Points& points, const MeshRenderer& part, const Node& weapon) {
    // `Between` climbs from parent to parent until it meets its goal, so the part must be the
    // weapon's node or lie below it.
    const Bounds box = part.mesh->LocalBounds().Transformed(Between(*part.GetNode(), weapon));
    points.insert(points.end(), {box.Min(), box.Max()});
}

void AddSkinnedVertices(Points& points, const SkinnedMeshRenderer& skin, Handle<Node> weapon) {
    // Bind poses are looked up by bone index below, so a mesh with fewer of them than the skin has
    // bones is passed over.
    if (!skin.Enabled() || !skin.mesh || skin.mesh->Data().bindPoses.size() < skin.bones.size()) {
        return;
    }
    const MeshData& data = skin.mesh->Data();
    for (int bone = 0; bone < Count(skin.bones); ++bone) {
        if (!skin.bones[bone] || !skin.bones[bone]->IsInside(weapon)) {
            continue;
        }
        const Mat4 toWeapon = Between(*skin.bones[bone], *weapon) * data.bindPoses[bone];
        for (int i = 0; i < Count(data.skin); ++i) {
            // A vertex counts only for its first bone, and only at half the weight or more; one
            // merely tugged along by the weapon would stretch the box.
            if (data.skin[i].bones[0] == bone && data.skin[i].weights[0] >= 0.5f) {
                points.push_back(TransformPoint(toWeapon, data.positions.at(i)));
            }
        }
    }
}

std::optional<WeaponShape> ShapeOf(const Points& points, const Node& weapon, Vec3 palm) {
    if (points.empty()) {
        return std::nullopt;
    }
    const Bounds box = Bounds::Around(points);
    const int axis = LongAxis(box).index;
    const float half = box.extents[axis];
    const float palmAlong = (weapon.ToLocal(palm) - box.center)[axis];

    WeaponShape shape{.grip = box.center};
    // The shaft runs to the end farther from the palm: with the palm at +0.3 from the middle it
    // points along the negative axis.
    shape.shaft[axis] = palmAlong > 0 ? -1 : 1;
    // A palm past the end grips the end itself: with `half` 0.8 and the palm at 1.0, the grip lies
    // 0.8 from the middle.
    shape.grip[axis] += Clamp(palmAlong, -half, half);
    shape.len = Length(TransformVector(weapon.WorldMatrix(), shape.shaft)) * 2 * half;
    return shape;
}

}  // namespace

Vec3 Palm(Handle<Node> hand, Handle<Node> middleFinger) {
    return middleFinger && middleFinger->Parent() == hand
               ? Lerp(hand->Position(), middleFinger->Position(), kPalmShare)
               : hand->Position();
}

std::optional<WeaponShape> MeasureWeapon(const Node& model, Handle<Node> weapon, Vec3 palm) {
    Points points;
    for (const Handle<MeshRenderer>& part : PlainMeshes(*weapon)) {
        if (part->Enabled() && !Strings::Contains(part->GetNode()->Name(), "TASSEL")) {
            AddCorners(points, *part, *weapon);
        }
    }
    for (const Handle<SkinnedMeshRenderer>& skin : model.GetAllInTree<SkinnedMeshRenderer>()) {
        AddSkinnedVertices(points, *skin, weapon);
    }
    return ShapeOf(points, *weapon, palm);
}

std::optional<WeaponShape> MeasureShaft(Handle<Node> weapon, Vec3 palm) {
    const auto isNamedWeapon = [](const Handle<MeshRenderer>& part) {
        constexpr float kLeastDiagonal = 0.05f;
        return part->GetNode()->Name().starts_with("WEAPON_") &&
               Length(part->mesh->LocalBounds().Size()) > kLeastDiagonal;
    };
    const Meshes meshes = PlainMeshes(*weapon);
    // Without a named part of some size, the enabled plain meshes count whatever their names.
    const bool onlyNamed = std::ranges::any_of(meshes, isNamedWeapon);
    Points points;
    for (const Handle<MeshRenderer>& part : meshes) {
        if (part->Enabled() && (!onlyNamed || isNamedWeapon(part))) {
            AddCorners(points, *part, *weapon);
        }
    }
    return ShapeOf(points, *weapon, palm);
}

Vec3 LowestAxis(const Node& weapon) {
    const Quat turn = weapon.Rotation();
    return std::ranges::min({kRight, kUp, kForward, -kRight, -kUp, -kForward}, {},
                            [&](const Vec3& axis) { return (turn * axis).y; });
}

}  // namespace Orvessa::Keepwright
