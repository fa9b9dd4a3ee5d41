// The flat, painted square that the 3D town stands on.
#pragma once

#include "world3d/ground/ground_painter.hpp"
#include "world3d/mapping.hpp"

namespace Orvessa::Keepwright {

/// Keeps the last ground of the home town and of a battle, and repaints only what has changed.
class GroundCache {
public:
    /// Valid until the next call.
    const GroundMap& MapOf(const GroundLayout& layout);

private:
    struct Slot {
        GroundLayout layout;
        GroundMap map{};
    };

    /// Gives what it did, for the log.
    static std::string Refresh(std::optional<Slot>& slot, const GroundLayout& layout);

    std::optional<Slot> gStashH;
    std::optional<Slot> gStashB;
};

/// Makes "~ZARN_W3D_ground", with a skirt that carries its edge on to the end of the view.
Handle<Node> BuildGround(Handle<Node> sceneRoot, const WorldMapping& mapping,
                         const GroundLayout& layout, GroundCache& cache);

}  // namespace Orvessa::Keepwright
