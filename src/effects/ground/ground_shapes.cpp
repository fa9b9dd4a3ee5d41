/*
 * Builds the crater picture and the pebble mesh of a ground hit, both from random numbers with
 * fixed seeds, so that each call gives the same result. The crater is a function from a point to a
 * colour, which CraterTex hands to the painter to call for the picture's points. The pebble starts
 * as a ball of 32 triangles, whose corners Pebble then pushes in or out and flattens. The order of
 * the random draws is part of the look: one more draw in between changes those that follow.
 */
#include "effects/ground/ground_shapes.hpp"

#include <map>

#include "core/random.hpp"
#include "engine/render/painting.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kCraterSide = 128;

class Crater {
public:
    Crater() {
        Random random(7);
        std::ranges::generate(rim_, [&] { return random.Range(0.42f, 0.52f); });
        for (int i = 0; i < Count(cracks_); ++i) {
            cracks_[i] = {.angle = i * kPi / 3 + 0.6f * random.Value(),
                          .length = random.Range(0.7f, 0.95f)};
        }
    }

    /// The point runs -1..1 across the picture.
    Color At(Vec2 point) const {
        const float radius = Length(point);
        const float angle = std::atan2(point.y, point.x);
        // atan2 gives -pi..pi, so the bracket runs 0..1 and the product 0..63.99. The 0.01 taken
        // off matters at angle pi: there the bracket is 1, and a full 64 would read past the end
        // of the 64 radii.
        const float rim = rim_[FloorToInt((angle / (2 * kPi) + 0.5f) * (Count(rim_) - 0.01f))];
        // It dies away beyond the rim, or the whole square would lie dark on the ground.
        const float bowl = (1 - SmoothStep(0.55f * rim, rim, radius)) *
                           SmoothStep(1, 0, InverseLerp(rim, 0.9f, radius));
        const float rimLight = 0.35f * Clamp01(1 - std::abs(radius - rim) / 0.06f);
        const float crack = radius > 0.6f * rim ? CrackAt(radius, angle) : 0;
        return Lerp(Color{0.42f, 0.36f, 0.3f}, Color{0.14f, 0.11f, 0.09f}, 1.2f * bowl + crack)
            .WithAlpha(0.85f * bowl + 0.8f * crack + rimLight);
    }

private:
    struct Crack {
        float angle = 0;
        float length = 0;
    };

    float CrackAt(float radius, float angle) const {
        const float halfWidth = 0.012f + 0.02f * (1 - radius);
        float deepest = 0;
        for (int i = 0; i < Count(cracks_); ++i) {
            const float turn = cracks_[i].angle - angle;
            // sin(turn) is also zero on the far side of the centre, so without the cosine test
            // each crack would have a mirror image opposite.
            if (std::cos(turn) > 0 && radius < cracks_[i].length) {
                const float aside = radius * std::sin(turn) + 0.02f * std::sin(40 * radius + i);
                deepest = std::max(deepest, Clamp01(1 - std::abs(aside) / halfWidth) *
                                                (1 - radius / cracks_[i].length));
            }
        }
        return deepest;
    }

    std::array<float, 64> rim_{};  ///< its radius, by angle
    std::array<Crack, 6> cracks_{};
};

/// The corners of the triangles of an octahedron whose faces are split in four.
std::vector<Vec3> SplitOctahedron() {
    const Vec3 corners[] = {kUp, -kUp, -kRight, kRight, kForward, -kForward};
    constexpr int kFaces[][3] = {{0, 4, 3}, {0, 3, 5}, {0, 5, 2}, {0, 2, 4},
                                 {1, 3, 4}, {1, 5, 3}, {1, 2, 5}, {1, 4, 2}};
    std::vector<Vec3> points;
    for (const auto& face : kFaces) {
        const Vec3 a = corners[face[0]];
        const Vec3 b = corners[face[1]];
        const Vec3 c = corners[face[2]];
        const Vec3 ab = Normalized(a + b);
        const Vec3 bc = Normalized(b + c);
        const Vec3 ca = Normalized(c + a);
        points.insert(points.end(), {a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca});
    }
    return points;
}

}  // namespace

Ref<Texture> CraterTex() {
    const Crater crater;
    const Ref<Texture> texture = PaintColor(
        Int2(kCraterSide), [&](Vec2 point) { return crater.At(point); }, {.mipmaps = true});
    texture->SetName("GH_CRATER");
    return texture;
}

Ref<Mesh> Pebble() {
    Random random(3);
    std::map<std::array<float, 3>, float> swellOf;
    MeshData data;
    for (const Vec3& corner : SplitOctahedron()) {
        // Each of the 18 distinct points draws its swell once, and the triangles that touch the
        // point all get the same one; otherwise the faces would part at their edges. Exact floats
        // work as keys because a + b and b + a give the same midpoint from either face.
        const auto [swell, isNew] = swellOf.try_emplace({corner.x, corner.y, corner.z});
        if (isNew) {
            swell->second = random.Range(0.75f, 1.1f);
        }
        const Vec3 place = corner * Vec3(1, 0.7f, 1) * (0.5f * swell->second);
        const Vec3 outward = Normalized(place);
        data.indices.push_back(Count(data.positions));
        data.positions.push_back(place);
        data.uvs.emplace_back(std::atan2(outward.z, outward.x) / (2 * kPi) + 0.5f,
                              std::asin(Clamp(outward.y, -1, 1)) / kPi + 0.5f);
    }
    data.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(data), "GH_PEBBLE");
}

}  // namespace Orvessa::Keepwright
