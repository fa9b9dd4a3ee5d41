/*
 * Finds a 3v3 match through the queue and stays until the room closes or seven minutes are over.
 * The search is sent as a request of its own, and success shows only in the room becoming active.
 */
#include "autopilot/scenarios/rooms/phases.hpp"
#include "engine/scene/time.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/party.hpp"
#include "session/send.hpp"

namespace Orvessa::Keepwright {

Steps PlayFromQueue(Autopilot& run) {
    constexpr float kLongestMatch = 420.0f;  // seconds
    ZARN_MpParty::I->Open();
    co_await Autopilot::Settle(2);
    co_await run.Shot("TA_PANEL");
    SendRequest(RequestsID::QUEUE, QueueRequest::SEARCH, 1);
    co_await Autopilot::Settle(3);
    co_await run.Shot("TA_QUEUE");
    co_await run.Require([] { return ZARN_MpLab::Active(); }, 120, "ghep tran tu hang cho");
    run.L("MP: da ghep tran, vao phong {}", ZARN_MpLab::KeyOverride.value_or(""));

    const float start = Time::Real();
    while (ZARN_MpLab::Active() && Time::Real() - start < kLongestMatch) {
        co_await Autopilot::Settle(1);
    }
    // A room that is still active here means that the loop ended on the time limit.
    run.L("MP: {}", ZARN_MpLab::Active() ? "HET GIO trong tran" : "het tran, da ve lang");
    co_await AfterExitAudit(run);
    ZARN_MpLab::Exit();
}

}  // namespace Orvessa::Keepwright
