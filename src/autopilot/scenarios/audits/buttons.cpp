/*
 * Holds three UI audits that each begin at home. RunUi3Shots photographs the way from home to
 * battle preparation and back while a CoverCheck tests whether buttons can be reached. RunUiSafe
 * goes through a table of screens, then search, preparation and battle, and a SafeAudit measures
 * each layout and adds up the findings. RunBldOpen presses the option buttons of one building of
 * each kind and logs what opens. The first two collect their counts in an object whose End has to
 * come last, because it turns the totals into the run's failure flag.
 */
#include <ranges>
#include <set>

#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/ui_audit.hpp"
#include "autopilot/steps/verdict.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/ui_building_options.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/ui_search.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "features/market/market.hpp"
#include "features/shop/premium_shop.hpp"
#include "launch/option.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/hero/home/nav_bar.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/ui_info.hpp"
#include "ui/layout/safe_area.hpp"
#include "ui/skin/ui3.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Stands in the names of the pictures.
constexpr TextOption Tag{"-zarnui3tag"};

struct HomeButton {
    std::string_view name;
    // Names a member rather than a button, so the table can be constant and CheckHome resolves it
    // against the live home screen.
    Handle<Button> HomeWidgets::* button;
};

constexpr HomeButton kHomeButtons[] = {
    {"_battleButton", &HomeWidgets::_battleButton},
    {"_shopButton", &HomeWidgets::_shopButton},
    {"_chatButton", &HomeWidgets::_chatButton},
    {"_settingsButton", &HomeWidgets::_settingsButton},
    {"_rankingButton", &HomeWidgets::_rankingButton},
    {"_battleReportsButton", &HomeWidgets::_battleReportsButton},
    {"_buyResourceButton", &HomeWidgets::_buyResourceButton},
    {"_addGemsButton", &HomeWidgets::_addGemsButton},
};

/// Tests whether a finger reaches each button, and counts those that it does not.
class CoverCheck {
public:
    explicit CoverCheck(Autopilot& run) : run_(run) {}

    // Of the outcomes, only a button that is shown but covered adds to the count. A missing or
    // hidden one is logged and does not fail the run.
    void Ui3Check(std::string_view what, Handle<Button> button) {
        if (!button) {
            run_.L("  NUT {}: KHONG CO", what);
        } else if (!button->GetNode()->ActiveInHierarchy()) {
            run_.L("  NUT {}: an", what);
        } else {
            const Hit hit = TopHit(*button->GetRect());
            // Whether the button is interactable is logged for information only; a disabled button
            // that is on top still passes.
            run_.L("  NUT {}: {} | tuong tac={}", what,
                   hit.ok ? "BAM DUOC" : "BI CHE -> " + hit.text,
                   Format::Bool(button->interactable));
            blocked_ += hit.ok ? 0 : 1;
        }
    }

    void End() const {
        run_.L("UI3 nut bi che: {}", blocked_);
        // Combined with the old value, so that a failure noted earlier in the run is kept.
        run_.failed = run_.failed || blocked_ > 0;
    }

private:
    Autopilot& run_;
    int blocked_ = 0;
};

void CheckHome(CoverCheck& check) {
    for (const HomeButton& each : kHomeButtons) {
        check.Ui3Check(each.name, Shown(each.name, (*UI_Main::instanse).*each.button));
    }
    // The navigation bar's buttons are collected from its canvas instead of a table, so one added
    // there is checked without a change here.
    for (const Handle<Button>& button : NavBar::instance->homeCanvas->GetAllInTree<Button>()) {
        const std::string& name = button->GetNode()->Name();
        check.Ui3Check("nav " + name, Shown(name, button));
    }
}

// The prefix is taken by value, because a coroutine keeps its own copy of such a parameter across
// every wait.
Steps CheckTraining(Autopilot& run, std::string shots, CoverCheck& check) {
    const Handle<UI_Train> training = UI_Train::instanse;
    training->Open();
    co_await Seconds(2);
    co_await run.Shot(shots + "_2_TRAIN");
    DumpUi(run, "TRAIN");
    check.Ui3Check("train dong", training->_closeButton);
    training->Close();
    co_await Seconds(1);
}

Steps ShowArmy(Autopilot& run, std::string shots) {
    ZARN_SliceUI::I->OpenArmy();
    co_await Seconds(2);
    co_await run.Shot(shots + "_3_ARMY");
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    co_await Seconds(1);
}

Steps CheckSearch(Autopilot& run, std::string shots, CoverCheck& check) {
    co_await OpenSearch();
    co_await run.Shot(shots + "_4_FIND");
    check.Ui3Check("tim tran", Shown("_findButton", UI_Search::instanse->_findButton));
    // Leaves the preparation screen up for CheckPreparation, which therefore has to run after this
    // step.
    co_await SearchOpponent(run);
    co_await Seconds(2.5f);
}

Steps CheckPreparation(Autopilot& run, std::string shots, CoverCheck& check) {
    const UI_Battle& battle = *UI_Battle::instanse;
    co_await run.Shot(shots + "_5_PREBATTLE");
    DumpUi(run, "PREBATTLE");
    // Looked up once, because the same button is first checked and then clicked to leave.
    const Handle<Button> leave = Shown("leave", battle.ZarnLeaveButton());
    check.Ui3Check("XUAT CHIEN", Shown("start", battle.ZarnStartButton()));
    check.Ui3Check("KE TIEP", Shown("next", battle.ZarnNextButton()));
    check.Ui3Check("ROI TRAN", leave);
    if (InBattle()) {
        co_await PbClick(run, leave, "roi_tran");
    }
    // Not fatal: if home does not come back in time, the run still goes on to the last picture and
    // to the verdict.
    co_await run.Wait([] { return Autopilot::Home() && !InBattle(); }, 10, "roi tran -> ve nha",
                      /*fatal=*/false);
    co_await Seconds(2);
    co_await run.Shot(shots + "_6_HOME_BACK");
}

/// Stands in the names of the files. Without it, the screen's size does.
constexpr TextOption FileTag{"-zarnsafetag"};

std::string ScreenSize() {
    // A screen of 1920 by 1080 gives "1920x1080", which serves in file names as well as in the
    // log.
    return fmt::format("{}x{}", Screen::Width(), Screen::Height());
}

/// A screen that is opened for the audit, and closed again.
struct Visit {
    std::string_view shot;
    std::string_view name;
    float settle = 0;  ///< seconds until all of it is there
    // Open calls both functions without testing them, so each row of the table has to supply the
    // two.
    void (*open)() = nullptr;
    void (*close)() = nullptr;
};

constexpr Visit kVisits[] = {
    {"2_CHO", "CHO", 3, [] { ZARN_Market::Open(MarketTab::Buy); }, ZARN_Market::Close},
    {"3_BAOCAC", "BAOCAC", 2.5f, [] { ZARN_BaoCac::Open(/*topUp=*/false); }, ZARN_BaoCac::Close},
    {"4_TRAIN", "TRAIN", 2, [] { UI_Train::instanse->Open(); },
     [] { UI_Train::instanse->Close(); }},
    {"5_ARMY", "ARMY", 2, [] { ZARN_SliceUI::I->OpenArmy(); },
     [] { ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true); }},
};

/// Judges the layout of one screen after the other.
class SafeAudit {
public:
    explicit SafeAudit(Autopilot& run) : run_(run) {}

    Steps Screen(std::string_view shot, std::string name) {
        co_await run_.Shot(fmt::format("SAFE_{}_{}", tag_, shot));
        co_await EndOfFrame();  // by then all is where it was drawn
        // One measurement feeds the table rows, the audit and the log, so all three speak of the
        // same moment.
        const ShownScreen shown = MeasureScreen();
        List(name, shown);
        const UiFindings found = UiAudit(shown);
        Log(name, shown, found);
        total_ += found;
    }

    Steps Open(Visit visit) {
        visit.open();
        co_await Seconds(visit.settle);
        co_await Screen(visit.shot, std::string(visit.name));
        // Closed only after the measurement, and the pause that follows keeps this screen from
        // showing up in the next one's picture.
        visit.close();
        co_await Seconds(1);
    }

    Steps Battle() {
        if (co_await PbStart(run_)) {
            co_await Seconds(3);
            co_await Screen("8_BATTLE", "BATTLE");
        } else {
            run_.L("UI_SAFE BATTLE: KHONG VAO DUOC TRAN");
            // A battle that cannot be entered leaves nothing to measure, so it is counted as one
            // lost button; the total is then above zero and the run fails.
            ++total_.usLost;
        }
        // Runs on both branches, so the clean-up also follows a start that did not succeed.
        co_await PbEndAndClose(run_, "ui_safe");
    }

    void End() {
        // Written once with the rows of all screens; without a tag, a 1920 by 1080 screen gives
        // safe_layout_1920x1080.csv.
        run_.Save(run_.PathFor("safe_layout_" + tag_ + ".csv"), usCsv);
        run_.L("UI_SAFE_RESULT mat nut {} | ngoai vung an toan {} | bi che {} | chong chu {}",
               total_.usLost, total_.usUnsafe, total_.usCovered, total_.usOverlap);
        run_.failed = run_.failed || total_.Sum() > 0;
    }

private:
    /// A row for each button, in fractions of the screen.
    void List(std::string_view name, const ShownScreen& shown) {
        for (const ShownElement& button : shown.buttons) {
            // Dividing by the screen's size makes rows from different resolutions comparable: on a
            // width of 1920, a button from 960 to 1440 is listed as 0.500 to 0.750.
            const Vec2 min = button.rect.Min() / shown.size;
            const Vec2 max = button.rect.Max() / shown.size;
            // Commas in the path become semicolons, since a comma would split the path into
            // further columns.
            usCsv +=
                fmt::format("{},{},BTN,{},{:.3f},{:.3f},{:.3f},{:.3f}\n", tag_, name,
                            Strings::Replace(button.path, ",", ";"), min.x, min.y, max.x, max.y);
        }
    }

    void Log(std::string_view name, const ShownScreen& shown, const UiFindings& found) {
        constexpr std::size_t kMostLines = 25;
        run_.L(
            "UI_SAFE {}: mat nut {} | ngoai vung an toan {} | bi che {} | chong chu {} | da kiem "
            "{} nut, {} dong chu (an toan {} / man {})",
            name, found.usLost, found.usUnsafe, found.usCovered, found.usOverlap,
            CountInReach(shown.buttons), CountInReach(shown.texts), Describe(shown.safe, "0"),
            ScreenSize());
        // Caps only the lines written for one screen. With 40 messages the first 25 are logged,
        // while the counts above still cover everything found.
        for (const std::string& message : found.messages | std::views::take(kMostLines)) {
            run_.L("   {}", message);
        }
    }

    Autopilot& run_;
    // Fixed when the audit is built, so pictures, rows and file name share one tag even if the
    // screen's size changes during the run.
    const std::string tag_ = FileTag.Or(ScreenSize());
    // The header's columns have to keep the order in which List writes its fields.
    std::string usCsv = "tag,man,loai,duong,x0,y0,x1,y1\n";
    UiFindings total_;
};

template <class Window>
bool IsShowing() {
    // The instance is tested first, so a window that was never created simply counts as closed.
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
    std::vector<std::string> open;
    for (const KnownScreen& screen : kScreens) {
        if (screen.isOpen()) {
            open.emplace_back(screen.name);
        }
    }
    // Lists every known screen that is open, not just the first, so a window left over behind
    // another is seen in the log too.
    return open.empty() ? "KHONG CO MAN NAO" : Strings::Join(open, ",");
}

/// The buttons of the selected building; none while their row is hidden.
std::vector<Handle<Button>> OptionButtons() {
    const Handle<Node> row = UI_BuildingOptions::instanse->_elements;
    return row->ActiveInHierarchy() ? row->GetAllInTree<Button>() : std::vector<Handle<Button>>();
}

std::string CaptionOf(Handle<Button> button) {
    const Handle<Label> label = button->GetNode()->GetInTree<Label>(Inactive::Include);
    // Keeps a caption of two lines on one line of the log; the empty text for a missing label
    // makes PressOption fall back to the node's name.
    return label ? Strings::Replace(label->Text(), "\n", " ") : "";
}

std::string Describe(Handle<Button> button) {
    const Handle<Node> node = button->GetNode();
    return fmt::format("{}/{}='{}'", node->Parent()->Name(), node->Name(), CaptionOf(button));
}

Steps SelectAnew(Handle<Building> building) {
    // Starting from a closed UI gives each press the same conditions, whatever the press before
    // has opened.
    CloseAllUi();
    co_await Seconds(0.5f);
    building->Selected();
    co_await Seconds(1);
}

/// Presses it as a finger does: the town's tap handler hears of it first.
Steps PressOption(Autopilot& run, Handle<Button> button) {
    const std::string caption = CaptionOf(button);
    const std::string name = caption.empty() ? button->GetNode()->Name() : caption;
    // Tested before the press, because the screen it opens could itself cover the button. The
    // result only changes the log line; the press happens either way.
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
    // The bound comes from the first list, the buttons from a fresh one each round. If five shrink
    // to two after the first press, indexes 0 and 1 are pressed and the loop ends at index 2.
    for (const int count = Count(buttons); pressed < count; ++pressed) {
        co_await SelectAnew(building);
        buttons = OptionButtons();
        // An empty row is logged here, and the range test below then ends the loop, as no index
        // fits an empty list.
        if (buttons.empty()) {
            run.L("   khung tuy chon mat");
        }
        if (!InRange(pressed, buttons)) {
            break;  // the last press has taken one away
        }
        co_await PressOption(run, buttons[pressed]);
        // The earlier presses are added so that numbers do not repeat: after four presses on one
        // building, the next one's first picture is BO_04.
        co_await run.Shot(fmt::format("BO_{:02}_{}_{}", pressedBefore + pressed, kind, pressed));
    }
    co_return pressed;
}

}  // namespace

Steps RunUi3Shots(Autopilot& run) {
    // Without a tag the skin's state names the pictures, so a run with it on and one with it off
    // do not overwrite each other; the first is then UI3_AFTER_1_HOME or UI3_BEFORE_1_HOME.
    const std::string shots = "UI3_" + Tag.Or(ZARN_Ui3::On() ? "AFTER" : "BEFORE");
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(4);
    run.L("UI3 prototype bat={} | man hinh {}x{}", Format::Bool(ZARN_Ui3::On()), Screen::Width(),
          Screen::Height());
    co_await run.Shot(shots + "_1_HOME");

    // One object goes by reference through the checks below, so End judges the sum over all
    // screens.
    CoverCheck check(run);
    CheckHome(check);
    co_await CheckTraining(run, shots, check);
    co_await ShowArmy(run, shots);
    co_await CheckSearch(run, shots, check);
    co_await CheckPreparation(run, shots, check);
    check.End();
}

Steps RunUiSafe(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(4);
    run.L("UI_SAFE bat dau | man {} | vung an toan {} | gia lap {}", ScreenSize(),
          Describe(ZARN_SafeArea::Rect(), "0"), Format::Bool(ZARN_SafeArea::Simulated()));

    SafeAudit audit(run);
    co_await audit.Screen("1_HOME", "HOME");
    for (const Visit& visit : kVisits) {
        co_await audit.Open(visit);
    }
    // Search is not in the table because it is not closed again: it leads on to preparation, and
    // that to the battle, so these steps have to keep their order.
    co_await OpenSearch();
    co_await audit.Screen("6_FIND", "FIND");
    co_await SearchOpponent(run);
    co_await Seconds(2.5f);
    co_await audit.Screen("7_PREBATTLE", "PREBATTLE");
    co_await audit.Battle();
    audit.End();
}

Steps RunBldOpen(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(3);
    // The two kinds entered here are never pressed. For the rest, insertion succeeds only the
    // first time, so the first building of a kind stands for all of them.
    std::set<Data::BuildingID> visited{Data::BuildingID::wall, Data::BuildingID::obstacle};
    int pressed = 0;
    // A copy, so the loop keeps a steady list even if the grid's own changes during the waits.
    const std::vector<Handle<Building>> buildings = UI_Main::instanse->_grid->buildings;
    for (const Handle<Building>& building : buildings) {
        if (building && visited.insert(building->id).second) {
            // The running total is passed in as the starting number for the next building's
            // pictures.
            pressed += co_await PressAll(run, building, pressed);
        }
    }
    CloseAllUi();
    LogVerdict(run);
}

}  // namespace Orvessa::Keepwright
