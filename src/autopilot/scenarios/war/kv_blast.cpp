/*
 * Sets off five blasts in a test war and photographs them 0.05 to 0.8 seconds after their start,
 * so the pictures put together show how one blast unfolds.
 */
#include "autopilot/scenarios/war/phases.hpp"
#include "autopilot/scenarios/war/war_steps.hpp"
#include "launch/device.hpp"
#include "realtime/war/fights/fight_probes.hpp"

namespace Orvessa::Keepwright {

Steps KvBlastShots(Autopilot& run) {
    constexpr float kDelays[] = {0.05f, 0.15f, 0.3f, 0.5f, 0.8f};
    const float wait = run.NumberOption("-zarnblastwait", 25);
    co_await run.Require(Autopilot::Home, 30, "ve thanh");
    co_await Seconds(2);
    co_await EnterWar(run, fmt::format("testkv{}@kv", ZARN_Device::Arg("-zarnkvkey", "777")));
    co_await Seconds(wait);
    run.L("KVB {}", KvProbes::KvStats());
    for (int i = 0; i < std::ssize(kDelays); ++i) {
        run.L("KVB no {}", PlaceText(KvProbes::KvTestBlast()));
        // The delay counts from the call just above, which sets off a fresh blast for this
        // picture.
        co_await Seconds(kDelays[i]);
        co_await run.Shot(fmt::format("KVB_{}", i));
        co_await Seconds(3);
    }
}

}  // namespace Orvessa::Keepwright
