// The field of the war's prototype, the views of it, and its camera.
#pragma once

#include <functional>
#include <optional>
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

/// The camera over the field, and the hands that move it.
class KharuCamera {
public:
    static constexpr float kLowest = 18;

    /// Reads how high it may go.
    KharuCamera();

    /// Holds it to the field and to its heights, and sets it up.
    void Place(const KharuScene& scene);

    /// Mouse, fingers and keys. `pickMap` gives the place of the field that a screen point marks on
    /// the small map.
    using PickMap = std::function<std::optional<Vec3>(Vec2 screenPoint)>;
    void Steer(float seconds, const PickMap& pickMap);

    Vec3 focus{0};  ///< on the field; its height counts for nothing
    float height = 320;
    float yaw = 0;
    const float MAXH;

private:
    /// True when two fingers have the field in hand.
    bool Pinch();
    void Drag(const PickMap& pickMap);
    void Fly(float seconds);
    Vec3 Turned(float x, float z) const;

    Vec2 lastMouse_{0.0f};
    float lastPinch_ = 0;
    bool dragging_ = false;
};

}  // namespace Orvessa::Keepwright
