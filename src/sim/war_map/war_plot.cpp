/*
 * Turns a town by quarter turns until its upper side, +z, faces the middle of the map as nearly as
 * it can, and places its grid points there.
 */
#include "sim/war_map/war_plot.hpp"

#include <cmath>

namespace Orvessa::Keepwright {

WarPlot WarPlot::Of(const WarMap& map, int plot) {
    return Facing(map.Plots.at(plot), {map.SizeX / 2, map.SizeZ / 2});
}

WarPlot WarPlot::Facing(const WarPoint& centre, MpPoint middleOfMap) {
    const MpPoint inward = middleOfMap - centre.Ground();
    const float degrees = std::atan2(inward.x, inward.z) * kRadToDeg;
    return {.centre = centre.Ground(), .quarterTurns = RoundToInt(degrees / 90)};
}

MpPoint WarPlot::Place(float column, float row) const {
    MpPoint point = Local(column, row) * kScale;
    // Turns of -2 to 2 become 0 to 3. One turn takes (0, 1) to (1, 0), which is a heading of 90
    // degrees.
    for (int turn = (quarterTurns + 4) % 4; turn > 0; --turn) {
        point = {point.z, -point.x};
    }
    return centre + point;
}

}  // namespace Orvessa::Keepwright
