// Keeps every screen inside the part of the display that notches and corners leave free.
#pragma once

#include <vector>

#include "engine/scene/node.hpp"
#include "engine/ui/canvas.hpp"
#include "launch/option.hpp"
#include "ui/theme/sweep_timer.hpp"

namespace Orvessa::Keepwright {

/// Finds layout roots by name, up to three levels below each canvas, if they fill their parent:
/// "Root" and "Root1920" are stretched over the safe area, and "Elements" keeps the reference size
/// and is scaled into it. Nothing below a node named "Safe" is touched.
class ZARN_SafeArea {
public:
    /// "LEFT,RIGHT,TOP,BOTTOM": margins in pixels that stand in for the device's own.
    static constexpr TextOption SimulatedMargins{"-zarnsafe"};
    static bool Simulated() { return !SimulatedMargins().empty(); }

    /// In screen pixels, from the bottom left.
    static Orvessa::Rect Rect();
    /// Paints the simulated margins black, from now on.
    static void EnsureSimOverlay();

    /// One pass over all canvases. Call it every frame.
    void FitAll();

    // `safe` is the safe area in fractions of the screen.
    static void FitUnder(Handle<Node> node, int depth, const Orvessa::Rect& safe);
    static void FitBlock(LayoutRect& block, const Orvessa::Rect& safe);

    /// Counts the times that a root's anchors were changed.
    static inline int Fitted = 0;

private:
    std::vector<Handle<Canvas>> roots_;
    SweepTimer rescan_{0.5f};
};

}  // namespace Orvessa::Keepwright
