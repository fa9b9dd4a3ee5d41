// What the parts of the war's prototype share.
#pragma once

#include <vector>

#include "engine/math/vectors.hpp"
#include "engine/render/camera.hpp"
#include "engine/ui/canvas.hpp"
#include "sim/war_map/war_field.hpp"

namespace Orvessa::Keepwright {

/// The field stands far from the town. Places on it are in metres, from its corner by the sea.
struct KharuScene {
    static constexpr Vec3 ORIGIN{20000, 0, 0};
    static constexpr Color FOG{0.68f, 0.76f, 0.84f};

    float GroundAt(float x, float z) const { return field.terrain.HeightAt(x, z); }
    Vec3 OnGround(MpPoint at) const { return {at.x, GroundAt(at.x, at.z), at.z}; }
    /// The camera's, on the field.
    Vec3 Eye() const { return cam->GetNode()->Position() - ORIGIN; }
    /// In pixels, with the distance before the camera as z.
    Vec3 OnScreen(Vec3 place) const { return cam->WorldToScreen(ORIGIN + place); }

    /// The place of the field, or of the sea, that shows at a point of the screen.
    std::optional<Vec3> GroundUnder(Vec2 screenPoint) const;

    WarField field;
    Handle<Node> root;  ///< its local places are those of the field
    Handle<Camera> cam;
    Handle<Canvas> ui;
};

class ZARN_KvTerrain;

struct KharuView {
    /// From the whole field to a single squad.
    static std::vector<KharuView> Of(const ZARN_KvTerrain& land);
    static Vec3 FordOf(const ZARN_KvTerrain& land);

    const char* name;
    Vec3 focus;
    float height;
    float yaw;
};

}  // namespace Orvessa::Keepwright
