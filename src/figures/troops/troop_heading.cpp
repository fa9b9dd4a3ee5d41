/*
 * Turns a troop's yaw towards a screen direction at a limited rate. Hold stores a direction and
 * its end time, and until then Turn uses it instead of the wanted one.
 */
#include "figures/troops/troop_heading.hpp"

#include "engine/math/directions.hpp"
#include "engine/scene/time.hpp"
#include "figures/figure_view.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kHoldSeconds = 2.5f;
constexpr float kDegreesPerSecond = 540;
constexpr float kProbeLength = 0.05f;

}  // namespace

void TroopHeading::Hold(Vec2 direction) {
    held_ = direction;
    heldUntil_ = Time::Now() + kHoldSeconds;
}

void TroopHeading::Turn(std::optional<Vec2> wanted, Vec3 position, bool inWorld, float delta) {
    if (Time::Now() < heldUntil_ && LengthSquared(held_) > 1e-8f) {
        wanted = held_;
    }
    if (wanted) {
        yaw_ =
            MoveTowardsAngle(yaw_, YawFor(*wanted, position, inWorld), kDegreesPerSecond * delta);
    }
}

float TroopHeading::YawFor(Vec2 direction, Vec3 position, bool inWorld) const {
    return inWorld ? YawW(direction, position) : FigureView::YawOf(direction);
}

float TroopHeading::YawW(Vec2 direction, Vec3 position) const {
    // In the world the yaw comes from two nearby screen points mapped to 3D. If either has no
    // place there, or both coincide, the present yaw is returned and Turn changes nothing.
    const std::optional<Vec3> here = ZARN_World3D::To3D(position);
    const std::optional<Vec3> ahead =
        ZARN_World3D::To3D(position + Vec3(Normalized(direction) * kProbeLength, 0));
    if (!here || !ahead || LengthSquared(*ahead - *here) < 1e-12f) {
        return yaw_;
    }
    return HeadingOf(*ahead - *here);
}

}  // namespace Orvessa::Keepwright
