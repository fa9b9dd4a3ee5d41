#include "autopilot/scenarios/rooms/phases.hpp"
#include "core/parse.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "realtime/log/trials.hpp"
#include "realtime/mp_lab.hpp"
#include "world3d/city/planar_shadow.hpp"

namespace Orvessa::Keepwright {

Steps RunMpDuel(Autopilot& run) {
    constexpr float kPatience = 180.0f;  // seconds beyond the length of the trial
    co_await run.Require(Autopilot::Home, 60, "ve thanh");
    co_await Autopilot::Settle(2);

    const std::string bot = ZARN_Device::Arg("-zarnmpbot", "1");
    ZARN_MpLab::Enter(bot == "1", /*world=*/false);
    run.L("MP: vao phong thu dau (bot {}, {} s, drop '{}')", bot,
          ZARN_Device::Arg("-zarnmpsec", "0"), ZARN_Device::Arg("-zarnmpdrop"));
    const float trial = Parse::Float(ZARN_Device::Arg("-zarnmpsec", "120")).value_or(0.0f);
    const float start = Time::Real();
    while (!MpTrials::TestDone && Time::Real() - start < trial + kPatience) {
        co_await Autopilot::Settle(1);
    }
    run.L("MP: {} {}", MpTrials::TestDone ? "XONG" : "HET GIO", MpTrials::Summary);
    co_await Autopilot::Settle(2);
    ZARN_MpLab::Exit();
    co_await AfterExitAudit(run);
}

Steps AfterExitAudit(Autopilot& run) {
    int look = 0;
    for (const float pause : {1.0f, 2.0f, 3.0f}) {
        co_await Autopilot::Settle(pause);
        ++look;
        run.L("EXIT2D {}: {}", look, ZARN_W3DShadow::Census2D());
        co_await run.Shot(fmt::format("EXIT_HOME_{}", look));
    }
}

}  // namespace Orvessa::Keepwright
