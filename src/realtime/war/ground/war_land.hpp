// The land of a war: its map, and the plots on which villages stand.
#pragma once

#include <memory>
#include <set>

#include "realtime/war/ground/kv_ground.hpp"

namespace Orvessa::Keepwright {

struct WarLand {
    int kvSeed = 0;                      ///< names the map's file
    int kvActive = 0;                    ///< plots of each side that are in play
    std::unique_ptr<ZARN_KvGround> kvG;  ///< null when there is no such file

    /// The map has such a plot, and somebody's village stands there.
    bool HasVillage(int plot) const;
    /// The first plots of each side are in play. Without a map, all are.
    bool KvPlotActive(int plot) const;
    /// The first of the player's own plots, if any is known; else the one of his side that is
    /// nearest to his hero. -1 without plots.
    int KvMyPlot(const std::set<int>& kvMinePlots, int team, std::optional<MpPoint> hero) const;
};

}  // namespace Orvessa::Keepwright
