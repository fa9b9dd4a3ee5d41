// What the town looks like, what it costs to draw, and that a restart keeps it.
#include <algorithm>
#include <numeric>

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/home_base/town_steps.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/buildings.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/building/floating_widgets.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/ui_build.hpp"
#include "base/upgrade/extra_options.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/flat/home_life.hpp"
#include "home/ground/home_slice.hpp"
#include "launch/option.hpp"
#include "services/quality/frame_statistics.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum Data::BuildingID;

// MoveLibrary frames its pictures with Cell(39, 11), close to this cell, so the two have to be
// changed together. The cell must be free in the town being played: TryCells fails the run if the
// grid refuses it.
constexpr Int2 kNewCell{37, 11};
constexpr float kZoom = 4.6f;

Int2 CellOf(Handle<Building> building) {
    return {building->currentX(), building->currentY()};
}

// Serves as a key as well as log text: MoveLibrary compares it with the result of ServerCell, so
// both sides have to be formatted here.
std::string CellText(Int2 cell) {
    return fmt::format("({},{})", cell.x, cell.y);
}

// Only starts the move. MoveLibrary selects the building before calling this, and gives it a
// position afterwards through Drag.
void TakeUp(Handle<Building> building) {
    CameraController::instanse->isReplacingBuilding = true;
    building->StartMovingOnGrid();
}

/// From the cell on which it was taken up.
void Drag(Handle<Building> building, Int2 from, Int2 to) {
    const BuildGrid& grid = *UI_Main::instanse->_grid;
    // The grid turns both cells into world points, so the building receives a drag from one point
    // to another, not a target cell. While it stays in the air, the starting cell remains the
    // same: MoveLibrary and TryCells pass home for every drag until PutDown, wherever the previous
    // drag left it.
    building->UpdateGridPosition(grid.CellToWorld(from.x, from.y), grid.CellToWorld(to.x, to.y));
}

/// Puts the building down where it is, and waits for the server.
Steps PutDown(Autopilot& run, Handle<Building> building, std::string what) {
    building->SaveLocation(/*resetIfNot=*/false);
    // The save is answered later, so the flag is polled until it clears. The lambda holds its own
    // copy of the handle. Deselecting comes only after this wait, when the answer is in.
    co_await run.Wait([building] { return !building->waitingReplaceResponse; }, 10, what,
                      /*fatal=*/true);
    Deselect(building);
    co_await Seconds(1.5f);
}

/// Whether the building fits where it is held, which the confirm button and the log tell too.
bool Fits(Autopilot& run, Handle<Building> building, std::string_view what, std::string_view note) {
    // The grid's answer alone is returned. The state of the confirm button is just logged beside
    // it, so a disagreement between the two shows in the log and not in the result.
    const bool fits = UI_Main::instanse->_grid->CanPlaceBuilding(building);
    run.L("{} {} hop le={}{} | nut xac nhan {}", what, CellText(CellOf(building)),
          Format::Bool(fits), note,
          Format::Bool(UI_Build::instanse->clickConfirmButton->interactable));
    return fits;
}

// Holds the building first over a cell that must be accepted, then over one that must be refused.
// It ends with the library still held over the hall, so the caller has to drag it elsewhere before
// putting it down.
Steps TryCells(Autopilot& run, Handle<Building> library, Int2 home, std::string tag) {
    const Handle<Building> hall = NeedBuilding(run, townhall);
    Drag(library, home, kNewCell);
    co_await Seconds(0.8f);
    if (!Fits(run, library, "KEO toi", "")) {
        run.Fail("SAI: o trong bi tu choi");
    }
    co_await run.Shot(tag + "_BUILD_VALID");

    co_await Cam(run, Cell(hall->currentX() + 2, hall->currentY() + 2), kZoom, /*settle=*/0.2f);
    // Adding 1 raises both coordinates: a hall at (20,20) gives (21,21), so the library is held
    // over the hall's own ground.
    Drag(library, home, CellOf(hall) + 1);
    co_await Seconds(1);
    // The expected answer is the reverse of the one above: here a fit is the failure.
    if (Fits(run, library, "KEO de len Nha Chinh", " (phai false)")) {
        run.Fail("SAI: dat duoc len Nha Chinh");
    }
    co_await run.Shot(tag + "_BUILD_INVALID");
}

// Finds the building's record in the player's data by database ID, independently of where the
// client draws it. Without a record it gives "-", which never equals a CellText, so a wait for a
// certain cell goes on while the record is missing.
std::string ServerCell(Handle<Building> building) {
    const auto& records = Player::instanse->data.buildings;
    const auto record =
        std::ranges::find(records, building->databaseID, &Data::Building::databaseID);
    return record == records.end() ? "-" : CellText({record->x, record->y});
}

// Takes the library from its cell to kNewCell and back, each way as a complete cycle of select,
// take up, drag and put down. The way back matters to the later steps, which log and photograph
// the town's layout.
Steps MoveLibrary(Autopilot& run, std::string tag) {
    const Handle<Building> library = HomeBuilding(tangkinh);
    if (!library) {
        // The code below uses the handle without testing it again, so it relies on Abort not
        // returning.
        run.Abort("khong co Tang Kinh Cac");
    }
    const Int2 home = CellOf(library);
    // Halfway between the library's cell and (39,11), raised a little. The same view is used again
    // just before the building is put down, so the pictures before and after the move have one
    // framing and can be compared.
    const Vec3 view = (Cell(home.x, home.y) + Cell(39, 11)) / 2.0f + kUp * 0.6f;
    co_await Cam(run, view, kZoom, /*settle=*/1.5f);
    co_await run.Shot(tag + "_BUILDING_MOVED_BEFORE");
    library->Selected();
    co_await Seconds(0.8f);
    co_await run.Shot(tag + "_BUILD_SELECTED");
    TakeUp(library);
    // A drag onto its own cell: the building is in the air and held, but has not moved, which is
    // the state wanted for the picture of the grid.
    Drag(library, home, home);
    co_await Seconds(0.8f);
    co_await run.Shot(tag + "_BUILD_MODE_GRID");
    co_await TryCells(run, library, home, tag);

    // TryCells left the library over the hall, so it is brought to the free cell again before
    // saving. It has not been put down since it was taken up, hence home is still the starting
    // cell.
    Drag(library, home, kNewCell);
    co_await Cam(run, view, kZoom, /*settle=*/0.3f);
    co_await PutDown(run, library, "server chap nhan di chuyen");
    run.L("MAT NA dung lai {} lan (di theo cong trinh), lan cuoi {} ms", ZARN_HomeSlice::maskBuilds,
          Format::Number(ZARN_HomeSlice::lastMaskMs, "0.0"));
    // PutDown waits only for the building's flag. The player's data is a separate copy, so its
    // record is awaited too before the line below prints both cells.
    co_await run.Wait([&] { return ServerCell(library) == CellText(kNewCell); }, 10,
                      "du lieu server co cho moi", /*fatal=*/true);
    run.L("SAU THA: client {} | du lieu server {}", CellText(CellOf(library)), ServerCell(library));
    if (CellOf(library) != kNewCell) {
        run.Fail("SAI: cong trinh khong o cho moi");
    }
    co_await run.Shot(tag + "_BUILDING_MOVED_AFTER");

    library->Selected();
    TakeUp(library);
    // The library was put down in between, so this is a new take-up and the drag now starts from
    // kNewCell.
    Drag(library, kNewCell, home);
    co_await PutDown(run, library, "server tra ve cho cu");
    const bool isBack = CellOf(library) == home;
    run.L("TRA VE: {} {}", CellText(CellOf(library)), isBack ? "OK" : "SAI");
    // The |= keeps a failure noted earlier in the run; a plain assignment would wipe it out when
    // the way back succeeds.
    run.failed |= !isBack;
    co_await run.Shot(tag + "_BUILDING_RESTORED");
}

// The hall is selected before the upgrade panel opens and stays so until the panel has closed
// again; only then is it deselected.
Steps ShowHall(Autopilot& run, std::string tag) {
    const Handle<Building> hall = NeedBuilding(run, townhall);
    co_await Cam(run, hall->GetNode()->Position() + kUp * 1.2f, kZoom, /*settle=*/0.8f);
    hall->Selected();
    co_await Seconds(0.6f);
    co_await run.Shot(tag + "_TOWNHALL_SELECTED");
    UI_BuildingUpgrade::instanse->Open();
    co_await Seconds(1.2f);
    run.L("KHUNG NANG CAP mo: {}", Format::Bool(UI_BuildingUpgrade::instanse->isActive()));
    co_await run.Shot(tag + "_UPGRADE_PANEL");
    UI_BuildingUpgrade::instanse->Close();
    co_await Seconds(0.5f);
    Deselect(hall);
}

// Collects from each mine that has something to give and logs the balances before and after. A
// mine the town lacks is skipped, and one that is not ripe is still logged, with its balances
// unchanged.
Steps Harvest(Autopilot& run) {
    for (const Data::BuildingID kind : {goldmine, elixirmine}) {
        const Handle<Building> mine = HomeBuilding(kind);
        if (!mine) {
            continue;
        }
        // The button may not exist yet, so it is tested before its node is asked. ActiveSelf looks
        // at the node's own switch.
        const bool ripe = mine->collectButton && mine->collectButton->GetNode()->ActiveSelf();
        const int gold = Player::instanse->gold;
        const int elixir = Player::instanse->elixir;
        if (ripe) {
            mine->Collect();
            // The two old balances are copied into the lambda, while the player's current ones are
            // read anew at each call. A rise in either is enough, so one test serves both kinds of
            // mine.
            const auto isPaid = [=] {
                return Player::instanse->gold > gold || Player::instanse->elixir > elixir;
            };
            co_await AwaitAnswer(isPaid, 10);
            co_await Seconds(2.5f);
        }
        run.L("THU {}: nut={} | vang {}->{} luong {}->{}", Data::ToString(kind), Format::Bool(ripe),
              gold, Player::instanse->gold, elixir, Player::instanse->elixir);
    }
}

// Serves plain walls and gates alike, and ends without a picture or a log line if the town has
// none of the kind asked for.
Steps ShowWallLabel(Autopilot& run, bool gate, std::string shot) {
    const Handle<Building> wall = FirstWall(gate);
    if (!wall) {
        co_return;
    }
    co_await Cam(run, wall->GetNode()->Position(), kZoom, /*settle=*/0.8f);
    wall->Selected();
    co_await Seconds(0.6f);
    run.L("{} {}: {} | nut: {}", gate ? "CONG" : "TUONG", CellText(CellOf(wall)), LabelOf(wall),
          LblOf(ExtraOptions::instance->optionButton.button));
    co_await run.Shot(shot);
    Deselect(wall);
}

// The counters are logged first, whatever the town holds; a missing camp or farm costs only its
// own picture.
Steps ShowLife(Autopilot& run, std::string tag) {
    run.L("DAN PHU {} | giã gạo {} | linh trong trai {} | nhan: '{}'", ZARN_HomeLife::homeWorkers,
          ZARN_HomeLife::farmStations, ZARN_HomeLife::campSoldiers, ZARN_HomeLife::campLabel);
    if (const Handle<Building> camp = HomeBuilding(armycamp)) {
        co_await LookAt(run, camp, /*zoom=*/4.2f, /*settle=*/1.2f);
        co_await run.Shot(tag + "_ARMYCAMP");
    }
    if (const Handle<Building> farm = HomeBuilding(elixirmine)) {
        co_await LookAt(run, farm, /*zoom=*/4.2f, /*settle=*/1.2f, /*raise=*/0);
        co_await run.Shot(tag + "_FARMERS");
    }
}

/// Moves the library and back, under the eyes of the server; then the selections of the hall, a
/// wall and a gate, and a harvest.
Steps BuildModeTests(Autopilot& run, std::string tag) {
    co_await MoveLibrary(run, tag);
    co_await ShowHall(run, tag);
    co_await Harvest(run);
    co_await ShowWallLabel(run, /*gate=*/false, tag + "_WALL_SELECTED");
    co_await ShowWallLabel(run, /*gate=*/true, tag + "_GATE_SELECTED");
    co_await ShowLife(run, tag);
    co_await Cam(run, HomeCam(), /*zoom=*/14, /*settle=*/1.5f);
    co_await run.Shot(fmt::format("HOME_{}_WIDE", tag));
    co_await Cam(run, HomeCam(), HOME_ZOOM, /*settle=*/1.5f);
    // The library is back on its cell by now, so this text should match the one that RecordLayout
    // logged at the start.
    run.L("BO CUC CUOI: {}", Layout());
    co_await run.Shot(fmt::format("HOME_{}_END", tag));
}

// Upper-cased into the picture names: the default gives HOME_BEFORE_FULL. Another value keeps a
// second run's pictures apart from the first's.
constexpr TextOption PictureTag{"-zarntag", "before"};

std::string CameraText() {
    const Handle<Camera> camera = Camera::Main();
    return fmt::format("ortho {} | {}x{}", Format::Number(camera->orthographicSize),
                       Screen::Width(), Screen::Height());
}

// Lists only the parts that are enabled and have a sprite, each as the node's name, a colon and
// the sprite's name.
std::string SpritesOf(const Building& building) {
    std::vector<std::string> sprites;
    for (const Handle<SpriteRenderer>& part : building.GetNode()->GetAllInTree<SpriteRenderer>()) {
        if (part->Enabled() && part->sprite) {
            sprites.push_back(part->GetNode()->Name() + ":" + part->sprite->Name());
        }
    }
    return Strings::Join(sprites, ", ");
}

/// The real seconds of each frame, over ten seconds of the game.
StepsOf<std::vector<float>> TimeFrames() {
    constexpr float kWindow = 10;
    const float end = Time::Now() + kWindow;
    std::vector<float> frames;
    // The body runs before the test, so there is at least one sample. FramesText depends on that:
    // it divides by the count and reads the last element.
    do {
        frames.push_back(Time::UnscaledDelta());
        co_await NextFrame();
    } while (Time::Now() < end);
    co_return frames;
}

// Takes its own copy because it sorts. After sorting, the slowest frame is last and the percentile
// is a plain index: 600 frames give 600 * 95 / 100 = 570, and a single frame gives 0, so the index
// stays inside the list. An average of 0.02 s prints as 20.0 ms and 50 fps; the lower bound of
// 0.0001 avoids a division by zero.
std::string FramesText(std::vector<float> frames) {
    constexpr float kMs = 1000;
    constexpr std::size_t kPercentile = 95;
    std::ranges::sort(frames);
    const float average = std::accumulate(frames.begin(), frames.end(), 0.0f) / Count(frames);
    return fmt::format("khung {} | trung binh {} ms ({} fps) | p95 {} ms | te nhat {} ms",
                       frames.size(), Format::Number(average * kMs, "0.0"),
                       Format::Number(1 / std::max(average, 0.0001f), "0"),
                       Format::Number(frames[frames.size() * kPercentile / 100] * kMs, "0.0"),
                       Format::Number(frames.back() * kMs, "0.0"));
}

Steps MeasureTown(Autopilot& run, std::string tag) {
    // Frames are timed before the memory is read and the renderers are counted, so that the cost
    // of those searches does not enter the samples.
    const std::vector<float> frames = co_await TimeFrames();
    const MemoryUse memory = MemoryUse::Now();
    run.L("PERF {} | {} | bo nho cap {} MB | du tru {} MB | SpriteRenderer {} | MeshRenderer {}",
          tag, FramesText(frames), ToInt(memory.allocated), ToInt(memory.reserved),
          FindAll<SpriteRenderer>().size(), FindAll<MeshRenderer>().size());
    // Props may be null; the counts are then logged as 0.
    const HomeProps* props = ZARN_HomeSlice::Props();
    run.L(
        "HOME SLICE: tat={} | cay/bui/da {} | co/hoa vanh ngoai {} | trong vung xay {} | "
        "dung mat na {} lan, lan cuoi {} ms",
        Format::Bool(ZARN_HomeSlice::Off()), props != nullptr ? props->tallProps : 0,
        props != nullptr ? props->flatRing : 0, props != nullptr ? props->flatInner : 0,
        ZARN_HomeSlice::maskBuilds, Format::Number(ZARN_HomeSlice::lastMaskMs, "0.0"));
}

// Shared by RecordTown and VerifyTown, so that the picture and the layout text are made with the
// same camera, pauses and order in both.
Steps RecordLayout(Autopilot& run, std::string shot) {
    co_await ArriveHome(run, /*pause=*/2.5f);
    co_await Cam(run, HomeCam(), HOME_ZOOM, /*settle=*/2.5f);
    run.L("BO CUC: {}", Layout());
    run.L("camera {} {} | {} cong trinh", Format::Vector(Camera::Main()->GetNode()->Position()),
          CameraText(), UI_Main::instanse->_grid->buildings.size());
    co_await run.Shot(shot);
}

}  // namespace

Steps ProbeTown(Autopilot& run) {
    co_await ArriveHome(run, /*pause=*/2.5f);
    for (const Handle<Building>& house : Houses()) {
        run.L("CT {} cap {} {} | {}", Data::ToString(house->id), house->data().level,
              PlaceOf(*house), SpritesOf(*house));
    }
    run.L("camera {}", CameraText());
}

Steps RecordTown(Autopilot& run) {
    const std::string tag = Unicode::ToUpper(PictureTag());
    co_await RecordLayout(run, fmt::format("HOME_{}_FULL", tag));
    // Measured before the build mode tests, while no building has been moved or selected by this
    // phase.
    co_await MeasureTown(run, tag);
    co_await BuildModeTests(run, tag);
}

// Repeats the opening record under another picture name. Its layout line is meant to be read
// against the one from RecordTown; nothing is compared in code.
Steps VerifyTown(Autopilot& run) {
    co_await RecordLayout(run, fmt::format("HOME_{}_RESTART", Unicode::ToUpper(PictureTag())));
}

}  // namespace Orvessa::Keepwright
