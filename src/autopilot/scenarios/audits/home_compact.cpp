/*
 * Checks that the home screen's panels are reached from buttons on the buildings and not from the
 * bottom bar. HomeCompact builds a table of expected captions from what the account owns, then
 * selects the buildings one by one, presses what they offer and compares the panel that opens. One
 * CompactHome carries the tally and the picture counter through all steps, so they must run in
 * sequence on the same object. Door and panel steps close and deselect what they touched, because
 * a leftover selection or panel would change what the next check sees.
 */
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/scenarios/audits/tour_steps.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/options/ui_building_options.hpp"
#include "base/upgrade/extra_options.hpp"
#include "core/strings.hpp"
#include "engine/scene/registry.hpp"
#include "features/market/market.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/home/nav_bar.hpp"
#include "screens/hero/host/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

// Compared exactly with the text read from the button, accents included. kMarket also picks the
// market branch in Enter.
constexpr std::string_view kSect = "Môn Phái";
constexpr std::string_view kArmy = "Quân Đội";
constexpr std::string_view kMarket = "Chợ";

/// A building that leads to a screen, and the caption of the button that opens it.
struct Door {
    BuildingID building;
    std::string_view caption;  ///< without one, another building has taken the screen over
    std::string_view panel;    ///< the hero's screen; the market is none
};

// Decides which caption each building must show on this account. With a voduong above level 0 the
// townhall row gets an empty caption; without one the townhall itself must show kSect. The
// barracks give way in the same manner to an armycamp or a donthu. Rows for buildings the account
// lacks are still returned, and TryDoor skips them.
std::vector<Door> Doors(Autopilot& run) {
    const bool hasHall = DataLevel(BuildingID::voduong) > 0;
    const bool hasCamp = DataLevel(BuildingID::armycamp) > 0 || DataLevel(BuildingID::donthu) > 0;
    run.L("TAI KHOAN: Vo Duong {} | Trai Quan/Don Thu {}", hasHall ? "co" : "CHUA",
          hasCamp ? "co" : "CHUA");
    // The views refer to string literals, so the rows stay valid after this call.
    return {
        {BuildingID::townhall, hasHall ? "" : kSect, "sect"},
        {BuildingID::voduong, kSect, "sect"},
        {BuildingID::armycamp, kArmy, "army"},
        {BuildingID::donthu, "Trú Quân", "army"},
        {BuildingID::barracks, hasCamp ? "" : kArmy, "army"},
        {BuildingID::tangkinh, "Bí Kíp", "tangkinh"},
        {BuildingID::cho, kMarket, ""},
    };
}

/// The names and captions of the buttons on show, sorted.
std::vector<std::string> HomeButtons() {
    std::vector<std::string> names;
    for (const Handle<Button>& button : FindAll<Button>()) {
        const Handle<Canvas> canvas = button->GetNode()->GetInParents<Canvas>();
        // The canvas is tested before it is used, since a button may have none above it. Buttons
        // on a world-space canvas are left out of the list.
        if (!button->IsActive() || !canvas || !canvas->IsActive() ||
            canvas->Space() == CanvasSpace::World) {
            continue;
        }
        // Line breaks become spaces to keep the joined list on one log line: a node "btnA"
        // labelled "X\nY" is listed as "btnA[X Y]". Without text the node name stands alone.
        const Handle<Label> label = button->GetNode()->GetInTree<Label>();
        const std::string text = label ? Strings::Replace(label->Text(), "\n", " ") : "";
        names.push_back(button->GetNode()->Name() + (text.empty() ? "" : "[" + text + "]"));
    }
    // A fixed order lets the list from the start of the run be compared with the one from its end.
    std::ranges::sort(names);
    return names;
}

/// The phase's verdict and the number of its next picture.
class CompactHome {
public:
    explicit CompactHome(Autopilot& run) : run_(run), tally_(run) {}

    void CheckBar() {
        const NavBar& bar = *NavBar::instance;
        tally_.Check(!IsOnOffer(bar.btnSect), "thanh duoi KHONG co MON PHAI");
        tally_.Check(!IsOnOffer(bar.btnArmy), "thanh duoi KHONG co QUAN DOI");
        tally_.Check(!IsOnOffer(bar.btnMerchant), "thanh duoi KHONG co THUONG NHAN");
    }

    // The row is taken by value because a coroutine keeps its parameters in its frame, so it stays
    // valid across the waits. A building that is absent or at level 0 is logged and leaves the
    // tally untouched.
    Steps TryDoor(Door door) {
        const Handle<Building> building = Present(door.building);
        if (!building) {
            co_return;
        }
        const std::string kind(Data::ToString(door.building));
        building->Selected();
        co_await Seconds(1);
        tally_.Check(!IsOnOffer(NavBar::instance->btnDaily),
                     kind +
                         ": thanh duoi AN khi dang chon cong trinh (khong de len hang nut cong "
                         "trinh)");
        // The caption is read only while the button is on offer, so text left on a hidden button
        // cannot match. A hidden button gives "", which fails any row that expects a caption.
        const Handle<Button> button = ExtraOptions::instance->optionButton.button;
        const std::string caption = IsOnOffer(button) ? LblOf(button) : "";
        co_await Shot("SEL_" + kind);
        // An empty caption forbids just kSect and kArmy. Other text, or no button at all, passes,
        // and nothing is pressed.
        if (door.caption.empty()) {
            tally_.Check(caption != kSect && caption != kArmy,
                         kind + ": khong co nut thay (da co nha rieng) | nut=" + caption);
        } else {
            tally_.Check(caption == door.caption,
                         fmt::format("{}: nut '{}' (thay '{}')", kind, door.caption, caption));
            // Runs even after a wrong caption, so the panel behind the button is still checked.
            co_await Enter(door, button);
        }
        Deselect(building);
        co_await Seconds(0.5f);
    }

    // Checks that the option is offered, then opens the window through the given function instead
    // of pressing the button. The member pointer names the widget to look up once the building is
    // selected, and Window supplies the instance whose active state is judged.
    template <class Window>
    Steps TryPanel(BuildingID id, Handle<Button> OptionsWidgets::* option, std::string name,
                   void (*open)()) {
        const Handle<Building> building = Present(id);
        if (!building) {
            co_return;
        }
        building->Selected();
        co_await Seconds(1);
        const bool offered = IsOnOffer((*UI_BuildingOptions::instanse).*option);
        tally_.Check(offered, fmt::format("{}: co nut {}", Data::ToString(id), name));
        if (offered) {
            open();
            co_await Seconds(2);
            co_await Shot(name);
            tally_.Check(Window::instanse->isActive(), name + " mo bang");
            co_await CloseAnyTemplate(run_, name);
        }
        Deselect(building);
        co_await Seconds(0.6f);
    }

    Steps TryMerchant() {
        ZARN_SliceUI::I->OpenGear();
        co_await Seconds(1.6f);
        const auto state = Autopilot::S();
        // Also true for an empty list, so the step is skipped both with no items and with every
        // item equipped.
        if (std::ranges::all_of(state->items, &ZarnItem::equipped)) {
            run_.L("(bo qua) tui do trong -> khong hien BAN NHANH");
            co_return;
        }
        const Handle<Button> sale = ZARN_SliceUI::I->Panel<GearScreen>().controls.btnQuickSell;
        tally_.Check(IsOnOffer(sale), "tui do co nut BAN NHANH (Thuong Nhan)");
        if (sale) {
            sale->clicked.Raise();
            co_await run_.Wait([] { return Autopilot::S()->shopOpen; }, 10, "phien Thuong Nhan",
                               /*fatal=*/true);
            co_await Seconds(1);
            co_await Shot("THUONG_NHAN");
            // Both must hold: the session has started and the gear panel it was started from is
            // still open.
            tally_.Check(Autopilot::S()->shopOpen && IsPanelOpen("gear"),
                         "Thuong Nhan mo tu tui do");
        }
    }

    Steps End() const { return tally_.End(); }

private:
    Handle<Building> Present(BuildingID id) {
        const Handle<Building> building = HomeBuilding(id);
        if (!building || building->level() <= 0) {
            run_.L("(bo qua) chua co cong trinh {}", Data::ToString(id));
            return {};
        }
        return building;
    }

    // The counter advances with each picture, so names sort in the order taken: the first is
    // "hc_01_" and the next "hc_02_". HomeCompact names its 00 and 99 pictures itself.
    Steps Shot(std::string what) { return run_.Shot(fmt::format("hc_{:02}_{}", shots_++, what)); }

    Steps Enter(Door door, Handle<Button> button) {
        if (!IsOnOffer(button)) {
            co_return;
        }
        const std::string kind(Data::ToString(door.building));
        button->clicked.Raise();
        co_await Seconds(1.8f);
        co_await Shot("OPEN_" + kind);
        // The market is not one of the hero's panels, so it is asked and closed directly. The
        // others are recognised by the open panel's name, which has to be read before CloseToHome.
        if (door.caption == kMarket) {
            tally_.Check(ZARN_Market::IsOpen(), kind + " -> Cho Phien mo");
            ZARN_Market::Close();
            co_await Seconds(0.8f);
        } else {
            const std::string open = ZARN_SliceUI::I->OpenPanelName();
            tally_.Check(open == door.panel,
                         fmt::format("{} -> bang {} (mo={})", kind, door.panel, open));
            co_await CloseToHome(run_);
        }
    }

    Autopilot& run_;
    Tally tally_;
    int shots_ = 1;
};

/// The market from close by, where its picture has to hold.
Steps ShowMarketClose(Autopilot& run) {
    if (const Handle<Building> market = HomeBuilding(BuildingID::cho)) {
        co_await Cam(run, market->GetNode()->Position(), /*zoom=*/2.6f, /*settle=*/2);
        run.L("ZOOM gan Cho: zoom {:.2f} ortho {:.2f}", CameraController::instanse->ZarnZoom(),
              Camera::Main()->orthographicSize);
        co_await run.Shot("hc_CHO_ZOOM");
        // Zooms back out so that later pictures are not taken at 2.6.
        co_await Cam(run, market->GetNode()->Position(), /*zoom=*/10, /*settle=*/1);
    }
}

}  // namespace

Steps HomeCompact(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "vao thanh");
    co_await Seconds(3);
    co_await run.Shot("hc_00_HOME");
    const std::vector<std::string> buttons = HomeButtons();
    run.L("NUT MAN NHA ({}): {}", buttons.size(), Strings::Join(buttons, ", "));

    CompactHome home(run);
    // Comes before any selection: TryDoor expects the bar to be hidden while a building is
    // selected, and a hidden bar would pass these checks without proving anything.
    home.CheckBar();
    for (const Door& door : Doors(run)) {
        co_await home.TryDoor(door);
    }
    co_await ShowMarketClose(run);
    co_await home.TryPanel<UI_Train>(BuildingID::barracks, &OptionsWidgets::trainButton,
                                     "HUAN_LUYEN", [] { UI_Train::instanse->Open(); });
    co_await home.TryPanel<UI_Research>(BuildingID::laboratory, &OptionsWidgets::researchButton,
                                        "NGHIEN_CUU",
                                        [] { UI_Research::instanse->SetStatus(true); });
    co_await home.TryMerchant();
    // TryMerchant returns with its panels still open, so they are closed here before the last
    // picture and button list.
    co_await CloseToHome(run);
    co_await run.Shot("hc_99_HOME_END");
    run.L("NUT MAN NHA CUOI: {}", Strings::Join(HomeButtons(), ", "));
    co_await home.End();
}

}  // namespace Orvessa::Keepwright
