/*
 * Sends test flocks through the town and checks that the birds look where they fly. Both sides
 * talk through the shared flockTest: Check writes the wish for a flock into it, waits six seconds,
 * and reads back the counters of the facing checks. After the table of flights, one more straight
 * flock is sent for FilmFlock, and flockTest is put back to its defaults.
 */
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/scenarios/town_life/side_camera.hpp"
#include "home/ambient/flocks.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Flight {
    float degrees = 0;
    std::string_view text;
    std::string_view picture{};  ///< none without a name
    bool circles = false;
    bool flees = false;
};

// The six straight flights are three pairs of opposite directions, so a model that faces the wrong
// way along one axis shows up.
constexpr Flight kFlights[] = {
    {0, "huong 0 do", "dir0"},
    {180, "huong 180 do"},
    {45, "huong 45 do"},
    {225, "huong 225 do"},
    {135, "huong 135 do"},
    {315, "huong 315 do"},
    {.degrees = 30,
     .text = "bay vong (len / xuong theo vong)",
     .picture = "circle",
     .circles = true},
    {.degrees = 30, .text = "vo to (tran: bay ra + bay len)", .flees = true},
};

// Stands in the names of the pictures and the film, so that runs with and without the backward
// flight do not overwrite each other.
std::string Tag() {
    return BirdsFlyBackwards() ? "OLD" : "FIX";
}

// Replaces the whole struct, which also clears the counters and the danger left by the flight
// before.
void SendFlock(float degrees, bool circles) {
    flockTest = {.TestSpawn = true, .TestDirDeg = degrees, .TestCircle = circles};
}

void ForgetChecks() {
    flockTest.FacingChecks = 0;
    flockTest.FacingBad = 0;
    // A dot product of two unit vectors is at most 1, so the minimum can start there and fall.
    flockTest.FacingMinDot = 1;
}

/// Whether all of its birds look where they fly.
StepsOf<bool> Check(Autopilot& run, const Flight& flight) {
    constexpr float kHalf = 3;
    SendFlock(flight.degrees, flight.circles);
    co_await Seconds(kHalf);
    if (flight.flees) {
        // Forgets the calm first half, so that the verdict rests on the checks made after the
        // alarm.
        ForgetChecks();
        flockTest.TestDanger = true;
    }
    co_await Seconds(kHalf);
    // Without a single check the flight fails; otherwise a flock that did not appear would pass.
    const bool passes = flockTest.FacingChecks > 0 && flockTest.FacingBad == 0;
    run.L("BIRD {}: kiem {} lan | nguoc {} | dot nho nhat {} => {}", flight.text,
          flockTest.FacingChecks, flockTest.FacingBad,
          Format::Number(flockTest.FacingMinDot, "0.00"), passes ? "PASS" : "FAIL");
    if (!flight.picture.empty()) {
        co_await run.Shot(fmt::format("BIRD_{}_{}", Tag(), flight.picture));
    }
    co_return passes;
}

Steps FilmFlock(Autopilot& run) {
    constexpr int kFrames = 60;
    const SideCamera camera({640, 360}, LayerBit(ZARN_W3DCity::Layer));
    const std::filesystem::path folder = run.PathFor("birdgif_" + Tag());
    for (int frame = 0; frame < kFrames; ++frame) {
        co_await Seconds(0.06f);
        co_await EndOfFrame();
        // A flock without speed is filmed as if it flew to the right. The view grows with it: size
        // 2 gives 1.5, and a tiny flock gets at least 0.3.
        camera.Film(run, flockTest.TestFlockPos, WayAlongGround(flockTest.TestFlockVel, kRight),
                    std::max(0.3f, 0.75f * flockTest.TestFlockSize),
                    folder / fmt::format("f{:03}.png", frame));
    }
}

}  // namespace

Steps RunBirdFacing(Autopilot& run) {
    const auto townStands = [] { return Autopilot::Home() && ZARN_W3DCity::Root(); };
    co_await run.Require(townStands, 40, "ve thanh");
    co_await Seconds(3);
    int failures = 0;
    for (const Flight& flight : kFlights) {
        failures += co_await Check(run, flight) ? 0 : 1;
    }
    SendFlock(/*degrees=*/0, /*circles=*/false);
    co_await Seconds(3);
    co_await FilmFlock(run);
    // Has to wait for the film, which reads the flock's place, speed and size from here.
    flockTest = {};
    run.failed |= failures > 0;
    run.L("BIRD_RESULT {}: {}", Tag(),
          failures == 0 ? "PASS" : fmt::format("FAIL ({} truong hop)", failures));
}

}  // namespace Orvessa::Keepwright
