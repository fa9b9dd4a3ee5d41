/*
 * Walks through the game's screens and keeps a picture of what they show, with a log line or a
 * listing for many of them. NsScreens and NsScreens2 loop over constant tables, whose rows say how
 * to open a screen, and hand each row to a Visit step that opens, waits, shoots and closes.
 * Closing before the next row matters, since the following visit starts from the home screen.
 * RunRankShots opens its two screens directly, and RunUiProbe follows one short battle from town
 * to loot.
 */
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/verdict.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "base/ui_building_options.hpp"
#include "battle/ui_battle_reports.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/scene/registry.hpp"
#include "features/shop/premium_shop.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "screens/hero/slice_ui.hpp"
#include "screens/ui_players_ranking.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

struct HeroScreen {
    std::string_view number;  ///< of its picture
    std::string_view name;
    void (*open)();
    // A row may override it, as the merchant's does with 2.5 seconds.
    float pause = 1.6f;  ///< until it shows what the server has answered
};

// The lambdas look up the screen's instance when they are called, so the table can be constant
// although no screen exists yet when it is built.
constexpr HeroScreen kHeroScreens[] = {
    {"01", "MON_PHAI", [] { ZARN_SliceUI::I->OpenSect(); }},
    {"02", "CU_DIEM", [] { ZARN_SliceUI::I->OpenPve(); }},
    {"03", "TRANG_BI", [] { ZARN_SliceUI::I->OpenGear(); }},
    {"04", "QUAN_DOI", [] { ZARN_SliceUI::I->OpenArmy(); }},
    {"05", "TANG_KINH", [] { ZARN_SliceUI::I->OpenTangKinh(); }},
    {"06", "O_VO_CONG", [] { LoadoutScreen::OpenLoadout("sect"); }},
    {"07", "THUONG_NHAN", ZARN_SliceClient::ShopOpen, 2.5f},
};

/// A screen behind a button of the home screen.
struct HudScreen {
    // A pointer to a member, not a button: it is resolved against UI_Main at the time of the
    // visit.
    Handle<Button> HomeWidgets::* button;
    std::string_view buttonName;
    std::string_view number;  ///< of its picture
    std::string_view name;
    std::string_view listing = "";  ///< the title of its listing; without one there is none
};

constexpr HudScreen kHudScreens[] = {
    {&HomeWidgets::_shopButton, "_shopButton", "09", "CUA_HANG", "SHOP"},
    {&HomeWidgets::_rankingButton, "_rankingButton", "10", "XEP_HANG", "RANKING"},
    {&HomeWidgets::_settingsButton, "_settingsButton", "11", "CAI_DAT"},
};

// The open panel's name is logged before CloseToHome, while it can still tell whether the right
// screen came up.
Steps VisitHeroScreen(Autopilot& run, HeroScreen screen) {
    screen.open();
    co_await Seconds(screen.pause);
    co_await run.Shot(fmt::format("ns_{}_{}", screen.number, screen.name));
    run.L("BANG {} mo={}", screen.name, ZARN_SliceUI::I->OpenPanelName());
    co_await CloseToHome(run);
}

/// Opens the screen, takes "<prefix>_<number>_<name>", and closes it.
Steps VisitHudScreen(Autopilot& run, std::string_view prefix, HudScreen screen) {
    const Handle<Button> button = (*UI_Main::instanse).*screen.button;
    // A missing button is logged by name and its screen skipped, so the tour goes on with the next
    // row. Nothing was opened, so nothing is closed.
    if (!button) {
        run.L("THIEU nut {}", screen.buttonName);
        co_return;
    }
    // Raises the button's event directly, unlike the PointerClick used for the building buttons.
    button->clicked.Raise();
    co_await Seconds(1.8f);
    co_await run.Shot(fmt::format("{}_{}_{}", prefix, screen.number, screen.name));
    if (!screen.listing.empty()) {
        // Listed while the screen is still open. The settings row has an empty title and so gets a
        // picture but no listing.
        DumpUi(run, screen.listing);
    }
    co_await CloseAnyTemplate(run, std::string(screen.name));
}

// Has its own step because this shop is opened and closed by its own calls, not by a home button.
// Picture 08 falls between the two tables of NsScreens.
Steps VisitPremiumShop(Autopilot& run) {
    ZARN_BaoCac::Open(/*topUp=*/false);
    co_await Seconds(1.6f);
    co_await run.Shot("ns_08_BAO_CAC");
    ZARN_BaoCac::Close();
    co_await Seconds(0.8f);
}

/// A screen behind a button of the building's row.
struct BuildingScreen {
    Data::BuildingID building;
    Handle<Button> OptionsWidgets::* button;
    std::string_view option;
    std::string_view number;  ///< of its picture
    std::string_view name;
};

constexpr BuildingScreen kBuildingScreens[] = {
    {Data::BuildingID::townhall, &OptionsWidgets::infoButton, "info", "01", "THONG_TIN"},
    {Data::BuildingID::townhall, &OptionsWidgets::upgradeButton, "upgrade", "02", "NANG_CAP"},
    {Data::BuildingID::barracks, &OptionsWidgets::trainButton, "train", "03", "LUYEN_QUAN"},
};

// Numbered on from kBuildingScreens, as both tables share the prefix "ns2" and a repeated number
// would blur the order of the pictures.
constexpr HudScreen kReportScreens[] = {
    {&HomeWidgets::_battleReportsButton, "_battleReportsButton", "04", "BAO_CAO_TRAN",
     "BAO_CAO_TRAN"},
    {&HomeWidgets::_chatButton, "_chatButton", "05", "CHAT_BANG", "CHAT_BANG"},
};

// Selects the building, waits for its row of options, then presses the wanted button. Either exit
// taken early logs what was missing and leaves the rest of the tour running.
Steps VisitBuildingScreen(Autopilot& run, BuildingScreen screen) {
    const Handle<Building> building = HomeBuilding(screen.building);
    if (!building) {
        run.L("THIEU cong trinh {}", Data::ToString(screen.building));
        co_return;
    }
    building->Selected();
    co_await Seconds(0.8f);
    const Handle<UI_BuildingOptions> options = UI_BuildingOptions::instanse;
    // The row is looked up only after the selection has had time to show it. Without a row the
    // handle is empty and takes the same path as a button that is not on offer.
    const Handle<Button> button = options ? (*options).*screen.button : Handle<Button>();
    if (!IsOnOffer(button)) {
        run.L("KHONG CO nut {}", screen.option);
        // Undoes the selection made above, so that the next building does not start with this one
        // still selected.
        building->Deselected();
        co_return;
    }
    PointerClick(button);
    co_await Seconds(2);
    co_await run.Shot(fmt::format("ns2_{}_{}", screen.number, screen.name));
    DumpUi(run, screen.name);
    co_await CloseAnyTemplate(run, std::string(screen.name));
    Deselect(building);
    co_await Seconds(0.6f);
}

std::string ColorText(Color color) {
    // Half-transparent white gives "RGBA(1.000, 1.000, 1.000, 0.500)".
    return fmt::format("RGBA({:.3f}, {:.3f}, {:.3f}, {:.3f})", color.r, color.g, color.b, color.a);
}

// The active flag covers the parents too: a label that is switched on below a hidden panel is
// logged as not active.
void LogName(Autopilot& run, std::string_view tag, const Label& label) {
    run.L("{} | {} | active {} | chu '{}' | mau {} | co {} | phong {}", tag,
          label.GetNode()->Name(), Format::Bool(label.GetNode()->ActiveInHierarchy()), label.Text(),
          ColorText(label.color), Format::Number(label.FontSize()),
          label.GetFont() ? label.GetFont()->Name() : "null");
}

/// Logs the first labels below the node that hold a name.
void DumpNames(Autopilot& run, Handle<Node> root, std::string_view tag) {
    constexpr int kMost = 13;
    int names = 0;
    // Hidden labels are included, so a name that is present but not shown still appears in the
    // log, with its active flag telling the two apart.
    for (const Handle<Label>& label : root->GetAllInTree<Label>(Inactive::Include)) {
        // Matches the node's name, not the text on show, and ignores case: "PlayerName" counts
        // whatever it displays. After 13 matches the remaining labels are passed over.
        if (names < kMost &&
            Strings::Contains(Unicode::ToLower(label->GetNode()->Name()), "name")) {
            LogName(run, tag, *label);
            ++names;
        }
    }
    // Says outright that nothing matched, so an empty result is not mistaken for a step that did
    // not run.
    if (names == 0) {
        run.L("{} | khong co o ten nao", tag);
    }
}

// Takes the name by value, because a coroutine outlives the expression that called it and would be
// left with a dangling reference.
Steps RecordScreen(Autopilot& run, std::string name) {
    DumpUi(run, name);
    co_await run.Shot("ui_" + name);
}

Steps RecordSelectedTownHall(Autopilot& run) {
    const Handle<Building> hall = HomeBuilding(Data::BuildingID::townhall);
    // Without a town hall this moment is passed over: no listing, no picture, and the probe
    // carries on.
    if (!hall) {
        co_return;
    }
    hall->Selected();
    co_await Seconds(0.8f);
    co_await RecordScreen(run, "HOME_SELECTED");
    Deselect(hall);
}

}  // namespace

Steps NsScreens(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 30, "vao thanh");
    co_await Seconds(2);
    co_await run.Shot("ns_00_HOME");
    for (const HeroScreen& screen : kHeroScreens) {
        co_await VisitHeroScreen(run, screen);
    }
    co_await VisitPremiumShop(run);
    for (const HudScreen& screen : kHudScreens) {
        co_await VisitHudScreen(run, "ns", screen);
    }
    // Taken after the last close, so a screen that stayed open shows up here.
    co_await run.Shot("ns_99_HOME_END");
}

Steps NsScreens2(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 30, "vao thanh");
    co_await Seconds(2);
    for (const BuildingScreen& screen : kBuildingScreens) {
        co_await VisitBuildingScreen(run, screen);
    }
    for (const HudScreen& screen : kReportScreens) {
        co_await VisitHudScreen(run, "ns2", screen);
    }
    co_await run.Shot("ns2_99_HOME_END");
}

Steps RunRankShots(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(3);
    UI_PlayersRanking::instanse->Open();
    co_await Seconds(3);
    // Read before the picture and before Close, while the rows are on show; the three seconds
    // above give them time to fill.
    DumpNames(run, UI_PlayersRanking::instanse->GetNode(), "XEP HANG");
    co_await run.Shot("RK_01_RANKING");
    UI_PlayersRanking::instanse->Close();
    co_await Seconds(1);

    UI_BattleReports::instanse->Open();
    co_await Seconds(3);
    DumpNames(run, UI_BattleReports::instanse->GetNode(), "CHIEN BAO");
    co_await run.Shot("RK_02_REPORTS");
    // Comes after both screens, as kAuditPhases marks this phase Verdict::ByPhase.
    LogVerdict(run);
}

Steps RunUiProbe(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 15, "ve thanh");
    co_await Seconds(3);
    co_await RecordScreen(run, "HOME");
    co_await RecordSelectedTownHall(run);

    co_await OpenStrongholds(run, 1);
    co_await Seconds(0.6f);
    co_await RecordScreen(run, "PVE_PANEL");
    co_await MarchOn(run, 1);
    co_await Seconds(1.5f);
    co_await RecordScreen(run, "BATTLE_PRE");

    co_await DeployHero(run, {22, 11});
    co_await Seconds(3);
    co_await RecordScreen(run, "BATTLE");
    // Cuts the fight short so the result screen comes up without waiting for its natural end; a
    // fight already over is left as it is.
    SurrenderUnlessOver(run);
    co_await WaitForLoot(run);
    co_await Seconds(0.8f);
    co_await RecordScreen(run, "RESULT");
    co_await TakeLoot(run, /*pause=*/0);
}

}  // namespace Orvessa::Keepwright
