/*
 * Plays scripted phases around the hero and the home town: walks by sect code, click effects,
 * stills, and the films of an alarm and of a day. Each phase is a coroutine that first waits for
 * the town, through ArriveInTown or OpenHome, because the later steps use UI_Main's grid and the
 * city's sites. The two films then loop frame by frame: aim the camera, log what is due, and hand
 * the values of HomeColumns to CityFilm. The hero is static state shared by the phases, so a test
 * code set on him must be cleared again.
 */
#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/town_life/city_raid.hpp"
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/combat_texts.hpp"
#include "autopilot/steps/login.hpp"
#include "autopilot/steps/tally.hpp"
#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "core/strings.hpp"
#include "effects/flat/click_fx.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "home/home_hero.hpp"
#include "home/villagers/city_life.hpp"
#include "launch/option.hpp"
#include "sprites/look.hpp"
#include "world3d/city/level_proof.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The sects whose walk is filmed.
constexpr TextOption WalkingSects{
    "-zarnhwcodes", "VD,VDK,TV,TVC,CB,CBC,DM,DMT,TN,TND,CL,CLK,MG,MGL,DT,DTK,ND,NDC,TL,TLC,NM"};

// Film changes sides at half of this, so an even number gives both views the same share: frames 0
// to 3 and 4 to 7.
constexpr int kFrames = 8;

/// Films the hero alone, from close by.
class WalkCamera {
public:
    WalkCamera() {
        // Film calls Render itself, so the camera needs no turn in the regular drawing.
        camera_->SetEnabled(false);
        camera_->target = std::make_shared<RenderTexture>(360, 480);
        // Only the character layer is drawn, which leaves the town out and the plain background
        // behind the hero.
        camera_->layers = LayerBit(ZARN_Look::CHAR_LAYER);
        camera_->background = {0.36f, 0.4f, 0.33f};
        camera_->fieldOfView = 32;
        camera_->nearPlane = 0.1f;
        camera_->farPlane = 200;
    }
    // The member initializer creates the node, so this object has to destroy it. A copy would
    // destroy the same node a second time, hence the deleted copy constructor.
    ~WalkCamera() { Destroy(camera_->GetNode()); }
    WalkCamera(const WalkCamera&) = delete;

    /// From the hero's right for the first half of the frames, and then from ahead.
    Bitmap Film(const Node& hero, int frame) const {
        // These weights put the view about 33 degrees to the right of straight ahead. Normalizing
        // keeps the camera as far from the hero as in the side view.
        const Vec3 ahead = Normalized(0.85f * hero.Forward() + 0.55f * hero.Right());
        const Vec3 from = frame < kFrames / 2 ? hero.Right() : ahead;
        const Vec3 chest = hero.Position() + kUp;
        // The place is worked out anew for each picture, so the camera keeps up with a hero who
        // walks and turns.
        camera_->GetNode()->SetPosition(chest + 4.6f * from + 0.25f * kUp);
        camera_->GetNode()->LookAt(chest);
        camera_->Render();
        return camera_->target->ReadBack();
    }

private:
    Handle<Camera> camera_ = Node::Create("~HW_CAM")->Add<Camera>();
};

// Tries the ways in their order and stops at the first that WalkTo accepts, so the hero gets one
// target. From cell (20,20) it asks for (29,20), then (11,20), and so on; if all six fail, he is
// sent straight along x without that search.
void SendOff() {
    constexpr Vec2 kWays[] = {{9, 0}, {-9, 0}, {0, 9}, {0, -9}, {6, 6}, {-6, -6}};
    const auto isWay = [](Vec2 way) { return ZARN_HomeHero::WalkTo(ZARN_HomeHero::Cell() + way); };
    if (!std::ranges::any_of(kWays, isWay)) {
        ZARN_HomeHero::TestWalkStraight({7, 0});
    }
}

// The code is taken by value so that the text lives in the coroutine while it is suspended.
Steps FilmWalk(Autopilot& run, const WalkCamera& camera, std::string code) {
    const Vec2 from = ZARN_HomeHero::Cell();
    SendOff();
    // Lets the hero get under way, so that the first picture doesn't show him standing.
    co_await Seconds(0.8f);
    for (int frame = 0; frame < kFrames && ZARN_HomeHero::Tr(); ++frame) {
        co_await Seconds(0.11f);
        // The picture is taken once the frame's updates are done, so that it shows the pose of
        // this frame.
        co_await EndOfFrame();
        const std::string file = fmt::format("hw_{}_{}.png", code, frame);
        if (!camera.Film(*ZARN_HomeHero::Tr(), frame).Save(run.PathFor(file))) {
            run.Abort("FAIL khong ghi duoc {}", file);
        }
    }
    // This is the straight line between the first and the present cell, not the length of the
    // path: from (10,10) to (13,14) it logs 5.0.
    run.L("HW {}: di duoc {} o", code,
          Format::Number(glm::distance(from, ZARN_HomeHero::Cell()), "0.0"));
    run.L("HW {}: chup {} khung | di co", code, kFrames);
    co_await Seconds(0.3f);
}

// Projects a point near the hero's feet through the 3D camera. Without a hero or a camera it falls
// back to a point close to the middle of the screen, so the caller has a place to click in both
// cases.
Vec2 BesideHero() {
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    if (const Handle<Node> hero = ZARN_HomeHero::Tr(); hero && camera) {
        return camera->WorldToScreen(hero->Position() + Vec3(3, 0, -2));
    }
    return Screen::Size() * Vec2(0.55f, 0.45f);
}

/// The zoom of the town's films.
constexpr NumberOption HomeFilmZoom{"-zarnh3zoom", 4};

/// Where the hero stands, and the alarm: what the town's films add to each frame's row.
constexpr std::string_view kHomeColumns = "hero_x,hero_y,mark";

/// The zooms of the whole town, of its hall and of the buildings' levels.
constexpr NumberOption WideZoom{"-zarnh3zoomwide", 8.5f};
constexpr NumberOption HallZoom{"-zarnh3zoomnear", 4.2f};
constexpr NumberOption LevelZoom{"-zarnh3zoomlv", 5.2f};

/// The game seconds after which the film ends at the latest.
constexpr NumberOption FilmEnds{"-zarnh3sec", 70};

/// "HALL@20,20/LV1"
std::string PlaceAndLevelOf(const Site& site) {
    return fmt::format("{}@{},{}/LV{}", site.type, site.foot.xMin, site.foot.yMin, site.level);
}

/// "(20.5,17.0)"
std::string CellText(Vec2 cell) {
    return fmt::format("({},{})", Format::Number(cell.x, "0.0"), Format::Number(cell.y, "0.0"));
}

std::string HeroWalked() {
    return fmt::format("di {} m", Format::Number(ZARN_HomeHero::Walked, "0"));
}

/// Once a second of the film.
void LogStatus(Autopilot& run, CityFilm& film) {
    if (film.IsStatusDue()) {
        run.L("H3 t={} {} | nhan vat {} {}", Format::Number(film.Elapsed(), "0.0"), CityStat(),
              CellText(ZARN_HomeHero::Cell()), HeroWalked());
    }
}

void End(CityFilm& film) {
    const CityCounts& city = ZARN_W3DCity::Current().counts;
    film.End(fmt::format("cong trinh {}, tris ~{} | cay {} (~{} tris) | nhan vat {}",
                         city.StatBuildings, city.StatTris, city.StatVeg, city.StatVegTris,
                         HeroWalked()));
}

// Used as a condition to wait for. Being in the 3D home is not enough, as CoreOfTown and LifeSite
// work from the site list.
bool HomeStands() {
    return ZARN_World3D::InHome() && !ZARN_W3DCity::Sites().empty();
}

// Logs the grid's buildings one by one and then the 3D city's sites in one row, so that the two
// can be compared. Walls are only counted, which keeps the log short.
void ListTown(Autopilot& run) {
    int walls = 0;
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        const Data::Building& record = building->data();
        if (record.id == Data::BuildingID::wall) {
            ++walls;
            continue;
        }
        run.L("CT {} cap {} o ({},{}) {}x{}{}", Data::ToString(record.id), record.level,
              building->currentX(), building->currentY(), building->columns(), building->rows(),
              record.isConstructing ? " DANG XAY" : "");
    }
    run.L("tuong {} o | 3D {} | sites {}", walls, Format::Bool(ZARN_World3D::InHome()),
          JoinEach(ZARN_W3DCity::Sites(), " ", PlaceAndLevelOf));
}

/// In cells.
Vec2 CoreOfTown() {
    // Without sites there is no core to ask for, so the middle of the grid stands in and the
    // camera still has a target.
    return ZARN_W3DCity::Sites().empty() ? CityGrid::kMiddle : ZARN_W3DCity::CoreCell();
}

// The values must keep the order of kHomeColumns; the alarm level goes under "mark".
std::string HomeColumns() {
    const Vec2 hero = ZARN_HomeHero::Cell();
    return fmt::format("{},{},{}", Format::Number(hero.x, "0.00"), Format::Number(hero.y, "0.00"),
                       Data::ToString(ZARN_CityLife::Level()));
}

// The camera is sent to a whole cell, so (20.4,16.7) becomes (20,17).
Steps ShootAt(Autopilot& run, Vec2 cells, float zoom, float settle, std::string name) {
    co_await Cam(run, Cell(RoundToInt(cells.x), RoundToInt(cells.y)), zoom, settle);
    co_await run.Shot(name);
}

/// The game seconds that the film lasts.
constexpr NumberOption DayLasts{"-zarnh3sec", 75};

/// Before a building's door, or inside the gate.
Vec2 StopAt(const Site& site) {
    // The gate is measured from its door and goes 2 cells towards the core, the others from
    // doorOut and 1.2 cells. With the core at (25,25) and a gate's door at (25,10), the hero stops
    // at (25,12).
    const bool isGate = site.type == "GATE";
    const Vec2 door = isGate ? site.door : site.doorOut;
    return door + Normalized(CoreOfTown() - door) * (isGate ? 2.0f : 1.2f);
}

/// The hero's way past the main buildings.
class Round {
public:
    // The stops are read once, so a Round has to be made after the town stands. Types that the
    // town lacks are left out, and the hall comes twice, so that the round ends there.
    Round() {
        for (const char* type :
             {"GATE", "HALL", "FARM", "GOLD_MINE", "BLACKSMITH", "GRANARY", "WAREHOUSE", "HALL"}) {
            if (const Site* site = LifeSite(type)) {
                stops_.push_back(StopAt(*site));
            }
        }
    }

    /// Sends a hero who has arrived on to the next stop.
    void Tick(Autopilot& run, float elapsed) {
        constexpr float kPause = 1.8f;
        // The pause runs from the moment the hero was sent off, not from his arrival. Sent at 10.0
        // s and there at 11.0 s, he goes on at 11.8 s; there at 15.0 s, he goes on at the next
        // tick.
        if (next_ == Count(stops_) || elapsed < nextWalk_ || !ZARN_HomeHero::Exists() ||
            !ZARN_HomeHero::Idle()) {
            return;
        }
        nextWalk_ = elapsed + kPause;
        const Vec2 stop = stops_[next_];
        // The call of WalkTo among the arguments is what sends the hero, so this row can't be
        // dropped as mere logging. A stop without a path is noted and passed over, because next_
        // moves on in either case.
        run.L("H3 t={} nhan vat di toi diem {} {} {}", Format::Number(elapsed, "0.0"), next_,
              CellText(stop), ZARN_HomeHero::WalkTo(stop) ? "" : "KHONG CO DUONG");
        ++next_;
    }

private:
    std::vector<Vec2> stops_;
    int next_ = 0;
    // The first walk starts no earlier than one second into the film.
    float nextWalk_ = 1;
};

/// Lets the view glide after the hero.
void Follow(Vec2& view) {
    constexpr float kPace = 1.6f;
    const Vec2 target = ZARN_HomeHero::Exists() ? ZARN_HomeHero::Cell() : CoreOfTown();
    // Closes a share of the remaining gap each frame, so the view slows down as it comes near:
    // with a share of 0.25, a gap of 8 cells shrinks to 6.
    view += (target - view) * ClosingShare(kPace, Time::Delta());
    CameraController::instanse->FocusCamera(UI_Main::instanse->_grid->PointToWorld(view),
                                            HomeFilmZoom());
}

}  // namespace

Steps HomeWalkV1(Autopilot& run) {
    co_await ArriveInTown(run, 4);
    const WalkCamera camera;
    Tally walks(run);
    for (const std::string& code : Strings::Words(WalkingSects(), ",")) {
        // The code is set before the wait, which gives a hero of that code time to appear. Whether
        // his node exists afterwards is what the tally counts.
        ZARN_HomeHero::TestCode = code;
        co_await Seconds(2.5f);
        const bool stands = bool(ZARN_HomeHero::Tr());
        walks.Count(stands);
        if (stands) {
            co_await FilmWalk(run, camera, code);
        } else {
            run.L("HW {}: khong co nhan vat", code);
        }
    }
    // The test code is static, so it would otherwise outlast this phase.
    ZARN_HomeHero::TestCode.reset();
    co_await walks.End();
}

Steps ClickFxV1(Autopilot& run) {
    co_await ArriveInTown(run, 4);
    const Vec2 point = BesideHero();
    const std::optional<Vec2> cell = ZARN_HomeHero::ScreenToCell(point);
    // WalkTo is asked only when the point hits a cell. Its answer alone decides the result at the
    // end; the pictures are there to be looked at.
    const bool walks = cell && ZARN_HomeHero::WalkTo(*cell);
    ZARN_ClickFx::Move(point);
    // A point that hits no cell is logged as (0,0), with the walk shown as false.
    run.L("CLICKFX cham {} -> o {} di {}", Format::Vector(point, "0"),
          Format::Vector(cell.value_or(Vec2(0.0f)), "0.0"), Format::Bool(walks));
    // The short waits catch two early stages of the same effect.
    co_await Seconds(0.06f);
    co_await run.Shot("CLICKFX_1");
    co_await Seconds(0.05f);
    co_await run.Shot("CLICKFX_2");
    ZARN_ClickFx::Attack(Screen::Size() * Vec2(0.35f, 0.5f));
    co_await Seconds(0.1f);
    co_await run.Shot("CLICKFX_3");
    co_await Seconds(1.5f);
    run.L("RESULT: {}", walks ? "PASS" : "FAIL (khong di duoc)");
    Application::Quit();
}

Steps OpenHome(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(3);
    if (ZARN_World3D::HomeOn()) {
        // A town that is late doesn't end the run: after 15 s it is listed as it is, and
        // CoreOfTown has its fallback.
        co_await run.Wait(HomeStands, 15, "nha 3D dung xong", /*fatal=*/false);
    }
    co_await Seconds(1.5f);
    ListTown(run);
}

Steps ShootHome(Autopilot& run) {
    if (ZARN_World3D::HomeOn()) {
        // Taken before OpenHome and its waits, so the picture shows the screen as soon as UI_Main
        // exists and not the settled town.
        co_await run.Wait([] { return bool(UI_Main::instanse); }, 30, "man Game", /*fatal=*/false);
        co_await run.Shot("H3_cover");
    }
    co_await OpenHome(run);
    const std::string tag = FilmTag.Or(run.phase);
    co_await ShootAt(run, CoreOfTown(), WideZoom(), 1.5f, fmt::format("H3_{}_wide", tag));
    const Site* hall = LifeSite("HALL");
    co_await ShootAt(run, hall ? hall->foot.Center() : CoreOfTown(), HallZoom(), 1.5f,
                     fmt::format("H3_{}_hall", tag));
}

Steps ShootLevelProof(Autopilot& run) {
    co_await OpenHome(run);
    for (int row = 0; row < Count(LV_ROWS); ++row) {
        // One picture for each entry of LV_ROWS, whose text also names the file.
        co_await ShootAt(run, {LvColX(1) + 1, LvRowY(row) + 1}, LevelZoom(), 1.2f,
                         fmt::format("LV_{}", LV_ROWS[row]));
    }
}

Steps FilmAlarm(Autopilot& run) {
    constexpr float kShortest = 30;
    constexpr float kCalm = 8;
    co_await OpenHome(run);
    CityFilm film(run, FilmTag.Or(run.phase), "home", kHomeColumns);
    // Empty at first, so that the first round logs the level with which the film begins.
    std::optional<Alert> level;
    // The limit reads the same launch option as DayLasts: one value sets both films, and only the
    // defaults differ, 70 and 75.
    while (film.Elapsed() < FilmEnds()) {
        CameraController::instanse->FocusCamera(
            UI_Main::instanse->_grid->PointToWorld(CoreOfTown()), HomeFilmZoom());
        if (level != ZARN_CityLife::Level()) {
            level = ZARN_CityLife::Level();
            run.L("H3 t={} ALERT {}", Format::Number(film.Elapsed(), "0.0"),
                  Data::ToString(*level));
        }
        LogStatus(run, film);
        // Ends early only when the film has run over 30 s and the town has been SAFE for over 8 s.
        // Safe again at second 25, it ends just after 33; safe from the start, just after 30.
        if (level == Alert::SAFE && film.Elapsed() > kShortest &&
            Time::Now() - ZARN_CityLife::LevelSince() > kCalm) {
            run.L("H3 da tro lai binh thuong -> ket thuc");
            break;
        }
        co_await film.Frame(HomeColumns());
    }
    End(film);
}

Steps FilmDay(Autopilot& run) {
    co_await OpenHome(run);
    CityFilm film(run, FilmTag.Or(run.phase), "home", kHomeColumns);
    // Made after OpenHome, since it reads its stops from the sites only once.
    Round round;
    Vec2 view = CoreOfTown();
    while (film.Elapsed() < DayLasts()) {
        round.Tick(run, film.Elapsed());
        Follow(view);
        LogStatus(run, film);
        co_await film.Frame(HomeColumns());
    }
    End(film);
}

}  // namespace Orvessa::Keepwright
