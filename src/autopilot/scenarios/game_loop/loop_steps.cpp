#include "autopilot/scenarios/game_loop/loop_steps.hpp"

#include "core/unicode.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

std::string LoopTag(std::string_view usual) {
    constexpr TextOption kTag{"-zarntag"};
    return Unicode::ToUpper(kTag.Or(usual));
}

Steps BeginAtHome(Autopilot& run, float pause) {
    co_await run.Require(Autopilot::Home, 15, "ve thanh");
    co_await Seconds(pause);
}

}  // namespace Orvessa::Keepwright
