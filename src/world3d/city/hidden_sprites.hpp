// Keeps the 2D art switched off for as long as a 3D model stands in its place.
#pragma once

#include <set>

#include "engine/render/renderer.hpp"

namespace Orvessa::Keepwright {

class HiddenSprites {
public:
    /// Everything below the node is hidden by the next scan, but for range rings and a boost.
    void HideFor(Handle<Node> building);
    /// Does now what the next scan would do for this building.
    void Rescan(Handle<Node> building);
    /// Switches it off now, and on again with the rest.
    void Hide(Handle<Renderer> renderer);

    /// While the city is shown, hides what the 2D view has made or switched on since the last scan;
    /// otherwise shows everything again. Scans are a moment apart unless forced.
    void Apply2D(bool force);

    bool shown = true;         ///< the city is
    bool everySprite = false;  ///< the city stands in for the whole 2D view

private:
    void HideFlat(Handle<Renderer> renderer);

    std::set<Handle<Node>> hide2DSrc;
    std::set<Handle<Renderer>> hidden2D;
    float scan2D = 0;  ///< when the next scan is due, in unscaled time
};

}  // namespace Orvessa::Keepwright
