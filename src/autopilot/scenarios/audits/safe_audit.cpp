/*
 * Audits the screens one after another for lost, unsafe, covered and overlapping elements, and
 * fails the run if anything adds up. RunUiSafe leads the way from home through the visits in
 * kVisits to the opponent search and a battle. At each stop SafeAudit::Screen takes a picture,
 * measures, adds rows to a CSV text, logs the findings and adds them to one total. End writes the
 * CSV and turns the total into the verdict, so it has to come last.
 */
#include <ranges>

#include "autopilot/audits/shown_screen.hpp"
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/raid.hpp"
#include "autopilot/steps/screen_rects.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "features/market/market.hpp"
#include "features/shop/premium_shop.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Stands in the names of the files. Without it, the screen's size does.
constexpr TextOption Tag{"-zarnsafetag"};

// Gives for example "1920x1080", which also serves as the tag when the option is absent.
std::string ScreenSize() {
    return fmt::format("{}x{}", Screen::Width(), Screen::Height());
}

/// A screen that is opened for the audit, and closed again.
struct Visit {
    std::string_view shot;
    std::string_view name;
    float settle = 0;  ///< seconds until all of it is there
    void (*open)() = nullptr;
    void (*close)() = nullptr;
};

// The numbers run from 2 to 5 because RunUiSafe itself names the pictures of the home screen and
// of the stops after these.
constexpr Visit kVisits[] = {
    {"2_CHO", "CHO", 3, [] { ZARN_Market::Open(MarketTab::Buy); }, ZARN_Market::Close},
    {"3_BAOCAC", "BAOCAC", 2.5f, [] { ZARN_BaoCac::Open(/*topUp=*/false); }, ZARN_BaoCac::Close},
    {"4_TRAIN", "TRAIN", 2, [] { UI_Train::instanse->Open(); },
     [] { UI_Train::instanse->Close(); }},
    {"5_ARMY", "ARMY", 2, [] { ZARN_SliceUI::I->OpenArmy(); },
     [] { ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true); }},
};

class SafeAudit {
public:
    explicit SafeAudit(Autopilot& run) : run_(run) {}

    Steps Screen(std::string_view shot, std::string name) {
        co_await run_.Shot(fmt::format("SAFE_{}_{}", tag_, shot));
        co_await EndOfFrame();  // by then all is where it was drawn
        const ShownScreen shown = MeasureScreen();
        List(name, shown);
        const UiFindings found = UiAudit(shown);
        Log(name, shown, found);
        // The total gathers across all stops; End reads it once.
        total_ += found;
    }

    // The visit's own settle time passes before the measuring, so that a screen still filling up
    // is not judged. The second after closing keeps it out of the next stop.
    Steps Open(Visit visit) {
        visit.open();
        co_await Seconds(visit.settle);
        co_await Screen(visit.shot, std::string(visit.name));
        visit.close();
        co_await Seconds(1);
    }

    Steps Battle() {
        if (co_await PbStart(run_)) {
            co_await Seconds(3);
            co_await Screen("8_BATTLE", "BATTLE");
        } else {
            run_.L("UI_SAFE BATTLE: KHONG VAO DUOC TRAN");
            // A battle that could not be entered counts as one lost button. Otherwise its screen
            // would go unmeasured and the run could still pass.
            ++total_.usLost;
        }
        // Runs in both cases, also when the battle did not start.
        co_await PbEndAndClose(run_, "ui_safe");
    }

    void End() {
        run_.Save(run_.PathFor("safe_layout_" + tag_ + ".csv"), usCsv);
        run_.L("UI_SAFE_RESULT mat nut {} | ngoai vung an toan {} | bi che {} | chong chu {}",
               total_.usLost, total_.usUnsafe, total_.usCovered, total_.usOverlap);
        // Keeps a failure that was set earlier; findings can add one but not clear it.
        run_.failed = run_.failed || total_.Sum() > 0;
    }

private:
    /// A row for each button, in fractions of the screen.
    void List(std::string_view name, const ShownScreen& shown) {
        for (const ShownElement& button : shown.buttons) {
            const Vec2 min = button.rect.Min() / shown.size;
            const Vec2 max = button.rect.Max() / shown.size;
            // Commas in the path become semicolons, or they would split the row into more than its
            // eight columns. A left edge at 480 on a screen 1920 wide is written as 0.250.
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
        // Caps the printed messages at 25 per screen. The counts in the line above and the total
        // are not capped.
        for (const std::string& message : found.messages | std::views::take(kMostLines)) {
            run_.L("   {}", message);
        }
    }

    Autopilot& run_;
    // Fixed when the audit is built, so pictures, rows and the CSV's name carry the same tag
    // throughout.
    const std::string tag_ = Tag.Or(ScreenSize());
    std::string usCsv = "tag,man,loai,duong,x0,y0,x1,y1\n";
    UiFindings total_;
};

}  // namespace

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
    // From here the order matters: the search screen leads to an opponent, whose screen is
    // measured before the battle is started from it.
    co_await OpenSearch();
    co_await audit.Screen("6_FIND", "FIND");
    co_await SearchOpponent(run);
    co_await Seconds(2.5f);
    co_await audit.Screen("7_PREBATTLE", "PREBATTLE");
    co_await audit.Battle();
    audit.End();
}

}  // namespace Orvessa::Keepwright
