// Where the cells of a player's town lie on its plot of the war map.
#pragma once

#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright {

/// A town is laid out as at home, a little larger, with its upper side towards the enemy.
struct WarPlot {
    static constexpr float CELL = 0.773f;   ///< metres to a cell, before `kScale`
    static constexpr float kScale = 1.35f;  ///< of the whole town
    static constexpr int kSide = 45;        ///< cells
    static constexpr float kCellOnTheMap = CELL * kScale;

    /// In metres from the middle of the own village: where its player looks at first, and finds the
    /// first squads.
    static constexpr MpPoint kFirstView{0.0f, -8.0f};

    static WarPlot Of(const WarMap& map, int plot);
    static WarPlot Facing(const WarPoint& centre, MpPoint middleOfMap);

    /// A point of the town's grid in metres from its middle, unscaled and unturned.
    static MpPoint Local(float column, float row) {
        constexpr float kMiddle = kSide / 2.0f;
        return {(column - kMiddle) * CELL, (row - kMiddle) * CELL};
    }
    /// The same on the map.
    MpPoint Place(float column, float row) const;
    float HeadingDegrees() const { return 90.0f * static_cast<float>(quarterTurns); }

    MpPoint centre;
    int quarterTurns = 0;  ///< clockwise, seen from above
};

}  // namespace Orvessa::Keepwright
