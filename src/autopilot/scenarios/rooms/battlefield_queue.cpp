/*
 * Takes the player to the battlefield by its own schedule: one phase logs and photographs the home
 * screen's icon, the other registers, waits for its room to open and leaves it after a set time.
 */
#include "autopilot/scenarios/rooms/phases.hpp"
#include "engine/scene/time.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/queue/event_queues.hpp"

namespace Orvessa::Keepwright {

Steps WatchBattlefieldIcon(Autopilot& run) {
    for (int look = 0; look < 4; ++look) {
        co_await Autopilot::Settle(5);
        run.L("BFHOME {}: {}", look, ZARN_BfQueue::Diag());
    }
    co_await run.Shot("BF_HOME");
}

Steps PlayRegisteredBattle(Autopilot& run) {
    co_await run.Require([] { return bool(ZARN_BfQueue::I); }, 10, "bang Tran Dia");
    EventQueue::Send(BfQueueRequest::REGISTER);
    run.L("BFQ: da bao danh, cho gio danh");
    co_await run.Require([] { return ZARN_MpLab::Active(); }, 900, "xep vao Tran Dia theo lich");
    run.L("BFQ: da vao phong {}", ZARN_MpLab::KeyOverride.value_or(""));
    // Counted from the room's opening, so the long wait for the schedule takes nothing from the
    // playing time.
    const float start = Time::Real();
    while (ZARN_MpLab::Active() && Time::Real() - start < ExpectedLength()) {
        co_await Autopilot::Settle(1);
    }
    ZARN_MpLab::Exit();
}

}  // namespace Orvessa::Keepwright
