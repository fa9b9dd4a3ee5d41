// Bends the body of a dragon along its way.
#pragma once

#include <array>

#include "engine/scene/node.hpp"
#include "skills/voz_eved/dragon/flight_path.hpp"

namespace Orvessa::Keepwright::Skills {

/// Thirteen bones hang between fourteen joints, from the tip of the nose to the tip of the tail.
class DragonSpine {
public:
    static constexpr int kBones = 13;
    static constexpr int kJoints = kBones + 1;

    /// Finds the bones of a model that stands at the origin, unturned, and scales it to `length`
    /// metres. Nothing when a bone is missing.
    static std::optional<DragonSpine> RestSpine(Handle<Node> model, float length);

    /// The tip of its nose is so many metres along the way, and the rest trails behind.
    void PoseSpine(const FlightPath& path, float sHead, Vec3 flight) const;

private:
    using Joints = std::array<Vec3, kJoints>;

    /// Where the bones are now.
    Joints FindJoints() const;
    Vec3 Ahead() const;
    void Measure();

    std::array<Handle<Node>, kBones> bones;
    Handle<Node> root;
    std::array<float, kJoints> jd{};  ///< from the nose
    std::array<Quat, kBones> restRot{};
    std::array<Vec3, kBones> restDir{};
    Vec3 restSide{0};
};

}  // namespace Orvessa::Keepwright::Skills
