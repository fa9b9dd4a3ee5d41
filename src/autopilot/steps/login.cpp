/*
 * Brings a run from the start scene into town and through the choice of a sect. Login waits in
 * turn for a scene, for the game and for the hero's state, and makes an account on the way if the
 * start scene offers that. ChooseFirstSect waits for the choice panel and leaves the rest to
 * JoinForGood, which presses through JoinSect and then waits for the state and the town.
 */
#include "autopilot/steps/login.hpp"

#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "screens/hero/sect/choose_screen.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/start/start_loading.hpp"

namespace Orvessa::Keepwright {
namespace {

Steps CreateAccount(Autopilot& run, StartLoading::NewAccountControls controls) {
    run.L("tai khoan test moi -> Tao tai khoan");
    controls._buttonCreate->clicked.Raise();
    co_await Seconds(0.5f);
    controls._inputName->SetText("ThuNghiem");
    controls._buttonConfirm->clicked.Raise();
    co_await Seconds(0.8f);
    // This button need not appear, so it is pressed only when it is on offer.
    if (IsOnOffer(controls._buttonAccept)) {
        controls._buttonAccept->clicked.Raise();
    }
    co_await Seconds(1);
}

Steps LeaveStartScene(Autopilot& run) {
    constexpr float kPoll = 0.25f;
    // Only the pauses of this loop are counted: a limit of 40 would allow 160 rounds of 0.25
    // seconds. The 2.3 seconds or more that CreateAccount takes come on top.
    for (float polled = 0; polled < Driver::Patience(40) && !UI_Main::instanse; polled += kPoll) {
        if (StartLoading::instanse && IsOnOffer(StartLoading::instanse->Controls()._buttonCreate)) {
            co_await CreateAccount(run, StartLoading::instanse->Controls());
        }
        co_await Seconds(kPoll);
    }
}

}  // namespace

Steps Login(Autopilot& run) {
    const auto started = [] { return StartLoading::instanse || UI_Main::instanse; };
    co_await run.Wait(started, 30, "start scene", /*fatal=*/true);
    co_await LeaveStartScene(run);
    co_await run.Wait(Driver::InGame, 60, "vao thanh", /*fatal=*/true);
    // Later steps read through S() without a null check, so the first state has to be there before
    // Login ends.
    co_await run.Wait([] { return Autopilot::S() != nullptr; }, 90, "trang thai tu server",
                      /*fatal=*/true);
    co_await Seconds(1.5f);
}

void JoinSect(Autopilot& run, const std::string& id) {
    Handle<Button> join;
    if (ZARN_SliceUI::I) {
        ChooseScreen& choice = ZARN_SliceUI::I->Panel<ChooseScreen>();
        choice.PreviewSect(id);
        // The button is taken after the preview, so the press is for the sect that was just
        // chosen. Without the screens, the handle stays empty.
        join = choice.btnJoin;
    }
    run.Click(join, "GIA NHAP " + id);
}

Steps JoinForGood(Autopilot& run, std::string id, std::string saved) {
    JoinSect(run, id);
    // Needs a state to have arrived, since the condition reads through S() directly.
    co_await run.Require([] { return Autopilot::S()->sectChosen; }, 15, saved);
    co_await run.Require(Autopilot::Home, 15, "ve thanh");
}

Steps ChooseFirstSect(Autopilot& run, std::string id) {
    co_await run.Require([] { return IsPanelOpen("choose"); }, 20, "man chon mon phai hien ra");
    co_await Seconds(0.8f);
    co_await JoinForGood(run, id, "server luu sectId");
}

Steps ArriveInTown(Autopilot& run, float pause) {
    co_await run.Require([] { return Autopilot::Home() && Autopilot::S(); }, 40, "vao thanh");
    co_await Seconds(pause);
}

}  // namespace Orvessa::Keepwright
