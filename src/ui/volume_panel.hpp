// The three volume sliders of the settings screen.
#pragma once

#include "engine/ui/controls.hpp"

namespace Orvessa::Keepwright {

/// Music, effects and surroundings. Its labels are dark ink, so it belongs on paper.
class ZARN_VolumePanel {
public:
    /// Builds "~ZARN_VolumePanel" under a row of buttons, as wide as the row, unless it is there.
    /// It needs a little over two heights of the row.
    static void Ensure(Handle<LayoutRect> leftBtn, Handle<LayoutRect> rightBtn);

    /// "Slider", from 0 to 1, in the lower half of its parent.
    static Handle<Slider> MakeSlider(Handle<Node> parent);

    /// Sets the buses of one slider.
    static void Apply(int column, float value);
};

}  // namespace Orvessa::Keepwright
