// Pictures of the flat town's looks, level by level and sect by sect, with nothing upgraded.
#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/home_base/town_steps.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/army.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/verdict.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/building/building.hpp"
#include "base/home/ui_main.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "base/upgrade/upgrade_clarity.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "home/buildings/tier_skin.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/buildings/wall_autotile.hpp"
#include "launch/option.hpp"
#include "screens/army/ui_research.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

/// The cell "x,y" of the wall to photograph.
constexpr TextOption WallToShow{"-zarnwallcell"};
// The same option word as in the town record, with its own default: the pictures of RunHomeReset
// are then HR_FULL and HR_CENTER.
constexpr TextOption PictureTag{"-zarntag", "HR"};

constexpr int kHighestLevel = 8;
constexpr const char* kLadderSect = "SECT_01";
constexpr const char* kSects[] = {"SECT_01", "SECT_09", "SECT_02", "SECT_07"};

// The buildings photographed at each level besides the hall and the wall, with a zoom and a raise
// for each. The shot text starts the picture's name, as in BARRACKS_L3.
constexpr struct {
    Data::BuildingID kind;
    const char* shot;
    float zoom;
    float raise;
} kLadderShots[] = {
    {barracks, "BARRACKS", 3.2f, 0.6f},
    {archertower, "ARCHER", 3.2f, 0.9f},
    {goldstorage, "GOLD", 3, 0.5f},
    {elixirstorage, "FOOD", 3, 0.5f},
};

/// How much wall runs along both axes through this one. A gate is worth less.
int PictureWorth(const Building& wall) {
    // Looks three cells each way along both axes. The wall itself is counted twice, once per axis,
    // so a lone wall is worth 2, a straight run of seven seen from its middle 7 + 1 = 8, and a
    // full cross 14. A lone gate comes to 0.
    constexpr int kReach = 3;
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    const auto isWall = [&grid](int x, int y) {
        const Handle<Building> there = grid.GetBuildingAt({x, y});
        return there && there->id == Data::BuildingID::wall ? 1 : 0;
    };
    int worth = wall.data().zarnTag == Data::BuildingTag::kGate ? -2 : 0;
    for (int i = -kReach; i <= kReach; ++i) {
        worth += isWall(wall.currentX() + i, wall.currentY()) +
                 isWall(wall.currentX(), wall.currentY() + i);
    }
    return worth;
}

// The strict comparison keeps the first of several equals. Testing for an empty best matters for a
// lone gate: its worth of 0 would never beat the starting 0, and the town's only wall piece would
// be missed. Without walls the handle stays empty, and ShotWall then does nothing.
Handle<Building> BestWall() {
    Handle<Building> best;
    int bestWorth = 0;
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        if (building->id != Data::BuildingID::wall) {
            continue;
        }
        const int worth = PictureWorth(*building);
        if (!best || worth > bestWorth) {
            best = building;
            bestWorth = worth;
        }
    }
    return best;
}

/// That of the option, if there is one on its cell.
Handle<Building> ChosenWall(Autopilot& run) {
    const std::string asked = WallToShow();
    if (!asked.empty()) {
        const std::vector<std::string> parts = Strings::Split(asked, ',');
        const auto x = Parse::Int(parts.front());
        const auto y = Parse::Int(parts.back());
        // Text without a comma has the same part at the front and at the back, so "12" parses
        // twice; the size test is what rejects it. The coordinates are dereferenced below, which
        // relies on Abort not returning.
        if (parts.size() != 2 || !x || !y) {
            run.Abort("SAI: {} phai la x,y, khong phai '{}'", WallToShow.word, asked);
        }
        const Handle<Building> there = UI_Main::instanse->_grid->GetBuildingAt({*x, *y});
        // A well-formed cell without a wall on it is no error: the search for the best wall takes
        // over.
        if (there && there->id == Data::BuildingID::wall) {
            return there;
        }
    }
    return BestWall();
}

Steps ShotBuilding(Autopilot& run, Data::BuildingID kind, std::string name, float zoom,
                   float raise) {
    // A kind that the town lacks is logged and skipped, so one missing building does not stop a
    // whole series.
    const Handle<Building> building = HomeBuilding(kind);
    if (!building) {
        run.L("khong co {}", Data::ToString(kind));
        co_return;
    }
    co_await LookAt(run, building, zoom, /*settle=*/0.8f, raise);
    co_await run.Shot(name);
}

Steps ShotWall(Autopilot& run, Handle<Building> wall, std::string name) {
    if (wall) {
        co_await LookAt(run, wall, /*zoom=*/3, /*settle=*/0.8f, /*raise=*/0.5f);
        co_await run.Shot(name);
    }
}

Steps ShotTown(Autopilot& run, std::string name, float settle = 1.2f) {
    co_await Cam(run, HomeCam(), HOME_ZOOM, settle);
    co_await run.Shot(name);
}

// One picture each of the hall, the wall, four other kinds and the town at every level: 8 levels
// of 7 pictures make 56 in a complete town. The wall is chosen once by the caller, so the WALL_L
// pictures all show the same piece and differ only in its look.
Steps ClimbLevels(Autopilot& run, Handle<Building> wall) {
    for (int level = 1; level <= kHighestLevel; ++level) {
        co_await SpineSet(run, level, kLadderSect);
        co_await ShotBuilding(run, townhall, fmt::format("MH_L{}", level), 5.2f, 1.1f);
        co_await ShotWall(run, wall, fmt::format("WALL_L{}", level));
        for (const auto& row : kLadderShots) {
            co_await ShotBuilding(run, row.kind, fmt::format("{}_L{}", row.shot, level), row.zoom,
                                  row.raise);
        }
        co_await ShotTown(run, fmt::format("HOME_L{}", level));
    }
}

// For each sect the hall is shown at levels 3, 5 and 8, then the preview is set to 7 for the wall
// and the whole town. That is 5 pictures a sect, 20 for the four.
Steps TourSects(Autopilot& run, Handle<Building> wall) {
    for (const std::string sect : kSects) {
        for (const int level : {3, 5, 8}) {
            co_await SpineSet(run, level, sect);
            co_await ShotBuilding(run, townhall, fmt::format("SECT_{}_MH{}", sect, level), 5.2f,
                                  1.1f);
        }
        co_await SpineSet(run, 7, sect);
        co_await ShotWall(run, wall, fmt::format("SECT_{}_WALL7", sect));
        co_await ShotTown(run, fmt::format("BASE_{}_L7", sect));
    }
}

void ShowGrass(bool shown) {
    for (const Handle<SpriteRenderer>& sprite : FindAll<SpriteRenderer>()) {
        if (sprite->GetNode()->Name() == "grass") {
            sprite->SetEnabled(shown);
        }
    }
}

/// And keeps the skins from bringing them back. Gives how many parts of theirs were on show.
int HideBuildings() {
    int shown = 0;
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        for (const Handle<Renderer>& part : building->GetNode()->GetAllInTree<Renderer>()) {
            // Counted before the part is switched off; the other way round, the number would say
            // nothing about what was on show.
            shown += part->IsVisible() ? 1 : 0;
            part->SetEnabled(false);
        }
    }
    // Both components must exist, as they are used without a test. Nothing here switches them or
    // the renderers on again, so this belongs after the pictures that need the buildings.
    FindFirst<ZARN_WallAutotile>()->SetEnabled(false);
    FindFirst<ZARN_TierScanner>()->SetEnabled(false);
    return shown;
}

void LogCameras(Autopilot& run) {
    // Indexed by the number behind the camera's clear mode, so the order of the names has to
    // follow that enum.
    constexpr const char* kClears[] = {"Color", "DepthOnly", "Nothing"};
    const Handle<Camera> main = Camera::Main();
    run.L("camera {} cams={}",
          main ? fmt::format("{} bg={} clear={}", main->GetNode()->Name(), main->background.ToHex(),
                             kClears[static_cast<int>(main->clear)])
               : "none",
          FindAll<Camera>().size());
    for (const Handle<Camera>& camera : FindAll<Camera>()) {
        run.L("cam {} depth {} mask {} ortho {}", camera->GetNode()->Name(),
              Format::Number(camera->depth), camera->layers,
              Format::Number(camera->orthographicSize));
    }
}

/// A tap on the card says what is short.
Steps ShowShortage(Autopilot& run) {
    const Handle<UI_Unit> card = TrainingCard(Data::UnitID::siegecatapult);
    if (!card) {
        run.L("TG the Xe Ban Da: KHONG CO");
        co_return;
    }
    const std::string price = card->_resourceText->Text();
    run.L("TG the Xe Ban Da: {} | Vang {} Luong {}", price, Player::instanse->gold,
          Player::instanse->elixir);
    // The card is tapped only while its price text begins with the word for learning and it is not
    // in learn mode already. The text is compared byte by byte, accents included, so a change of
    // wording on the card skips the tap and its picture.
    if (price.starts_with("HỌC") && !card->learnMode) {
        card->Clicked();
        co_await Seconds(0.6f);
        co_await run.Shot("TG_02_THIEU_TIEN");
    }
}

// Does nothing for a player who already has a sect. Otherwise it sends a choice, waits until the
// state shows a sect, and closes the panel so that the town is in view for the upgrade pictures.
// The state must exist by now, since it is read without a test.
Steps JoinAnySect() {
    if (!Autopilot::S()->sectId.empty()) {
        co_return;
    }
    ZARN_SliceClient::ChooseSect("SECT_02|SECT_02_R1");
    co_await AwaitAnswer([] { return !Autopilot::S()->sectId.empty(); }, 10);
    co_await Seconds(3);
    ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true);
    co_await Seconds(1);
}

/// Gives whether the town has one.
StepsOf<bool> ShowPreview(Autopilot& run, Data::BuildingID id) {
    const std::string kind = Data::ToString(id);
    const Handle<Building> building = HomeBuilding(id);
    if (!building) {
        run.L("UPG {}: khong co", kind);
        co_return false;
    }
    // Set directly, without going through the building's own selection, and before Open, so that
    // the panel opens with this building as the selected one.
    Building::selectedInstanse = building;
    UI_BuildingUpgrade::instanse->Open();
    co_await Seconds(1);
    // Line breaks become slashes to keep the whole preview on one line of the log.
    run.L("UPG {} cap {} | {}", kind, building->level(),
          Strings::Replace(AllText("~ZARN_UpgradePreview"), "\n", "/"));
    co_await run.Shot("UPG_" + kind);
    UI_BuildingUpgrade::instanse->Close();
    co_await Seconds(0.5f);
    co_return true;
}

/// What the panel says to a town whose hall is too low for the mine's next level. Gives whether it
/// names the hall.
StepsOf<bool> ShowRefusal(Autopilot& run) {
    constexpr int kMineLevel = 2;
    constexpr int kLowHall = 1;
    Building::selectedInstanse = NeedBuilding(run, elixirmine);
    const Handle<UI_BuildingUpgrade> panel = UI_BuildingUpgrade::instanse;
    panel->Open();
    co_await Seconds(0.5f);
    // A made-up mine at level 2 is judged against the record for level 3 and a hall of level 1.
    // The refusal can thus be shown whatever the levels in the real town, whose buildings are left
    // as they are.
    const Data::Building mine{.id = elixirmine, .level = kMineLevel};
    // The record for the mine's level 3 has to be there, as the pointer is dereferenced in the
    // next line.
    const auto* next = Player::instanse->GetServerBuilding(elixirmine, kMineLevel + 1);
    ZARN_UpgradeClarity::Apply(*next, ObstaclesTo(mine, *next, kLowHall), *panel);
    // The text is read after this pause, so the verdict is about what still stands on the panel
    // and not about what was just written to it.
    co_await Seconds(1.5f);
    const std::string text = panel->_townHallRequiredText->Text();
    // Three things must hold: the panel is visible with all its parents, the text opens with the
    // Vietnamese name of the hall, and the English name appears nowhere in it.
    const bool passed = panel->_townHallRequiredPanel->ActiveInHierarchy() &&
                        text.starts_with("Cần Nhà Chính") && !Strings::Contains(text, "Town Hall");
    run.L("UPG RED (sau 1,5 s): '{}' => {}", text, passed ? "PASS" : "FAIL");
    co_await run.Shot("UPG_RED");
    panel->Close();
    co_return passed;
}

}  // namespace

// The phase name picks the work: sp_ladder climbs the levels, sp_sect tours the sects, and sp_all
// does both in that order. Each of them starts by logging the houses and ends with a picture of
// the town in its own looks.
Steps RunSpine(Autopilot& run) {
    co_await ArriveHome(run);
    for (const Handle<Building>& house : Houses()) {
        run.L("CT {} cap(server) {} {}", Data::ToString(house->id), house->data().level,
              PlaceOf(*house));
    }
    const Handle<Building> wall = ChosenWall(run);
    const auto state = Autopilot::S();
    run.L("tuong chup: {} | sect nguoi choi '{}'",
          wall ? fmt::format("{},{}", wall->currentX(), wall->currentY()) : "-",
          state ? state->sectId : "");
    {
        // Lives for this block only, so the closing picture of the town is taken after it has
        // ended.
        const HiddenHud hidden;
        if (run.phase == "sp_ladder" || run.phase == "sp_all") {
            co_await ClimbLevels(run, wall);
        }
        if (run.phase == "sp_sect" || run.phase == "sp_all") {
            co_await TourSects(run, wall);
        }
    }
    // Ends the preview. Without this the forced sect and level would stay on the town and the last
    // picture would not show the server's levels.
    co_await SpineSet(run, 0, "");
    co_await ShotTown(run, "HOME_SERVER_LEVEL");
}

Steps RunHomeReset(Autopilot& run) {
    co_await ArriveHome(run);
    const std::string tag = Unicode::ToUpper(PictureTag());
    // Keeps the preview level that is already in force and sets only the sect, so the looks logged
    // below belong to a known sect.
    co_await SpineSet(run, ZARN_VisualTier::PreviewLevel(), kLadderSect);
    const HiddenHud hidden;
    for (const Handle<Building>& house : Houses()) {
        run.L("CT {} {} -> {}", Data::ToString(house->id), PlaceOf(*house), LookOf(house));
    }
    co_await ShotTown(run, tag + "_FULL", /*settle=*/2);
    if (const Handle<Building> hall = HomeBuilding(townhall)) {
        constexpr float kAside = 0.35f;
        const Vec3 beside = Cell(hall->currentX() - 6, hall->currentY() + 2);
        // The aim lies 35 percent of the way from the hall's centre towards a cell to its side.
        // With x at 22 for the centre and 14 for the other cell, it falls at 22 - 0.35 * 8 = 19.2,
        // which keeps the hall in view but off the middle.
        const Vec3 point = glm::mix(CellCenter(*hall), beside, kAside) + kUp * 0.6f;
        co_await Cam(run, point, /*zoom=*/4.8f, /*settle=*/1.2f);
        co_await run.Shot(tag + "_CENTER");
    }
}

// Takes three pictures from one camera position: everything, without grass, and without buildings.
// The grass is switched on again before the buildings go, so each later picture lacks a single
// layer. Hiding the buildings comes last because it is not undone here.
Steps ProbeLayers(Autopilot& run) {
    co_await Seconds(2);
    co_await Cam(run, BaseCenter(), /*zoom=*/9.5f, /*settle=*/2);
    co_await run.Shot("probe_a_normal");
    ShowGrass(false);
    co_await run.Shot("probe_b_nograss");
    ShowGrass(true);
    // The hiding is done by the call inside this log line; dropping the line would leave the
    // buildings in the third picture.
    run.L("an {} phan nha dang ve", HideBuildings());
    co_await Seconds(0.3f);
    co_await run.Shot("probe_c_nobuildings");
    LogCameras(run);
}

Steps TroopGuideV1(Autopilot& run) {
    co_await ArriveInTown(run, /*pause=*/4);
    UI_Train::instanse->Open();
    co_await Seconds(2.5f);
    co_await run.Shot("TG_01_HUAN_LUYEN");
    co_await ShowShortage(run);
    // The training screen is closed before the research screen opens, so the next picture shows
    // only the latter.
    UI_Train::instanse->Close();
    co_await Seconds(1);

    UI_Research::instanse->SetStatus(true);
    co_await Seconds(2);
    co_await run.Shot("TG_03_BINH_PHAP_VIEN");
    UI_Research::instanse->SetStatus(false);
}

Steps UpgPanelV1(Autopilot& run) {
    constexpr int kFewestPanels = 3;
    co_await ArriveInTown(run, /*pause=*/3);
    co_await JoinAnySect();
    int opened = 0;
    for (const Data::BuildingID kind : {elixirstorage, elixirmine, goldmine, townhall}) {
        // Adds 1 for each kind the town has. A missing one lowers the count but does not end the
        // loop.
        opened += co_await ShowPreview(run, kind) ? 1 : 0;
    }
    const bool refuses = co_await ShowRefusal(run);
    // Three of the four panels are enough, so one building may be missing, but the refusal must
    // have passed. A failure from earlier in the run is kept, and all of it is settled before the
    // verdict is given.
    run.failed = run.failed || !refuses || opened < kFewestPanels;
    co_await GiveVerdict(run);
}

}  // namespace Orvessa::Keepwright
