/*
 * Walks through the tower's ten floors, then the friends panel and the party panel, and records
 * what each one offers. For every floor the buttons are turned into text, and that text is then
 * searched for the fight button. The steps run one after another from home, each panel being
 * closed before the next is opened.
 */
#include "autopilot/scenarios/rooms/phases.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "core/strings.hpp"
#include "features/social/friends.hpp"
#include "realtime/party/party.hpp"
#include "screens/tower/tower.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kFloors = 10;

std::string Describe(const Handle<Button>& button) {
    const Handle<Label> label = button->GetNode()->GetInTree<Label>(Inactive::Include);
    // Gives, for example, "Fight='Go'(khoa)" for a button that cannot be pressed. LogFloor
    // searches for the name followed by "=", so this format and that search must change together.
    return fmt::format("{}='{}'{}", button->GetNode()->Name(), label ? label->Text() : "",
                       button->IsInteractable() ? "" : "(khoa)");
}

void LogFloor(Autopilot& run, int number) {
    std::vector<std::string> buttons;
    // Without the panel the list stays empty, and the floor is logged as having no way into a
    // fight.
    if (const Handle<Node> panel = Node::FindActive("~ZARN_TowerPanel")) {
        for (const Handle<Button>& button : panel->GetAllInTree<Button>()) {
            buttons.push_back(Describe(button));
        }
    }
    // The "=" keeps out buttons whose names merely begin with "Fight". A locked button still
    // counts, since its mark stands at the end.
    const bool offersFight = std::ranges::any_of(
        buttons, [](const std::string& button) { return button.starts_with("Fight="); });
    run.L("TANG {}: {} o vao danh | {}", number, offersFight ? "CO" : "KHONG CO",
          Strings::Join(buttons, " | "));
}

void LogFriendsButton(Autopilot& run) {
    const Handle<Node> button = Node::FindActive("Button_Friends");
    // A missing button and a button without a rectangle both end as an empty handle, so one test
    // below covers both.
    const Handle<LayoutRect> rect = button ? button->Get<LayoutRect>() : Handle<LayoutRect>();
    run.L("nut HAO HUU o nha: {}",
          rect ? "CO tai " + Format::Vector(rect->AnchoredPosition()) : "KHONG CO");
}

Steps TryFriends(Autopilot& run) {
    ZARN_Friends::Open();
    co_await Autopilot::Settle(2);
    run.L("bang HAO HUU: {} | {} ban", Format::Bool(ZARN_Friends::IsOpen()),
          ZARN_Friends::List ? Count(*ZARN_Friends::List) : 0);
    co_await run.Shot("FR_01_PANEL");
    // The name says in Vietnamese that it does not exist; the next picture is there to show the
    // refusal.
    ZARN_Friends::Add("TenKhongTonTai123");
    co_await Autopilot::Settle(1.5f);
    co_await run.Shot("FR_02_ADD_FAIL");
    ZARN_Friends::Close();
}

}  // namespace

Steps RunTttFloors(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Autopilot::Settle(3);
    CloseAllUi();
    ZARN_Tower::Open();
    co_await Autopilot::Settle(3);
    for (int i = 0; i < kFloors; ++i) {
        // DevPick counts from 0, while the log and the pictures count from 1: index 0 gives
        // "TTTF_01".
        ZARN_Tower::DevPick(i);
        co_await Autopilot::Settle(1.2f);
        LogFloor(run, i + 1);
        co_await run.Shot(fmt::format("TTTF_{:02}", i + 1));
    }
    ZARN_Tower::Close();
    co_await Autopilot::Settle(1);

    LogFriendsButton(run);
    co_await run.Shot("FR_00_HOME");
    co_await TryFriends(run);
    if (ZARN_MpParty::I) {
        ZARN_MpParty::I->Open();
        co_await Autopilot::Settle(2);
        co_await run.Shot("FR_03_THUAI_PANEL");
        ZARN_MpParty::I->Close();
    }
    run.L("RESULT: DONE");
}

}  // namespace Orvessa::Keepwright
