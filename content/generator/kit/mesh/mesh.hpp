// Triangles, and where a thing stands in its parent's frame.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Orvessa::Keepwright::Content::Models {

/// Where a thing stands in its parent's frame. Degrees, in the engine's order: roll, pitch, yaw.
struct Placement {
    glm::vec3 at{0};
    float yaw = 0;    ///< turns +z toward +x
    float pitch = 0;  ///< turns +y toward +z
    float roll = 0;   ///< turns +x toward +y
    float scale = 1;
    glm::vec3 stretch{1};  ///< a further scale along each axis

    glm::quat Rotation() const {
        return glm::angleAxis(glm::radians(yaw), glm::vec3(0, 1, 0)) *
               glm::angleAxis(glm::radians(pitch), glm::vec3(1, 0, 0)) *
               glm::angleAxis(glm::radians(roll), glm::vec3(0, 0, 1));
    }

    glm::mat4 Matrix() const {
        const glm::mat4 unscaled = glm::translate(glm::mat4(1), at) * glm::mat4_cast(Rotation());
        return glm::scale(unscaled, stretch * scale);
    }
};

/// A point on a level circle: 0 degrees is the front (-z), 90 is +x.
inline glm::vec3 OnCircle(float degrees, float radius, float height = 0) {
    const float angle = glm::radians(degrees);
    return {glm::sin(angle) * radius, height, -glm::cos(angle) * radius};
}

/// The two bones that move a vertex of a skin.
struct Binding {
    int bone = 0;
    int other = 0;
    float towardOther = 0;
};

/// In the engine's frame: left-handed, y up, texture origin bottom left.
struct Vertex {
    glm::vec3 position{0};
    glm::vec3 normal{0, 1, 0};
    glm::vec2 uv{0};
    glm::vec3 colour{1};  ///< as it shows on screen (sRGB)
    float clear = 0;      ///< 0 for solid things, and 1 for what is not seen
    float glow = 0;       ///< as a `Finish` has it
    Binding binding;
};

/// The triangles of a mesh that share a material. Seen from the front they run clockwise.
struct SubMesh {
    std::string material;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;

    /// Adds a convex polygon as a fan of triangles.
    void AddPolygon(std::span<const Vertex> corners);
};

/// A box along the axes.
struct Extent {
    glm::vec3 low{0};
    glm::vec3 high{0};

    glm::vec3 Size() const { return high - low; }

    void Include(glm::vec3 point) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
};

/// Triangles, grouped by the name of their material.
struct Mesh {
    std::vector<SubMesh> subMeshes;

    /// The sub-mesh of that material, which is added if it is new.
    SubMesh& For(std::string_view material);
    /// Adds a moved copy of another mesh. A mirrored copy still faces outward.
    void Append(const Mesh& other, const glm::mat4& transform = glm::mat4(1));

    int TriangleCount() const;
    Extent Bounds() const;
};

/// Gives the vertices that share a position one normal, so that no facets show.
void SmoothNormals(Mesh& mesh);

/// What lies between two planes across the x axis. The cuts are left open.
Mesh SliceAlongX(const Mesh& mesh, float from, float to);

}  // namespace Orvessa::Keepwright::Content::Models
