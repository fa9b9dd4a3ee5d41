// Walls that fall in a raid leave rubble in the 3D town.
#include <cstdlib>

#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/home_base/town_steps.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/battle_probes.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/widgets.hpp"
#include "battle/screen/ui_battle.hpp"
#include "data/constants.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kZoom = 4.2f;

/// By their indices in the battle. The gate comes last.
struct Targets {
    // Indices instead of pointers, so each use looks the building up again in the battle. The
    // camera goes to the first one.
    std::vector<int> picked;
    // Tells that the last index is a gate. Without it the last index is one more plain wall.
    bool hasGate = false;
};

/// A few walls that stand together, and a gate.
Targets PickWalls(const Battle& battle) {
    constexpr int kWalls = 3;
    // Counted in cells along both axes, from the first wall picked and not from the latest. With
    // the first at (10, 10), a wall at (11, 12) is 3 away and is taken, while one at (12, 12) is 4
    // away and is left out.
    constexpr int kReach = 3;
    Targets targets;
    std::optional<int> gate;
    for (int index = 0; index < Count(battle._buildings); ++index) {
        const Data::Building& record = battle._buildings[index].building;
        if (record.id != Data::BuildingID::wall) {
            continue;
        }
        if (record.zarnTag == Data::BuildingTag::kGate) {
            // Keeps the first gate found; later ones change nothing.
            gate = gate.value_or(index);
            continue;
        }
        // While nothing is picked, a wall is measured against itself. The distance is 0, so the
        // first plain wall gets in.
        const Data::Building& first =
            targets.picked.empty() ? record : battle._buildings[targets.picked.front()].building;
        const int distance = std::abs(record.x - first.x) + std::abs(record.y - first.y);
        if (Count(targets.picked) < kWalls && distance <= kReach) {
            targets.picked.push_back(index);
        }
    }
    // Added after the loop, so the gate stands last and is bound neither by the reach nor by the
    // limit of three. A battle with a gate but no plain walls gives a single index, which is then
    // both first and last.
    if (gate) {
        targets.picked.push_back(*gate);
        targets.hasGate = true;
    }
    return targets;
}

Steps LookAtWall(Autopilot& run, int index) {
    const Data::Building& record = Probe::NeedSim(run)._buildings.at(index).building;
    // Battle records carry the grid offset in their coordinates. It is taken off to get the cell
    // in the 3D town.
    const Vec3 place = Cell(record.x - Data::battleGridOffset, record.y - Data::battleGridOffset);
    co_await Cam(run, place, kZoom, /*settle=*/1.2f);
}

// Stops at the first town with enough walls. After the sixth try it returns with the town then on
// show, so the caller still has to check that there are walls.
Steps FindWalledTown(Autopilot& run) {
    constexpr int kTries = 6;
    constexpr int kFewWalls = 2;
    for (int attempt = 1; attempt <= kTries; ++attempt) {
        co_await PbFind(run, fmt::format("W{}", attempt));
        co_await Seconds(2);
        const CityCounts& city = ZARN_W3DCity::Current().counts;
        run.L("RUBBLE thu {}: tuong 3D {} | cong {}", attempt, city.StatWallCells, city.StatGates);
        // More than two means at least three, as many plain walls as PickWalls takes.
        if (city.StatWallCells > kFewWalls) {
            break;
        }
    }
}

// Needs at least one index, as it looks at the first. The walls fall by a change of their health
// in the simulation, so no troops are needed.
Steps Demolish(Autopilot& run, Targets targets) {
    co_await LookAtWall(run, targets.picked.front());
    co_await run.Shot("RUBBLE_TRUOC");
    for (const int index : targets.picked) {
        Probe::NeedSim(run)._buildings.at(index).health = 0;
    }
    // Leaves the 3D town time to follow the simulation before the picture.
    co_await Seconds(2.5f);
    co_await run.Shot("RUBBLE_SAU");
    if (targets.hasGate) {
        co_await LookAtWall(run, targets.picked.back());
        co_await Seconds(1);
        co_await run.Shot("RUBBLE_CONG");
    }
}

}  // namespace

Steps WallRubbleV1(Autopilot& run) {
    Tally tally(run);
    co_await ArriveHome(run);
    co_await FindWalledTown(run);
    const Handle<Button> start = UI_Battle::instanse->ZarnStartButton();
    co_await PbClick(run, start, "xuat_chien");
    co_await run.Wait(BattleStarted, 8, "bat dau", /*fatal=*/false);
    co_await Seconds(2);

    const Targets targets = PickWalls(Probe::NeedSim(run));
    // Has to come before Demolish, which takes the first index without a check.
    if (targets.picked.empty()) {
        run.Abort("SAI: khong co tuong trong tran");
    }
    co_await Demolish(run, targets);
    const Handle<Node> rubble = Node::FindActive("~W3D_WALL_RUBBLE");
    // The pieces are the children of one node. If that node is not there, the count is 0 and the
    // check below fails.
    const int pieces = rubble ? Count(rubble->Children()) : 0;
    tally.Check(pieces > 0,
                fmt::format("RUBBLE pha {} o (cong {}) -> manh do nat {}", targets.picked.size(),
                            Format::Bool(targets.hasGate), pieces));
    co_await tally.End();
}

}  // namespace Orvessa::Keepwright
