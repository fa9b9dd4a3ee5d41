// Keeps the town readable from far away.
#pragma once

#include <memory>

#include "engine/scene/node.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

namespace ZARN_CamZoom {

/// The closest that the player may zoom in.
float Min();

}  // namespace ZARN_CamZoom

/// The farther the camera, the larger the figures and the clearer the team rings under them. Named
/// buildings always carry a tag. A zoom is half the height in view, in 2D world units.
class ZARN_ZoomRead : public Component {
public:
    static constexpr OnUnlessZero On{"-zarnzoomread"};
    /// The zooms at which `K` starts to rise, and reaches 1.
    static constexpr NumberOption Near{"-zarnzoomnear", 4.5f};
    static float Far();
    /// The zoom of the double tap's close-up.
    static constexpr NumberOption CloseZoom{"-zarnzoomclose", 3.2f};
    /// How much larger than life units are shown.
    static float UnitK();

    static void Ensure();
    /// Gives a ring to a unit of the 2D view that has no 3D figure. Side 1 attacks and side 2
    /// defends; the radius is in metres.
    static void Track(Handle<Node> unit, int side, float radius);

    /// How far out the camera is, 0 to 1.
    static inline float K = 0;

    ZARN_ZoomRead();
    ~ZARN_ZoomRead() override;

    int ExecutionOrder() const override;

private:
    struct Parts;

    static inline Handle<ZARN_ZoomRead> inst;

    void LateUpdate() override;
    void OnDestroyed() override { K = 0; }

    std::unique_ptr<Parts> parts_;
};

}  // namespace Orvessa::Keepwright
