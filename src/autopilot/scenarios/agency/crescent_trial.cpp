/*
 * Drives the crescent for a scenario: finds its slot, keeps the hero in the fight until it is
 * ready, and sends casts along a stored direction. Prepare sets that direction, and presses and
 * forced casts reuse it until the next Prepare. End closes the film before the traces are saved.
 */
#include "autopilot/scenarios/agency/crescent_trial.hpp"

#include "autopilot/steps/aiming.hpp"
#include "autopilot/steps/hud.hpp"
#include "combat/agency/agency.hpp"

namespace Orvessa::Keepwright {
namespace {

// Runs before the film is built, because slot is declared ahead of it.
int SlotOrAbort(Autopilot& run, const Data::Unit& hero, std::string_view name) {
    if (Probe::HeroU() == nullptr) {
        run.Abort("{}: khong co tuong", name);
    }
    const int slot = CrescentSlot(hero);
    if (slot < 0) {
        run.Abort("{}: khong co Pha Gioi", name);
    }
    return slot;
}

/// The hero is sent to the nearest building, unless it has one to attack.
void KeepAttacking() {
    const int nearest = PaPick();
    if (nearest >= 0 && !Probe::McAlive(Probe::HeroU()->zarnIntentB)) {
        ZARN_Agency::Attack(nearest, 0);
    }
}

Vec2 TowardNearest() {
    const int nearest = PaPick();
    if (nearest < 0) {
        return {1, 0};
    }
    const Battle::Building& building = Probe::Sim()->_buildings[nearest];
    // The length is the distance to the building; it is not brought to one.
    return Combat::ToVec(building.worldCenterPosition) - Probe::HeroPos();
}

}  // namespace

CrescentTrial::CrescentTrial(Autopilot& run, const Data::Unit& hero, std::string_view name)
    : slot(SlotOrAbort(run, hero, name)), film(run), run_(run) {
    film.Mark("AUTO");
}

Steps CrescentTrial::Prepare() {
    KeepAttacking();
    co_await McWaitReady(slot, 15);
    co_await Seconds(0.4f);
    // Taken last, because the hero may have moved while the skill became ready.
    direction_ = TowardNearest();
}

bool CrescentTrial::Press() const {
    return TestPort::CastDirDirect(slot, direction_);
}

void CrescentTrial::Force() const {
    TestPort::CastDirForce(slot, direction_);
}

Steps CrescentTrial::PressEachFrame(int times) const {
    for (int press = 0; press < times; ++press) {
        Press();
        co_await NextFrame();
    }
}

Steps CrescentTrial::End() {
    film.Mark("END");
    co_await Seconds(1);
    co_await film.End();
    SaveLatencies(run_);
    SaveCrescentLog(run_);
}

std::string CrescentTrial::AutoCasts() const {
    // The battle may be gone by the time of the last log line.
    const auto battle = Probe::Sim();
    return battle ? fmt::format("{}", battle->stats.zarnAutoBySlot[slot]) : "-";
}

}  // namespace Orvessa::Keepwright
