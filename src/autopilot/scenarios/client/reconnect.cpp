/*
 * Follows the client through a lost connection and back to the home screen, with a log line and a
 * picture before and after. The waits for a handshake are not fatal, so the log still tells what
 * came of it; the check at the end decides.
 */
#include "autopilot/scenarios/client/phases.hpp"
#include "engine/scene/time.hpp"
#include "session/version.hpp"
#include "ui/dialogs/conn_dialog.hpp"

namespace Orvessa::Keepwright {
namespace {

bool ShookHands() {
    return ZarnVersion::Checked;
}

std::string_view Match() {
    return ZarnVersion::Match ? "YES" : "NO";
}

std::string Fingerprints() {
    return fmt::format("CLIENT_MARKER_HASH {} SERVER_MARKER_HASH {}", ZarnVersion::MarkerHash(),
                       ZarnVersion::ServerMarker);
}

}  // namespace

Steps RunReconnect(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 60, "ve thanh lan 1");
    co_await run.Wait(ShookHands, 10, "bat tay phien ban lan 1", /*fatal=*/false);
    run.L("RC lan 1: ve thanh | MATCH={} kind {} commit {} | {}", Match(), ZarnVersion::Kind(),
          ZarnVersion::Commit(), Fingerprints());
    co_await run.Shot("RC_HOME_1");

    // The restart comes from outside: nothing here causes it, and the dialog has 120 seconds to
    // appear.
    run.L("RC_READY_FOR_SERVER_RESTART");
    // Without this, the flag from the first handshake would satisfy ShookHands at once after the
    // reconnect.
    ZarnVersion::Checked = false;
    const float ready = Time::Real();
    co_await run.Require(ZARN_ConnDialog::IsOpen, 120, "hop MAT KET NOI");
    run.L("RC mat ket noi sau {:.1f} s", Time::Real() - ready);
    co_await run.Require(std::not_fn(ZARN_ConnDialog::IsOpen), 30, "test bam THU LAI");
    // The old home screen may still stand when the dialog closes; seeing it go first keeps the
    // next wait from ending on it.
    co_await run.Wait(std::not_fn(Autopilot::Home), 15, "tai lai canh", /*fatal=*/false);
    co_await run.Require(Autopilot::Home, 120, "ve thanh lan 2 (sau ket noi lai)");
    co_await run.Wait(ShookHands, 15, "bat tay phien ban lan 2", /*fatal=*/false);
    run.L("RC lan 2: ve thanh sau ket noi lai {:.1f} s | MATCH={} | {}", Time::Real() - ready,
          Match(), Fingerprints());
    co_await Seconds(2);
    co_await run.Shot("RC_HOME_2");

    if (!ZarnVersion::Checked || !ZarnVersion::Match) {
        run.Fail("RC FAIL: khong co bat tay phien ban khop sau ket noi lai");
    }
}

}  // namespace Orvessa::Keepwright
