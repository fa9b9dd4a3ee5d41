/*
 * Lights a model with one sun and a ring of sky lights, each of which keeps a depth map of the
 * model as seen from its own direction. A point is in shadow when the map holds something nearer
 * to the light. `On` colours surfaces and `GroundShade` darkens the floor, both joining the sun's
 * shadow with `Occlusion`, the share of the sky that is hidden. `BakeOcclusion` uses only that
 * share, to darken the vertices of a mesh.
 */
#include "content/generator/kit/studio/lighting.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr glm::vec3 kUp{0, 1, 0};
constexpr glm::vec3 kSunColour{0.64f, 0.56f, 0.4f};
constexpr glm::vec3 kSkyColour{0.62f, 0.65f, 0.72f};
constexpr glm::vec3 kHorizonColour{0.76f, 0.73f, 0.75f};
constexpr glm::vec3 kEarthColour{0.56f, 0.48f, 0.4f};

constexpr float kSunPitch = 50;
/// From the viewer's right, so that fronts are lit and the side walls are not.
constexpr float kSunYawFromView = -55;
constexpr float kSunSamplesPerPixel = 0.5f;

constexpr int kSkyLights = 8;
constexpr float kSkyPitches[] = {28, 58};
constexpr float kSkySamplesPerPixel = 0.16f;
constexpr float kSkyReachInPixels = 80;
constexpr float kOcclusionStrength = 0.5f;
constexpr float kGroundShadowStrength = 0.36f;

/// Empty samples around a shadow map, so that its edge is always in the light.
constexpr int kBorder = 2;

Projection ProjectionFor(const std::vector<Triangle>& triangles, const ShadowMap::Light& light) {
    const glm::mat3 view = ViewRotation(light.pitch, light.yaw);
    const glm::vec2 low = SeenBounds(triangles, view).low;
    // Moves the low corner of the bounds to the border: at 10 samples per unit a low of -3 gives
    // an origin of 32, and -30 + 32 = 2.
    return {.view = view,
            .samplesPerUnit = light.samplesPerUnit,
            .origin = glm::vec2(kBorder) - low * light.samplesPerUnit};
}

glm::ivec2 SizeFor(const std::vector<Triangle>& triangles, const Projection& projection) {
    const glm::vec2 size = SeenBounds(triangles, projection.view).Size();
    // A width of 50 samples gives 55 columns: the model spans 2 to 52, leaving 53 and 54 empty.
    return glm::ivec2(size * projection.samplesPerUnit) + 2 * kBorder + 1;
}

}  // namespace

// Members are set up in the order of their declaration, so `projection_` must be declared before
// the two that read it. A vector times a matrix applies the transpose, which here turns the
// light's own backward direction into the model's frame.
ShadowMap::ShadowMap(const std::vector<Triangle>& triangles, const Light& light)
    : light_(light),
      projection_(ProjectionFor(triangles, light)),
      towardLight_(glm::vec3(0, 0, -1) * projection_.view),
      depths_(triangles, projection_, SizeFor(triangles, projection_), DepthBuffer::Sides::Both) {}

float ShadowMap::ShadowAt(glm::vec3 point, glm::vec3 normal) const {
    // Lifted off its surface by more than a sample, or the surface would shade itself.
    const float lift = 1.3f / light_.samplesPerUnit;
    // Sample centres lie at halves, so taking off 0.5 puts them on whole numbers for the blend
    // below. The depth also moves a little toward the light, which still helps when the normal is
    // zero.
    const glm::vec3 at = projection_(point + normal * lift) - glm::vec3(0.5f, 0.5f, lift / 2);
    const glm::ivec2 cell(at);
    // Tests `at`, since the cast to whole numbers turns -0.3 into 0. The blend reads the next
    // column and row too, so both must exist.
    if (at.x < 0 || at.y < 0 || cell.x + 1 >= depths_.Size().x || cell.y + 1 >= depths_.Size().y) {
        return 0;
    }
    const auto shadow = [&](int right, int up) {
        const float behind = at.z - depths_.At(cell.x + right, cell.y + up).depth;
        // A blocker shades less the farther it is from the point, and not at all beyond `reach`.
        return behind > 0 ? std::max(1 - behind / light_.reach, 0.0f) : 0;
    };
    const glm::vec2 t = glm::vec2(at) - glm::vec2(cell);
    // Blends the four shadows and not the depths, since a depth between a near and an empty sample
    // would mean nothing.
    return glm::mix(glm::mix(shadow(0, 0), shadow(1, 0), t.x),
                    glm::mix(shadow(0, 1), shadow(1, 1), t.x), t.y);
}

Lighting::Lighting(const std::vector<Triangle>& triangles, float viewYaw, float detail)
    : sun_(triangles, {.pitch = kSunPitch,
                       .yaw = viewYaw + kSunYawFromView,
                       .samplesPerUnit = detail * kSunSamplesPerPixel}) {
    for (int i = 0; i < kSkyLights; ++i) {
        // The yaws are 22.5, 67.5 and so on, with low and high pitches in turn. They ignore
        // `viewYaw`, so only the sun turns with the viewer.
        sky_.emplace_back(triangles,
                          ShadowMap::Light{.pitch = kSkyPitches[i % Count(kSkyPitches)],
                                           .yaw = (i + 0.5f) * 360 / kSkyLights,
                                           .samplesPerUnit = detail * kSkySamplesPerPixel,
                                           .reach = kSkyReachInPixels / detail});
    }
}

glm::vec3 Lighting::On(glm::vec3 point, glm::vec3 normal, glm::vec3 facet) const {
    const glm::vec3 ambient =
        glm::mix(kHorizonColour, normal.y > 0 ? kSkyColour : kEarthColour, std::abs(normal.y));
    const float facing = glm::dot(normal, sun_.TowardLight());
    // Surfaces turned away from the sun skip the lookup. `normal` sets the brightness, while
    // `facet` lifts the point off its surface.
    const float sun = facing > 0 ? facing * (1 - sun_.ShadowAt(point, facet)) : 0;
    return ambient * (1 - kOcclusionStrength * Occlusion(point, facet)) + kSunColour * sun;
}

float Lighting::GroundShade(glm::vec3 point) const {
    // Four looks, since the ground is where the edge of a shadow shows most.
    constexpr float kSpread = 0.022f;
    float shadow = 0;
    for (const glm::vec3& step : {glm::vec3(1, 0, 0), {-1, 0, 0}, {0, 0, 1}, {0, 0, -1}}) {
        shadow += sun_.ShadowAt(point + step * kSpread, glm::vec3(0)) / 4;
    }
    // Multiplies what each kind of shade leaves, so both together cannot pass 1. With two looks of
    // four in full shadow and an open sky the result is 0.36 * 0.5 = 0.18.
    return 1 -
           (1 - kGroundShadowStrength * shadow) * (1 - kOcclusionStrength * Occlusion(point, kUp));
}

glm::vec3 Lighting::ShadowOf(glm::vec3 point) const {
    // Slides the point along the sunbeam until its height is 0. The divisor is not zero, since the
    // sun's pitch is fixed well above the horizon.
    return point - sun_.TowardLight() * (point.y / sun_.TowardLight().y);
}

float Lighting::Occlusion(glm::vec3 point, glm::vec3 normal) const {
    float hidden = 0;
    float all = 0;
    for (const ShadowMap& light : sky_) {
        const float facing = glm::dot(normal, light.TowardLight());
        if (facing > 0) {
            // Lights count by how squarely they meet the surface: with facings of 0.8 and 0.2 and
            // only the first blocked, 0.8 is hidden.
            hidden += facing * light.ShadowAt(point, normal);
            all += facing;
        }
    }
    // A surface facing straight down meets no light and counts as open.
    return all > 0 ? hidden / all : 0;
}

void BakeOcclusion(Mesh& mesh) {
    constexpr float kDetail = 70;
    constexpr float kStrength = 0.2f;
    // Built before any colour changes, from copies of the vertices. The mesh needs at least one
    // triangle, or finding its bounds throws.
    const Lighting lighting(TrianglesOf(mesh), 0, kDetail);
    for (SubMesh& subMesh : mesh.subMeshes) {
        for (Vertex& vertex : subMesh.vertices) {
            // A fully hidden vertex keeps 0.8 of its colour. Baking twice darkens twice, to 0.64.
            vertex.colour *= 1 - kStrength * lighting.Occlusion(vertex.position, vertex.normal);
        }
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
