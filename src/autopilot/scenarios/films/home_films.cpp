/*
 * Films the player's town and some panels, poses stills of that town, and shows the enemy's town
 * as a pan or a still. ContentHome frames the town once as a TourPlan, which FilmTown turns into
 * one recording of several camera moves; UiShot then makes a clip for each panel. GoldenHome takes
 * the way of stills, through PoseTown. ContentVillage turns the sites of the 3D city into a
 * VillageView for PoseVillage or PanOver. A clip sets its picture up and waits before the recorder
 * begins, so that the set-up stays out of the film.
 */
#include "autopilot/recording/camera_moves.hpp"
#include "autopilot/recording/content_recorder.hpp"
#include "autopilot/recording/golden_stills.hpp"
#include "autopilot/scenarios/films/battle_films.hpp"
#include "autopilot/scenarios/films/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/close_all_ui.hpp"
#include "autopilot/steps/hud.hpp"
#include "engine/scene/time.hpp"
#include "features/shop/premium_shop.hpp"
#include "home/villagers/city_life.hpp"
#include "launch/option.hpp"
#include "screens/army/ui_train.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/hero/slice_ui.hpp"
#include "session/player.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The zoom of the town's middle. Otherwise it suits the town's size.
constexpr NumberOption WideZoom{"-zarnwide"};

constexpr const char* kTownFilm = "home_world";

/// The town, and how the tour sees it.
struct TourPlan {
    // heart has its own initialiser, which reads town, and members are built in the order of their
    // declaration, so town must stay declared before it. Half the width sets the pans: extents.x
    // of 6 gives 6 * 0.5 + 0.6 = 3.6 to each side, and from 7.8 on the cap of 4.5 holds.
    explicit TourPlan(const TownFraming& framing)
        : town(framing),
          village(VillageZoom.Or(framing.Zoom(1.25f, 3.6f, 7.6f))),
          wide(WideZoom.Or(framing.Zoom(0.85f, 3.0f, 6.4f))),
          side(std::min(framing.bounds.extents.x * 0.5f + 0.6f, 4.5f), 0, 0),
          up(0, std::min(framing.bounds.extents.y * 0.4f + 0.3f, 2.2f), 0) {}

    // Moves starts from this same shot, so the camera already stands where the first move begins.
    CameraShot Opening() const { return {heart - side + up, village + 0.6f}; }
    std::vector<CameraMove> Moves() const;

    TownFraming town;
    Vec3 heart = town.Heart();
    float village;  ///< the zoom of the whole town
    float wide;     ///< a closer one
    Vec3 side;      ///< how far pans go to each side
    Vec3 up;
};

std::vector<CameraMove> TourPlan::Moves() const {
    // A move need not start where the last one ended, so the film cuts between them. They take 9 +
    // 7 + 7 + 7 = 30 seconds in all, and the last ends at village + 0.8, a little wider than the
    // 0.6 of the opening.
    return {
        {"WIDE_VILLAGE_PAN", Opening(), {heart + side + up * 0.4f, village}, 9},
        {"WIDE_PUSHIN_HALL", {heart + side * 0.4f, village}, {heart, wide}, 7},
        {"WIDE_ECONOMY_PAN",
         {Lerp(heart, town.ecoC, 0.4f) + up * 0.5f, wide + 0.4f},
         {town.ecoC - up * 0.3f, wide},
         7},
        {"WIDE_VILLAGE_RISE", {town.ecoC, wide}, {heart + up * 0.6f, village + 0.8f}, 7},
    };
}

void LogPlan(Autopilot& run, const TourPlan& plan) {
    run.L("CONTENT HOME khung | can cu {} cong trinh, pham vi {} | fit {} -> lang {} / rong {}",
          plan.town.buildings, Format::Vector(plan.town.bounds.Size()),
          Format::Number(plan.town.fit, "0.00"), Format::Number(plan.village, "0.00"),
          Format::Number(plan.wide, "0.00"));
    run.L("CONTENT HOME | Nha Chinh {} | kinh te {} | village zoom {} | dan {} | home3d {}",
          Format::Vector(plan.heart), Format::Vector(plan.town.ecoC), Format::Number(plan.village),
          ZARN_CityLife::Count(), Format::Bool(ZARN_W3DCity::Home()));
}

// The plan comes by value: a coroutine keeps a reference parameter only as a reference, and its
// frame must own what it reads after a wait.
Steps FilmTown(Autopilot& run, TourPlan plan) {
    HudVisible(/*show=*/false, /*worldToo=*/false);
    Aim(plan.Opening());
    co_await Seconds(1.5f);
    ZARN_ContentRecorder::Begin(FilmFile(run, kTownFilm));
    for (const CameraMove& move : plan.Moves()) {
        co_await Move(run, kTownFilm, move, [] { HudVisible(/*show=*/false, /*worldToo=*/true); });
    }
    co_await ZARN_ContentRecorder::End();
    // The camera is aimed afresh and the HUD comes back only once the recording has ended, so
    // neither gets into the film.
    Aim({plan.heart, plan.wide});
    HudVisible(/*show=*/true, /*worldToo=*/true);
    co_await Seconds(1);
}

/// A panel that is worth a clip of its own.
struct PanelFilm {
    const char* name;
    // Plain function pointers, so that the table can be constexpr; a lambda put here can capture
    // nothing.
    void (*open)();
    void (*close)();
    float seconds;
};

constexpr PanelFilm kPanelFilms[] = {
    {"ui_train", [] { UI_Train::instanse->Open(); }, [] { UI_Train::instanse->Close(); }, 4.5f},
    {"ui_gear", [] { ZARN_SliceUI::I->OpenGear(); },
     [] { ZARN_SliceUI::I->ClosePanel(/*restoreHome=*/true); }, 4.5f},
    {"ui_baocac", [] { ZARN_BaoCac::Open(/*topUp=*/false); }, ZARN_BaoCac::Close, 4},
};

/// Only for members: an empty clan screen is nothing to show.
constexpr PanelFilm kClanFilm{"ui_guild", [] { UI_Clan::instanse->Open(); },
                              [] { UI_Clan::instanse->Close(); }, 4};

/// A panel that breaks costs its own clip and no other. Gives what went wrong.
std::string ErrorOf(void (*action)()) {
    // An empty text means that the action went through. Only what derives from std::exception is
    // caught; anything else goes on to the caller.
    try {
        action();
        return "";
    } catch (const std::exception& error) {
        return error.what();
    }
}

Steps UiShot(Autopilot& run, PanelFilm panel) {
    co_await DismissNotice();
    // Opened before the recorder begins, so a panel that fails to open leaves no recording to end,
    // and the next panel still gets its turn.
    if (const std::string error = ErrorOf(panel.open); !error.empty()) {
        run.L("UI {} khong mo: {}", panel.name, error);
        co_return;
    }
    co_await Seconds(1.2f);
    ZARN_ContentRecorder::Begin(FilmFile(run, panel.name));
    ShotLog(run, panel.name, /*t=*/0, "UI", /*zoom=*/0);
    co_await Seconds(panel.seconds);
    co_await ZARN_ContentRecorder::End();
    // What goes wrong in closing is dropped, for the clip is already done and the tour goes on.
    ErrorOf(panel.close);
    co_await Seconds(0.8f);
}

constexpr const char* kTag = "home";

/// Someone at work in the fields or in the town, if anybody is.
std::optional<Vec3> WorkerPlace() {
    const std::optional<Vec3> farmer = ZARN_CityLife::FindKind("FARMER");
    return farmer ? farmer : ZARN_CityLife::FindKind("WORKER");
}

Steps PoseTown(Autopilot& run, TownFraming town) {
    // A local of the coroutine, it lives through every wait below and goes once the last pose is
    // done.
    const FixedStep step(kGoldenStep);
    const float close = town.Zoom(0.85f, 3.0f, 6.4f);
    const auto pose = [&run](std::string name, CameraShot shot, float settle = 1.5f) {
        return GoldenPose(run, kTag, {std::move(name), shot, settle, /*worldLabelsOff=*/true});
    };
    co_await pose("01_VILLAGE_WIDE", {town.Heart(), town.Zoom(1.25f, 3.6f, 7.6f)}, 2);
    co_await pose("02_MAIN_HALL", {town.hall, std::max(close * 0.7f, 2.6f)});
    co_await pose("03_FARMERS_MID", {WorkerPlace().value_or(town.Heart()), 2.4f});
    const Vec3 leftEdge = town.bounds.center - kRight * (town.bounds.extents.x + 0.6f);
    co_await pose("04_VEGETATION", {leftEdge, close * 0.8f});
}

/// The houses of the enemy's town, seen whole.
struct VillageView {
    int houses = 0;
    Vec3 middle{0.0f};
    float zoom = 0;
    Vec3 side{0.0f};  ///< how far the pan goes to each side
};

/// The middles of the houses' footprints, in cells.
std::vector<Vec3> HousePlaces() {
    std::vector<Vec3> places;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        if (!site.decor && site.type != "GATE") {
            places.emplace_back(site.foot.Center(), 0.0f);
        }
    }
    return places;
}

VillageView ViewOf(const std::vector<Vec3>& houses) {
    // houses must not be empty; ContentVillage leaves before this if it is.
    const Bounds cells = Bounds::Around(houses);
    const auto corner = [](Vec3 cell) { return Cell(RoundToInt(cell.x), RoundToInt(cell.y)); };
    const Vec3 from = corner(cells.Min());
    const Vec3 to = corner(cells.Max());
    const float width = std::abs(to.x - from.x);
    const float height = std::abs(to.y - from.y);
    // Half the height that the picture needs. With a width of 16, a height of 6 and an aspect of
    // 16:9, the width asks for a height of 9, so fit is 4.5 and the zoom (4.5 + 1) * 1.1 = 6.05. A
    // single house gives a fit of 0 and so 1.1, which the clamp lifts to 4.
    const float fit = std::max(height, width / FilmedAspect()) / 2;
    return {.houses = Count(houses),
            .middle = (from + to) / 2.0f,
            .zoom = Clamp((fit + 1) * 1.1f, 4, 7.4f),
            .side = {std::min(width * 0.25f + 0.5f, 3.0f), 0.4f, 0}};
}

Steps PoseVillage(Autopilot& run, VillageView village) {
    co_await GoldenPose(run, BattleTag(),
                        {"10_ENEMY_VILLAGE", {village.middle, village.zoom}, /*settle=*/2});
}

Steps PanOver(Autopilot& run, VillageView village) {
    const std::string film = "village_" + BattleTag();
    const CameraShot start{village.middle - village.side, village.zoom + 0.4f};
    Aim(start);
    co_await Seconds(0.6f);
    ZARN_ContentRecorder::Begin(FilmFile(run, film));
    co_await Move(run, film,
                  {.kind = "WIDE_ENEMY_VILLAGE_PAN",
                   .from = start,
                   .to = {village.middle + village.side, village.zoom - 0.2f},
                   .seconds = 7},
                  [] { HudVisible(/*show=*/false, /*worldToo=*/false); });
    co_await ZARN_ContentRecorder::End();
}

}  // namespace

Steps ContentHome(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 90, "ve thanh");
    co_await Seconds(6);
    co_await DismissNotice();
    const TourPlan plan(FrameOwnTown());
    LogPlan(run, plan);
    co_await FilmTown(run, plan);
    for (const PanelFilm& panel : kPanelFilms) {
        co_await UiShot(run, panel);
    }
    if (Player::instanse->data.clanID > 0) {
        co_await UiShot(run, kClanFilm);
    } else {
        run.L("UI {} BO QUA: tai khoan chua co bang (bang trong khong dua vao quang cao)",
              kClanFilm.name);
    }
    FlushShots(run, "home");
    run.L("CONTENT HOME XONG | file {}", RecDir(run).string());
}

Steps GoldenHome(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 120, "ve thanh");
    co_await RealSeconds(6);
    co_await DismissNotice();
    co_await PoseTown(run, FrameOwnTown());
    // PoseTown's fixed step has ended by now, and the HUD returns for the one still that is meant
    // to show it.
    HudVisible(/*show=*/true, /*worldToo=*/true);
    co_await RealSeconds(1);
    co_await GoldenShot(run, kTag, "05_HUD_NATIVE");
    run.L("GOLDEN HOME XONG | dan {}", ZARN_CityLife::Count());
}

Steps ContentVillage(Autopilot& run) {
    // Not fatal: if no site turns up within 10 seconds the steps go on, and the check for houses
    // below ends them quietly.
    co_await run.Wait([] { return !ZARN_W3DCity::Sites().empty(); }, 10, "thanh 3D dung xong",
                      /*fatal=*/false);
    co_await Seconds(1.5f);
    const std::vector<Vec3> houses = HousePlaces();
    if (houses.empty()) {
        co_return;
    }
    const VillageView village = ViewOf(houses);
    // Hidden only now, so that leaving early above does not touch the HUD.
    HudVisible(/*show=*/false, /*worldToo=*/false);
    if (Autopilot::Golden()) {
        co_await PoseVillage(run, village);
    } else {
        co_await PanOver(run, village);
    }
    run.L("CONTENT LANG doi thu {} cong trinh | dan {} | zoom {}", village.houses,
          ZARN_CityLife::Count(), Format::Number(village.zoom, "0.00"));
}

}  // namespace Orvessa::Keepwright
