#pragma once

#include <vector>

#include "content/generator/kit/studio/depth_buffer.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// What a mesh hides from one far-off light.
class ShadowMap {
public:
    struct Light {
        float pitch = 0;  ///< the way it shines, in degrees, as for a viewer
        float yaw = 0;
        float samplesPerUnit = 1;  ///< fewer make softer shadows
        float reach = 1e6f;        ///< a shadow has faded this far behind what casts it
    };

    ShadowMap(const std::vector<Triangle>& triangles, const Light& light);

    glm::vec3 TowardLight() const { return towardLight_; }
    /// 0 in full light to 1 in full shadow, for a point of a surface.
    float ShadowAt(glm::vec3 point, glm::vec3 normal) const;

private:
    Light light_;
    Projection projection_;
    glm::vec3 towardLight_;
    DepthBuffer depths_;
};

/// The studio's light on one mesh: a warm sun, and a three-colour sky that corners see less of.
class Lighting {
public:
    /// `detail` is the picture's pixels per unit: shadows are as sharp as it can show.
    Lighting(const std::vector<Triangle>& triangles, float viewYaw, float detail);

    /// What a surface's colour is multiplied by. `facet` is the normal of the flat triangle.
    glm::vec3 On(glm::vec3 point, glm::vec3 normal, glm::vec3 facet) const;
    /// How much of the sky is hidden from a point of a surface, 0..1.
    float Occlusion(glm::vec3 point, glm::vec3 normal) const;
    /// How much the ground (y = 0) is darkened, 0..1.
    float GroundShade(glm::vec3 point) const;
    /// Where a point's shadow falls on the ground.
    glm::vec3 ShadowOf(glm::vec3 point) const;

private:
    ShadowMap sun_;
    std::vector<ShadowMap> sky_;
};

/// Darkens the vertices in nooks and under eaves, which the game's own light cannot do.
void BakeOcclusion(Mesh& mesh);

}  // namespace Orvessa::Keepwright::Content::Models
