/*
 * Audits the home screen, its HUD and the PvE screens in three separate runs. HomeCompact selects
 * buildings, presses the buttons they offer and tallies whether the right panel opens. RunHudDump
 * writes the node tree of chosen HUD blocks to a text file, and RunCdStrip photographs the
 * scrolling strips of the PvE and tower screens at both ends. Each run first requires home and
 * waits a few seconds before it reads anything. Inside a run the order matters, because open
 * panels, the selected building and the camera carry over from step to step.
 */
#include <array>

#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/verdict.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/ui_building_options.hpp"
#include "base/upgrade/extra_options.hpp"
#include "base/upgrade/progression.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/scroll_view.hpp"
#include "features/market/market.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/army_pick.hpp"
#include "screens/hero/gear/gear_screen.hpp"
#include "screens/hero/home/nav_bar.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/tower.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

// These must equal the button's text to the letter, accents included. Enter also compares with
// kMarket to tell the market from the hero's panels.
constexpr std::string_view kSect = "Môn Phái";
constexpr std::string_view kArmy = "Quân Đội";
constexpr std::string_view kMarket = "Chợ";

/// A building that leads to a screen, and the caption of the button that opens it.
struct Door {
    BuildingID building;
    std::string_view caption;  ///< without one, another building has taken the screen over
    std::string_view panel;    ///< the hero's screen; the market is none
};

// Works out the expected captions from the number of buildings of each kind. With no armycamp and
// one donthu, hasCamp is true: the barracks row gets an empty caption, the donthu row expects its
// own, and the armycamp row is returned but later skipped by Present. The townhall depends on the
// voduong in the same way.
std::vector<Door> Doors(Autopilot& run) {
    const auto has = [](BuildingID kind) { return ZARN_BaseProgression::Count(kind) > 0; };
    const bool hasHall = has(BuildingID::voduong);
    const bool hasCamp = has(BuildingID::armycamp) || has(BuildingID::donthu);
    run.L("TAI KHOAN: Vo Duong {} | Trai Quan/Don Thu {}", hasHall ? "co" : "CHUA",
          hasCamp ? "co" : "CHUA");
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
        // Filters before any text is read: the button and the canvas above it must both be active,
        // and world-space canvases do not count. A button with no canvas is dropped by the null
        // test, which has to precede the other canvas calls.
        if (!button->IsActive() || !canvas || !canvas->IsActive() ||
            canvas->Space() == CanvasSpace::World) {
            continue;
        }
        // The first label in the button's tree supplies the caption. With none, or with empty
        // text, the entry is just the node name, without brackets.
        const Handle<Label> label = button->GetNode()->GetInTree<Label>();
        const std::string text = label ? Strings::Replace(label->Text(), "\n", " ") : "";
        names.push_back(button->GetNode()->Name() + (text.empty() ? "" : "[" + text + "]"));
    }
    // Sorting removes the dependence on search order, so the lists logged at the start and the end
    // can be compared by eye.
    std::ranges::sort(names);
    return names;
}

/// The phase's verdict and the number of its next picture.
class CompactHome {
public:
    explicit CompactHome(Autopilot& run) : run_(run), tally_(run) {}

    // Each check passes when the button is not on offer. It has to run while no building is
    // selected, since a selection is expected to hide the bar.
    void CheckBar() {
        const NavBar& bar = *NavBar::instance;
        tally_.Check(!IsOnOffer(bar.btnSect), "thanh duoi KHONG co MON PHAI");
        tally_.Check(!IsOnOffer(bar.btnArmy), "thanh duoi KHONG co QUAN DOI");
        tally_.Check(!IsOnOffer(bar.btnMerchant), "thanh duoi KHONG co THUONG NHAN");
    }

    // Selects the building, reads the button it offers, follows it when the row names a caption,
    // and deselects again. Buildings that are not there are skipped without a failed check.
    Steps TryDoor(Door door) {
        const Handle<Building> building = Present(door.building);
        if (!building) {
            co_return;
        }
        const std::string kind(Data::ToString(door.building));
        const bool isMarket = door.building == BuildingID::cho;
        // The close-up comes before the selection, so its picture does not show the building's
        // option buttons.
        if (isMarket) {
            co_await ShowMarketClose(building);
        }
        building->Selected();
        co_await Seconds(1);
        tally_.Check(!IsOnOffer(NavBar::instance->btnDaily),
                     kind +
                         ": thanh duoi AN khi dang chon cong trinh (khong de len hang nut cong "
                         "trinh)");
        // A button that is not on offer counts as an empty caption, whatever its label holds. That
        // passes a row without a caption and fails a row with one.
        const Handle<Button> button = ExtraOptions::instance->optionButton.button;
        const std::string caption = IsOnOffer(button) ? LblOf(button) : "";
        co_await Shot("SEL_" + kind);
        // Here another building leads to the screen, so this one must not offer kSect or kArmy.
        // The button is not pressed, whatever it shows.
        if (door.caption.empty()) {
            tally_.Check(caption != kSect && caption != kArmy,
                         kind + ": khong co nut thay (da co nha rieng) | nut=" + caption);
        } else {
            tally_.Check(caption == door.caption,
                         fmt::format("{}: nut '{}' (thay '{}')", kind, door.caption, caption));
            co_await Enter(door, button);
        }
        Deselect(building);
        co_await Seconds(0.5f);
        // Undoes the zoom of 2.6 from ShowMarketClose once the building is deselected, so later
        // pictures are framed from further away.
        if (isMarket) {
            co_await Cam(run_, building->GetNode()->Position(), /*zoom=*/10, /*settle=*/1);
        }
    }

    // The button is only checked, never pressed: the window is opened by the function passed in, a
    // plain pointer that takes lambdas without captures. If the button is not offered, the window
    // is not opened and the step goes straight to deselecting.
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
            // Read before CloseAnyTemplate, which would take away the state being judged.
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
        // Nothing can be sold when every item is equipped, and all_of is true for an empty list as
        // well. The step then ends with the gear panel open, which HomeCompact closes afterwards.
        if (std::ranges::all_of(state->items, &ZarnItem::equipped)) {
            run_.L("(bo qua) tui do trong -> khong hien BAN NHANH");
            co_return;
        }
        const Handle<Button> sale = ZARN_SliceUI::I->Panel<GearScreen>().controls.btnQuickSell;
        tally_.Check(IsOnOffer(sale), "tui do co nut BAN NHANH (Thuong Nhan)");
        if (sale) {
            sale->clicked.Raise();
            // The session does not have to be open right after the press, so the shared state is
            // polled before the picture and the check.
            co_await run_.Wait([] { return Autopilot::S()->shopOpen; }, 10, "phien Thuong Nhan",
                               /*fatal=*/true);
            co_await Seconds(1);
            co_await Shot("THUONG_NHAN");
            tally_.Check(Autopilot::S()->shopOpen && IsPanelOpen("gear"),
                         "Thuong Nhan mo tu tui do");
        }
    }

    Steps End() const { return tally_.End(); }

private:
    // Gives an empty handle both when home has no such building and when its level is 0 or less.
    // Callers test the handle and leave, so the log entry made here is the only trace of the skip.
    Handle<Building> Present(BuildingID id) {
        const Handle<Building> building = HomeBuilding(id);
        if (!building || building->level() <= 0) {
            run_.L("(bo qua) chua co cong trinh {}", Data::ToString(id));
            return {};
        }
        return building;
    }

    /// From close by its picture has to hold.
    Steps ShowMarketClose(Handle<Building> market) {
        co_await Cam(run_, market->GetNode()->Position(), /*zoom=*/2.6f, /*settle=*/2);
        run_.L("ZOOM gan Cho: zoom {:.2f} ortho {:.2f}", CameraController::instanse->ZarnZoom(),
               Camera::Main()->orthographicSize);
        co_await run_.Shot("hc_CHO_ZOOM");
    }

    // Numbers rise across doors, panels and the merchant alike, padded to two digits: "hc_09_" is
    // followed by "hc_10_". The market close-up bypasses this counter.
    Steps Shot(std::string what) { return run_.Shot(fmt::format("hc_{:02}_{}", shots_++, what)); }

    // Leaves at once if the button is not on offer; the caption check in TryDoor has already
    // recorded that as a failure.
    Steps Enter(Door door, Handle<Button> button) {
        if (!IsOnOffer(button)) {
            co_return;
        }
        const std::string kind(Data::ToString(door.building));
        button->clicked.Raise();
        co_await Seconds(1.8f);
        co_await Shot("OPEN_" + kind);
        if (door.caption == kMarket) {
            tally_.Check(ZARN_Market::IsOpen(), kind + " -> Cho Phien mo");
            ZARN_Market::Close();
            co_await Seconds(0.8f);
        } else {
            // The name is taken while the panel is open, then compared with the row: a voduong
            // must lead to "sect", a tangkinh to "tangkinh".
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

// Blocks start at depth 0, so up to six levels are written. Nodes at depth 5 get a line, but their
// children are not visited.
constexpr int kDeepest = 5;

// A name passes by its start or by a part anywhere in it: "UI_ShieldBox" by the first list,
// "PlayerLevel" by the second. RunHudDump applies this to the top blocks only; below them every
// name is written.
bool IsDumped(std::string_view name) {
    constexpr std::array kStarts{"UI_Resource", "UI_Shield", "UI_Builders"};
    constexpr std::array kParts{"Trophi", "Name", "Level", "Xp"};
    return Strings::StartsWithAny(name, kStarts) || Strings::ContainsAny(name, kParts);
}

// Corners 0 and 2 are used as the opposite pair that spans the rectangle on screen. The helper
// takes its precision as an argument, so anchors of 0.5 and 1 print as "(0.50, 1.00)" while
// positions and sizes are rounded to whole numbers.
std::string PartLine(const LayoutRect& rect) {
    const Rect screen = Rect::Between(rect.WorldCorners()[0], rect.WorldCorners()[2]);
    const auto pair = [](Vec2 value, int decimals) {
        return fmt::format("({:.{}f}, {:.{}f})", value.x, decimals, value.y, decimals);
    };
    return fmt::format(" a({}-{}) pos{} size{} scr[{:.0f},{:.0f} {:.0f}x{:.0f}]",
                       pair(rect.AnchorMin(), 2), pair(rect.AnchorMax(), 2),
                       pair(rect.AnchoredPosition(), 0), pair(rect.SizeOffset(), 0), screen.x,
                       screen.y, screen.width, screen.height);
}

// The names are indexed by the enum's value, so their order must follow ImageType; a value past
// the end makes at() throw. The fill amount is printed for filled images alone. Alpha is clamped
// before scaling to keep it at two hex digits: 0.2 gives 51, printed as 33, and 1.5 gives FF.
std::string PartLine(const Image& image) {
    constexpr std::array kTypeNames{"Simple", "Sliced", "Tiled", "Filled"};
    const bool filled = image.type == ImageType::Filled;
    return fmt::format(" IMG({} {}{} col{}{:02X})", image.sprite ? image.sprite->Name() : "-",
                       kTypeNames.at(static_cast<std::size_t>(image.type)),
                       filled ? fmt::format(" fill{:.2f}", image.fillAmount) : "",
                       image.color.ToHex(), RoundToInt(Clamp01(image.color.a) * 255));
}

// As with the image types, the order of the names has to match the enum behind align, and at()
// throws for a value beyond the nine.
std::string PartLine(const Label& label) {
    constexpr std::array kAlignNames{"TopLeft", "Top",        "TopRight", "Left",       "Center",
                                     "Right",   "BottomLeft", "Bottom",   "BottomRight"};
    return fmt::format(" TXT('{}' {:.0f} {})", label.Text(), label.FontSize(),
                       kAlignNames.at(static_cast<std::size_t>(label.GetFormat().align)));
}

// T selects both the component to look for and the PartLine overload that prints it. A node
// without that component adds nothing to its line.
template <class T>
std::string PartLineIfAny(const Node& node) {
    const Handle<T> part = node.Get<T>();
    return part ? PartLine(*part) : "";
}

/// A line for the node, and one for each below it.
std::string HdDump(const Node& node, int depth) {
    // Indents by two spaces a level, so a node at depth 3 starts after six. A parent's line comes
    // before those of its children, which keeps the text readable as a tree.
    std::string lines = std::string(2 * depth, ' ') + node.Name() +
                        (node.ActiveSelf() ? "" : " [off]") + PartLineIfAny<LayoutRect>(node) +
                        PartLineIfAny<Image>(node) + PartLineIfAny<Label>(node) + "\n";
    if (depth < kDeepest) {
        for (const Handle<Node>& child : node.Children()) {
            lines += HdDump(*child, depth + 1);
        }
    }
    return lines;
}

// Without an active node of that name, or without a scroll view on it, the miss is logged and no
// picture is taken. The strings are held by value because they are used again after each wait.
Steps StripShots(Autopilot& run, std::string view, std::string tag) {
    const Handle<Node> node = Node::FindActive(view);
    const Handle<ScrollView> strip = node ? node->Get<ScrollView>() : Handle<ScrollView>();
    if (!strip) {
        run.L("{}: KHONG THAY dai truot {}", tag, view);
        co_return;
    }
    // Logged before the strip is moved, since it reports the position the screen opened with.
    run.L("{}: dai {} | the {} phan tu | thanh truot {} | vi tri mo {}", tag, view,
          strip->content->GetNode()->ChildCount(), Format::Bool(bool(strip->Bar(kHorizontal))),
          Format::Number(strip->Position(kHorizontal), "0.00"));
    co_await run.Shot(tag + "_1_mo");
    // Position 1 is the right end and 0 the left. The pause after each move gives the strip time
    // to redraw before its picture, and the strip is left at the left end.
    strip->SetPosition(kHorizontal, 1);
    co_await Seconds(0.8f);
    co_await run.Shot(tag + "_2_phai");
    strip->SetPosition(kHorizontal, 0);
    co_await Seconds(0.8f);
    co_await run.Shot(tag + "_3_trai");
}

// Cleared is tested first, so a stage that is both cleared and unlocked reads "(da ha)".
std::string Describe(const ZarnStage& stage) {
    const char* standing = stage.cleared ? "(da ha)" : stage.unlocked ? "(mo)" : "(khoa)";
    return fmt::format("{} {} {}", stage.id, stage.name, standing);
}

// Uses the state without testing it, so the caller must have waited until it exists, as RunCdStrip
// does.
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
        // The handle is tested again because frames pass during the wait and the picture, and the
        // button may be gone by then.
        if (button) {
            button->clicked.Raise();
        }
        co_await Seconds(0.4f);
    }
    // Also runs when no button was found, so the caller continues from closed panels either way.
    CloseAllUi();
    co_await Seconds(0.8f);
}

}  // namespace

Steps HomeCompact(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "vao thanh");
    co_await Seconds(3);
    co_await run.Shot("hc_00_HOME");
    const std::vector<std::string> buttons = HomeButtons();
    run.L("NUT MAN NHA ({}): {}", buttons.size(), Strings::Join(buttons, ", "));

    CompactHome home(run);
    // Must stay ahead of the door loop, whose selections are expected to hide the bar.
    home.CheckBar();
    for (const Door& door : Doors(run)) {
        co_await home.TryDoor(door);
    }
    co_await home.TryPanel<UI_Train>(BuildingID::barracks, &OptionsWidgets::trainButton,
                                     "HUAN_LUYEN", [] { UI_Train::instanse->Open(); });
    co_await home.TryPanel<UI_Research>(BuildingID::laboratory, &OptionsWidgets::researchButton,
                                        "NGHIEN_CUU",
                                        [] { UI_Research::instanse->SetStatus(true); });
    co_await home.TryMerchant();
    // The merchant step leaves its panels open; without this the closing picture and list would
    // show them instead of home.
    co_await CloseToHome(run);
    co_await run.Shot("hc_99_HOME_END");
    run.L("NUT MAN NHA CUOI: {}", Strings::Join(HomeButtons(), ", "));
    co_await home.End();
}

Steps RunHudDump(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(4);
    std::string text;
    const Handle<Node> hud = Node::FindActive("Canvas/Main/Elements");
    // If the HUD is not found, the loop runs over an empty list: an empty text is saved, the
    // logged length is 0, and the picture is still taken.
    for (const Handle<Node>& block : hud ? hud->Children() : std::vector<Handle<Node>>()) {
        if (IsDumped(block->Name())) {
            text += HdDump(*block, 0);
        }
    }
    run.Save(run.PathFor("hud_dump.txt"), text);
    // Counts characters, not bytes; accented label text takes more than one byte per letter in
    // UTF-8.
    run.L("HUD_DUMP {} ky tu", Unicode::Length(text));
    co_await run.Shot("HUD_DUMP");
}

Steps RunCdStrip(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(3);
    CloseAllUi();
    ZARN_SliceUI::I->OpenPve();
    // The state is tested before its stages are read, because it may not exist yet when the screen
    // opens. LogStrongholds relies on this having held.
    const auto listsStrongholds = [] { return Autopilot::S() && !Autopilot::S()->stages.empty(); };
    co_await run.Require(listsStrongholds, 10, "trang thai cu diem");
    co_await Seconds(1.5f);
    LogStrongholds(run);
    co_await StripShots(run, "PveView", "CD");
    co_await ShowArmyPick(run);

    // Opened only after ShowArmyPick has closed the PvE screen, so the tower's pictures are not
    // mixed with it.
    ZARN_Tower::Open();
    co_await Seconds(3);
    co_await StripShots(run, "TttView", "TTT");
    ZARN_Tower::Close();
    LogVerdict(run);
}

}  // namespace Orvessa::Keepwright
