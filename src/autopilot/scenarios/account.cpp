/*
 * Plays an account phase from start-up to its verdict. Start-up creates one persistent driver when
 * the chosen phase name has the account prefix; the driver then reads its credentials, waits for
 * the start scene or the game, and runs the routine that the phase table gives. The routines fill
 * fields and press buttons through the panel's test calls, and read the outcome from the panel's
 * static state: last message, success flag, answer counter and token. Waits end silently on a
 * timeout, so the state is tested again after them. The form phases need a device without a token,
 * the resume phase one that holds it.
 */
#include "autopilot/scenarios/account.hpp"

#include "base/home/ui_main.hpp"
#include "core/format.hpp"
#include "core/strings.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/scene/registry.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "net/client.hpp"
#include "services/resources/res.hpp"
#include "session/account/login.hpp"
#include "session/player.hpp"
#include "session/start/start_loading.hpp"
#include "ui/dialogs/conn_dialog.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The account that the phases register and sign in to.
constexpr TextOption LoginName{"-zarnauthlogin", "zt_ui"};
constexpr TextOption Password{"-zarnauthpass"};
constexpr TextOption DisplayName{"-zarnauthname", "Kiem Thu"};

// The text is trimmed so that a line end in the asset does not become part of the password.
// Without the asset the result is an empty string.
std::string DefaultPassword() {
    const Ref<TextAsset> setting = ZARN_Res::Load<TextAsset>("ZARN_AUTH_TEST_PASSWORD");
    return setting ? std::string(Strings::Trim(setting->text)) : "";
}

using Account = ZARN_AuthAutopilot;
using Panel = ZARN_Login;

/// A little longer than the panel stays locked after a request.
constexpr float kUnlockSeconds = 3.2f;

// Being in the game or holding a token means that the form would not be asked for, so this is
// tested before the wait. The mode has to match the fields that the caller sets next: "register"
// goes with rlogin, rpass, rpass2 and rname, "login" with login and pass.
Steps OpenForm(Account& run, std::string mode) {
    if (Account::InGame() || !Panel::Token().empty()) {
        run.Abort("SAI: vao game ma khong can dang nhap (thiet bi da co phien?)");
    }
    co_await Account::Wait(Account::AsksForSignIn, 20);
    Panel::TestMode(mode);
    co_await Seconds(0.8f);
}

void FillRegistration(const Account& run, const std::string& repeated) {
    Panel::TestSet("rlogin", run.login);
    Panel::TestSet("rpass", run.password);
    Panel::TestSet("rpass2", repeated);
    Panel::TestSet("rname", run.displayName);
}

// Only logs the outcome: the result of Submit is dropped, and a refusal does not stop the phase
// here. The callers run CheckEntry next, and that decides by whether the game is entered.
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
    // The next request would otherwise meet a panel that is still locked. This pause counts real
    // seconds, unlike the others here.
    co_await RealSeconds(kUnlockSeconds);
}

/// Leaves the account panel open.
Steps CheckEntry(Account& run, std::string tag = "SAU DANG KY",
                 std::string shot = "AU_04_ACCOUNT_PANEL") {
    co_await Account::Wait(Account::InGame, 40);
    // Logged before the test below, so that the reasons are on record even when GiveUp ends the
    // run.
    run.L("vao game: {} | {}", Format::Bool(Account::InGame()), Account::Why());
    if (!Account::InGame()) {
        co_await GiveUp(run);
    }
    co_await Seconds(3);
    co_await run.AccountId(tag);
    Panel::ShowAccount();
    co_await Seconds(2.5f);
    co_await run.Shot(shot);
}

Steps Register(Account& run) {
    co_await OpenForm(run, "register");
    // The repeated password is wrong from the start, and the terms are not agreed to either. The
    // first press therefore meets both obstacles, and the second, after TestAgree, only the
    // mismatch.
    FillRegistration(run, run.password + "x");
    // Pressed directly and not through Submit, since the form itself turns these two tries down
    // and there is no server answer to wait for. The messages are logged, not checked.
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

Steps AwaitReconnection(Account& run) {
    // The progress of the reconnection is read from the text shown to the player. These prefixes
    // must stay equal to the panel's wording: with another wording isPending would be false at
    // once, and isBack would never become true.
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

bool IsInOrAsked() {
    return Account::InGame() || Account::AsksForSignIn();
}

// Any one sign is enough: the game was left, or one of the two kinds of dialog covers it while the
// player object still exists.
bool IsVisiblyLost() {
    return !Account::InGame() || ZARN_ConnDialog::IsOpen() || MessageBox::isActive();
}

/// By a fresh answer; 0 without one.
StepsOf<std::int64_t> AskAccountId(Account& run, std::string tag) {
    co_await Seconds(3);
    // AccountId is content with a state that is already there, so an old one would end its wait at
    // once and give the old ID. Clearing comes after the pause, which also discards an answer that
    // arrives during it.
    ZARN_Login::state.reset();
    co_await run.AccountId(tag);
    co_return ZARN_Login::state ? ZARN_Login::state->accountId : 0;
}

Steps OutlastRestart(Account& run, float downSeconds) {
    run.L("cho mat ket noi (script tat server)…");
    co_await Account::Wait(IsVisiblyLost, 120);
    co_await Seconds(2);
    co_await run.Shot("AU_06_DISCONNECTED");
    run.L("mat ket noi -> bam THU LAI (RestartGame) sau khi server bat lai");
    // Leaves the server time to come back before the retry is pressed; the length comes from the
    // caller.
    co_await Seconds(downSeconds);
    // The loss can show in two ways. The connection dialog has a retry of its own; without it, a
    // message box is closed and the restart is called directly.
    if (ZARN_ConnDialog::IsOpen()) {
        run.L("hop MAT KET NOI (ZARN) hien -> bam THU LAI");
        ZARN_ConnDialog::TestRetry();
    } else {
        MessageBox::Close();
        Player::RestartGame();
    }
    // The caller waits next for "in the game or asked", which holds at once while the old session
    // still counts as in the game. The pause lets the restart begin first.
    co_await Seconds(4);
}

}  // namespace

void ZARN_AuthAutopilot::Boot() {
    const std::string name = ChosenPhase();
    // The search for an existing driver keeps a second call from creating another one.
    if (name.starts_with(kAccountPrefix) && !FindFirst<ZARN_AuthAutopilot>()) {
        CreatePersistent<ZARN_AuthAutopilot>("~ZARN_AuthAutopilot", name);
    }
}

StepsOf<bool> ZARN_AuthAutopilot::Play() {
    login = LoginName();
    // The command line option goes before the asset. The asset is loaded in either case, because
    // the argument is evaluated before the call.
    password = Password.Or(DefaultPassword());
    displayName = DisplayName();
    L("phase={} device={} co phien luu={}", phase, ZARN_Device::Id(),
      Format::Bool(!ZARN_Login::Token().empty()));
    co_await Wait([] { return StartLoading::instanse || InGame(); }, 20);
    co_await Seconds(3);
    // A name that is not in the table gives null, and then no routine runs.
    if (const auto* row = FindRow(kAccountPhases, phase)) {
        co_await row->routine(*this);
    }
    co_return true;
}

std::string ZARN_AuthAutopilot::Echo(std::string_view /*text*/, std::string_view stamped) const {
    return fmt::format("[AUTH_AP] {}", stamped);
}

Steps ZARN_AuthAutopilot::Linger() {
    co_await Seconds(2);
}

// The condition is tested before the first pause, so one that already holds costs no time. Time is
// counted in polls of 0.2 s: if Patience leaves a limit of 8 as it is, that makes about 40 polls.
Steps ZARN_AuthAutopilot::Wait(std::function<bool()> condition, float limit) {
    constexpr float kPoll = 0.2f;
    for (float waited = 0; !condition() && waited < Patience(limit); waited += kPoll) {
        co_await Seconds(kPoll);
    }
}

bool ZARN_AuthAutopilot::AsksForSignIn() {
    // The null test has to come first, as the last operand calls through the instance. It also
    // means that an account panel opened without a start scene does not count as a question to
    // sign in.
    return StartLoading::instanse &&
           (ZARN_Login::IsOpen() || StartLoading::instanse->ZarnNeedsInput());
}

std::string ZARN_AuthAutopilot::Why() {
    using Format::Bool;
    const Handle<Player> player = Player::instanse;
    const Handle<UI_Main> home = UI_Main::instanse;
    // A default lastUpdate means that no player data has arrived. The building count is then given
    // as -1, which cannot be mistaken for a player with 0 buildings.
    const bool synced = player && player->lastUpdate != DateTime();
    return fmt::format("Player={} data={} nha={} UI_Main={} active={} login={} msgbox={} token={}",
                       Bool(bool(player)), Bool(synced),
                       synced ? Count(player->data.buildings) : -1, Bool(bool(home)),
                       Bool(home && home->isActive()), Bool(ZARN_Login::IsOpen()),
                       Bool(MessageBox::isActive()), Bool(!ZARN_Login::Token().empty()));
}

Steps ZARN_AuthAutopilot::Shot(std::string name) {
    co_await EndOfFrame();
    Capture(PathFor(name + ".png"));
    co_await Seconds(0.4f);
    L("anh {}", name);
}

Steps ZARN_AuthAutopilot::AccountId(std::string tag) {
    // A reference, not a copy, so that the condition below sees the state change while it waits.
    const std::optional<ZarnAuthState>& state = ZARN_Login::state;
    ZARN_Login::Send(ZARN_Login::STATUS);
    co_await Wait([&] { return state && state->accountId > 0; }, 8);
    if (state) {
        L("{}: ID nhan vat {} lien ket={} ten='{}' phien={} may={}", tag, state->accountId,
          Format::Bool(state->linked), state->loginName, state->sessions, state->devices.size());
    } else {
        L("{}: ID nhan vat ?", tag);
    }
}

StepsOf<bool> ZARN_AuthAutopilot::Submit(std::string button, float limit) {
    // The counter is copied before the press, so an answer that comes during the press is counted
    // too. With 4 results before, the fifth makes this true.
    const auto answered = [before = ZARN_Login::results] { return ZARN_Login::results > before; };
    if (!ZARN_Login::TestClick(button)) {
        Abort("NO BUTTON {}", button);
    }
    co_await Wait(answered, limit);
    co_return answered();
}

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

    Panel::TestSet("dpass", run.password + "SAI");
    co_await ExpectRefusal(run, "DGo", "XOA sai mat khau");
    co_await run.Shot("AU_11_DELETE_WRONGPASS");

    // Success is judged by the token being gone, not by an answer, which is why the button is
    // pressed without Submit.
    const auto signedOut = [] { return Panel::Token().empty(); };
    Panel::TestSet("dpass", run.password);
    Panel::TestClick("DGo");
    co_await Account::Wait(signedOut, 15);
    run.L("XOA dung mat khau -> token con lai: {} | {}",
          signedOut() ? "KHONG (da xoa)" : "CON (SAI)", Panel::lastMessage);

    co_await Account::Wait(Account::AsksForSignIn, 40);
    co_await Seconds(2);
    run.L("sau khi xoa -> man dang nhap hien: {}", Format::Bool(Account::AsksForSignIn()));
    co_await run.Shot("AU_12_AFTER_DELETE");
    // The OR keeps a failure recorded earlier in the phase, such as one from ExpectRefusal.
    run.failed = run.failed || !signedOut() || !Account::AsksForSignIn();
}

Steps AuthDrop(Account& run) {
    co_await OpenForm(run, "register");
    FillRegistration(run, run.password);
    Panel::TestAgree();
    // Cut after the form is complete, so that the press below is the first step to meet the dead
    // connection.
    Client::instance()->Disconnect(/*callEvent=*/false);
    run.L("da cat ket noi (im lang, nhu 4G rot)");
    Panel::TestClick("Go");
    run.L("bam TAO TAI KHOAN khi mat ket noi -> {}", Panel::lastMessage);

    co_await AwaitReconnection(run);
    co_await Seconds(1);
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

    Panel::TestSet("pass", run.password);
    co_await SubmitForEntry(run, "DANG NHAP dung (may khac)", 10);
    co_await CheckEntry(run, "SAU DANG NHAP MAY KHAC", "AU_04b_ACCOUNT_PANEL_2DEV");
    Panel::TestClick("Close");
}

// Nothing here makes sure that the name is unknown. The phase needs a login that has not been
// registered, given by the option if the default one is taken.
Steps AuthBad(Account& run) {
    co_await OpenForm(run, "login");
    Panel::TestSet("login", run.login);
    Panel::TestSet("pass", run.password);
    co_await run.Shot("AU_05_LOGIN_UNKNOWN");
    co_await ExpectRefusal(run, "Go", "DANG NHAP ten khong ton tai");
    co_await run.Shot("AU_05_LOGIN_UNKNOWN_MSG");
}

Steps AuthResume(Account& run) {
    const float downSeconds = run.NumberOption("-zarnauthwait", 25);
    co_await Account::Wait(IsInOrAsked, 40);
    run.L("khoi dong co phien -> {} | {}",
          Account::InGame() ? "VAO THANG GAME (khong hoi mat khau)" : "HIEN MAN DANG NHAP (SAI)",
          Account::Why());
    if (!Account::InGame()) {
        co_await GiveUp(run);
    }
    const std::int64_t before = co_await AskAccountId(run, "VAO BANG PHIEN");

    co_await OutlastRestart(run, downSeconds);
    co_await Account::Wait(IsInOrAsked, 40);
    if (!Account::InGame()) {
        run.Abort("sau ket noi lai -> {} | {}",
                  Account::AsksForSignIn() ? "HOI DANG NHAP (SAI)" : "khong vao duoc",
                  Account::Why());
    }
    run.L("sau ket noi lai -> VAO LAI GAME bang phien | {}", Account::Why());

    const std::int64_t after = co_await AskAccountId(run, "SAU KET NOI LAI");
    // Two missing answers would compare as equal, 0 and 0, so a zero is refused by itself.
    if (after == 0 || after != before) {
        run.Fail("SAI: doi tai khoan sau ket noi lai");
    }
    co_await run.Shot("AU_07_RECONNECTED");
}

}  // namespace Orvessa::Keepwright
