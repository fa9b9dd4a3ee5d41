// Geometry that is loaded, made in code, or refilled every frame.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/math/bounds.hpp"
#include "engine/math/color.hpp"

namespace Orvessa {

namespace Gl {
class MeshBuffers;
}

/// The most bones that one skinned mesh may use: `BoneWeights` numbers them in bytes.
inline constexpr std::size_t kMaxBones = 255;

/// The bones that move one vertex, heaviest first.
struct BoneWeights {
    std::array<std::uint8_t, 4> bones{};
    Vec4 weights{1, 0, 0, 0};
};

/// A run of indices that one material slot draws.
struct SubMesh {
    std::uint32_t firstIndex = 0;
    std::uint32_t indexCount = 0;
};

struct BoneBox {
    int bone = 0;
    Bounds bounds;
};

enum class Topology { Triangles, Lines };

/// Every vertex array but `positions` is either empty or as long as `positions`.
struct MeshData {
    std::vector<Vec3> positions{};
    std::vector<Vec3> normals{};
    std::vector<Vec2> uvs{};
    std::vector<Color> colors{};
    std::vector<Vec4> extras{};  ///< whatever the shader wants in `aExtra`
    std::vector<BoneWeights> skin{};
    std::vector<std::uint32_t> indices{};  ///< front faces run clockwise
    std::vector<SubMesh> subMeshes{};      ///< none: all indices are one sub-mesh
    std::vector<Mat4> bindPoses{};         ///< mesh space to each bone's space
    Topology topology = Topology::Triangles;

    /// Empties the arrays and keeps their memory.
    void Clear();
    /// Adds the triangles (a, b, c) and (a, c, d).
    void AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d);
    /// Gives each vertex the mean normal of its triangles, weighted by their areas.
    void RecalculateNormals();
    /// Whether the arrays agree in length and every index points into them.
    bool IsConsistent() const;
};

/// Always readable. An inconsistent mesh is logged and not drawn.
class Mesh : public Asset {
public:
    explicit Mesh(MeshData data = {}, std::string name = {});
    ~Mesh() override;

    const MeshData& Data() const { return data_; }
    /// The arrays, to change now. Ask again for each later change.
    MeshData& Edit();

    /// The box around the positions.
    const Bounds& LocalBounds() const;

    /// For each bone that moves vertices, the box around those in the bone's own space. Empty
    /// without a usable skin.
    const std::vector<BoneBox>& BoneBounds() const;

    int VertexCount() const { return static_cast<int>(data_.positions.size()); }
    int TriangleCount() const;
    int SubMeshCount() const;
    /// Empty when there is no such sub-mesh.
    SubMesh SubMeshAt(int index) const;

    /// For the device: uploads what changed and binds it. False when it cannot be drawn.
    bool Bind();

private:
    MeshData data_;
    mutable std::optional<Bounds> bounds_;
    mutable std::optional<std::vector<BoneBox>> boneBounds_;
    bool changed_ = true;
    bool consistent_ = true;
    std::unique_ptr<Gl::MeshBuffers> buffers_;
};

/// Two triangles for each square between the mesh's vertices, which must lie row by row; `points.x`
/// make a row. Only those squares that `isShown` wants, given the vertices at a corner and above
/// it.
template <class Shown>
void JoinRows(MeshData& mesh, Int2 points, const Shown& isShown) {
    for (int row = 0; row + 1 < points.y; ++row) {
        for (int column = 0; column + 1 < points.x; ++column) {
            const auto corner = static_cast<std::uint32_t>(row * points.x + column);
            const std::uint32_t above = corner + static_cast<std::uint32_t>(points.x);
            if (isShown(corner, above)) {
                mesh.AddQuad(corner, above, above + 1, corner + 1);
            }
        }
    }
}

inline void JoinRows(MeshData& mesh, Int2 points) {
    JoinRows(mesh, points, [](std::uint32_t, std::uint32_t) { return true; });
}

}  // namespace Orvessa
