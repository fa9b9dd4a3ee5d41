/*
 * Checks that the screen picker finds the enemy a tap is aimed at, and logs the tally in one line.
 * Tick lets a settling time pass and then runs the whole check within one frame. Enemies that
 * stand with their foot on screen are tapped at a few heights, and taps that pick something else
 * are listed as misses.
 */
#include "combat/test_port/tap_self_test.hpp"

#include "combat/commands/hero_link.hpp"
#include "combat/controls/battle_coordinates.hpp"
#include "combat/controls/picking.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/platform/screen.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright::Combat {

namespace {

/// Makes this test.
constexpr OnWhenOne TestsTaps{"-zarntaptest"};

/// Of one kind of enemy.
struct Probes {
    std::string_view name;
    std::vector<float> heights;  ///< cells above its foot
    int made = 0;
    int hits = 0;
};

// A cell's size in pixels comes from projecting two points one cell apart, so the heights follow
// the camera's zoom. With a cell of 40 pixels, a height of 1.9 is tried 76 pixels above the foot.
void Probe(const Battle& sim, int building, Probes& probes, std::string& misses) {
    constexpr std::size_t kMostLetters = 399;
    const Vec2 centre = ToVec(sim._buildings[building].worldCenterPosition);
    const Vec2 foot = BattleToScreen(centre);
    const float cell = Distance(foot, BattleToScreen(centre + Vec2(Sim::kCell, 0)));
    for (const float height : probes.heights) {
        const int picked = ScreenPick(sim, foot + Vec2(0, cell * height));
        ++probes.made;
        if (picked == building) {
            ++probes.hits;
        } else if (misses.size() <= kMostLetters) {
            // The length is checked before the entry is added, so the text may overrun by one
            // entry. Later misses still count as made, only without being listed.
            misses += fmt::format(" b{}({} k{}->b{})", building, probes.name,
                                  Format::Number(height, "0.0"), picked);
        }
    }
}

void ProbeAll(const Battle& sim) {
    Probes figures{.name = "nguoi", .heights = {0.1f, 1, 1.9f}};
    Probes houses{.name = "nha", .heights = {0.2f, 1.1f}};
    int onScreen = 0;
    std::string misses;
    for (int index = 0; index < Count(sim._buildings); ++index) {
        const Sim::Building& building = sim._buildings[index];
        const Vec2 foot = BattleToScreen(ToVec(building.worldCenterPosition));
        if (sim.Stands(index) && Rect::Between({0, 0}, Screen::Size()).Contains(foot)) {
            ++onScreen;
            Probe(sim, index, building.IsZarnMaster() ? figures : houses, misses);
        }
    }
    Log::Info("[TAPTEST] nguoi {}/{} | nha {}/{} | tren man hinh {} muc tieu | {}x{} | sai:{}",
              figures.hits, figures.made, houses.hits, houses.made, onScreen, Screen::Width(),
              Screen::Height(), misses);
}

}  // namespace

// The first call only sets the time: if it comes at second 10, the check runs in the first frame
// from second 16 on.
void TapSelfTest::Tick(const Battle& sim, float now) {
    constexpr float kSettleSeconds = 6;
    if (tapTested_ || !TestsTaps()) {
        return;
    }
    if (!tapTestAt_) {
        tapTestAt_ = now + kSettleSeconds;
    } else if (now >= *tapTestAt_) {
        tapTested_ = true;
        ProbeAll(sim);
    }
}

}  // namespace Orvessa::Keepwright::Combat
