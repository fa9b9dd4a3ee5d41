#pragma once

#include <optional>
#include <vector>

#include "content/generator/kit/mesh/finish.hpp"
#include "content/generator/kit/mesh/mesh.hpp"

namespace Orvessa::Keepwright::Content::Models {

using Points = std::vector<glm::vec3>;

/// A box that stands on the point `at`.
struct BoxShape {
    glm::vec3 at{0};
    glm::vec3 size{1};
    float taper = 1;      ///< the width of its top against that of its foot
    bool bottom = false;  ///< whether it needs an underside
    Finish finish;
};

/// A profile turned about the upright through `at`.
struct LatheShape {
    glm::vec3 at{0};
    std::vector<glm::vec2> profile;  ///< radius and height, from the foot up
    int sides = 8;
    bool smooth = false;
    bool open = false;  ///< no lid on the last ring
    Finish finish;
};

/// A tube along a path.
struct SweepShape {
    Points path;
    float radius = 0.05f;
    float taper = 1;           ///< the last radius against the first
    std::vector<float> swell;  ///< instead of `taper`: a factor for each point of the path
    int sides = 4;
    bool smooth = false;
    bool capped = false;
    Finish finish;
};

/// A ball around `at`: a rock, a crown of leaves, a head.
struct BlobShape {
    glm::vec3 at{0};
    glm::vec3 radii{0.5f};
    int sides = 6;
    int bands = 4;
    float roughness = 0;  ///< how far its corners stray, as a share of the radius
    bool smooth = false;
    Finish finish;
};

/// Adds shapes to a mesh, in a frame of its own. It is a cheap value: `At` gives another builder
/// on the same mesh, so a piece is modelled once around the origin and placed anywhere.
class Builder {
public:
    explicit Builder(Mesh& mesh) : mesh_(&mesh) {}

    Builder At(const Placement& placement) const;
    Builder At(float x, float y, float z) const { return At({.at = {x, y, z}}); }
    Builder Above(float height) const { return At(0, height, 0); }

    /// A convex polygon, clockwise as seen from its front. Its pattern runs level, or `across`.
    void Face(const Points& corners, const Finish& finish,
              std::optional<glm::vec3> across = {}) const;
    /// A polygon that is seen from both sides.
    void Sheet(const Points& corners, const Finish& finish) const;
    /// An upright rectangle that faces -z, with the middle of its lower edge at `at`.
    void Panel(glm::vec3 at, glm::vec2 size, const Finish& finish) const;
    /// A level rectangle around `at`.
    void Floor(glm::vec3 at, glm::vec2 size, const Finish& finish) const;
    /// A level regular polygon around `at`.
    void Disc(glm::vec3 at, float radius, int sides, const Finish& finish) const;
    /// A skin over rings of equally many points, which run as `OnCircle` does, from the foot up.
    void Loft(const std::vector<Points>& rings, const Finish& finish, bool smooth = false) const;

    void Box(const BoxShape& box) const;
    void Lathe(const LatheShape& lathe) const;
    void Sweep(const SweepShape& sweep) const;
    void Blob(const BlobShape& blob) const;
    /// A straight square bar with open ends.
    void Bar(glm::vec3 from, glm::vec3 to, float thickness, const Finish& finish) const;

    void Add(const Mesh& mesh) const { mesh_->Append(mesh, frame_); }

private:
    Mesh* mesh_;
    glm::mat4 frame_{1};
};

}  // namespace Orvessa::Keepwright::Content::Models
