/*
 * Drives two screens that hold horizontal card strips and pictures each strip as it opens, at its
 * right end and at its left end. RunCdStrip gets home, closes other windows and waits until the
 * stage list is filled, because the log of strongholds reads that state without testing it.
 * StripShots serves both screens. ShowArmyPick runs between them and ends with CloseAllUi, before
 * the tower is opened.
 */
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "core/strings.hpp"
#include "engine/ui/scroll_view.hpp"
#include "screens/hero/army/army_pick.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/tower/tower.hpp"

namespace Orvessa::Keepwright {
namespace {

// Taken by value, the texts live in the coroutine's own frame and stay valid across its waits,
// however the caller made them.
Steps StripShots(Autopilot& run, std::string view, std::string tag) {
    const Handle<Node> node = Node::FindActive(view);
    const Handle<ScrollView> strip = node ? node->Get<ScrollView>() : Handle<ScrollView>();
    // A missing node and a node without a ScrollView end here alike: one line in the log, no
    // pictures, and the caller goes on.
    if (!strip) {
        run.L("{}: KHONG THAY dai truot {}", tag, view);
        co_return;
    }
    run.L("{}: dai {} | the {} phan tu | thanh truot {} | vi tri mo {}", tag, view,
          strip->content->GetNode()->ChildCount(), Format::Bool(bool(strip->Bar(kHorizontal))),
          Format::Number(strip->Position(kHorizontal), "0.00"));
    co_await run.Shot(tag + "_1_mo");
    strip->SetPosition(kHorizontal, 1);
    co_await Seconds(0.8f);
    co_await run.Shot(tag + "_2_phai");
    strip->SetPosition(kHorizontal, 0);
    co_await Seconds(0.8f);
    co_await run.Shot(tag + "_3_trai");
}

std::string Describe(const ZarnStage& stage) {
    // Cleared is tested first, so a stage that is both cleared and unlocked reads "(da ha)", not
    // "(mo)".
    const char* standing = stage.cleared ? "(da ha)" : stage.unlocked ? "(mo)" : "(khoa)";
    return fmt::format("{} {} {}", stage.id, stage.name, standing);
}

void LogStrongholds(Autopilot& run) {
    const auto state = Autopilot::S();
    std::vector<std::string> stages;
    for (const ZarnStage& stage : state->stages) {
        stages.push_back(Describe(stage));
    }
    run.L("cu diem: {} | {}", stages.size(), Strings::Join(stages, ", "));
}

Steps ShowArmyPick(Autopilot& run) {
    const Handle<Node> node = Node::FindActive("PveArmy");
    const Handle<Button> button = node ? node->Get<Button>() : Handle<Button>();
    run.L("nut LINH MANG DI: {}", Format::Bool(bool(button)));
    if (button) {
        button->clicked.Raise();
        co_await Seconds(0.8f);
        run.L("bang chon linh hien: {}", Format::Bool(ZARN_ArmyPick::Visible()));
        co_await run.Shot("CD_4_linh");
        // Tested again because the screen had 0.8 s to change since the first click.
        if (button) {
            button->clicked.Raise();
        }
        co_await Seconds(0.4f);
    }
    CloseAllUi();
    co_await Seconds(0.8f);
}

}  // namespace

Steps RunCdStrip(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(3);
    CloseAllUi();
    ZARN_SliceUI::I->OpenPve();
    const auto listsStrongholds = [] { return Autopilot::S() && !Autopilot::S()->stages.empty(); };
    co_await run.Require(listsStrongholds, 10, "trang thai cu diem");
    co_await Seconds(1.5f);
    LogStrongholds(run);
    co_await StripShots(run, "PveView", "CD");
    co_await ShowArmyPick(run);

    ZARN_Tower::Open();
    co_await Seconds(3);
    co_await StripShots(run, "TttView", "TTT");
    ZARN_Tower::Close();
}

}  // namespace Orvessa::Keepwright
