#pragma once

#include <array>
#include <vector>

#include "content/generator/kit/mesh/mesh.hpp"

namespace Orvessa::Keepwright::Content::Models {

using Triangle = std::array<Vertex, 3>;

std::vector<Triangle> TrianglesOf(const Mesh& mesh);

/// Turns a model's frame into that of a viewer who looks down by `pitch` and is turned by `yaw`
/// (degrees): x right, y up, z away.
glm::mat3 ViewRotation(float pitch, float yaw);

/// The box around some triangles, as that viewer sees them.
Extent SeenBounds(const std::vector<Triangle>& triangles, const glm::mat3& view);

/// A parallel projection onto a grid of samples.
struct Projection {
    glm::mat3 view{1};
    float samplesPerUnit = 1;
    glm::vec2 origin{0};  ///< where the model's origin lands

    /// Column, row, and depth in model units.
    glm::vec3 operator()(glm::vec3 point) const {
        const glm::vec3 seen = view * point;
        return {glm::vec2(seen) * samplesPerUnit + origin, seen.z};
    }
};

/// The nearest triangle at each sample of a grid.
class DepthBuffer {
public:
    static constexpr int kNothing = -1;

    struct Sample {
        float depth = 1e9f;
        int triangle = kNothing;
    };

    enum class Sides { Front, Both };

    DepthBuffer(const std::vector<Triangle>& triangles, const Projection& projection,
                glm::ivec2 size, Sides sides);

    glm::ivec2 Size() const { return size_; }
    const Sample& At(int x, int y) const { return samples_[y * size_.x + x]; }

private:
    void Draw(const std::array<glm::vec3, 3>& corners, int triangle, Sides sides);

    glm::ivec2 size_;
    std::vector<Sample> samples_;
};

/// The share of each corner of a flat triangle in a point; all are positive inside it.
glm::vec3 CornerWeights(const std::array<glm::vec3, 3>& corners, glm::vec2 point);

}  // namespace Orvessa::Keepwright::Content::Models
