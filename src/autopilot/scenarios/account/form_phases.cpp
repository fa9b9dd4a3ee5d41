// The phases that fill in the forms of the account panel.
#include "autopilot/scenarios/account/phases.hpp"
#include "core/format.hpp"
#include "net/client.hpp"
#include "session/account/login.hpp"

namespace Orvessa::Keepwright {
namespace {

using Account = ZARN_AuthAutopilot;
using Panel = ZARN_Login;

/// A little longer than the panel stays locked after a request.
constexpr float kUnlockSeconds = 3.2f;

// Stops when the device is already signed in, because the sign-in form would then not appear.
// Afterwards it waits up to 20 s for the start scene to ask, switches the panel to the mode, and
// pauses before the caller fills the fields.
Steps OpenForm(Account& run, std::string mode) {
    if (Account::InGame() || !Panel::Token().empty()) {
        run.Abort("SAI: vao game ma khong can dang nhap (thiet bi da co phien?)");
    }
    co_await Account::Wait(Account::AsksForSignIn, 20);
    Panel::TestMode(mode);
    co_await Seconds(0.8f);
}

// The second password is a parameter so that a caller can make the two differ on purpose.
void FillRegistration(const Account& run, const std::string& repeated) {
    Panel::TestSet("rlogin", run.login);
    Panel::TestSet("rpass", run.password);
    Panel::TestSet("rpass2", repeated);
    Panel::TestSet("rname", run.displayName);
}

// "TU CHOI" in this log can also stand for a lost connection, as lastOk is false then too. The
// real test is the entry into the game, which CheckEntry makes afterwards.
Steps SubmitForEntry(Account& run, std::string what, float limit) {
    co_await run.Submit("Go", limit);
    run.L("{} -> {} | {}", what, Panel::lastOk ? "OK" : "TU CHOI", Panel::lastMessage);
}

/// A lost connection also clears `lastOk`, so only an answer counts as a refusal.
Steps ExpectRefusal(Account& run, std::string button, std::string what) {
    if (!co_await run.Submit(button, 10)) {
        run.Fail("{} -> KHONG CO TRA LOI (SAI!) {}", what, Panel::lastMessage);
    } else if (Panel::lastOk) {
        run.Fail("{} -> OK (SAI!)", what);
    } else {
        run.L("{} -> TU CHOI [{}] {}", what, Panel::state->code, Panel::lastMessage);
    }
    // Callers may send another request right after this returns, so the lock has to be over by
    // then.
    co_await RealSeconds(kUnlockSeconds);
}

/// Leaves the account panel open.
Steps CheckEntry(Account& run, std::string tag = "SAU DANG KY",
                 std::string shot = "AU_04_ACCOUNT_PANEL") {
    co_await Account::Wait(Account::InGame, 40);
    run.L("vao game: {} | {}", Format::Bool(Account::InGame()), Account::Why());
    // Without the game there is no account panel to show, so the phase ends here with a picture.
    if (!Account::InGame()) {
        co_await GiveUp(run);
    }
    co_await Seconds(3);
    co_await run.AccountId(tag);
    Panel::ShowAccount();
    co_await Seconds(2.5f);
    co_await run.Shot(shot);
}

// Goes through three presses on one form: terms not agreed to, passwords that differ, and then a
// valid form. Only the last goes through Submit and waits for the server. It ends with the account
// panel open, which AuthDelete relies on for its "Del" button.
Steps Register(Account& run) {
    co_await OpenForm(run, "register");
    FillRegistration(run, run.password + "x");
    Panel::TestClick("Go");
    co_await Seconds(0.6f);
    run.L("dang ky chua dong y dieu khoan -> {}", Panel::lastMessage);

    Panel::TestAgree();
    Panel::TestSet("rpass2", run.password + "x");
    Panel::TestClick("Go");
    co_await Seconds(0.6f);
    run.L("hai mat khau khac nhau -> {}", Panel::lastMessage);

    Panel::TestSet("rpass2", run.password);
    co_await run.Shot("AU_01_REGISTER_FORM");
    co_await SubmitForEntry(run, "DANG KY", 10);
    co_await CheckEntry(run);
}

// Works in two stages: within 20 s the message must stop saying that the request is in progress,
// and within another 25 s it must say that the connection is back. The first is recorded as a
// failure and the phase goes on, as the second can still succeed; without the second there is
// nothing to submit over.
Steps AwaitReconnection(Account& run) {
    const auto isPending = [] { return Panel::lastMessage.starts_with("Đang xử lý"); };
    co_await Account::Wait(std::not_fn(isPending), 20);
    run.L("bao mat ket noi -> {}", Panel::lastMessage);
    co_await run.Shot("AU_08_DROP_MSG");
    if (isPending()) {
        run.Fail("SAI: van dung o 'Dang xu ly' sau 20 s");
    }

    const auto isBack = [] { return Panel::lastMessage.starts_with("Đã kết nối lại"); };
    co_await Account::Wait(isBack, 25);
    run.L("noi lai -> {} | ket noi={}", Panel::lastMessage,
          Format::Bool(Client::instance()->isConnected()));
    co_await run.Shot("AU_09_RECONNECTED_FORM");
    if (!isBack()) {
        run.Abort("SAI: khong noi lai duoc");
    }
}

}  // namespace

// The picture is named after the phase, for example AU_FAIL_auth_login. The end comes as a thrown
// Driver::Stop and not as a return, so a caller needs no return of its own after it.
Steps GiveUp(Account& run) {
    run.failed = true;
    co_await run.Shot("AU_FAIL_" + run.phase);
    throw Driver::Stop();
}

Steps AuthRegister(Account& run) {
    co_await Register(run);
    Panel::TestClick("Close");
}

Steps AuthDelete(Account& run) {
    co_await Register(run);
    const bool pressed = Panel::TestClick("Del");
    co_await Seconds(1);
    co_await run.Shot("AU_10_DELETE_CONFIRM");
    run.L("bam XOA TAI KHOAN -> {}", Format::Bool(pressed));

    // The suffix makes the password differ from the right one whatever it is, even when it is
    // empty.
    Panel::TestSet("dpass", run.password + "SAI");
    co_await ExpectRefusal(run, "DGo", "XOA sai mat khau");
    co_await run.Shot("AU_11_DELETE_WRONGPASS");

    const auto signedOut = [] { return Panel::Token().empty(); };
    Panel::TestSet("dpass", run.password);
    Panel::TestClick("DGo");
    co_await Account::Wait(signedOut, 15);
    run.L("XOA dung mat khau -> token con lai: {} | {}",
          signedOut() ? "KHONG (da xoa)" : "CON (SAI)", Panel::lastMessage);

    // The deletion is complete only when the start scene asks for a sign-in again, so this is
    // tested besides the token.
    co_await Account::Wait(Account::AsksForSignIn, 40);
    co_await Seconds(2);
    run.L("sau khi xoa -> man dang nhap hien: {}", Format::Bool(Account::AsksForSignIn()));
    co_await run.Shot("AU_12_AFTER_DELETE");
    run.failed = run.failed || !signedOut() || !Account::AsksForSignIn();
}

Steps AuthDrop(Account& run) {
    co_await OpenForm(run, "register");
    FillRegistration(run, run.password);
    Panel::TestAgree();
    // Without the event, the code that listens for a disconnection is not told; the request
    // pressed next has to run into it.
    Client::instance()->Disconnect(/*callEvent=*/false);
    run.L("da cat ket noi (im lang, nhu 4G rot)");
    Panel::TestClick("Go");
    run.L("bam TAO TAI KHOAN khi mat ket noi -> {}", Panel::lastMessage);

    co_await AwaitReconnection(run);
    co_await Seconds(1);
    // The fields and the agreement are not set again, so this depends on the form keeping them
    // through the reconnection.
    co_await SubmitForEntry(run, "DANG KY sau noi lai", 15);
    co_await CheckEntry(run);
    Panel::TestClick("Close");
}

Steps AuthLogin(Account& run) {
    co_await OpenForm(run, "login");
    Panel::TestSet("login", run.login);
    Panel::TestSet("pass", run.password + "SAI");
    co_await run.Shot("AU_02_LOGIN_FORM");
    co_await ExpectRefusal(run, "Go", "DANG NHAP sai mat khau");
    co_await run.Shot("AU_03_LOGIN_WRONG_MSG");

    // Only the password is replaced; the login typed above stays in the form.
    Panel::TestSet("pass", run.password);
    co_await SubmitForEntry(run, "DANG NHAP dung (may khac)", 10);
    co_await CheckEntry(run, "SAU DANG NHAP MAY KHAC", "AU_04b_ACCOUNT_PANEL_2DEV");
    Panel::TestClick("Close");
}

Steps AuthBad(Account& run) {
    co_await OpenForm(run, "login");
    Panel::TestSet("login", run.login);
    // The password is the run's own, so the login name is the part that should cause the refusal.
    Panel::TestSet("pass", run.password);
    co_await run.Shot("AU_05_LOGIN_UNKNOWN");
    co_await ExpectRefusal(run, "Go", "DANG NHAP ten khong ton tai");
    co_await run.Shot("AU_05_LOGIN_UNKNOWN_MSG");
}

}  // namespace Orvessa::Keepwright
