#include "autopilot/driver/dispatcher.hpp"

#include "autopilot/scenarios/families.hpp"
#include "autopilot/steps/login.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How long the phase stays in the town before it begins.
constexpr NumberOption HomeSeconds{"-zarnhomewait"};

/// The sect that a new account joins.
constexpr TextOption FirstSect{"-zarngoldensect", "SECT_01"};

/// These phases may start on a new account, but need a hero.
bool NeedsSect(std::string_view phase) {
    return phase == "co_perf" || phase == "co_content" || phase == "mp_duel" ||
           (phase == "ct_home" && Autopilot::Golden());
}

Steps StayAtHome(Autopilot& run) {
    const float seconds = HomeSeconds();
    if (seconds > 0) {
        co_await run.Wait(Autopilot::Home, 30, "ve thanh", /*fatal=*/true);
        run.L("o lang {} s truoc khi danh", Format::Number(seconds));
        co_await RealSeconds(seconds);
    }
}

}  // namespace

StepsOf<bool> Dispatch(Autopilot& run) {
    const PhaseRow* row = FindPhase(run.phase);
    if (row != nullptr && row->beforeLogin != nullptr) {
        row->beforeLogin(run);
    }
    co_await Login(run);
    if (run.failed) {
        co_return true;
    }
    const auto state = Autopilot::S();
    run.L("STATE: chon phai={} {} cap {} | Nha Chinh {}", Format::Bool(state->sectChosen),
          state->sectId, state->sectLevel, state->townHallLevel);
    if (!state->sectChosen && NeedsSect(run.phase)) {
        co_await ChooseFirstSect(run, FirstSect());
    }
    co_await StayAtHome(run);

    if (row == nullptr) {
        co_return true;
    }
    co_await row->routine(run);
    co_return row->verdict == Verdict::ByDriver;
}

}  // namespace Orvessa::Keepwright
