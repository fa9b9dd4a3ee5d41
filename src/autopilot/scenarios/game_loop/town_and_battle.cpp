// Each change between the town and a battle, in pictures.
#include "autopilot/scenarios/game_loop/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/screen_changes.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/ui_search.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

// The tag is taken by value, so the coroutine's frame owns it until it is moved into the burst.
Steps XferClick(Autopilot& run, std::string tag) {
    PointerClick(UI_Battle::instanse->ZarnLeaveButton());
    co_await XferBurst(run, std::move(tag));
}

}  // namespace

// Goes from the town to stage 1, home, through a search, on to the next battle and home again; the
// tags a to e keep the pictures in that order when sorted by name.
Steps RunXfer(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(4);
    run.L("NHA {}", XferState());
    co_await run.Shot("xfer_home0");

    CloseAllUi();
    ZARN_SliceClient::OpenStage(1);
    co_await XferBurst(run, "a_stage");
    co_await Seconds(2);
    co_await XferClick(run, "b_home");
    co_await Seconds(3);

    UI_Main::instanse->SetStatus(false);
    UI_Search::instanse->SetStatus(true);
    co_await Seconds(0.6f);
    UI_Search::instanse->Find();
    co_await XferBurst(run, "c_find");
    co_await Seconds(2);
    // InBattle is asked after the burst and two more seconds, which gives the search time to bring
    // a battle up.
    if (InBattle()) {
        UI_Battle::instanse->Find();
        co_await XferBurst(run, "d_next");
        co_await Seconds(2);
    }
    if (InBattle()) {
        co_await XferClick(run, "e_home");
    }
    run.L("RESULT xfer xong");
}

}  // namespace Orvessa::Keepwright
