#include <benchmark/benchmark.h>

#include "combat/combat_hud.hpp"
#include "engine/render/render_counters.hpp"
#include "heroes/figure/char_3d.hpp"
#include "heroes/troops/npc_3d.hpp"
#include "session/slice_client.hpp"
#include "sprites/temp_art.hpp"
#include "tests/support/app/town_game_test.hpp"
#include "tests/support/sim/builders.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kTroops = 100;

/// The whole game in a raid on a grown town, with the hero and troops of every kind in view.
class BigRaid : public Testing::TownGameTest {
public:
    BigRaid() {
        constexpr Int2 kLanding{6, 8};
        SignInToRaid(1, 5, {.seeds = {"SECT_01_R1", "veteran"}, .login = "hero_99"});
        Await([] { return ZARN_SliceClient::PvpHero().has_value(); });
        Search();
        RunFor(0.5f);
        LookAt(kLanding, 4);
        Deploy(Data::UnitID::chuongmon, kLanding);
        FightUntil(ZARN_CombatHud::Visible);
        LandTroops();
        LookAt({16, 16}, 10);
        RunFor(4);
    }

private:
    /// Straight into the simulation, and too tough to fall while they are measured.
    static void LandTroops() {
        const auto& kinds = ZARN_TempArt::TROOP_VISUAL;
        for (int i = 0; i < kTroops; ++i) {
            Data::Unit troop = Samples::Troop();
            troop.id = std::next(kinds.begin(), i % Count(kinds))->first;
            troop.databaseID = 5000 + i;
            troop.health = 100000;
            troop.damage = 1;
            Int2 cell = i % 2 == 0 ? Int2(8, 8 + i / 4) : Int2(8 + i / 4, 8);
            while (!Raid().Sim()->CanAddUnit(cell.x, cell.y)) {
                cell -= 1;
            }
            Raid().Sim()->AddUnit(troop, cell.x, cell.y, Raid().field.UnitCallbacks());
        }
    }

    void TestBody() override {}
};

/// Whole frames without the driver. The counters are those of the busiest frame.
void RaidFrame(benchmark::State& state) {
    const BigRaid raid;
    FrameCounters most;
    for (auto _ : state) {
        BigRaid::RunFrames();
        const FrameCounters& frame = GetRenderCounters().lastFrame;
        most.draws = std::max(most.draws, frame.draws);
        most.triangles = std::max(most.triangles, frame.triangles);
    }
    state.counters["draws"] = most.draws;
    state.counters["triangles"] = static_cast<double>(most.triangles);
    state.counters["troops"] = Count(ZARN_Npc3D::All());
    state.counters["heroes"] = Count(ZARN_Char3D::All());
}
BENCHMARK(RaidFrame)->Name("frame/raid")->Iterations(750)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
