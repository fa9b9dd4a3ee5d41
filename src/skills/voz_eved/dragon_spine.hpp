// The way that a dragon flies, and how its body bends along that.
#pragma once

#include <array>
#include <vector>

#include "engine/math/vectors.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::Skills {

/// Points in travel order, found again by how far along the way they lie. All in metres.
class FlightPath {
public:
    void Add(Vec3 point);
    /// The end points hold beyond the ends.
    Vec3 PathAt(float distance) const;
    float Length() const { return pathS.empty() ? 0 : pathS.back(); }

    float s1 = 0;  ///< where it meets the target

private:
    std::vector<Vec3> pathP;
    std::vector<float> pathS;  ///< how far along the way each point lies
};

/// How one of several dragons differs from the others.
struct Sway {
    float side = 1;    ///< it bulges to the right first, or at -1 to the left
    float width = 1;   ///< of its swings from side to side
    float height = 1;  ///< of its arch
};

/// From hand to target in an arch that sways, and on for some metres.
FlightPath BuildPath(Vec3 from, Vec3 to, const Sway& sway, bool steep);
/// Out of the ground, and up around a point. `phase` is where it begins, in degrees.
FlightPath BuildPathErupt(Vec3 around, float side, float phase);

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
