// Each change between the town and a battle, in pictures.
#include "autopilot/scenarios/game_loop/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/ui_search.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "realtime/mp_lab.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How long each change is filmed, in real seconds.
constexpr NumberOption Length{"-zarnxferburstsec", 2.5f};
// Counted from the end of one capture, so a burst of 2.5 s gives about 25 pictures at most, and
// fewer when captures are slow.
constexpr float kGap = 0.1f;  // real seconds

/// The town's buildings, counted by model.
std::string CountSites() {
    std::vector<std::pair<std::string, int>> counts;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        if (!site.go || site.decor) {
            continue;
        }
        // Sites without an asset name are counted under their type. Models keep the order in which
        // they are first met, so A, B, A reads "Ax2 Bx1 ".
        const std::string& model = site.asset.empty() ? site.type : site.asset;
        auto entry = std::ranges::find(counts, model, &std::pair<std::string, int>::first);
        if (entry == counts.end()) {
            // The insertion can move the vector's storage, so entry takes the new iterator before
            // it is counted up from 0.
            entry = counts.insert(entry, {model, 0});
        }
        ++entry->second;
    }
    std::string text;
    for (const auto& [model, count] : counts) {
        text += fmt::format("{}x{} ", model, count);
    }
    return text;
}

/// Which screens, and which town, the game shows just now.
std::string XferState() {
    const auto flag = [](bool value) { return value ? "True" : "False"; };
    const Handle<UI_Battle> battle = UI_Battle::instanse;
    // UI_Battle may not be there yet, so both uses of battle are guarded, and a missing name is
    // logged as "-".
    return fmt::format(
        "tran={} nha={} serial={} mp={}/{} | ten={} | nha3D: {}",
        flag(battle && battle->isActive()), flag(Autopilot::Home()), Stage::battleSerial(),
        flag(ZARN_MpLab::WorldActive()), flag(ZARN_MpLab::ArenaReady()),
        battle && battle->_playerNameText ? battle->_playerNameText->Text() : "-", CountSites());
}

/// Saves "xfer_<tag>_NN.png" ten times a second.
Steps XferBurst(Autopilot& run, std::string tag) {
    // Unscaled time keeps the burst at the same length when the game slows down or pauses.
    const float start = Time::Unscaled();
    for (int frame = 0; Time::Unscaled() - start < Length(); ++frame) {
        co_await EndOfFrame();
        const std::string name = fmt::format("xfer_{}_{:02}", tag, frame);
        run.Capture(run.PathFor(name + ".png"));
        run.L("{} t+{:.2f} {}", name, Time::Unscaled() - start, XferState());
        co_await RealSeconds(kGap);
    }
}

// The burst starts straight after the click, with no wait between, to catch the first frames of
// the way home. UI_Battle::instanse has to exist.
Steps XferClick(Autopilot& run, std::string tag) {
    PointerClick(UI_Battle::instanse->ZarnLeaveButton());
    co_await XferBurst(run, std::move(tag));
}

}  // namespace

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
    // A search need not end in a battle. Without one, UI_Battle's Find and the click home are left
    // out, and the run still reaches its result line.
    if (InBattle()) {
        UI_Battle::instanse->Find();
        co_await XferBurst(run, "d_next");
        co_await Seconds(2);
    }
    // Asked again, as the battle may have ended during the burst and the two seconds after it.
    if (InBattle()) {
        co_await XferClick(run, "e_home");
    }
    run.L("RESULT xfer xong");
}

}  // namespace Orvessa::Keepwright
