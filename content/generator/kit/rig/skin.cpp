/*
 * Builds the surface of a body at rest and ties its vertices to bones. Builders from `Skin` fill
 * one mesh for each pair of rule and bone, and `Bound` later binds those vertices by their rest
 * positions and joins the meshes. Shapes must therefore be modelled in the place that the resting
 * skeleton gives them.
 */
#include "content/generator/kit/rig/skin.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

/// The front is flat in both, so that a face or a collar can lie on it.
Points Outline(const Section& section, bool fine) {
    static const std::vector<glm::vec2> kFine = {{0.56f, 1}, {0.87f, 0.76f}, {1, 0.3f}};
    static const std::vector<glm::vec2> kCoarse = {{0.6f, 1}, {1, 0.45f}};
    const std::vector<glm::vec2>& quarter = fine ? kFine : kCoarse;
    Points ring;
    for (const glm::vec2& sign : {glm::vec2(1, -1), {1, 1}, {-1, 1}, {-1, -1}}) {
        for (int i = 0; i < Count(quarter); ++i) {
            // Every other quarter is read backward, so that the ring runs round without crossing
            // itself: 12 points if fine, 8 if coarse.
            const glm::vec2 corner = quarter[sign.x == sign.y ? Count(quarter) - 1 - i : i] * sign;
            ring.emplace_back(corner.x * section.half.x, section.y + section.tilt * corner.y,
                              section.z + corner.y * section.half.y);
        }
    }
    return ring;
}

}  // namespace

void Skin::Tube(const Builder& on, const std::vector<Section>& sections,
                const Finish& finish) const {
    std::vector<Points> rings;
    for (const Section& section : sections) {
        rings.push_back(Outline(section, IsFine()));
    }
    on.Loft(rings, finish, /*smooth=*/true);
}

void Skin::Lining(const Builder& on, std::vector<Section> sections, const Finish& finish) const {
    constexpr float kShade = 0.8f;
    // Sections from the top down turn the skin's faces inward.
    std::ranges::reverse(sections);
    Tube(on, sections, finish.Shaded(kShade));
}

void Skin::Ball(const Builder& on, glm::vec3 at, glm::vec3 radii, const Finish& finish) const {
    on.Blob({.at = at,
             .radii = radii,
             .sides = Sides(),
             .bands = IsFine() ? 4 : 3,
             .smooth = true,
             .finish = finish});
}

Binding Skin::Bind(Rule rule, int bone, glm::vec3 point) const {
    constexpr float kJointBlend = 0.04f;
    const auto height = [&](int joint) { return skeleton_[joint].at.y; };
    switch (rule) {
        case Rule::Limb: {
            const float joint = height(bone + 1);
            // The second bone's share grows from 0 to 1 across the joint. For a thigh with the
            // knee at 0.25 it is 0 at 0.29, 0.5 at the knee and 1 at 0.21.
            return {bone, bone + 1, InverseLerp(joint + kJointBlend, joint - kJointBlend, point.y)};
        }
        case Rule::Trunk:
            // Blends straight from hips to upper spine: at 0.57, midway between 0.5 and 0.64, both
            // hold half.
            return {Hips, Spine2, InverseLerp(height(Spine), height(Spine2), point.y)};
        case Rule::Skirt:
            return Drape(point);
        case Rule::Rigid:
            break;
    }
    return {.bone = bone};
}

Binding Skin::Drape(glm::vec3 point) const {
    constexpr float kFollowsAtKnee = 0.9f;
    constexpr float kFollowsAtAnkle = 0.7f;
    constexpr float kAboveKnee = 0.08f;
    const int thigh = point.x < 0 ? LeftUpLeg : RightUpLeg;
    const float knee = skeleton_[thigh + 1].at.y;
    // Below the knee it falls with the shin, where it would otherwise stand off like a board.
    if (point.y < knee) {
        return {Hips, thigh + 1,
                Lerp(kFollowsAtKnee, kFollowsAtAnkle,
                     InverseLerp(knee, skeleton_[thigh + 2].at.y, point.y))};
    }
    // The thigh's share rises from 0 at the hips, 0.46, to 0.9 at 0.33; at 0.395 it is 0.45. The
    // hips keep the rest.
    return {Hips, thigh,
            kFollowsAtKnee * InverseLerp(skeleton_[Hips].at.y, knee + kAboveKnee, point.y)};
}

Mesh Skin::Bound() const {
    Mesh whole;
    // Copies each part, so the stored ones stay unbound and this can be called again.
    for (auto [how, part] : parts_) {
        for (SubMesh& subMesh : part.subMeshes) {
            for (Vertex& vertex : subMesh.vertices) {
                vertex.binding = Bind(how.first, how.second, vertex.position);
            }
        }
        whole.Append(part);
    }
    return whole;
}

std::array<Builder, 2> BothSides(const Builder& on) {
    return {on, on.At({.stretch = {-1, 1, 1}})};
}

void Patch(const Builder& on, Points corners, const Finish& finish) {
    // The first three corners decide the winding, so they must not lie on one line.
    if (glm::cross(corners[1] - corners[0], corners[2] - corners[0]).z < 0) {
        std::ranges::reverse(corners);
    }
    on.Face(corners, finish);
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
