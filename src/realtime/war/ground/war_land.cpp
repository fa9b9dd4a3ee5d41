/*
 * Decides which plots of the map are in play and which of them is the player's. Both rest on
 * PlotTeam, whose order ranks the plots of a side.
 */
#include "realtime/war/ground/war_land.hpp"

namespace Orvessa::Keepwright {

bool WarLand::HasVillage(int plot) const {
    return kvG && InRange(plot, kvG->Plots) && KvPlotActive(plot);
}

bool WarLand::KvPlotActive(int plot) const {
    if (!kvG) {
        return true;
    }
    const std::vector<int>& teams = kvG->PlotTeam;
    const auto before = teams.begin() + std::max(plot, 0);
    // Counts the earlier plots of the same side. With teams 0, 1, 0, 1 and kvActive 1, plots 0 and
    // 1 are in play, while 2 and 3 each have one before them.
    return std::count(teams.begin(), before, teams.at(plot)) < kvActive;
}

int WarLand::KvMyPlot(const std::set<int>& kvMinePlots, int team,
                      std::optional<MpPoint> hero) const {
    if (!kvG || kvG->Plots.empty()) {
        return -1;
    }
    if (!kvMinePlots.empty()) {
        return *kvMinePlots.begin();
    }
    std::optional<int> nearest;
    const auto away = [&](int plot) { return Distance(kvG->Plots[plot].Ground(), *hero); };
    for (int plot = 0; plot < Count(kvG->Plots); ++plot) {
        const bool isOwn = kvG->PlotTeam[plot] == team && KvPlotActive(plot);
        // Without a hero the first plot of the side stays; the test of hero also keeps away from
        // dereferencing an empty one.
        if (isOwn && (!nearest || (hero && away(plot) < away(*nearest)))) {
            nearest = plot;
        }
    }
    return nearest.value_or(0);
}

}  // namespace Orvessa::Keepwright
