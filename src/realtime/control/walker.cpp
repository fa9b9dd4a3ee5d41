#include "realtime/control/walker.hpp"

#include "engine/scene/time.hpp"
#include "realtime/control/targets.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kThere = 0.1f;  // metres

std::vector<int> CellsAround(const ZarnMpGrid& grid, int start, int team) {
    std::vector<int> reached = {start};
    std::vector<bool> isSeen(grid.B.size());
    isSeen[start] = true;
    for (std::size_t next = 0; next < reached.size(); ++next) {
        const MpPoint centre = grid.CentreOf(reached[next]);
        for (const MpPoint side : {MpPoint{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const std::optional<int> beside = grid.CellIndex(centre + side * grid.Cell);
            if (beside && !isSeen[*beside] && !grid.Cb(*beside, team)) {
                isSeen[*beside] = true;
                reached.push_back(*beside);
            }
        }
    }
    return reached;
}

}  // namespace

bool MpWalker::IsDue(MpPoint own) const {
    return Time::Unscaled() >= pathT || Distance(own, wp) < kThere ||
           (frames > 0 && Time::FrameCount() % frames == 0);
}

Vec2 MpWalker::Towards(const ZarnMpGrid* grid, MpPoint own, MpPoint goal, int team, float reach) {
    if (grid != nullptr && !grid->Clear(own, goal, team)) {
        if (IsDue(own)) {
            pathT = Time::Unscaled() + seconds;
            wp = grid->PathStep(own, goal, team, reach - kThere).value_or(goal);
        }
        goal = wp;
    }
    return MpTargeting::StickTo(own, goal, Time::UnscaledDelta());
}

MpPoint NearestReachable(const ZarnMpGrid& grid, MpPoint own, MpPoint goal, int team) {
    if (!grid.Hit(goal, team) && grid.PathStep(own, goal, team)) {
        return goal;
    }
    MpPoint nearest = own;
    if (const std::optional<int> start = grid.CellIndex(own)) {
        for (const int cell : CellsAround(grid, *start, team)) {
            const MpPoint centre = grid.CentreOf(cell);
            if (Distance(centre, goal) < Distance(nearest, goal) && !grid.Hit(centre, team)) {
                nearest = centre;
            }
        }
    }
    return nearest;
}

}  // namespace Orvessa::Keepwright
