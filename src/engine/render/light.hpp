// What lit materials are lit by.
#pragma once

#include "engine/math/color.hpp"
#include "engine/render/roster.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa {

enum class LightKind { Directional, Point };

/// A directional light shines along its node's forward axis. Each layer is lit by the four
/// strongest lights of each kind that reach the camera's view.
class Light : public Component, public Roster<Light> {
public:
    std::unique_ptr<Component> Copy() const override { return std::make_unique<Light>(*this); }

    LightKind kind = LightKind::Directional;
    Color color{1, 1, 1, 1};
    float intensity = 1;
    float range = 10;  ///< where a point light has faded to nothing
    LayerMask layers = kAllLayers;
    /// Above 0 a directional light casts shadows, which take this share of it. A camera shows those
    /// of one light only, the strongest, and fits one map round all it lights: use it for a figure.
    float shadowStrength = 0;
};

struct DirectionalLight {
    Color color{1, 1, 1, 1};
    float intensity = 1;
    Vec3 angles{0.0f};  ///< Euler angles in the world
    LayerMask layers = kAllLayers;
    float shadowStrength = 0;
};

/// A new node that shines so.
inline Handle<Light> AddDirectionalLight(std::string name, Handle<Node> parent,
                                         const DirectionalLight& look) {
    const Handle<Light> light = Node::Create(std::move(name), parent)->Add<Light>();
    light->GetNode()->SetRotation(Euler(look.angles));
    light->color = look.color;
    light->intensity = look.intensity;
    light->layers = look.layers;
    light->shadowStrength = look.shadowStrength;
    return light;
}

/// Light from all around: on faces that look up, sideways and down.
struct AmbientLight {
    Color sky{0.21f, 0.23f, 0.26f, 1};
    Color equator{0.11f, 0.13f, 0.13f, 1};
    Color ground{0.05f, 0.04f, 0.04f, 1};
};

AmbientLight& Ambient();

}  // namespace Orvessa
