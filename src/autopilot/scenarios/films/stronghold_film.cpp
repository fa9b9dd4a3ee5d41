#include "autopilot/recording/golden_stills.hpp"
#include "autopilot/scenarios/combat/run_combat.hpp"
#include "autopilot/scenarios/films/battle_film.hpp"
#include "autopilot/scenarios/films/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "engine/scene/fixed_step.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Which stronghold is filmed.
constexpr IntegerOption FilmedStage{"-zarnctstage", 1};

/// The town is filmed before the fight.
constexpr OnWhenOne FilmsVillage{"-zarnctvillage", true};

/// Tells the log of one run from that of another.
constexpr TextOption RunTag{"-zarntag", "co"};

Steps EnterStage(Autopilot& run, int stage) {
    co_await OpenStrongholds(run, 1);
    co_await Seconds(0.6f);
    if (stage < 2) {
        co_await MarchOn(run, 1);
    } else {
        // Its button may be locked; the server decides.
        ZARN_SliceClient::OpenStage(stage);
        run.L("XUAT QUAN cu diem {} (CONTENT)", stage);
        co_await AwaitStronghold(run);
    }
    co_await Seconds(1.2f);
}

Steps FilmVillageAndFight(Autopilot& run) {
    // From the first still to the last.
    std::optional<FixedStep> step;
    if (Autopilot::Golden()) {
        step.emplace(kGoldenStep);
    }
    if (FilmsVillage()) {
        co_await ContentVillage(run);
    }
    co_await SendHero(run);
    co_await DeployMixedArmy(run, /*ofEach=*/1);
    co_await ContentBattle(run);
}

}  // namespace

Steps FilmStronghold(Autopilot& run) {
    co_await LeaveHome(run);
    co_await EnterStage(run, FilmedStage());
    ReportHero(run);
    co_await FilmVillageAndFight(run);
    co_await EndBattle(run, RunTag());
}

}  // namespace Orvessa::Keepwright
