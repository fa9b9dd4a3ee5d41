// The phase that enters by a stored token.
#include "autopilot/scenarios/account/phases.hpp"
#include "session/account/login.hpp"
#include "session/player.hpp"
#include "ui/dialogs/conn_dialog.hpp"
#include "ui/dialogs/message_box.hpp"

namespace Orvessa::Keepwright {
namespace {

using Account = ZARN_AuthAutopilot;

// Either outcome ends the wait, so a lost session shows as soon as the form appears and not after
// the full 40 s. The caller then tests which of the two it was.
bool IsInOrAsked() {
    return Account::InGame() || Account::AsksForSignIn();
}

bool IsVisiblyLost() {
    return !Account::InGame() || ZARN_ConnDialog::IsOpen() || MessageBox::isActive();
}

/// By a fresh answer; 0 without one.
StepsOf<std::int64_t> AskAccountId(Account& run, std::string tag) {
    co_await Seconds(3);
    // Clears what was known, so that the ID read below can only come from an answer received after
    // this point.
    ZARN_Login::state.reset();
    co_await run.AccountId(tag);
    co_return ZARN_Login::state ? ZARN_Login::state->accountId : 0;
}

// Sees the server go down, lets it come back, and restarts the game. The server is stopped from
// outside: this only watches for up to 120 s, and then waits downSeconds before it retries.
Steps OutlastRestart(Account& run, float downSeconds) {
    run.L("cho mat ket noi (script tat server)…");
    co_await Account::Wait(IsVisiblyLost, 120);
    co_await Seconds(2);
    co_await run.Shot("AU_06_DISCONNECTED");
    run.L("mat ket noi -> bam THU LAI (RestartGame) sau khi server bat lai");
    co_await Seconds(downSeconds);
    // Pressing the dialog's own retry takes the path that a player would; the direct restart is
    // for a loss shown without that dialog.
    if (ZARN_ConnDialog::IsOpen()) {
        run.L("hop MAT KET NOI (ZARN) hien -> bam THU LAI");
        ZARN_ConnDialog::TestRetry();
    } else {
        MessageBox::Close();
        Player::RestartGame();
    }
    co_await Seconds(4);
}

}  // namespace

Steps AuthResume(Account& run) {
    // Must be longer than the server stays down, or the retry comes too early. The default is 25
    // s.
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

    // Compared with the ID from before the restart: 7 and 7 pass, while 7 and 8, or a missing
    // answer given as 0, fail.
    const std::int64_t after = co_await AskAccountId(run, "SAU KET NOI LAI");
    if (after == 0 || after != before) {
        run.Fail("SAI: doi tai khoan sau ket noi lai");
    }
    co_await run.Shot("AU_07_RECONNECTED");
}

}  // namespace Orvessa::Keepwright
