#include "autopilot/driver/dispatcher.hpp"

#include "autopilot/scenarios/families.hpp"
#include "autopilot/steps/login.hpp"
#include "launch/device.hpp"

namespace Orvessa::Keepwright {
namespace {

/// These phases may start on a new account, but need a hero.
bool NeedsSect(std::string_view phase) {
    return phase == "co_perf" || phase == "co_content" || phase == "mp_duel";
}

Steps StayAtHome(Autopilot& run) {
    const float seconds = ZARN_Device::ArgF("-zarnhomewait", 0);
    if (seconds > 0) {
        co_await run.Wait(Autopilot::Home, 30, "ve thanh", /*fatal=*/true);
        run.L("o lang {} s truoc khi danh", Format::Number(seconds));
        co_await RealSeconds(seconds);
    }
}

}  // namespace

StepsOf<bool> Dispatch(Autopilot& run) {
    co_await Login(run);
    if (run.failed) {
        co_return true;
    }
    const auto state = Autopilot::S();
    run.L("STATE: chon phai={} {} cap {} | Nha Chinh {}", Format::Bool(state->sectChosen),
          state->sectId, state->sectLevel, state->townHallLevel);
    if (!state->sectChosen && NeedsSect(run.phase)) {
        co_await ChooseFirstSect(run, ZARN_Device::Arg("-zarngoldensect", "SECT_01"));
    }
    co_await StayAtHome(run);

    const PhaseRow* row = FindPhase(run.phase);
    if (row == nullptr) {
        co_return true;
    }
    if (row->routine == nullptr) {
        run.Abort("SAI: phase {} chua co trong ban nay", run.phase);
    }
    co_await row->routine(run);
    co_return row->verdict == Verdict::ByDriver;
}

}  // namespace Orvessa::Keepwright
