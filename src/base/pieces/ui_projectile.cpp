/*
 * Flies a shot along a straight way with a parabola added for height. Initialize fixes the flight
 * time from the distance at launch; Update advances the timer and keeps aiming at the last known
 * position if the target is gone.
 */
#include "base/pieces/ui_projectile.hpp"

#include "engine/math/directions.hpp"
#include "engine/math/rotation.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {

float UI_Projectile::GetCutveHeight(Data::BuildingID kind) {
    return kind == Data::BuildingID::mortor ? 1.0f : 0.0f;
}

Vec3 UI_Projectile::CubeBezier3(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
    const float rest = 1 - t;
    return rest * rest * rest * p0 + 3 * rest * rest * t * p1 + 3 * rest * t * t * p2 +
           t * t * t * p3;
}

Quat UI_Projectile::LookAtTarget(Vec2 direction) {
    return Euler(0, 0, DegreesOf(direction));
}

void UI_Projectile::Initialize(Vec3 start, Handle<Node> target, float speed, float curveHeight) {
    if (!target) {
        return;
    }
    _launchHeight = std::max(curveHeight, 0.0f);
    _target = target;
    _start = start;
    _lastKnowPosition = target->Position();
    timer = 0;
    // A distance of 6 at speed 3 takes 2 seconds. Without speed the time is 0, and the first
    // Update arrives at once.
    time = speed > 0 ? Length(_lastKnowPosition - start) / speed : 0;
    active = true;
    GetNode()->SetPosition(start);
    GetNode()->SetRotation(LookAtTarget(_lastKnowPosition - start));
}

void UI_Projectile::Update() {
    if (!active) {
        return;
    }
    if (_target) {
        _lastKnowPosition = _target->Position();
    }
    timer = std::min(timer + Time::Delta(), time);
    const float t = time > 0 ? timer / time : 1;
    const Vec3 way = _lastKnowPosition - _start;
    // Halfway, t * (1 - t) is 0.25, so the factor 4 makes the peak exactly `_launchHeight`.
    const Vec3 rise = kUp * 4.0f * _launchHeight;
    GetNode()->SetPosition(_start + way * t + rise * t * (1 - t));
    // This is the derivative of the path, so the shot points along its curve.
    GetNode()->SetRotation(LookAtTarget(way + rise * (1 - 2 * t)));
    if (t >= 1) {
        GetNode()->Destroy();
    }
}

}  // namespace Orvessa::Keepwright
