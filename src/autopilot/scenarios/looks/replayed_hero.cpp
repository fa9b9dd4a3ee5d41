/*
 * Plays the newest battle report and films the town's master in it. The defenders stored in the
 * report are logged first, so their saved looks can be compared with the figure that the replay
 * shows. The camera is then set on the master and aimed again at intervals while a fixed number of
 * pictures is taken.
 */
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/replay.hpp"
#include "base/camera/camera_controller.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kZoom = 2.2f;

void LogDefenders(Autopilot& run, const Data::BattleReport& report) {
    for (const Data::Building& figure : DefendersIn(report.buildings)) {
        run.L("RP3D SNAPSHOT: {} sect {} | {}", figure.zarnOwner, figure.zarnSect,
              figure.zarnVisual);
    }
}

// A missing master is only logged, and `Replay3D` goes on to film the replay without it.
Steps FindMaster(Autopilot& run) {
    const Handle<Node> master = MasterFigure();
    if (!master) {
        run.L("RP3D: khong co chu thanh trong replay");
        co_return;
    }
    co_await Cam(run, master->Position(), kZoom, /*settle=*/0.3f);
    // Tested again, because the figure may have gone while the camera settled. Inactive nodes
    // count too, so a hidden 3D figure is still found.
    const bool isSolid = master && master->GetInTree<ZARN_Char3D>(Inactive::Include);
    run.L("RP3D: chu thanh 3D={} visual {}", Format::Bool(isSolid),
          MasterFigure() ? ZARN_SliceBattle::masterSkin->visual : "-");
}

/// The master walks, so the camera looks for it again every so many pictures.
Steps FilmMaster(Autopilot& run) {
    constexpr int kPictures = 150;
    constexpr int kPicturesBetweenLooks = 10;
    FrameSeries film(run.PathFor("cap_rp3d"), {.digits = 4, .jpegQuality = 82});
    while (film.Count() < kPictures) {
        co_await EndOfFrame();
        // Decided before the capture raises the count, so it holds at 0, 10, 20 and so on, 15
        // times in 150 pictures. The camera moves after the capture and so affects only later
        // pictures.
        const bool looksAgain = film.Count() % kPicturesBetweenLooks == 0;
        run.Capture(film);
        if (const Handle<Node> master = MasterFigure(); master && looksAgain) {
            CameraController::instanse->FocusCamera(master->Position(), kZoom);
        }
        co_await Seconds(0.066f);
    }
}

}  // namespace

Steps Replay3D(Autopilot& run) {
    co_await run.Require([] { return Autopilot::Home() && Autopilot::S(); }, 40, "vao thanh");
    LogDefenders(run, co_await OpenNewestReplay(
                          run, "RP3D: KHONG CO BAO CAO TRAN tren thiet bi nay", "RP3D:"));
    PlayReplay();
    co_await Seconds(2);
    co_await FindMaster(run);
    co_await FilmMaster(run);
    co_await run.Shot("rp3d_end");
}

}  // namespace Orvessa::Keepwright
