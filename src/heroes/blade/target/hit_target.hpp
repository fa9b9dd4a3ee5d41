// A body that the hero's blade is measured against, and that may answer its blows.
#pragma once

#include "engine/math/color.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// The first hit of a sequence is the light one.
enum class ZarnHitTier { Flinch = 1, Stagger = 2 };

/// Points are in the world, and lengths in metres.
class IZarnHitTarget {
public:
    virtual ~IZarnHitTarget() = default;

    virtual Handle<Node> Root() const = 0;
    /// Where the upright axis of its body meets the ground.
    virtual Vec3 AxisBase() const = 0;
    virtual float Height() const = 0;
    virtual float BodyRadius(float heightAboveBase) const = 0;
    /// It is still reacting, and is not to be moved.
    virtual bool Busy() const = 0;
    /// Each chip that flies off it is some mix of these two.
    virtual Color DebrisA() const = 0;
    virtual Color DebrisB() const = 0;

    virtual void Place(Vec3 groundPos, Vec3 faceDir) = 0;
    /// The blade has arrived, and stays for `hold` seconds.
    virtual void OnHitStart(Vec3 swingDir, float hold, ZarnHitTier tier) = 0;
    virtual void OnHitRelease(ZarnHitTier tier) = 0;
    virtual void AddCutMark(Vec3 contactPoint, Vec3 swingDir) = 0;
    virtual void ClearMarks() = 0;
    virtual void Tick(float seconds) = 0;
};

}  // namespace Orvessa::Keepwright
