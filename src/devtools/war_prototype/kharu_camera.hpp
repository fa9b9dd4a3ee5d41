// The camera over the prototype's field, and the hands that move it.
#pragma once

#include <functional>
#include <optional>

#include "devtools/war_prototype/kharu_scene.hpp"

namespace Orvessa::Keepwright {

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
