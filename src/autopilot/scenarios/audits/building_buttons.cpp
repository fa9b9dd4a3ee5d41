/*
 * Walks the buildings of the home town, takes the first one of each kind, presses the buttons of
 * its option row one after another and logs which screens are open after each press. RunBldOpen
 * picks the buildings and PressAll works through one of them. Before each press SelectAnew closes
 * the UI and selects the building again, because the press before may have opened a screen or
 * changed the row. The outcome is a set of log lines and numbered pictures.
 */
#include <set>

#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/options/ui_building_options.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/strings.hpp"
#include "features/market/market.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/info/ui_info.hpp"

namespace Orvessa::Keepwright {
namespace {

template <class Window>
bool IsShowing() {
    // A window without an instance counts as closed, and the test for it has to come before the
    // call.
    return Window::instanse && Window::instanse->isActive();
}

struct KnownScreen {
    std::string_view name;
    bool (*isOpen)();
};

constexpr KnownScreen kScreens[] = {
    {"SlicePanel", [] { return !ZARN_SliceUI::I->OpenPanelName().empty(); }},
    {"Cho", ZARN_Market::IsOpen},
    {"HuanLuyen", IsShowing<UI_Train>},
    {"NghienCuu", IsShowing<UI_Research>},
    {"ThongTin", IsShowing<UI_Info>},
    {"NangCap", IsShowing<UI_BuildingUpgrade>},
    {"Bang", IsShowing<UI_Clan>},
};

std::string WhatOpen() {
    // Several screens can be open at once; the market together with the clan window gives
    // "Cho,Bang", in the order of the table.
    std::vector<std::string> open;
    for (const KnownScreen& screen : kScreens) {
        if (screen.isOpen()) {
            open.emplace_back(screen.name);
        }
    }
    return open.empty() ? "KHONG CO MAN NAO" : Strings::Join(open, ",");
}

/// The buttons of the selected building; none while their row is hidden.
std::vector<Handle<Button>> OptionButtons() {
    const Handle<Node> row = UI_BuildingOptions::instanse->_elements;
    return row->ActiveInHierarchy() ? row->GetAllInTree<Button>() : std::vector<Handle<Button>>();
}

std::string CaptionOf(Handle<Button> button) {
    const Handle<Label> label = button->GetNode()->GetInTree<Label>(Inactive::Include);
    // Line breaks become spaces so that a caption stays on one log line. A button without a label
    // gives an empty text, for which PressOption uses the node's name.
    return label ? Strings::Replace(label->Text(), "\n", " ") : "";
}

std::string Describe(Handle<Button> button) {
    const Handle<Node> node = button->GetNode();
    return fmt::format("{}/{}='{}'", node->Parent()->Name(), node->Name(), CaptionOf(button));
}

Steps SelectAnew(Handle<Building> building) {
    CloseAllUi();
    co_await Seconds(0.5f);
    building->Selected();
    co_await Seconds(1);
}

/// Presses it as a finger does: the town's tap handler hears of it first.
Steps PressOption(Autopilot& run, Handle<Button> button) {
    const std::string caption = CaptionOf(button);
    const std::string name = caption.empty() ? button->GetNode()->Name() : caption;
    // Name and hit are taken before the press, since the button may be covered or gone by the time
    // the line is logged. A covered button is pressed all the same, and the log says what lay over
    // it.
    const Hit hit = TopHit(*button->GetRect());
    CameraController::instanse->ScreenClickedAt(button->GetRect()->WorldRect().Center());
    PointerClick(button);
    co_await Seconds(1.6f);
    run.L("   bam '{}' {}-> {}", name, hit.ok ? "" : "(BI CHE: " + hit.text + ") ", WhatOpen());
}

/// Gives how many buttons it has pressed.
StepsOf<int> PressAll(Autopilot& run, Handle<Building> building, int pressedBefore) {
    co_await SelectAnew(building);
    std::vector<Handle<Button>> buttons = OptionButtons();
    const std::string kind(Data::ToString(building->id));
    if (buttons.empty()) {
        run.L("{}: KHUNG TUY CHON KHONG MO", kind);
        co_return 0;
    }
    std::vector<std::string> texts;
    std::ranges::transform(buttons, std::back_inserter(texts), Describe);
    run.L("{} (cap {}): {} nut: {}", kind, building->level(), texts.size(),
          Strings::Join(texts, " | "));

    int pressed = 0;
    // The count stays that of the first list while the list itself is fetched anew each round.
    // With four buttons at first and three from the second press on, indexes 0 to 2 are pressed,
    // index 3 is out of range and the result is 3.
    for (const int count = Count(buttons); pressed < count; ++pressed) {
        co_await SelectAnew(building);
        buttons = OptionButtons();
        if (buttons.empty()) {
            run.L("   khung tuy chon mat");
        }
        if (!InRange(pressed, buttons)) {
            break;  // the last press has taken one away
        }
        co_await PressOption(run, buttons[pressed]);
        // The number runs on across buildings: if the first has three buttons, its pictures are 00
        // to 02 and the next building starts at 03.
        co_await run.Shot(fmt::format("BO_{:02}_{}_{}", pressedBefore + pressed, kind, pressed));
    }
    co_return pressed;
}

}  // namespace

Steps RunBldOpen(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(3);
    // Walls and obstacles count as visited from the start, so their insertion fails below and they
    // are skipped like a repeated kind.
    std::set<Data::BuildingID> visited{Data::BuildingID::wall, Data::BuildingID::obstacle};
    int pressed = 0;
    const std::vector<Handle<Building>> buildings = UI_Main::instanse->_grid->buildings;
    for (const Handle<Building>& building : buildings) {
        if (building && visited.insert(building->id).second) {
            pressed += co_await PressAll(run, building, pressed);
        }
    }
    CloseAllUi();
}

}  // namespace Orvessa::Keepwright
